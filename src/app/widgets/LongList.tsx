import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list'
import { createContext, useContext, useEffect, useState, type Ref } from 'react'
import { Platform, type LayoutChangeEvent, type ViewProps } from 'react-native'
import { afterPaint } from '@/app/afterPaint'
import { askingFor } from '@/app/isAskedFor'
import { sortRows } from '@/platform/focus'
import { Pending } from './Pending'
import { RowKey } from './touchedRow'

export type LongListRef<T> = FlashListRef<T>

/** How far beyond the visible area rows are rendered in advance */
const FULL_DISTANCE = Platform.OS === 'web' ? 500 : 250
/** How much this distance grows after each frame. Rendering all rows at once would delay the user's first tap. */
const STEP = 125

type Props<T> = FlashListProps<T> & {
  /** Whether newer rows are on their way. Until then, these are dimmed and can't be pressed. */
  isPending?: boolean
  ref?: Ref<LongListRef<T>>
}

/** Not `IsPending`, because a list's header and footer can still be pressed. */
const AreRowsPending = createContext(false)

/** The list for any number of rows. It renders the visible rows first, and those around them afterwards. */
export function LongList<T>(props: Props<T>) {
  const { isPending = false, onCommitLayoutEffect, onRefresh, renderItem, keyExtractor, ...list } = props
  const [distance, setDistance] = useState(0)
  useEffect(() => {
    if (distance > 0 && distance < FULL_DISTANCE)
      return afterPaint(() => setDistance(Math.min(distance + STEP, FULL_DISTANCE)))
  }, [distance])
  return (
    <AreRowsPending value={isPending}>
      <FlashList
        // By default, FlashList keeps the visible rows in place when others are added above them. The new rows would then
        // be out of view. Only lists for which that is right enable it.
        maintainVisibleContentPosition={{ disabled: true }}
        {...list}
        keyExtractor={keyExtractor}
        renderItem={(row) => <RowKey value={keyExtractor?.(row.item, row.index)}>{renderItem?.(row)}</RowKey>}
        CellRendererComponent={Cell}
        drawDistance={distance}
        onRefresh={onRefresh && askingFor(onRefresh)}
        onCommitLayoutEffect={() => {
          // Changing `drawDistance` here makes the list measure again before its first frame. Otherwise a list that
          // starts at its end would show only one row.
          if (distance === 0 && list.data?.length) setDistance(1)
          // After the frame, because moving cells makes the browser lay out the list once more.
          afterPaint(sortRows)
          onCommitLayoutEffect?.()
        }}
      />
    </AreRowsPending>
  )
}

/**
 * A row reports its size shortly after it was rendered. If the list has become shorter in the meantime, FlashList 2.0.2
 * throws "not enough layouts", which is harmless and ignored here. Remove this when FlashList ignores such rows itself.
 */
const Cell = ({ index, onLayout, ...rest }: ViewProps & { index: number }) => (
  <Pending
    {...rest}
    {...placeOf(index)}
    isPending={useContext(AreRowsPending)}
    onLayout={(event) => reportSize(onLayout, event)}
  />
)

/** In browsers, the Tab key and screen readers need the order of the rows: see `platform/focus.web.ts`. */
const placeOf = (index: number): object => (Platform.OS === 'web' ? { dataSet: { place: index } } : {})

function reportSize(onLayout: ViewProps['onLayout'], event: LayoutChangeEvent) {
  try {
    onLayout?.(event)
  } catch (error) {
    if (!String(error).includes('not enough layouts')) throw error
  }
}

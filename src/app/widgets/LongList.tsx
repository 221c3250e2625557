import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list'
import { useEffect, useState, type Ref } from 'react'
import { Platform, View, type LayoutChangeEvent, type ViewProps } from 'react-native'
import { afterPaint } from '@/app/afterPaint'

export type LongListRef<T> = FlashListRef<T>

/** So far beyond its edges a list keeps rows ready. */
const READY = Platform.OS === 'web' ? 500 : 250
/** So much more of that is drawn after each picture: all at once would keep a first tap waiting. */
const STEP = 125

/** Every list that may be long. It shows the rows in view first, and draws those around them afterwards. */
export function LongList<T>({ onCommitLayoutEffect, ...list }: FlashListProps<T> & { ref?: Ref<LongListRef<T>> }) {
  const [reach, setReach] = useState(0)
  useEffect(() => {
    if (reach > 0 && reach < READY) return afterPaint(() => setReach(Math.min(reach + STEP, READY)))
  }, [reach])
  return (
    <FlashList
      {...list}
      CellRendererComponent={Cell}
      drawDistance={reach}
      onCommitLayoutEffect={() => {
        // This has it look again before its first picture: a list that starts from its end would show one row alone.
        if (reach === 0 && list.data?.length) setReach(1)
        onCommitLayoutEffect?.()
      }}
    />
  )
}

/**
 * A row's size is told a moment after it was drawn; when the list has become shorter meanwhile, the library throws for
 * a size that nobody needs any more.
 */
const Cell = ({ index, onLayout, ...rest }: ViewProps & { index: number }) => (
  <View {...rest} {...placeOf(index)} onLayout={(event) => tellSize(onLayout, event)} />
)

/** In browsers the Tab key needs to know the order of the rows: see `platform/focus.web.ts`. */
const placeOf = (index: number): object => (Platform.OS === 'web' ? { dataSet: { place: index } } : {})

function tellSize(onLayout: ViewProps['onLayout'], event: LayoutChangeEvent) {
  try {
    onLayout?.(event)
  } catch (error) {
    if (!String(error).includes('not enough layouts')) throw error
  }
}

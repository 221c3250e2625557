import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list'
import { useState, type Ref } from 'react'
import { Platform, View, type LayoutChangeEvent, type ViewProps } from 'react-native'
import { useOncePainted } from '@/app/afterPaint'

export type LongListRef<T> = FlashListRef<T>

/** So far beyond its edges a list keeps rows ready. */
const READY = Platform.OS === 'web' ? 500 : 250

/** Every list that may be long. It shows the rows in view first, and draws those around them afterwards. */
export function LongList<T>({ onCommitLayoutEffect, ...list }: FlashListProps<T> & { ref?: Ref<LongListRef<T>> }) {
  const [isLaidOut, setLaidOut] = useState(false)
  const isShown = useOncePainted(isLaidOut)
  return (
    <FlashList
      {...list}
      CellRendererComponent={Cell}
      // The step from 0 to 1 has it look again before its first picture: one that starts from its end would show its
      // last row alone.
      drawDistance={isShown ? READY : Number(isLaidOut)}
      onCommitLayoutEffect={() => {
        if (list.data?.length) setLaidOut(true)
        onCommitLayoutEffect?.()
      }}
    />
  )
}

/**
 * A row's size is told a moment after it was drawn; when the list has become shorter meanwhile, the library throws for
 * a size that nobody needs any more.
 */
const Cell = ({ index: _index, onLayout, ...rest }: ViewProps & { index: number }) => (
  <View {...rest} onLayout={(event) => tellSize(onLayout, event)} />
)

function tellSize(onLayout: ViewProps['onLayout'], event: LayoutChangeEvent) {
  try {
    onLayout?.(event)
  } catch (error) {
    if (!String(error).includes('not enough layouts')) throw error
  }
}

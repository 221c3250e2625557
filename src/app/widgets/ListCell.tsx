import { View, type LayoutChangeEvent, type ViewProps } from 'react-native'

function tellSize(onLayout: ViewProps['onLayout'], event: LayoutChangeEvent) {
  try {
    onLayout?.(event)
  } catch (error) {
    if (!String(error).includes('not enough layouts')) throw error
  }
}

/**
 * Every FlashList's `CellRendererComponent`. A row's size is told a moment after it was drawn; when the list has become
 * shorter meanwhile, the library throws for a size that nobody needs any more.
 */
export const ListCell = ({ index: _index, onLayout, ...rest }: ViewProps & { index: number }) => (
  <View {...rest} onLayout={(event) => tellSize(onLayout, event)} />
)

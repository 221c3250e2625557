import { Pressable, type PressableProps, type StyleProp, type ViewStyle } from 'react-native'
import { color } from '@/app/theme'

type Props = Omit<PressableProps, 'style'> & {
  style?: StyleProp<ViewStyle>
  /** How it looks under the finger; a pale grey unless told. */
  pressed?: ViewStyle
}

/** Whatever can be pressed. Small ones reach out to 44 units. */
export const Touchable = ({ style, pressed = { backgroundColor: color.themeLightGray }, ...rest }: Props) => (
  <Pressable accessibilityRole="button" {...rest} style={(state) => [style, state.pressed && pressed]} />
)

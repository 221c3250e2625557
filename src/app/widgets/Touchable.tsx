import type { Ref } from 'react'
import {
  Platform,
  Pressable,
  type GestureResponderEvent,
  type PressableProps,
  type StyleProp,
  type View,
  type ViewStyle,
} from 'react-native'
import { color } from '@/app/theme'

type Props = Omit<PressableProps, 'style'> & {
  style?: StyleProp<ViewStyle>
  /** How it looks under the finger; a pale grey unless told. */
  pressed?: ViewStyle
  /** What further keys do while it has the focus, by their names */
  keys?: Record<string, () => void>
  ref?: Ref<View>
}

type KeyEvent = GestureResponderEvent & Pick<KeyboardEvent, 'key' | 'shiftKey' | 'repeat'>

/** In browsers only buttons answer Space, links not even Enter, and nothing stands for a long press. */
function actionOf({ key, shiftKey }: KeyEvent, { role, accessibilityRole = 'button', keys, ...on }: Props) {
  const is = role ?? accessibilityRole
  if ((key === ' ' && is !== 'button') || (key === 'Enter' && is === 'link')) return on.onPress
  if (key === 'ContextMenu' || (key === 'F10' && shiftKey)) return on.onLongPress
  return keys?.[key]
}

/** Whatever can be pressed, by a finger or by Enter and Space. */
export function Touchable(props: Props) {
  const { style, pressed = { backgroundColor: color.themeLightGray }, keys: _keys, ...rest } = props

  const onKeyDown = (event: KeyEvent) => {
    const action = event.target === event.currentTarget && !props.disabled && actionOf(event, props)
    if (!action) return
    event.preventDefault()
    if (!event.repeat) action(event)
  }

  return (
    <Pressable
      accessibilityRole="button"
      {...(Platform.OS === 'web' && ({ onKeyDown } as object))}
      {...rest}
      style={(state) => [style, state.pressed && pressed]}
    />
  )
}

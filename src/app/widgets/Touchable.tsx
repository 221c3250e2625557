import { useState, type Ref } from 'react'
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
import { isMeant, type Control } from './doubleTap'

type Props = Omit<PressableProps, 'style'> & {
  style?: StyleProp<ViewStyle>
  /** How it looks under the finger; a pale grey unless told. */
  pressed?: ViewStyle
  /** What further keys do while it has the focus, by their names */
  keys?: Record<string, () => void>
  /** Controls with the same `series` may be pressed in quick succession. Those with an on and an off state form one. */
  series?: string
  /** Whether it is switched on or chosen */
  'aria-pressed'?: boolean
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

/** Check boxes, days and rows that can be ticked are ticked one after the other. */
function tickSeries({ role, accessibilityRole, accessibilityState, ...aria }: Props) {
  const state =
    aria['aria-checked'] ??
    aria['aria-selected'] ??
    aria['aria-pressed'] ??
    accessibilityState?.checked ??
    accessibilityState?.selected
  return state === undefined ? undefined : `tick ${role ?? accessibilityRole ?? ''}`
}

/** Whatever can be pressed, by a finger or by Enter and Space. The second tap of a double tap is dropped. */
export function Touchable(props: Props) {
  const { style, pressed = { backgroundColor: color.themeLightGray }, keys: _keys, series, onPress, ...rest } = props
  const [control] = useState<Control>(() => ({ appearedAtMs: performance.now() }))

  const onKeyDown = (event: KeyEvent) => {
    const action = event.target === event.currentTarget && !props.disabled && actionOf(event, props)
    if (!action) return
    event.preventDefault()
    if (!event.repeat) action(event)
  }

  return (
    <Pressable
      accessibilityRole="button"
      // React Native knows no `aria-pressed`: there screen readers say that it is selected.
      {...(Platform.OS === 'web' ? ({ onKeyDown } as object) : { 'aria-selected': rest['aria-pressed'] })}
      {...rest}
      onPress={onPress && ((event) => isMeant(event, control, series ?? tickSeries(props)) && onPress(event))}
      style={(state) => [style, state.pressed && pressed]}
    />
  )
}

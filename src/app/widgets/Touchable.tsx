import { useContext, useState, type Ref } from 'react'
import {
  Platform,
  Pressable,
  type GestureResponderEvent,
  type PressableProps,
  type StyleProp,
  type View,
  type ViewStyle,
} from 'react-native'
import { askingFor } from '@/app/isAskedFor'
import { color } from '@/app/theme'
import { isDeliberate, UnseenMs, type Control } from './doubleTap'
import { IsPending } from './Pending'
import { beganIn, noteTouch, RowKey } from './touchedRow'

type Props = Omit<PressableProps, 'style'> & {
  style?: StyleProp<ViewStyle>
  /** The style while pressed. Default: a pale grey background. */
  pressed?: ViewStyle
  /** Actions for further keys while the control has the focus, by the key's name */
  keys?: Record<string, () => void>
  /**
   * Controls with the same `series` may be pressed quickly one after the other. Controls with an on and an off state
   * belong to a series by default.
   */
  series?: string
  /** Whether the control is switched on or selected */
  'aria-pressed'?: boolean
  ref?: Ref<View>
}

const isWeb = Platform.OS === 'web'

type KeyEvent = GestureResponderEvent & Pick<KeyboardEvent, 'key' | 'shiftKey' | 'repeat'>

/**
 * Returns the action of a key. Browsers handle Space only for buttons and Enter not for links, and have no key for a
 * long press.
 */
function actionOf({ key, shiftKey }: KeyEvent, { role, accessibilityRole = 'button', keys, ...on }: Props) {
  const is = role ?? accessibilityRole
  if ((key === ' ' && is !== 'button') || (key === 'Enter' && is === 'link')) return on.onPress
  if (key === 'ContextMenu' || (key === 'F10' && shiftKey)) return on.onLongPress
  return keys?.[key]
}

/**
 * The default `series` of controls with an on and an off state, such as check boxes, which users tick quickly one after
 * the other. Not of tabs (`aria-selected`): the bar can scroll between two taps, and bring another tab under the finger.
 */
function tickSeries({ role, accessibilityRole, accessibilityState, ...aria }: Props) {
  const state =
    aria['aria-checked'] ?? aria['aria-pressed'] ?? accessibilityState?.checked ?? accessibilityState?.selected
  return state === undefined ? undefined : `tick ${role ?? accessibilityRole ?? ''}`
}

/**
 * The base of everything that can be pressed, by touch or with Enter and Space. Ignores the second tap of a double tap.
 */
export function Touchable(props: Props) {
  const { style, pressed = { backgroundColor: color.themeLightGray }, keys: _keys, series, ...rest } = props
  const { onPressIn, onPress, onLongPress, onAccessibilityAction } = props
  const isPending = useContext(IsPending)
  const disabled = isPending || props.disabled
  const unseenMs = useContext(UnseenMs)
  const [control] = useState<Control>(() => ({ appearedAtMs: performance.now(), unseenMs }))
  const place = useContext(RowKey) ?? (isWeb ? control : undefined)

  const onKeyDown = (event: KeyEvent) => {
    const action = event.target === event.currentTarget && !disabled && actionOf(event, props)
    if (!action) return
    event.preventDefault()
    if (!event.repeat) askingFor(action)(event)
  }
  /** For browsers, where `onPressIn` isn't called if the page scrolls by itself during the press. */
  const onPointerDown = (event: GestureResponderEvent) => {
    // Only the innermost control is touched.
    event.stopPropagation()
    noteTouch(place)
  }

  return (
    <Pressable
      accessibilityRole="button"
      // React Native doesn't support `aria-pressed`, so on phones screen readers say "selected".
      {...(isWeb ? ({ onKeyDown, onPointerDown } as object) : { 'aria-selected': rest['aria-pressed'] })}
      {...rest}
      disabled={disabled}
      onPressIn={(event) => {
        if (!isWeb) noteTouch(place)
        onPressIn?.(event)
      }}
      onPress={
        onPress &&
        ((event) =>
          beganIn(place, event) &&
          isDeliberate(event, control, series ?? tickSeries(props)) &&
          askingFor(onPress)(event))
      }
      onLongPress={onLongPress && ((event) => beganIn(place, event) && askingFor(onLongPress)(event))}
      onAccessibilityAction={onAccessibilityAction && askingFor(onAccessibilityAction)}
      style={(state) => [style, state.pressed && pressed]}
    />
  )
}

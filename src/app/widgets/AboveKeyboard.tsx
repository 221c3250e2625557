import type { ReactNode } from 'react'
import { Platform, type StyleProp, type ViewStyle } from 'react-native'
import { KeyboardAvoidingView } from 'react-native-keyboard-controller'

type Props = {
  children: ReactNode
  style?: StyleProp<ViewStyle>
  /** The distance from the window's top to the surrounding view: the safe area's, inside a `ContainerComponent` */
  top?: number
  /** Space below that the keyboard may cover */
  covers?: number
}

/**
 * Its content ends where the keyboard begins. Browsers see to that themselves. The library could measure `top` by
 * itself (`automaticOffset`), but it does so at the first layout, when a screen that is being pushed often isn't in the
 * window yet, and the keyboard then covers the end of the content.
 */
export const AboveKeyboard = ({ children, style, top = 0, covers = 0 }: Props) => (
  <KeyboardAvoidingView behavior="padding" keyboardVerticalOffset={top - covers} style={style}>
    {children}
  </KeyboardAvoidingView>
)

/** A list's `keyboardDismissMode`. Browsers can't tell a drag from a list that moves because a search narrows it. */
export const dismissOnDrag = Platform.OS === 'web' ? 'none' : 'on-drag'

import type { ReactNode } from 'react'
import { Platform, type StyleProp, type ViewStyle } from 'react-native'
import { KeyboardAvoidingView } from 'react-native-keyboard-controller'

type Props = {
  children: ReactNode
  style?: StyleProp<ViewStyle>
  /**
   * The distance from the top of the window to the parent view. In a `ContainerComponent` this is the safe area's top.
   */
  top?: number
  /** Space at the bottom that the keyboard may cover */
  covers?: number
  /** Default: true */
  enabled?: boolean
}

/**
 * Keeps its content above the keyboard. Browsers do this by themselves. The library could measure `top`
 * (`automaticOffset`), but it does so in the first layout. A screen that is just being pushed often isn't in the window
 * yet by then, and the keyboard would cover the end of its content.
 */
export const AboveKeyboard = ({ children, top = 0, covers = 0, ...rest }: Props) => (
  <KeyboardAvoidingView behavior="padding" keyboardVerticalOffset={top - covers} {...rest}>
    {children}
  </KeyboardAvoidingView>
)

/**
 * The `keyboardDismissMode` for lists with a search field. In browsers it is off, because there a list that moves when
 * a search shortens it looks like a drag.
 */
export const dismissOnDrag = Platform.OS === 'web' ? 'none' : 'on-drag'

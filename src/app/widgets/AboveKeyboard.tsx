import { createContext, useContext, useState, type ReactNode } from 'react'
import { Platform, type LayoutChangeEvent, type StyleProp, type ViewStyle } from 'react-native'
import { KeyboardAvoidingView } from 'react-native-keyboard-controller'
import { size } from '@/app/theme'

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
 * Measures a view that is as high as the space above the keyboard. `isTight` is true while that is so low that only what
 * the user needs for typing should be shown. Pass it on with `TightSpace`.
 *
 * This doesn't depend on the focus. In browsers a tap on a button takes the focus from the text field, and the button
 * would move away from the finger.
 */
export function useTightSpace() {
  const [isTight, setTight] = useState(false)
  function onLayout({ nativeEvent: { layout } }: LayoutChangeEvent) {
    setTight(layout.height < (layout.width > size.lowWindow ? size.lowWideWindow : size.lowWindow))
  }
  return { isTight, onLayout }
}

export const TightSpace = createContext(false)
export const useIsTight = () => useContext(TightSpace)

/**
 * The `keyboardDismissMode` for lists with a search field. In browsers it is off, because there a list that moves when
 * a search shortens it looks like a drag.
 */
export const dismissOnDrag = Platform.OS === 'web' ? 'none' : 'on-drag'

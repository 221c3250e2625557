import type { ReactNode } from 'react'
import { Platform, type StyleProp, type ViewStyle } from 'react-native'
import { KeyboardAvoidingView } from 'react-native-keyboard-controller'

type Props = {
  children: ReactNode
  style?: StyleProp<ViewStyle>
  /** Space below that the keyboard may cover */ covers?: number
}

/** Its content ends where the keyboard begins, wherever on the screen it stands. Browsers see to that themselves. */
export const AboveKeyboard = ({ children, style, covers = 0 }: Props) => (
  <KeyboardAvoidingView
    behavior="padding"
    automaticOffset={Platform.OS !== 'web'}
    keyboardVerticalOffset={-covers}
    style={style}
  >
    {children}
  </KeyboardAvoidingView>
)

/** A list's `keyboardDismissMode`. Browsers can't tell a drag from a list that moves because a search narrows it. */
export const dismissOnDrag = Platform.OS === 'web' ? 'none' : 'on-drag'

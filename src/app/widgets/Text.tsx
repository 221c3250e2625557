import { Platform, Text as PlainText, TextInput as PlainInput, type TextInputProps, type TextProps } from 'react-native'
import { color, type } from '@/app/theme'

/** Texts grow with the system's setting, up to here: beyond it rows and buttons would break. */
const MAX_GROWTH = 1.15

type Props = TextProps & { as?: keyof typeof type }

/** Text in one of the app's roles. */
export const Text = ({ as = 'body', style, ...rest }: Props) => (
  <PlainText maxFontSizeMultiplier={MAX_GROWTH} {...rest} style={[type[as], { color: color.themeDarkText }, style]} />
)

/** Browsers draw a ring of their own and never let a field grow with its text, unless told. */
const inBrowsers = Platform.OS === 'web' && ({ outlineStyle: 'none', fieldSizing: 'content' } as object)

/** A bare text field; the fields of forms are built on it. */
export const TextInput = ({ style, ...rest }: TextInputProps) => (
  <PlainInput
    maxFontSizeMultiplier={MAX_GROWTH}
    placeholderTextColor={color.hint}
    selectionColor={color.themeBlue}
    underlineColorAndroid="transparent"
    {...rest}
    style={[type.body, { color: color.themeDarkText, lineHeight: undefined }, inBrowsers, style]}
  />
)

import { useContext, useLayoutEffect, useState, type Ref } from 'react'
import {
  PixelRatio,
  Platform,
  StyleSheet,
  Text as PlainText,
  TextInput as PlainInput,
  type TextInputProps,
  type TextProps,
} from 'react-native'
import { color, type } from '@/app/theme'
import { LayerId } from './Portal'

/** Texts grow with the system's setting, up to here: beyond it rows and buttons would break. */
const MAX_GROWTH = 1.15

type Props = TextProps & { as?: keyof typeof type }

/** In a style sheet, because browsers then get classes: plain objects are turned into CSS anew for every text. */
const roles = StyleSheet.create({ ...type, ink: { color: color.themeDarkText } })

/** How many times larger than their style the letters are */
export const textGrowth = () => Math.min(PixelRatio.getFontScale(), MAX_GROWTH)

/**
 * On Android `maxFontSizeMultiplier` holds for the letters but not for `lineHeight`: with the system's largest letters
 * the lines would be too high for their boxes, and be cut.
 */
function withCappedLine(style: TextProps['style'], most: number) {
  const excess = Platform.OS === 'android' ? PixelRatio.getFontScale() / most : 1
  const { lineHeight } = excess > 1 ? StyleSheet.flatten(style) : {}
  return lineHeight ? [style, { lineHeight: lineHeight / excess }] : style
}

/** Text in one of the app's roles. */
export const Text = ({ as = 'body', style, ...rest }: Props) => (
  <PlainText
    maxFontSizeMultiplier={MAX_GROWTH}
    {...rest}
    style={withCappedLine([roles[as], roles.ink, style], rest.maxFontSizeMultiplier ?? MAX_GROWTH)}
  />
)

/** Browsers draw a ring of their own and never let a field grow with its text, unless told. */
const inBrowsers = Platform.OS === 'web' && ({ outlineStyle: 'none', fieldSizing: 'content' } as object)

/**
 * In a sheet or a dialog the new value arrives one drawing after the key. A phone's field would be set back to the old
 * text in between, and lose its caret and the word that the keyboard is composing: so it keeps what was typed that long.
 */
function useTyped({ value, onChangeText }: TextInputProps) {
  const isInLayer = useContext(LayerId) !== undefined
  const [typed, setTyped] = useState<string>()
  // oxlint-disable-next-line react/set-state-in-effect -- it ends in the drawing that brings the new value
  useLayoutEffect(() => setTyped(undefined), [typed])
  if (!isInLayer || value === undefined) return undefined
  return {
    value: typed ?? value,
    onChangeText(text: string) {
      setTyped(text)
      onChangeText?.(text)
    },
  }
}

/** A bare text field; the fields of forms are built on it. */
export function TextInput({ style, ...rest }: TextInputProps & { ref?: Ref<PlainInput> }) {
  const typed = useTyped(rest)
  return (
    <PlainInput
      maxFontSizeMultiplier={MAX_GROWTH}
      placeholderTextColor={color.hint}
      selectionColor={color.themeBlue}
      underlineColorAndroid="transparent"
      {...rest}
      {...typed}
      style={[type.body, { color: color.themeDarkText, lineHeight: undefined }, inBrowsers, style]}
    />
  )
}

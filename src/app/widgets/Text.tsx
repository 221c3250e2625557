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
import { askingFor } from '@/app/isAskedFor'
import { color, type } from '@/app/theme'
import { noteTyping } from './doubleTap'
import { LayerId } from './Portal'

/** The maximum factor by which text grows with the system's font size. Larger text would break rows and buttons. */
const MAX_GROWTH = 1.15

type Props = TextProps & { as?: keyof typeof type }

/**
 * In a style sheet, because react-native-web turns that into CSS classes once. Plain objects are converted for every
 * text.
 */
const roles = StyleSheet.create({ ...type, ink: { color: color.themeDarkText } })

/** The factor by which text is currently larger than its style's `fontSize` */
export const textGrowth = () => Math.min(PixelRatio.getFontScale(), MAX_GROWTH)

/**
 * React Native 0.86 on Android applies `maxFontSizeMultiplier` to the letters but not to `lineHeight`, so that large
 * system fonts make the lines too high for their boxes. This reduces `lineHeight` accordingly. Remove it when React
 * Native caps both.
 */
function withCappedLine(style: TextProps['style'], most: number) {
  const excess = Platform.OS === 'android' ? PixelRatio.getFontScale() / most : 1
  const { lineHeight } = excess > 1 ? StyleSheet.flatten(style) : {}
  return lineHeight ? [style, { lineHeight: lineHeight / excess }] : style
}

/** Text in one of the styles of `type`. Use this instead of React Native's `Text`. */
export const Text = ({ as = 'body', style, ...rest }: Props) => (
  <PlainText
    maxFontSizeMultiplier={MAX_GROWTH}
    {...rest}
    style={withCappedLine([roles[as], roles.ink, style], rest.maxFontSizeMultiplier ?? MAX_GROWTH)}
  />
)

/** Removes the browser's own focus outline, and lets fields grow with their text. */
const inBrowsers = Platform.OS === 'web' && ({ outlineStyle: 'none', fieldSizing: 'content' } as object)

/**
 * In a sheet or a dialog, a field gets its new `value` one render late, because `Portal` passes its children on in an
 * effect. On phones, React Native would meanwhile reset the field to the old text, which loses the caret and the word
 * that the keyboard is composing. So the field keeps the typed text until the new value arrives.
 */
function useTyped({ value, onChangeText }: TextInputProps) {
  const isInLayer = useContext(LayerId) !== undefined
  const [typed, setTyped] = useState<string>()
  // oxlint-disable-next-line react/set-state-in-effect -- resets the state in the render that brings the new value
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

/** A text input without a border. The fields of forms are built on it. */
export function TextInput({ style, ...rest }: TextInputProps & { ref?: Ref<PlainInput> }) {
  const typed = useTyped(rest)
  return (
    <PlainInput
      maxFontSizeMultiplier={MAX_GROWTH}
      placeholderTextColor={color.hint}
      selectionColor={color.themeBlue}
      underlineColorAndroid="transparent"
      onChange={askingFor(noteTyping)}
      // react-native-web doesn't know `submitBehavior`.
      blurOnSubmit={rest.submitBehavior === 'submit' ? false : undefined}
      {...rest}
      {...typed}
      style={[type.body, { color: color.themeDarkText, lineHeight: undefined }, inBrowsers, style]}
    />
  )
}

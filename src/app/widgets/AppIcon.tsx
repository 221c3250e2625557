import awesome from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/FontAwesome5Free.json'
import families from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/FontAwesome5Free_meta.json'
import material from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/MaterialIcons.json'
import { Platform, StyleSheet, Text, type ColorValue, type StyleProp, type TextStyle } from 'react-native'
import { color as colors } from '@/app/theme'

/** A glyph of Font Awesome 5, or of the Material set where `type` says so. */
export type Glyph = { icon: string; type?: 'fontawesome' } | { icon: keyof typeof material; type: 'material' }

type Props = {
  name: string
  type?: Glyph['type']
  size?: number
  color?: ColorValue
  outline?: boolean
  style?: StyleProp<TextStyle>
}

/**
 * Icons are drawn, not read: the control around one carries the name. It is one letter of its font, because a list has
 * hundreds, and the library's own component is three deep and draws twice.
 */
export function AppIcon({ name, type, size = 20, color = colors.themeIconGray, outline = false, style }: Props) {
  const codes: Partial<Record<string, number>> = type === 'material' ? material : awesome
  const code = codes[name]
  return (
    <Text
      aria-hidden
      accessible={false}
      allowFontScaling={false}
      selectable={false}
      style={[{ fontSize: size, color }, style, fonts[type === 'material' ? type : familyOf(name, outline)]]}
    >
      {code ? String.fromCodePoint(code) : '?'}
    </Text>
  )
}

const brands = new Set(families.brands)
const outlined = new Set(families.regular)

const familyOf = (name: string, outline: boolean) =>
  brands.has(name) ? 'brand' : outline && outlined.has(name) ? 'regular' : 'solid'

/** For names that come from the server: one that the font lacks would be drawn as a question mark. */
export const hasIcon = (name: string) => families.solid.includes(name)

const fonts = StyleSheet.create({
  // iOS tells the faces of one family apart by their weight.
  solid: { fontFamily: 'FontAwesome5Free-Solid', fontWeight: Platform.OS === 'ios' ? '700' : 'normal' },
  regular: { fontFamily: 'FontAwesome5Free-Regular', fontWeight: 'normal' },
  brand: { fontFamily: 'FontAwesome5Free-Brand', fontWeight: 'normal' },
  material: { fontFamily: 'material', fontWeight: 'normal' },
})

import awesome from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/FontAwesome5Free.json'
import families from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/FontAwesome5Free_meta.json'
import { Platform, StyleSheet, Text, type ColorValue, type StyleProp, type TextStyle } from 'react-native'
import { color as colors } from '@/app/theme'
import { material } from './materialIcons'

type AwesomeName = keyof typeof awesome
export type MaterialName = keyof typeof material

/** An icon of Font Awesome 5, such as "pen", or of the Material set, such as `{ material: 'forum' }` */
export type IconName = AwesomeName | { material: MaterialName }

type Props = {
  name: IconName
  size?: number
  color?: ColorValue
  outline?: boolean
  style?: StyleProp<TextStyle>
}

/**
 * An icon, hidden from screen readers: the control around it has the label. This renders the icon font directly,
 * because the component of `@expo/vector-icons` nests three components and renders twice, which is slow in lists with
 * hundreds of icons.
 */
export function AppIcon({ name, size = 20, color = colors.themeIconGray, outline = false, style }: Props) {
  const isAwesome = typeof name === 'string'
  const code = isAwesome ? awesome[name] : material[name.material]
  return (
    <Text
      aria-hidden
      accessible={false}
      allowFontScaling={false}
      selectable={false}
      style={[{ fontSize: size, color }, style, fonts[isAwesome ? familyOf(name, outline) : 'material']]}
    >
      {String.fromCodePoint(code)}
    </Text>
  )
}

const brands = new Set(families.brands)
const outlined = new Set(families.regular)

const familyOf = (name: AwesomeName, outline: boolean) =>
  brands.has(name) ? 'brand' : outline && outlined.has(name) ? 'regular' : 'solid'

/** Whether Font Awesome has an icon of this name. For names from the server. */
export const hasIcon = (name: string): name is AwesomeName => families.solid.includes(name)

const fonts = StyleSheet.create({
  // iOS needs the weight to choose between the fonts of one family.
  solid: { fontFamily: 'FontAwesome5Free-Solid', fontWeight: Platform.OS === 'ios' ? '700' : 'normal' },
  regular: { fontFamily: 'FontAwesome5Free-Regular', fontWeight: 'normal' },
  brand: { fontFamily: 'FontAwesome5Free-Brand', fontWeight: 'normal' },
  material: { fontFamily: 'material', fontWeight: 'normal' },
})

import FontAwesome5 from '@expo/vector-icons/FontAwesome5'
import MaterialIcons from '@expo/vector-icons/MaterialIcons'
import type { ComponentProps } from 'react'
import type { ColorValue, StyleProp, TextStyle } from 'react-native'
import { color as colors } from '@/app/theme'

type MaterialName = ComponentProps<typeof MaterialIcons>['name']

/** A glyph of Font Awesome 5, or of the Material set where `type` says so. */
export type Glyph = { icon: string; type?: 'fontawesome' } | { icon: MaterialName; type: 'material' }

type Props = {
  name: string
  type?: Glyph['type']
  size?: number
  color?: ColorValue
  outline?: boolean
  style?: StyleProp<TextStyle>
}

/** Icons are drawn, not read: the control around one carries the name. */
export function AppIcon({ name, type, size = 20, color = colors.themeIconGray, outline = false, style }: Props) {
  const look = { size, color, style, accessible: false, 'aria-hidden': true, maxFontSizeMultiplier: 1 }
  return type === 'material' ? (
    <MaterialIcons name={name as MaterialName} {...look} />
  ) : (
    <FontAwesome5 name={name} solid={!outline} {...look} />
  )
}

/** For names that come from the server: one that the font lacks would be drawn as a question mark. */
export const hasIcon = (name: string): boolean => FontAwesome5.hasIcon(name, 'solid')

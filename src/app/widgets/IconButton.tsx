import type { ReactNode } from 'react'
import { StyleSheet, type StyleProp, type ViewStyle } from 'react-native'
import { color as colors } from '@/app/theme'
import { AppIcon, type IconName } from './AppIcon'
import { Touchable } from './Touchable'

type Props = {
  icon: IconName
  /** Label for screen readers */
  label: string
  onPress: () => void
  color?: string
  size?: number
  outline?: boolean
  disabled?: boolean
  /** For buttons that switch something on and off */
  isOn?: boolean
  style?: StyleProp<ViewStyle>
  series?: string
  /** For example a `Badge` at the corner */
  children?: ReactNode
}

export const IconButton = ({
  icon,
  label,
  onPress,
  color = colors.themeIconGray,
  size,
  outline,
  disabled,
  isOn,
  style,
  series,
  children,
}: Props) => (
  <Touchable
    accessibilityLabel={label}
    onPress={onPress}
    disabled={disabled}
    series={series}
    aria-pressed={isOn}
    style={[styles.area, disabled && styles.disabled, style]}
    pressed={{ opacity: 0.6 }}
  >
    <AppIcon name={icon} size={size} color={color} outline={outline} />
    {children}
  </Touchable>
)

const styles = StyleSheet.create({
  area: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  disabled: { opacity: 0.4 },
})

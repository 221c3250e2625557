import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native'
import { avatarColor } from '@/app/colors'
import { getSortName } from '@/app/stringUtils'
import { color, fontFamily, radius } from '@/app/theme'
import { AppIcon } from './AppIcon'
import { Text } from './Text'

type Props = {
  name?: string | null
  /** Determines the colour, so that a customer has the same one everywhere. */
  phone?: string | null
  backgroundColor?: string
  size?: number
  style?: StyleProp<ViewStyle>
}

/** A circle with a person's initials, or with an icon if there is no name. */
export function Avatar({ name, phone, backgroundColor = avatarColor(phone || name || ''), size = 40, style }: Props) {
  const label = getSortName(name ?? '')
  return (
    <View style={[styles.circle, { width: size, height: size, backgroundColor }, style]} aria-hidden>
      {label ? (
        <Text maxFontSizeMultiplier={1} style={[styles.label, { fontSize: size * 0.37 }]}>
          {label}
        </Text>
      ) : (
        <AppIcon name="user-alt" size={size * 0.38} />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  circle: { borderRadius: radius.pill, alignItems: 'center', justifyContent: 'center' },
  label: { fontFamily: fontFamily.RobotoBlack, color: color.black, lineHeight: undefined },
})

import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native'
import { color, fontFamily, radius } from '@/app/theme'
import { Text } from './Text'

type Props = { badge: number | true; backgroundColor?: string; textColor?: string; style?: StyleProp<ViewStyle> }

/** A number in a coloured pill, or a plain dot if `badge` is true. */
export const Badge = ({ badge, backgroundColor = color.blueFill, textColor = color.white, style }: Props) =>
  badge === true ? (
    <View style={[styles.dot, { backgroundColor }, style]} />
  ) : (
    <View style={[styles.pill, { backgroundColor }, style]}>
      <Text as="small" maxFontSizeMultiplier={1} style={[styles.count, { color: textColor }]}>
        {badge}
      </Text>
    </View>
  )

const styles = StyleSheet.create({
  dot: { width: 12, height: 12, borderRadius: radius.pill },
  pill: {
    minWidth: 20,
    height: 20,
    paddingHorizontal: 5,
    borderRadius: radius.pill,
    alignItems: 'center',
    justifyContent: 'center',
  },
  count: { fontFamily: fontFamily.RobotoMedium, fontSize: 12, lineHeight: 16 },
})

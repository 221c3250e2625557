import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native'
import { color, radius, space } from '@/app/theme'
import { Text } from './Text'
import { Touchable } from './Touchable'

type Props<T> = {
  /** `label` is for screen readers, for options whose title shows only a value. */
  options: readonly { value: T; title: string; label?: string }[]
  value: T
  onChange: (value: T) => void
  disabled?: boolean
  style?: StyleProp<ViewStyle>
}

/** A row of two or three options, of which one is selected. */
export const Segments = <T,>({ options, value, onChange, disabled, style }: Props<T>) => (
  <View accessibilityRole="radiogroup" style={[styles.frame, style]}>
    {options.map((option) => (
      <Touchable
        key={String(option.value)}
        accessibilityRole="radio"
        accessibilityLabel={option.label ?? option.title}
        aria-checked={option.value === value}
        disabled={disabled}
        onPress={() => onChange(option.value)}
        style={[styles.segment, option.value === value && styles.chosen]}
      >
        <Text as="name" numberOfLines={1} style={{ color: option.value === value ? color.blueText : color.gray }}>
          {option.title}
        </Text>
      </Touchable>
    ))}
  </View>
)

const styles = StyleSheet.create({
  frame: {
    flexDirection: 'row',
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: color.themeDarkGray,
    overflow: 'hidden',
  },
  segment: { flex: 1, minHeight: 44, alignItems: 'center', justifyContent: 'center', paddingHorizontal: space.xs },
  chosen: { backgroundColor: color.themeLightBlue2 },
})

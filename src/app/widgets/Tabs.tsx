import { StyleSheet, View } from 'react-native'
import { color, size, space } from '@/app/theme'
import { Text } from './Text'
import { Touchable } from './Touchable'

type Props<T> = { options: readonly { value: T; title: string }[]; value: T; onChange: (value: T) => void }

/** Tabs that switch between the lists of a screen. */
export const Tabs = <T extends string>({ options, value, onChange }: Props<T>) => (
  <View accessibilityRole="tablist" style={styles.tabs}>
    {options.map((option) => (
      <Touchable
        key={option.value}
        accessibilityRole="tab"
        aria-selected={option.value === value}
        onPress={() => onChange(option.value)}
        style={styles.tab}
      >
        <Text as="name" numberOfLines={1} style={option.value !== value && styles.other}>
          {option.title}
        </Text>
        {option.value === value && <View style={styles.line} />}
      </Touchable>
    ))}
  </View>
)

const styles = StyleSheet.create({
  tabs: { flexDirection: 'row', justifyContent: 'center', borderBottomWidth: 1, borderBottomColor: color.hairline },
  tab: {
    flex: 1,
    maxWidth: size.listWidth && size.listWidth / 2,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.xs,
  },
  other: { color: color.hint },
  line: { position: 'absolute', left: 0, right: 0, bottom: -1, height: 3, backgroundColor: color.themeBlue },
})

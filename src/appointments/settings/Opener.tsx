import { Keyboard, StyleSheet } from 'react-native'
import { color, radius, space } from '@/app/theme'
import { AppIcon, type IconName } from '@/app/widgets/AppIcon'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'

/** A row in a form that opens a list in a sheet, and shows how many entries the list has. */
export const Opener = ({ icon, label, count, onPress }: Props) => (
  <Touchable
    accessibilityLabel={`${label}, ${count}`}
    onPress={() => {
      Keyboard.dismiss()
      onPress()
    }}
    style={styles.line}
  >
    <AppIcon name={icon} size={16} color={color.blueText} />
    <Text as="label" style={styles.label}>
      {label}
    </Text>
    <Text as="label" style={styles.count}>
      {count}
    </Text>
  </Touchable>
)

type Props = { icon: IconName; label: string; count: number; onPress: () => void }

const styles = StyleSheet.create({
  line: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: 14,
    borderRadius: radius.m,
    backgroundColor: color.themeLightBlue2,
  },
  label: { flex: 1, color: color.blueText },
  count: { color: color.gray },
})

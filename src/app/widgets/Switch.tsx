import { StyleSheet, View } from 'react-native'
import Animated from 'react-native-reanimated'
import { color, motion, radius, shadow, space } from '@/app/theme'
import { Text } from './Text'
import { Touchable } from './Touchable'

type Props = { label: string; value: boolean; onChange: (value: boolean) => void; disabled?: boolean }

/** The switch alone, where something else shows its label. */
export const Switch = (props: Props) => <Toggle {...props} />

/** A line of a form: the label, and the switch at its end. All of it can be pressed. */
export const SwitchRow = (props: Props) => <Toggle {...props} showsLabel />

type StatusProps = Props & {
  /** What the server has. The switch itself may be ahead of it. */
  isOn: boolean
  /** Whose it is, where that isn't plain */
  owner?: string
}

/** Whether a campaign runs, at the top of its screen. */
export const StatusSwitch = ({ isOn, owner, ...toggle }: StatusProps) => (
  <View style={styles.status}>
    <View style={styles.label}>
      {owner && (
        <Text as="name" numberOfLines={2} style={styles.owner}>
          {owner}
        </Text>
      )}
      <Text>
        {toggle.label}: <Text as="strongName">{isOn ? 'ON' : 'OFF'}</Text>
      </Text>
    </View>
    <Toggle {...toggle} />
  </View>
)

const Toggle = ({ label, value, onChange, disabled, showsLabel }: Props & { showsLabel?: boolean }) => (
  <Touchable
    accessibilityRole="switch"
    accessibilityLabel={label}
    aria-checked={value}
    disabled={disabled}
    onPress={() => onChange(!value)}
    style={styles.row}
    pressed={styles.pressed}
  >
    {showsLabel && <Text style={styles.label}>{label}</Text>}
    <View style={[styles.track, value && styles.trackOn, disabled && styles.disabled]}>
      <Animated.View style={[styles.thumb, slides, value ? styles.thumbOn : styles.thumbOff]} />
    </View>
  </Touchable>
)

const slides = { transitionProperty: 'transform', transitionDuration: motion.fade } as const

const styles = StyleSheet.create({
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: space.m },
  pressed: { opacity: 0.8 },
  label: { flex: 1 },
  status: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingVertical: space.s,
    marginHorizontal: -space.m,
    paddingHorizontal: space.m,
    borderRadius: radius.m,
    backgroundColor: color.themeLightGray,
  },
  owner: { color: color.blueText },
  track: { width: 50, height: 30, padding: 2, borderRadius: radius.pill, backgroundColor: color.themeGraySwitch },
  trackOn: { backgroundColor: color.themeLightBlue },
  disabled: { opacity: 0.5 },
  thumb: { width: 26, height: 26, borderRadius: radius.pill, ...shadow.raised },
  thumbOff: { backgroundColor: color.white, transform: [{ translateX: 0 }] },
  thumbOn: { backgroundColor: color.themeBlue, transform: [{ translateX: 20 }] },
})

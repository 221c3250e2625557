import { StyleSheet, View } from 'react-native'
import Animated from 'react-native-reanimated'
import { color, motion, radius, shadow, space } from '@/app/theme'
import { Text } from './Text'
import { Touchable } from './Touchable'

type Props = { label: string; value: boolean; onChange: (value: boolean) => void; disabled?: boolean }

/** A switch without a visible label, for places where the label is already shown. */
export const Switch = (props: Props) => <Toggle {...props} />

/** A switch with its label in a row of a form. The whole row can be pressed. */
export const SwitchRow = (props: Props) => <Toggle {...props} showsLabel />

type StatusProps = Props & {
  /** The state that the server has confirmed. `value` can already be the new one. */
  isOn: boolean
  /** The name of the client or office, if the screen shows several */
  owner?: string
}

/** The switch at the top of a campaign's screen, which turns the campaign on or off. */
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

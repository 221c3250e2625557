import type { ReactNode } from 'react'
import { ActivityIndicator, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native'
import { color, radius, space } from '@/app/theme'
import { AppIcon, type IconName } from './AppIcon'
import { useKeepClear } from './KeepClear'
import { Text } from './Text'
import { Touchable } from './Touchable'

type ButtonProps = { title: string; onPress: () => void; disabled?: boolean; style?: StyleProp<ViewStyle> }

/** A text button in the blue header, at half opacity while disabled. */
export const Button = ({
  title,
  onPress,
  onLongPress,
  disabled,
  style,
}: ButtonProps & { onLongPress?: () => void }) => (
  <Touchable
    onPress={onPress}
    onLongPress={onLongPress}
    disabled={disabled}
    style={[styles.headerButton, disabled && styles.faint, style]}
    pressed={styles.faint}
  >
    <Text as="button" style={{ color: color.white }} numberOfLines={1}>
      {title}
    </Text>
  </Touchable>
)

const kinds = {
  main: { box: { backgroundColor: color.blueFill }, pressed: { backgroundColor: color.blueText }, text: color.white },
  second: {
    box: { backgroundColor: color.white, borderWidth: 1, borderColor: color.themeDarkGray },
    pressed: { backgroundColor: color.themeLightGray },
    text: color.gray,
  },
  destroys: { box: { backgroundColor: color.redStrong }, pressed: { opacity: 0.85 }, text: color.white },
}

type FlatProps = ButtonProps & {
  kind?: keyof typeof kinds
  /** Label for screen readers, if another button on the screen has the same title */
  label?: string
  /** Shows a spinner while the button's request is running. */
  busy?: boolean
  /** Fully round ends, as on the screens before the sign-in */
  round?: boolean
}

/** A filled or outlined button. A screen should have only one filled button. */
export function BottomFlatButton({ title, label, onPress, disabled, style, kind = 'main', busy, round }: FlatProps) {
  const look = kinds[kind]
  const view = useKeepClear()
  return (
    <Touchable
      ref={view}
      accessibilityLabel={label ?? title}
      aria-busy={busy}
      onPress={onPress}
      disabled={disabled || busy}
      style={[styles.flat, look.box, round && styles.round, disabled && styles.disabled, style]}
      pressed={look.pressed}
    >
      {busy ? (
        <ActivityIndicator aria-hidden color={look.text} />
      ) : (
        <Text as="button" numberOfLines={1} style={{ color: disabled ? color.disabledText : look.text }}>
          {title}
        </Text>
      )}
    </Touchable>
  )
}

type ImageTextProps = ButtonProps & { leftIcon?: IconName; children?: ReactNode }

/** A small text button that looks like a link, with an optional icon. */
export const ImageTextButton = ({ title, onPress, disabled, style, leftIcon, children }: ImageTextProps) => (
  <Touchable
    onPress={onPress}
    disabled={disabled}
    style={[styles.imageText, disabled && styles.faint, style]}
    pressed={styles.faint}
  >
    {leftIcon && <AppIcon name={leftIcon} size={16} color={color.blueText} />}
    <Text as="label" style={{ color: color.blueText }}>
      {title}
    </Text>
    {children}
  </Touchable>
)

const marks = {
  checkbox: { on: 'check-square', off: 'square', isSolid: true },
  radio: { on: 'check-circle', off: 'circle', isSolid: false },
} as const

/** The mark of a check box (any number of choices) or of a radio button (one of several). */
export const CheckMark = ({ of, checked, size = 18 }: { of: keyof typeof marks; checked: boolean; size?: number }) => {
  const { on, off, isSolid } = marks[of]
  return <AppIcon name={checked ? on : off} outline={!(checked && isSolid)} size={size} color={color.themeBlue} />
}

type CheckProps = {
  label: string
  checked: boolean
  onChange: (checked: boolean) => void
  /** Use "radio" for choices that exclude each other. */
  of?: keyof typeof marks
  disabled?: boolean
  children?: ReactNode
}

/**
 * A check box or radio button with its label. `children` follow the label and are pressed separately, for example a
 * link.
 */
export const CheckBox = ({ label, checked, onChange, of = 'checkbox', disabled, children }: CheckProps) => (
  <View style={styles.imageText}>
    <Touchable
      accessibilityRole={of}
      accessibilityState={{ checked }}
      aria-checked={checked}
      accessibilityLabel={label}
      onPress={() => onChange(!checked)}
      disabled={disabled}
      style={styles.check}
      pressed={styles.faint}
    >
      <View style={disabled && styles.faint}>
        <CheckMark of={of} checked={checked} />
      </View>
      <Text style={styles.checkLabel}>{label}</Text>
    </Touchable>
    {children}
  </View>
)

const styles = StyleSheet.create({
  headerButton: { minWidth: 44, height: 44, justifyContent: 'center', paddingHorizontal: space.l },
  faint: { opacity: 0.5 },
  flat: {
    height: 48,
    minWidth: 120,
    paddingHorizontal: space.xl,
    borderRadius: radius.m,
    alignItems: 'center',
    justifyContent: 'center',
  },
  round: { borderRadius: radius.pill },
  disabled: { backgroundColor: color.themeIconBg, borderWidth: 0 },
  imageText: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: space.s },
  check: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: space.m, flexShrink: 1 },
  checkLabel: { flexShrink: 1 },
})

import type { Dayjs } from 'dayjs'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { cleanNumber } from '@/app/stringUtils'
import { color, fontFamily, radius, space } from '@/app/theme'
import { IconButton } from './IconButton'
import { Segments } from './Segments'
import { Text, TextInput } from './Text'

type Props = { value: Dayjs; onChange: (time: Dayjs) => void; onSubmit: () => void }

const MINUTE_STEP = 5

/** A time picker. Hour and minute can be typed or changed with arrows. The date of `value` is kept. */
export function Clock({ value, onChange, onSubmit }: Props) {
  const noon = value.hour() < 12 ? 0 : 12
  const fives = value.minute() / MINUTE_STEP

  return (
    <View style={styles.clock}>
      <Dial
        label="Hour"
        text={value.format('h')}
        range={[1, 12]}
        onType={(hour) => onChange(value.hour((hour % 12) + noon))}
        onTurn={(by) => onChange(value.hour((value.hour() + by + 24) % 24))}
        onSubmit={onSubmit}
      />
      <Text aria-hidden style={styles.digits}>
        :
      </Text>
      <Dial
        label="Minute"
        text={value.format('mm')}
        range={[0, 59]}
        onType={(minute) => onChange(value.minute(minute))}
        onTurn={(by) =>
          onChange(value.minute((((by > 0 ? Math.floor(fives) : Math.ceil(fives)) + by) * MINUTE_STEP + 60) % 60))
        }
        onSubmit={onSubmit}
      />
      <Segments
        options={[
          { value: 0, title: 'AM' },
          { value: 12, title: 'PM' },
        ]}
        value={noon}
        onChange={(chosen) => onChange(value.hour((value.hour() % 12) + chosen))}
        style={styles.halves}
      />
    </View>
  )
}

type DialProps = {
  label: string
  text: string
  range: [number, number]
  onType: (value: number) => void
  onTurn: (by: 1 | -1) => void
  onSubmit: () => void
}

function Dial({ label, text, range: [least, most], onType, onTurn, onSubmit }: DialProps) {
  // Holds unfinished input, such as the "0" of "05", which isn't a valid hour yet.
  const [typed, setTyped] = useState<string>()
  const [isFocused, setFocused] = useState(false)

  const type = (input: string) => {
    const digits = cleanNumber(input).slice(-2)
    const fitting = Number(digits) > most ? digits.slice(-1) : digits
    setTyped(fitting)
    if (fitting && Number(fitting) >= least) onType(Number(fitting))
  }
  const turn = (by: 1 | -1) => {
    setTyped(undefined)
    onTurn(by)
  }

  return (
    <View style={styles.dial}>
      <IconButton icon="chevron-up" size={16} label={`${label} up`} onPress={() => turn(1)} style={styles.arrow} />
      <TextInput
        accessibilityLabel={label}
        value={typed ?? text}
        onChangeText={type}
        keyboardType="number-pad"
        selectTextOnFocus
        onFocus={() => setFocused(true)}
        onBlur={() => {
          setFocused(false)
          setTyped(undefined)
        }}
        onKeyPress={({ nativeEvent: { key } }) => {
          if (key === 'ArrowUp' || key === 'ArrowDown') turn(key === 'ArrowUp' ? 1 : -1)
        }}
        onSubmitEditing={onSubmit}
        style={[styles.digits, styles.box, isFocused && styles.focused]}
      />
      <IconButton icon="chevron-down" size={16} label={`${label} down`} onPress={() => turn(-1)} style={styles.arrow} />
    </View>
  )
}

const styles = StyleSheet.create({
  clock: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.s },
  dial: { width: 68 },
  arrow: { width: '100%' },
  digits: { fontFamily: fontFamily.RobotoMedium, fontSize: 30, lineHeight: undefined, textAlign: 'center' },
  box: {
    width: '100%',
    height: 60,
    padding: 0,
    borderRadius: radius.m,
    borderWidth: 2,
    borderColor: color.transparent,
    backgroundColor: color.themeLightBlue2,
  },
  focused: { borderColor: color.themeBlue, backgroundColor: color.white },
  halves: { width: 56, height: 90, flexDirection: 'column', marginLeft: space.xs },
})

import dayjs from 'dayjs'
import { useState, type ReactNode } from 'react'
import { Keyboard, StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import { readTime, timeOf } from '@/app/timeOfDay'
import { DatePicker } from '@/app/widgets/DatePicker'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import type { Hours } from './workingPlan'

/** A line of a plan: the day, then its start and its end. */
export const Columns = ({ day, children }: { day: ReactNode; children: ReactNode }) => (
  <View style={styles.columns}>
    <View style={styles.day}>{day}</View>
    <View style={styles.times}>{children}</View>
  </View>
)

export const Heading = () => (
  <Columns
    day={
      <Text as="label" style={styles.gray}>
        {strings.Day}
      </Text>
    }
  >
    {[strings.Start, strings.End].map((title) => (
      <Text key={title} as="label" style={[styles.gray, styles.timeTitle]}>
        {title}
      </Text>
    ))}
  </Columns>
)

type CellProps = { label: string; text: string; hint?: string; disabled?: boolean; onPress: () => void }

export const Cell = ({ label, text, hint, disabled, onPress }: CellProps) => (
  <Touchable
    accessibilityLabel={text ? `${label}, ${text}` : label}
    disabled={disabled}
    onPress={() => {
      Keyboard.dismiss()
      onPress()
    }}
    style={[styles.cell, disabled && styles.disabled]}
  >
    <Text numberOfLines={1} style={[disabled && styles.gray, !text && styles.hint]}>
      {text || hint}
    </Text>
  </Touchable>
)

const titles = { start: strings.Start, end: strings.End }

/** Any day will do on which no clock is changed. */
const onSomeDay = (text: string) => dayjs(`2001-01-15T${readTime(text) ?? timeOf(new Date())}`)

type HoursProps = {
  /** Whose they are, such as "Monday" */
  of: string
  hours: Hours
  onChange: (change: Partial<Hours>) => void
  show: (time: string) => string
  hints?: Hours
  disabled?: boolean
}

export function HoursCells({ of, hours, onChange, show, hints, disabled }: HoursProps) {
  const [asked, setAsked] = useState<keyof Hours>()
  return (
    <>
      {(['start', 'end'] as const).map((end) => (
        <View key={end} style={styles.time}>
          <Cell
            label={`${of} ${titles[end]}`}
            text={show(hours[end])}
            hint={hints?.[end]}
            disabled={disabled}
            onPress={() => setAsked(end)}
          />
        </View>
      ))}
      {asked && (
        <DatePicker
          mode="time"
          title={titles[asked]}
          value={onSomeDay(hours[asked])}
          min={asked === 'end' ? onSomeDay(hours.start) : undefined}
          onClose={() => setAsked(undefined)}
          onSubmit={(chosen) => {
            setAsked(undefined)
            onChange({ [asked]: timeOf(chosen) })
          }}
        />
      )}
    </>
  )
}

const styles = StyleSheet.create({
  columns: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  day: { flex: 2 },
  times: { flex: 3, flexDirection: 'row', gap: space.s },
  time: { flex: 1 },
  timeTitle: { flex: 1, textAlign: 'center' },
  cell: {
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: color.themeDarkGray,
  },
  disabled: { backgroundColor: color.themeLightGray, borderColor: color.hairline },
  gray: { color: color.gray },
  hint: { color: color.hint },
})

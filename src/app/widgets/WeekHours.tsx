import type { ComponentProps, ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { movedEnd } from '@/app/timeOfDay'
import { Text } from './Text'
import { ClockField } from './TimeWindow'

/** Rows in which the user sets the opening hours of a week: a day, its start and its end. */

export type Hours = { start: string; end: string }

const ends = [
  { end: 'start', title: strings.Start },
  { end: 'end', title: strings.End },
] as const

export const HoursHeading = ({ isShort }: { isShort?: boolean }) => (
  <View style={styles.line}>
    <Text as="label" style={[styles.day, isShort && styles.shortDay, styles.title]}>
      {strings.Day}
    </Text>
    {ends.map(({ title }) => (
      <Text key={title} as="label" style={[styles.time, styles.title, styles.centred]}>
        {title}
      </Text>
    ))}
  </View>
)

type Props = Pick<ComponentProps<typeof ClockField>, 'pattern' | 'format' | 'disabled'> & {
  /** The day's name for screen readers, such as "Monday" */
  of: string
  hours: Hours
  onChange: (change: Partial<Hours>) => void
  /** Placeholders for the empty times */
  hints?: Hours
  /** The earliest end while there is no start */
  earliest?: string
  /** The day's name is short ("Mon"), which leaves more space for the times. */
  isShort?: boolean
  /** The day's name, or a control that selects the day */
  children: ReactNode
}

export const HoursLine = ({ of, hours, onChange, hints, earliest, isShort, children, ...clock }: Props) => (
  <View style={styles.line}>
    <View style={[styles.day, isShort && styles.shortDay]}>{children}</View>
    {ends.map(({ end, title }) => (
      <View key={end} style={styles.time}>
        <ClockField
          {...clock}
          isNarrow
          label={`${of} ${title}`}
          title={title}
          placeholder={hints?.[end] ?? ''}
          value={hours[end]}
          earliest={end === 'end' ? hours.start || earliest : undefined}
          onChange={(time) => {
            const later = end === 'start' && movedEnd(time, hours.start, hours.end)
            onChange({ [end]: time, ...(later && { end: later.format(clock.pattern) }) })
          }}
        />
      </View>
    ))}
  </View>
)

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  day: { flex: 3, minWidth: 0 },
  shortDay: { flex: 1.2 },
  time: { flex: 2.2, minWidth: 0 },
  title: { color: color.gray },
  centred: { textAlign: 'center' },
})

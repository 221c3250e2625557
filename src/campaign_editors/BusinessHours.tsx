import { StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { capitalizeFirstLetter } from '@/app/stringUtils'
import { color, space } from '@/app/theme'
import { textOf } from '@/app/values'
import { CheckBox } from '@/app/widgets/Buttons'
import { Section } from '@/app/widgets/Layout'
import { Text } from '@/app/widgets/Text'
import { useFormField } from '@/campaigns/editing'
import { TimeChoice } from '@/campaigns/fields'
import { changedAt, type OfficeHoursRow } from '@/campaigns/form'
import { CLOCK_12, firstOf } from '@/campaigns/wire'

const WEEK = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday']

/** A row for each day, Monday first. A day is open when it has both times. */
export function readOfficeHours(officeHours: unknown): OfficeHoursRow[] {
  const stored = firstOf(officeHours)
  return [...new Set([...WEEK, ...Object.keys(stored)])].map((day) => {
    const hours = firstOf(stored[day])
    const [start, end] = [textOf(hours.start), textOf(hours.end)]
    return { day, start, end, isOpen: start !== '' && end !== '', isNamed: day in stored }
  })
}

export const writeOfficeHours = (rows: OfficeHoursRow[]) =>
  Object.fromEntries(
    rows
      .filter(({ isOpen, isNamed }) => isOpen || isNamed)
      .map(({ day, start, end, isOpen }) => [day, isOpen ? { start, end } : null]),
  )

export function BusinessHours() {
  const [rows, setRows] = useFormField('officeHours')
  return (
    <Section title={strings.BusinessHours}>
      <View style={styles.grid}>
        <View style={styles.row}>
          {[strings.Day, strings.Start, strings.End].map((title, column) => (
            <Text key={title} as="label" style={[column === 0 ? styles.day : styles.time, styles.title]}>
              {title}
            </Text>
          ))}
        </View>
        {rows.map((row, place) => (
          <Day key={row.day} {...row} onChange={(change) => setRows(changedAt(rows, place, () => change))} />
        ))}
      </View>
    </Section>
  )
}

function Day({
  day,
  start,
  end,
  isOpen,
  onChange,
}: OfficeHoursRow & { onChange: (change: Partial<OfficeHoursRow>) => void }) {
  const name = capitalizeFirstLetter(day)
  const time = { pattern: CLOCK_12, placeholder: '', disabled: !isOpen, isNarrow: true }
  return (
    <View style={styles.row}>
      <View style={styles.day}>
        <CheckBox label={name} checked={isOpen} onChange={(checked) => onChange({ isOpen: checked })} />
      </View>
      <View style={styles.time}>
        <TimeChoice
          {...time}
          label={`${name} ${strings.Start}`}
          value={start}
          onChange={(picked) => onChange({ start: picked })}
        />
      </View>
      <View style={styles.time}>
        <TimeChoice
          {...time}
          label={`${name} ${strings.End}`}
          value={end}
          earliest={start}
          onChange={(picked) => onChange({ end: picked })}
        />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  grid: { gap: space.s },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  title: { color: color.gray },
  day: { flex: 3, minWidth: 0 },
  time: { flex: 2.2, minWidth: 0 },
})

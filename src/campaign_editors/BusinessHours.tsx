import { StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { capitalizeFirstLetter } from '@/app/stringUtils'
import { space } from '@/app/theme'
import { textOf } from '@/app/values'
import { CheckBox } from '@/app/widgets/Buttons'
import { Section } from '@/app/widgets/Layout'
import { HoursHeading, HoursLine } from '@/app/widgets/WeekHours'
import { useFormField } from '@/campaigns/editing'
import { changedAt, type OfficeHoursRow } from '@/campaigns/form'
import { CLOCK_12, firstOf } from '@/campaigns/wire'

const WEEK = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday']

/** Returns a row for each day that the record contains, from Monday on. A day is open if it has both times. */
export const readOfficeHours = (officeHours: unknown): OfficeHoursRow[] =>
  Object.entries(firstOf(officeHours))
    .map(([day, hours]) => {
      const [start, end] = [textOf(firstOf(hours).start), textOf(firstOf(hours).end)]
      return { day, start, end, isOpen: start !== '' && end !== '' }
    })
    .sort((one, other) => WEEK.indexOf(one.day) - WEEK.indexOf(other.day))

export const writeOfficeHours = (rows: OfficeHoursRow[]) =>
  Object.fromEntries(rows.map(({ day, start, end, isOpen }) => [day, isOpen ? { start, end } : null]))

export function BusinessHours() {
  const [rows, setRows] = useFormField('officeHours')
  return (
    <Section title={strings.BusinessHours}>
      <View style={styles.grid}>
        <HoursHeading />
        {rows.map((row, index) => (
          <Day key={row.day} {...row} onChange={(change) => setRows(changedAt(rows, index, () => change))} />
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
  return (
    <HoursLine of={name} hours={{ start, end }} pattern={CLOCK_12} disabled={!isOpen} onChange={onChange}>
      <CheckBox label={name} checked={isOpen} onChange={(checked) => onChange({ isOpen: checked })} />
    </HoursLine>
  )
}

const styles = StyleSheet.create({
  grid: { gap: space.s },
})

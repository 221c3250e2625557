import dayjs from 'dayjs'
import { useState, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { SERVER_DAY } from '@/app/dateUtils'
import { strings } from '@/app/strings'
import { space } from '@/app/theme'
import { DateField } from '@/app/widgets/DateField'
import { Labelled } from '@/app/widgets/Fields'
import { FilterButton } from '@/app/widgets/Frame'
import { TwoButtonSheet } from '@/app/widgets/Overlay'
import { useValue, type Form } from '@/frames/form'

/** Days as "YYYY-MM-DD". An empty string means no limit. */
export type DateRange = { from: string; to: string }

const formatDay = (day: string, pattern = 'MMM D, YYYY') => dayjs(day).format(pattern)

/** Such as "Mar 1 – Mar 31, 2026"; empty if there is no limit on either side */
export function showRange({ from, to }: DateRange) {
  if (!from || !to) return from ? `Since ${formatDay(from)}` : to && `Until ${formatDay(to)}`
  return `${dayjs(from).isSame(to, 'year') ? formatDay(from, 'MMM D') : formatDay(from)} – ${formatDay(to)}`
}

/** The filter button in the header, and its sheet. "Cancel" closes the sheet without loading, but keeps its changes. */
export function FilterView({ onPressApply, children }: { onPressApply: () => void; children: ReactNode }) {
  const [isOpen, setOpen] = useState(false)
  const apply = () => {
    setOpen(false)
    onPressApply()
  }
  return (
    <>
      <FilterButton label={strings.Filters} onPress={() => setOpen(true)} />
      {isOpen && (
        <TwoButtonSheet
          isLow
          title={strings.Filters}
          cancel={{ title: strings.Cancel, onPress: () => setOpen(false) }}
          submit={{ title: strings.Apply, onPress: apply }}
        >
          <View style={styles.body}>{children}</View>
        </TwoButtonSheet>
      )}
    </>
  )
}

type RangeProps<F extends DateRange> = { form: Form<F>; /** Whether the dates can be cleared */ mayBeOpen?: boolean }

/** The fields "From" and "To". Neither date can pass the other. */
export function RangeFields<F extends DateRange>({ form, mayBeOpen }: RangeProps<F>) {
  const from = useValue(form, (values) => values.from)
  const to = useValue(form, (values) => values.to)
  const ends = [
    { name: 'from', label: strings.From, value: from, max: to },
    { name: 'to', label: strings.ToUpper, value: to, min: from },
  ]
  // TypeScript can't know that `name` is a field of F. It is: every F has the strings `from` and `to`.
  const set = (name: string, day: string) => form.set({ [name]: day } as Partial<F>)
  return (
    <View style={styles.range}>
      {ends.map(({ name, ...end }) => (
        <View key={name} style={styles.end}>
          <Labelled title={end.label}>
            <DateField
              {...end}
              placeholder="Any date"
              onChange={(day) => set(name, day.format(SERVER_DAY))}
              onClear={mayBeOpen ? () => set(name, '') : undefined}
            />
          </Labelled>
        </View>
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  body: { gap: space.l, paddingHorizontal: space.xl, paddingVertical: space.l },
  range: { flexDirection: 'row', flexWrap: 'wrap', gap: space.l },
  end: { flexGrow: 1, flexBasis: 155 },
})

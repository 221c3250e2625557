import dayjs, { type Dayjs } from 'dayjs'
import { useState } from 'react'
import { StyleSheet } from 'react-native'
import DateTimePicker from 'react-native-ui-datepicker'
import type { DateLike } from '@/app/dateUtils'
import { strings } from '@/app/strings'
import { color, radius, space, type } from '@/app/theme'
import { AppIcon } from './AppIcon'
import { Dialog, TwoButtons } from './Overlay'
import { Text } from './Text'
import { Touchable } from './Touchable'

type Props = {
  /** What the date is for: the title of its calendar, and a hint while there is none */
  label: string
  value?: DateLike
  onChange: (date: Dayjs) => void
  /** The first and the last day that can be chosen */
  min?: DateLike
  max?: DateLike
}

/** Shows a date as "3/07/2024" and opens a calendar to change it. */
export function DateField({ label, value, onChange, ...limits }: Props) {
  const [isOpen, setOpen] = useState(false)
  const date = value ? dayjs(value).format('M/DD/YYYY') : ''
  const close = () => setOpen(false)

  return (
    <>
      <Touchable
        accessibilityLabel={date ? `${label}, ${date}` : label}
        onPress={() => setOpen(true)}
        style={[styles.field, isOpen && styles.open]}
      >
        <Text numberOfLines={1} style={[styles.date, !date && styles.hint]}>
          {date || label}
        </Text>
        <AppIcon name="calendar-alt" size={16} />
      </Touchable>
      {isOpen && (
        <CalendarDialog
          title={label}
          start={value}
          {...limits}
          onClose={close}
          onSubmit={(chosen) => {
            onChange(chosen)
            close()
          }}
        />
      )}
    </>
  )
}

type CalendarProps = Pick<Props, 'min' | 'max'> & {
  title: string
  start?: DateLike
  onSubmit: (date: Dayjs) => void
  onClose: () => void
}

function CalendarDialog({ title, start, min, max, onSubmit, onClose }: CalendarProps) {
  const [date, setDate] = useState(() => dayjs(start))
  return (
    <Dialog
      title={title}
      onClose={onClose}
      buttons={
        <TwoButtons
          cancel={{ title: strings.Cancel, onPress: onClose }}
          submit={{ title: strings.Select, onPress: () => onSubmit(date) }}
        />
      }
    >
      <DateTimePicker
        mode="single"
        date={date}
        onChange={(change) => setDate(dayjs(change.date))}
        minDate={min}
        maxDate={max}
        containerHeight={WEEKDAYS_HEIGHT + 6 * CELL_HEIGHT}
        weekdaysHeight={WEEKDAYS_HEIGHT}
        monthsFormat="short"
        components={{
          IconPrev: <AppIcon name="chevron-left" size={16} />,
          IconNext: <AppIcon name="chevron-right" size={16} />,
        }}
        styles={calendar}
      />
    </Dialog>
  )
}

const WEEKDAYS_HEIGHT = 28
const CELL_HEIGHT = 44

const styles = StyleSheet.create({
  field: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: 14,
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: color.themeDarkGray,
    backgroundColor: color.white,
  },
  open: { borderColor: color.themeBlue },
  date: { flex: 1 },
  hint: { color: color.hint },
})

const text = { ...type.body, color: color.themeDarkText }
const selected = { backgroundColor: color.blueFill }
const selectedLabel = { ...type.name, color: color.white }
const caption = { ...type.name, color: color.themeDarkText }
const button = { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' } as const
const cell = { borderRadius: radius.m }

const calendar = {
  header: { marginBottom: space.xs },
  button_prev: button,
  button_next: button,
  month_selector: { height: 44, justifyContent: 'center', paddingHorizontal: space.xs },
  month_selector_label: caption,
  year_selector: { height: 44, paddingHorizontal: space.xs },
  year_selector_label: caption,
  weekday_label: { ...type.small, color: color.hint },
  day_cell: { padding: 2, alignItems: 'center' },
  day: { width: 40, borderRadius: radius.pill },
  day_label: text,
  today_label: { ...type.name, color: color.blueText },
  selected,
  selected_label: selectedLabel,
  month: cell,
  month_label: text,
  selected_month: selected,
  selected_month_label: selectedLabel,
  year: cell,
  year_label: text,
  selected_year: selected,
  selected_year_label: selectedLabel,
  disabled_label: { color: color.themePlaceholder },
} as const

import dayjs from 'dayjs'
import type { ComponentProps } from 'react'
import { timeOf, type TimeOfDay, type TimeRange } from '@/app/timeOfDay'
import { TimeRangeField } from './DateField'

type Props = Omit<ComponentProps<typeof TimeRangeField>, 'from' | 'to' | 'onChange'> & {
  value?: Partial<TimeRange>
  onChange: (window: TimeRange) => void
}

/** Pickers want a whole date. On this day no clock was put forward, so it has every time. */
export const onAnyDay = (time: TimeOfDay) => dayjs(`2024-01-15T${time}`)

/** The hours of a day in which texts may go out: "10:00 AM - 5:00 PM". */
export const TimeWindow = ({ value, onChange, ...field }: Props) => (
  <TimeRangeField
    {...field}
    from={value?.from && onAnyDay(value.from)}
    to={value?.to && onAnyDay(value.to)}
    onChange={({ from, to }) => onChange({ from: timeOf(from), to: timeOf(to) })}
  />
)

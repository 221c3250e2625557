import type { ComponentProps } from 'react'
import { onAnyDay, timeOf, type TimeRange } from '@/app/timeOfDay'
import { TimeField, TimeRangeField } from './DateField'

type Props = Omit<ComponentProps<typeof TimeRangeField>, 'from' | 'to' | 'onChange'> & {
  value?: Partial<TimeRange>
  onChange: (window: TimeRange) => void
}

/** The hours of a day in which texts may go out: "10:00 AM - 5:00 PM". */
export const TimeWindow = ({ value, onChange, ...field }: Props) => (
  <TimeRangeField
    {...field}
    from={onAnyDay(value?.from)}
    to={onAnyDay(value?.to)}
    onChange={({ from, to }) => onChange({ from: timeOf(from), to: timeOf(to) })}
  />
)

type ClockProps = Omit<ComponentProps<typeof TimeField>, 'value' | 'onChange' | 'min' | 'max'> & {
  value?: string
  onChange: (time: string) => void
  /** In which the server writes it. It is shown so too, unless there is a `format`. */
  pattern: string
  earliest?: string
}

/** One time of day that a form holds as the server writes it. */
export const ClockField = ({ value, onChange, pattern, earliest, ...field }: ClockProps) => (
  <TimeField
    format={pattern}
    {...field}
    value={onAnyDay(value)}
    min={onAnyDay(earliest)}
    onChange={(time) => onChange(time.format(pattern))}
  />
)

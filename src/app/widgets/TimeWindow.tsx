import type { ComponentProps } from 'react'
import { onAnyDay, timeOf, type TimeOfDay, type TimeRange } from '@/app/timeOfDay'
import { TimeField, TimeRangeField } from './DateField'

type Props = Omit<ComponentProps<typeof TimeRangeField>, 'from' | 'to' | 'onChange'> & {
  value?: Partial<TimeRange>
  onChange: (end: keyof TimeRange, time: TimeOfDay) => void
}

/** The hours of a day in which texts may go out: "10:00 AM - 5:00 PM". */
export const TimeWindow = ({ value, onChange, ...field }: Props) => (
  <TimeRangeField
    {...field}
    from={onAnyDay(value?.from)}
    to={onAnyDay(value?.to)}
    onChange={(end, time) => onChange(end, timeOf(time))}
  />
)

type ClockProps = Omit<ComponentProps<typeof TimeField>, 'value' | 'text' | 'onChange' | 'min' | 'max'> & {
  value?: string
  onChange: (time: string) => void
  /** In which the server writes it. It is shown so too, unless there is a `format`. */
  pattern: string
  earliest?: string
}

/**
 * One time of day that a form holds as the server writes it. What the picker can't read, such as the "24:00" with which a
 * day may end, is shown as it is.
 */
export const ClockField = ({ value, onChange, pattern, earliest, ...field }: ClockProps) => (
  <TimeField
    format={pattern}
    {...field}
    value={onAnyDay(value)}
    text={value}
    min={onAnyDay(earliest)}
    onChange={(time) => onChange(time.format(pattern))}
  />
)

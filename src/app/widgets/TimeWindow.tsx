import type { ComponentProps } from 'react'
import { movedEnd, onAnyDay, readTime, timeOf, type TimeOfDay, type TimeRange } from '@/app/timeOfDay'
import { TimeField, TimeRangeField } from './DateField'

type Props = Omit<ComponentProps<typeof TimeRangeField>, 'from' | 'to' | 'text' | 'onChange'> & {
  value?: Partial<TimeRange>
  /** Called twice if a new "From" moves "To" as well. */
  onChange: (end: keyof TimeRange, time: TimeOfDay) => void
}

/**
 * The time of day in which texts may be sent, such as "10:00 AM - 5:00 PM". An end that the picker can't parse, such as
 * "24:00", is shown unchanged.
 */
export const TimeWindow = ({ value, onChange, ...field }: Props) => (
  <TimeRangeField
    {...field}
    from={onAnyDay(value?.from)}
    to={onAnyDay(value?.to)}
    text={value}
    onChange={(end, time) => {
      onChange(end, timeOf(time))
      const movedTo = end === 'from' && movedEnd(timeOf(time), value?.from, value?.to)
      if (movedTo) onChange('to', timeOf(movedTo))
    }}
  />
)

type ClockProps = Omit<ComponentProps<typeof TimeField>, 'value' | 'text' | 'onChange' | 'min' | 'max'> & {
  value?: string
  onChange: (time: string) => void
  /** The server's format of the time. It is also the shown format, unless `format` is set. */
  pattern: string
  earliest?: string
}

/**
 * A field for a time that the form stores in the server's format. Text that the picker can't parse, such as "24:00" for
 * the end of a day, is shown unchanged.
 */
export const ClockField = ({ value, onChange, pattern, earliest, ...field }: ClockProps) => (
  <TimeField
    format={pattern}
    {...field}
    value={onAnyDay(value)}
    text={value}
    min={onAnyDay(earliest)}
    // If the user confirms the old time, its text stays: "09:00 AM" isn't changed to "9:00 AM".
    onChange={(time) => timeOf(time) !== readTime(value) && onChange(time.format(pattern))}
  />
)

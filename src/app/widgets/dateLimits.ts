import dayjs, { type Dayjs } from 'dayjs'
import type { DateLike } from '@/app/dateUtils'

export type DateMode = 'date' | 'time' | 'datetime'

/** The earliest and the latest allowed value. In mode "date" only their days count, in mode "time" only their times. */
export type DateLimits = { min?: DateLike | null; max?: DateLike | null }

/** Returns undefined if the value is missing or not a valid date. */
export const dateOf = (value?: DateLike | null) => (value && dayjs(value).isValid() ? dayjs(value) : undefined)

export const onDay = (day: Dayjs, time: Dayjs) => day.hour(time.hour()).minute(time.minute()).startOf('minute')

/** Returns `value` if it is within the limits, otherwise the limit that it exceeds. */
export function withinLimits(value: Dayjs, mode: DateMode, limits: DateLimits) {
  const [min, max] = [dateOf(limits.min), dateOf(limits.max)].map(
    (limit) => limit && { date: onDay(limit, value), time: onDay(value, limit), datetime: onDay(limit, limit) }[mode],
  )
  if (min && value.isBefore(min, 'minute')) return min
  if (max && value.isAfter(max, 'minute')) return max
  return value
}

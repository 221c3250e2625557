import dayjs, { type Dayjs } from 'dayjs'
import type { DateLike } from '@/app/dateUtils'

export type DateMode = 'date' | 'time' | 'datetime'

/** The earliest and the latest choice. Of a date's limits only the day counts, of a time's only the time of day. */
export type DateLimits = { min?: DateLike | null; max?: DateLike | null }

/** Nothing for what is unset or no date. */
export const dateOf = (value?: DateLike | null) => (value && dayjs(value).isValid() ? dayjs(value) : undefined)

export const onDay = (day: Dayjs, time: Dayjs) => day.hour(time.hour()).minute(time.minute()).startOf('minute')

/** The value itself where it may be chosen, else the limit that it has passed. */
export function withinLimits(value: Dayjs, mode: DateMode, limits: DateLimits) {
  const [min, max] = [dateOf(limits.min), dateOf(limits.max)].map(
    (limit) => limit && { date: onDay(limit, value), time: onDay(value, limit), datetime: onDay(limit, limit) }[mode],
  )
  if (min && value.isBefore(min, 'minute')) return min
  if (max && value.isAfter(max, 'minute')) return max
  return value
}

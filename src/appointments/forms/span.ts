import dayjs, { type Dayjs } from 'dayjs'
import { serverTime } from '@/app/dateUtils'
import { APPOINTMENT_TIME } from '@/services/appointments'
import type { Sparse } from '@/services/records'

/** A start and an end time, in the server's format */
export type Span = { start_datetime: string; end_datetime: string }

export const DEFAULT_MINUTES = 30

export const spanFrom = (start: Dayjs, minutes = DEFAULT_MINUTES): Span => ({
  start_datetime: start.format(APPOINTMENT_TIME),
  end_datetime: start.add(minutes, 'minute').format(APPOINTMENT_TIME),
})

export const spanOf = ({ start_datetime, end_datetime }: Sparse<Span>): Span => ({
  start_datetime: start_datetime ?? '',
  end_datetime: end_datetime ?? '',
})

/**
 * Moves the start of a span. On the same day, the end stays if it is still after the start. Otherwise it moves too, and
 * the span keeps its length. A span of a day or more, such as a holiday, can also begin on another day and keep its end.
 */
export function withStart(start: Dayjs, { start_datetime, end_datetime }: Span): Span {
  // The form doesn't show seconds, so they don't count.
  const [oldStart, end] = [start_datetime, end_datetime].map((time) => serverTime(time)?.startOf('minute'))
  // Negative if a stored appointment ends before it starts.
  const minutes = oldStart && end ? end.diff(oldStart, 'minute') : 0
  const canKeepEnd = start.isSame(oldStart, 'day') || minutes >= 24 * 60
  if (canKeepEnd && end?.isAfter(start)) return { start_datetime: start.format(APPOINTMENT_TIME), end_datetime }
  return spanFrom(start, minutes > 0 ? minutes : DEFAULT_MINUTES)
}

/** The earliest start that the user can pick: now, or the current start if that is already in the past */
export const earliestStart = (start: Dayjs | undefined, now = dayjs()) => (start?.isBefore(now) ? start : now)

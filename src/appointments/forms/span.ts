import dayjs, { type Dayjs } from 'dayjs'
import { APPOINTMENT_TIME } from '@/services/appointments'
import type { Sparse } from '@/services/records'

/** A start and an end as the server writes them. */
export type Span = { start_datetime: string; end_datetime: string }

export const USUAL_MINUTES = 30

export const spanFrom = (start: Dayjs, minutes = USUAL_MINUTES): Span => ({
  start_datetime: start.format(APPOINTMENT_TIME),
  end_datetime: start.add(minutes, 'minute').format(APPOINTMENT_TIME),
})

export const spanOf = ({ start_datetime, end_datetime }: Sparse<Span>): Span => ({
  start_datetime: start_datetime ?? '',
  end_datetime: end_datetime ?? '',
})

/** Nothing is moved into the past, but what stands there may stay. */
export const earliestStart = (start: Dayjs | undefined, now = dayjs()) => (start?.isBefore(now) ? start : now)

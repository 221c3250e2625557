import dayjs, { type Dayjs } from 'dayjs'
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

/** The earliest start that the user can pick: now, or the current start if that is already in the past */
export const earliestStart = (start: Dayjs | undefined, now = dayjs()) => (start?.isBefore(now) ? start : now)

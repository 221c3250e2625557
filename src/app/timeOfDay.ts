import dayjs, { type Dayjs } from 'dayjs'
import { SERVER_DAY, serverTime, twoDigits, type DateLike } from './dateUtils'

/** A time of day as "HH:mm". It has no date or time zone, so neither can change it. */
export type TimeOfDay = string

export type TimeRange = { from: TimeOfDay; to: TimeOfDay }

/** Parses a time from the server: "09:05 PM", "9:05 pm", "21:05" or "21:05:00". Returns undefined for anything else. */
export function readTime(text: unknown): TimeOfDay | undefined {
  const [, hours, minutes, half] = /^(\d\d?):([0-5]\d)(?::[0-5]\d)?\s*([ap]m)?$/i.exec(String(text).trim()) ?? []
  const hour = Number(hours)
  if (!minutes || hour > (half ? 12 : 23)) return undefined
  return `${twoDigits(half ? (hour % 12) + (/p/i.test(half) ? 12 : 0) : hour)}:${minutes}`
}

export const timeOf = (date: DateLike): TimeOfDay => dayjs(date).format('HH:mm')

/**
 * Converts a time of day to a full date, which pickers and format functions need. The date is fixed, and not one on
 * which clocks change, so that every time exists.
 */
export function onAnyDay(text: unknown) {
  const time = readTime(text)
  return time ? dayjs(`2024-01-15T${time}`) : undefined
}

/** The end of a time range that must not continue after midnight */
export const endWithinDay = (start: Dayjs, end: Dayjs) => (end.isSame(start, 'day') ? end : start.endOf('day'))

/**
 * The new end of a time range whose start was moved past its end: the range keeps its length, within the day. Returns
 * undefined if the end can stay.
 */
export function movedEnd(newStart: string, oldStart?: string, oldEnd?: string) {
  const [start, previous, end] = [newStart, oldStart, oldEnd].map(onAnyDay)
  if (!start || !previous || !end || start.isBefore(end) || end.isBefore(previous)) return undefined
  return endWithinDay(start, start.add(end.diff(previous)))
}

/** "21:05" → "9:05 PM"; undefined → "" */
export function showTime(time?: TimeOfDay) {
  if (!time) return ''
  const hour = Number(time.slice(0, 2))
  return `${hour % 12 || 12}${time.slice(2)} ${hour < 12 ? 'AM' : 'PM'}`
}

export const showTimeRange = (range?: Partial<TimeRange>) =>
  [showTime(range?.from), showTime(range?.to)].filter(Boolean).join(' - ')

/** "21:05" → "09:05 PM", the format that the server expects */
export const wireTime = (time: TimeOfDay) => showTime(time).padStart(8, '0')

/**
 * Returns the day of a date from the server as "YYYY-MM-DD". If the text starts with the year, its day is used as it
 * is, because a conversion between time zones could change it. Other formats are parsed by `serverTime`.
 */
export function readDay(text: string | null | undefined) {
  const [, year, month, day] = /^(\d{4})-(\d\d?)-(\d\d?)(?!\d)/.exec(text ?? '') ?? []
  if (!year) return serverTime(text)?.format(SERVER_DAY)
  const date = `${year}-${twoDigits(Number(month))}-${twoDigits(Number(day))}`
  return dayjs(date, SERVER_DAY, true).isValid() ? date : undefined
}

import dayjs from 'dayjs'
import { SERVER_DAY, serverTime, twoDigits, type DateLike } from './dateUtils'

/** What a clock shows, as "HH:mm". It belongs to no day and no zone, so neither can shift it. */
export type TimeOfDay = string

export type TimeRange = { from: TimeOfDay; to: TimeOfDay }

/** Reads a time as servers write it: "09:05 PM", "9:05 pm", "21:05" or "21:05:00". Nothing when it is none. */
export function readTime(text: unknown): TimeOfDay | undefined {
  const [, hours, minutes, half] = /^(\d\d?):([0-5]\d)(?::[0-5]\d)?\s*([ap]m)?$/i.exec(String(text).trim()) ?? []
  const hour = Number(hours)
  if (!minutes || hour > (half ? 12 : 23)) return undefined
  return `${twoDigits(half ? (hour % 12) + (/p/i.test(half) ? 12 : 0) : hour)}:${minutes}`
}

export const timeOf = (date: DateLike): TimeOfDay => dayjs(date).format('HH:mm')

/** Pickers and patterns want a whole date. On this day no clock was put forward, so it has every time. */
export function onAnyDay(text: unknown) {
  const time = readTime(text)
  return time ? dayjs(`2024-01-15T${time}`) : undefined
}

/** "21:05" → "9:05 PM"; no time, no text. */
export function showTime(time?: TimeOfDay) {
  if (!time) return ''
  const hour = Number(time.slice(0, 2))
  return `${hour % 12 || 12}${time.slice(2)} ${hour < 12 ? 'AM' : 'PM'}`
}

export const showTimeRange = (range?: Partial<TimeRange>) =>
  [showTime(range?.from), showTime(range?.to)].filter(Boolean).join(' - ')

/** "21:05" → "09:05 PM", the form in which the server takes times. */
export const wireTime = (time: TimeOfDay) => showTime(time).padStart(8, '0')

/**
 * The day of a server's date, as "YYYY-MM-DD". One that begins with the year is that day everywhere, west of UTC too;
 * others are read like any of its times.
 */
export function readDay(text: string | null | undefined) {
  const [, year, month, day] = /^(\d{4})-(\d\d?)-(\d\d?)(?!\d)/.exec(text ?? '') ?? []
  if (!year) return serverTime(text)?.format(SERVER_DAY)
  const date = `${year}-${twoDigits(Number(month))}-${twoDigits(Number(day))}`
  return dayjs(date, SERVER_DAY, true).isValid() ? date : undefined
}

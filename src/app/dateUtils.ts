import dayjs, { type Dayjs } from 'dayjs'
import customParseFormat from 'dayjs/plugin/customParseFormat'

dayjs.extend(customParseFormat)

export type DateLike = Date | Dayjs | string | number

/** The format of days in the device's storage */
export const DAY = 'DD/MM/YYYY'

/** The format of days in requests to the server */
export const SERVER_DAY = 'YYYY-MM-DD'

export const DAY_MS = 86_400_000

export const storedToday = () => dayjs().format(DAY)
/** The day that is `days` days from today (negative for the past), in the server's format */
export const dayFromToday = (days: number) => dayjs().add(days, 'day').format(SERVER_DAY)

/** Matches times that start with the year, such as "2026-03-05 15:07:00.0" or "2026-03-05T15:07:00.000+0000" */
const yearFirst = /^(\d{4}-\d\d-\d\d)[T ](\d\d:\d\d(?::\d\d)?)(?:\.(\d+))? ?(Z|[+-]\d\d(?::?\d\d)?)?$/

const otherForms = ['M/D/YYYY', 'MM/DD/YYYY', 'M/DD/YYYY', 'MMM D, YYYY', 'MMM DD, YYYY', SERVER_DAY].flatMap((day) =>
  ['', ' h:mm A', ' hh:mm A', ' h:mm:ss A', ' hh:mm:ss A', ' HH:mm', ' HH:mm:ss'].map((clock) => day + clock),
)

/**
 * Parses a time from the server. Use this instead of `Date` or `dayjs`, because phones parse only strict ISO by
 * themselves. A time without a zone is in the device's zone. Returns undefined if `value` is missing or not a time.
 */
export function serverTime(value: DateLike | null | undefined): Dayjs | undefined {
  if (value == null) return undefined
  const time = typeof value === 'string' ? timeIn(value.trim()) : dayjs(value)
  return time.isValid() ? time : undefined
}

function timeIn(text: string) {
  const [, day, clock = '', fraction = '', zone = ''] = yearFirst.exec(text) ?? []
  if (!day) return /^\d{12,}$/.test(text) ? dayjs(Number(text)) : dayjs(text, otherForms, true)
  const offset = zone.length > 1 ? `${zone.slice(0, 3)}:${zone.slice(3).replace(':', '') || '00'}` : zone
  return dayjs(`${day}T${clock.padEnd(8, ':00')}.${fraction.padEnd(3, '0').slice(0, 3)}${offset}`)
}

/** For sorting records by time. A record without a time counts as the oldest. */
export const serverMs = (value: DateLike | null | undefined) => serverTime(value)?.valueOf() ?? 0

export const twoDigits = (value: number) => String(value).padStart(2, '0')

/** 65 → "1:05", 3725 → "1:02:05" */
export function fancyTimeFormat(seconds: number) {
  const whole = Math.floor(seconds)
  const [hours, minutes] = [Math.floor(whole / 3600), Math.floor((whole % 3600) / 60)]
  return `${hours ? `${hours}:${twoDigits(minutes)}` : minutes}:${twoDigits(whole % 60)}`
}

export const substractMonths = (date: DateLike, months: number, pattern = 'M/DD/YYYY') =>
  dayjs(date).subtract(months, 'month').format(pattern)

export const substractDays = (date: DateLike, days: number) => dayjs(date).subtract(days, 'day').toDate()

export const previousDate = (date: DateLike, days = 0, pattern = 'M/DD/YYYY') =>
  dayjs(date).subtract(days, 'day').format(pattern)

export const nextDate = (date: DateLike, days = 0, pattern = 'M/DD/YYYY') =>
  dayjs(date).add(days, 'day').format(pattern)

/** The last `count` days before today, starting with yesterday */
export const lastDates = (count: number) =>
  Array.from({ length: Math.max(0, count) }, (_, index) => previousDate(new Date(), index + 1, DAY))

/** The number of days between two stored days, or 0 if one of them isn't valid */
export function dayDifference(from: string, to: string) {
  const [start, end] = [dayjs(from, DAY, true), dayjs(to, DAY, true)]
  return start.isValid() && end.isValid() ? Math.round(end.diff(start, 'day', true)) : 0
}

/**
 * Formats a message's time: only the time within the last hour, with the day within this year, otherwise with the year
 * too.
 */
export function messageTime(
  date: DateLike | null | undefined,
  clock: 'h:mm A' | 'hh:mm A',
  now: DateLike = new Date(),
) {
  const [time, present] = [serverTime(date), dayjs(now)]
  if (!time) return ''
  if (time.year() !== present.year()) return time.format('ddd, MMM D, YYYY h:mm A')
  const minutesAgo = (present.valueOf() - time.valueOf()) / 60_000
  return time.format(minutesAgo > 0 && minutesAgo < 60 ? clock : 'ddd, MMM D, h:mm A')
}

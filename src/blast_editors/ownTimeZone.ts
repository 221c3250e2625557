import { joinWords } from '@/app/values'
import { timeZone } from '@/platform/timeZone'
import type { TimeZoneOption } from '@/services/timezones'

/** What the server's list may call the American time zones, by their standard time in minutes behind UTC */
const names: Record<number, string> = {
  240: 'AST|Atlantic',
  300: 'EST|Eastern',
  360: 'CST|Central',
  420: 'MST|Mountain',
  480: 'PST|Pacific',
  540: 'AKST|Alaska',
  600: 'HST|Hawaii',
}

/** The phone's standard time. Daylight saving time, in January or July, is the smaller of the two. */
const standardOffset = () => Math.max(...[0, 6].map((month) => new Date(2024, month).getTimezoneOffset()))

/**
 * Returns the code of the phone's own time zone in the server's list, or the first code if the list doesn't have it.
 * Phones only report a place, such as "America/Los_Angeles". The list may have "PST" or "Pacific Time" instead.
 */
export function ownTimeZone(zones: readonly TimeZoneOption[], place = timeZone(), offset = standardOffset()) {
  // A name before a slash is that of an ocean: "Pacific/Auckland".
  const isNamed = names[offset] && new RegExp(`\\b(${names[offset]})\\b(?!/)`, 'i')
  const own =
    zones.find(({ code }) => code === place) ??
    zones.find(({ code, description }) => isNamed && isNamed.test(joinWords(code, description)))
  return (own ?? zones[0])?.code
}

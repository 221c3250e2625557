export const minuteMs = 60_000
export const dayMs = 24 * 60 * minuteMs

/** The given time, or the same time of day on Monday if it falls on a weekend. */
export function onWorkday(time: number) {
  const date = new Date(time)
  const daysToMonday = { 6: 2, 0: 1 }[date.getDay()] ?? 0
  return date.setDate(date.getDate() + daysToMonday)
}

import dayjs from 'dayjs'
import { SERVER_DAY, serverTime } from '@/app/dateUtils'
import { isSameId } from '@/app/values'
import type { AppointmentCalendar, AppointmentRecord, CalendarView, UnavailablePeriod } from '@/services/appointments'
import type { Id } from '@/services/records'

/** A date such as "2026-03-07". Days can be compared as strings. */
export type Day = string

export const dayOf = (date?: dayjs.ConfigType): Day => dayjs(date).format(SERVER_DAY)

/** A range of days to request from the server, both ends included */
export type Days = { start: Day; end: Day }

export const daysFrom = (start: Day): Days => ({ start, end: dayOf(dayjs(start).add(5, 'month')) })

export const daysAround = (today: Day): Days => ({
  ...daysFrom(today),
  start: dayOf(dayjs(today).subtract(1, 'month')),
})

export const holds = ({ start, end }: Days, day: Day) => start <= day && day <= end

export type AppointmentEntry = AppointmentRecord & { type: 'appointments' }
export type PeriodEntry = UnavailablePeriod & { type: 'unavailables' }
/** An entry from a list that the app doesn't know. Only its times are shown. */
type OtherEntry = UnavailablePeriod & { type: 'other' }
export type CalendarEntry = AppointmentEntry | PeriodEntry | OtherEntry

export type Schedule = Days & { entries: Record<Day, CalendarEntry[]> }

/** Merges the lists of a reply. Returns the entries that start on each day, earliest first. */
export function entriesOf(calendar: AppointmentCalendar) {
  // Thousands of appointments start at the same few hundred times. Parsing is slow, so each time is parsed once.
  const byStart = new Map<string, CalendarEntry[]>()
  for (const [name, list] of Object.entries(calendar)) {
    const type = name === 'appointments' || name === 'unavailables' ? name : 'other'
    for (const record of Array.isArray(list) ? list : []) {
      const start = record.start_datetime ?? ''
      if (!byStart.has(start)) byStart.set(start, [])
      byStart.get(start)?.push({ ...record, type })
    }
  }
  const starts = [...byStart].flatMap(([start, entries]) => {
    const time = serverTime(start)
    return time ? { time, entries } : []
  })
  const days: Schedule['entries'] = {}
  for (const { time, entries } of starts.sort((one, other) => one.time.diff(other.time)))
    (days[dayOf(time)] ??= []).push(...entries)
  return days
}

/** A row of the agenda: an entry, or a day on which none starts. `place` is the entry's position in its day, from 0. */
export type AgendaRow = { day: Day; place: number; entry?: CalendarEntry }

export function agendaRows({ start, end, entries }: Schedule): AgendaRow[] {
  const rows: AgendaRow[] = []
  for (let day = start; day <= end; day = dayOf(dayjs(day).add(1, 'day'))) {
    const starting = entries[day] ?? []
    rows.push(...(starting.length ? starting.map((entry, place) => ({ day, place, entry })) : [{ day, place: 0 }]))
  }
  return rows
}

/** The part of an earlier schedule that covers the requested days. Undefined if the first of them is missing in it. */
export const knownPart = (earlier: Schedule, { start, end }: Days): Schedule | undefined =>
  holds(earlier, start) ? { ...earlier, start, end: end < earlier.end ? end : earlier.end } : undefined

export const allProviders: CalendarView = { filterType: 'provider' }

/**
 * Returns the view of all providers or all services if the view's own provider or service no longer exists. While
 * `choices` isn't loaded, returns the view unchanged.
 */
export function validView(view: CalendarView, choices: { id: Id }[] | undefined): CalendarView {
  const isGone = choices?.every(({ id }) => !isSameId(id, view.filterItem))
  return isGone ? { filterType: view.filterType } : view
}

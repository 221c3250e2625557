import dayjs from 'dayjs'
import { SERVER_DAY, serverTime } from '@/app/dateUtils'
import { isSameId } from '@/app/values'
import type { AppointmentCalendar, AppointmentRecord, CalendarView, UnavailablePeriod } from '@/services/appointments'
import type { Id } from '@/services/records'

/** "2026-03-07". As texts, days stand in their order. */
export type Day = string

export const dayOf = (date?: dayjs.ConfigType): Day => dayjs(date).format(SERVER_DAY)

/** The days that the server is asked for, both ends included. */
export type Days = { start: Day; end: Day }

export const daysFrom = (start: Day): Days => ({ start, end: dayOf(dayjs(start).add(5, 'month')) })

export const daysAround = (today: Day): Days => ({
  ...daysFrom(today),
  start: dayOf(dayjs(today).subtract(1, 'month')),
})

export const holds = ({ start, end }: Days, day: Day) => start <= day && day <= end

export type AppointmentEntry = AppointmentRecord & { type: 'appointments' }
export type PeriodEntry = UnavailablePeriod & { type: 'unavailables' }
/** Of a list that the app doesn't know it shows only the times. */
type OtherEntry = UnavailablePeriod & { type: 'other' }
export type CalendarEntry = AppointmentEntry | PeriodEntry | OtherEntry

export type Schedule = Days & { entries: Record<Day, CalendarEntry[]> }

/** All lists of a reply as one: for each day what starts on it, earliest first. */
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

/** A row for each entry, under the day on which it starts, and one for each day that has none. */
export type AgendaRow = { day: Day; place: number; entry?: CalendarEntry }

export function agendaRows({ start, end, entries }: Schedule): AgendaRow[] {
  const rows: AgendaRow[] = []
  for (let day = start; day <= end; day = dayOf(dayjs(day).add(1, 'day'))) {
    rows.push(...(entries[day]?.map((entry, place) => ({ day, place, entry })) ?? [{ day, place: 0 }]))
  }
  return rows
}

/** What an earlier schedule already knows of the days that are asked for now. */
export const knownPart = (earlier: Schedule, { start, end }: Days): Schedule | undefined =>
  holds(earlier, start) ? { ...earlier, start, end: end < earlier.end ? end : earlier.end } : undefined

export const allProviders: CalendarView = { filterType: 'provider' }

/** A view of somebody or something that is gone becomes that of its whole group. A list that isn't there says nothing. */
export function validView(view: CalendarView, choices: { id: Id }[] | undefined): CalendarView {
  const isGone = choices?.every(({ id }) => !isSameId(id, view.filterItem))
  return isGone ? { filterType: view.filterType } : view
}

import { isRecord, jsonIn } from '@/app/values'
import { WEEK_DAYS } from '@/app/weekDays'
import type { Hours } from '@/app/widgets/WeekHours'

/** The time format in a stored plan, whose times can also be empty */
export const PLAN_CLOCK = 'HH:mm'

export type WorkingDayRow = Hours & {
  day: string
  isSelect: boolean
  /** Stored hours that are too incomplete for a working day. They are saved unchanged until the user edits the row. */
  incomplete?: Hours
}

/** A break of the plan, with all further fields that the stored break has */
export type BreakRow = Hours & { day: string; isEdit: boolean; isSelect?: boolean }

export type WorkingPlan = {
  days: WorkingDayRow[]
  breaks: BreakRow[]
  /** The stored text, if it contains no days, such as "default". It is saved unchanged unless the user ticks a day. */
  unread?: string
}

/** The differences between a provider's plan and the company's */
export type PlanVariant = {
  /** Whether an empty stored plan is saved as empty text. Otherwise it is saved as a week without working days. */
  keepsEmptyText: boolean
  isWorking: (stored: Hours) => boolean
  /** The hours of a day off, and the times that replace missing ones */
  defaultHours: Hours
  /** The format in which the hours of a day are shown */
  dayFormat: string
  showsHoursOfDayOff: boolean
  newBreak: Hours & { day: string }
  hasBreakHeading: boolean
  /** Placeholders for the empty times of a break */
  breakHints: Hours
  canCloseBreak: (row: BreakRow) => boolean
  canRemoveOpenBreak: boolean
  /** The key of a day in the saved plan. It also assigns the breaks to their day. */
  keyOf: (day: string) => string
  writeBreak: (row: BreakRow) => Hours
}

export const DAY_KEYS = WEEK_DAYS.map(({ title }) => title.toLowerCase())

export const providerPlan: PlanVariant = {
  keepsEmptyText: false,
  isWorking: ({ start }) => start !== '',
  defaultHours: { start: '09:00', end: '18:00' },
  dayFormat: 'h:mm A',
  showsHoursOfDayOff: false,
  newBreak: { start: '09:00', end: '09:00', day: 'monday' },
  hasBreakHeading: false,
  breakHints: { start: '', end: '' },
  canCloseBreak: () => true,
  canRemoveOpenBreak: false,
  keyOf: (day) => day.toLowerCase(),
  writeBreak: (row) => row,
}

export const companyPlan: PlanVariant = {
  keepsEmptyText: true,
  isWorking: ({ start, end }) => start !== '' && end !== '',
  defaultHours: { start: '', end: '' },
  dayFormat: PLAN_CLOCK,
  showsHoursOfDayOff: true,
  newBreak: { start: '', end: '', day: '' },
  hasBreakHeading: true,
  breakHints: { start: 'Start', end: 'End' },
  canCloseBreak: ({ day, start, end }) => Boolean(day && start && end),
  canRemoveOpenBreak: true,
  keyOf: (day) => day,
  writeBreak: ({ start, end }) => ({ start, end }),
}

type Stored = Record<string, unknown>

const timeIn = (value: unknown) => (typeof value === 'string' ? value : '')
const hoursIn = ({ start, end }: Stored): Hours => ({ start: timeIn(start), end: timeIn(end) })

function storedDays(text: string) {
  const plan = jsonIn(text)
  return isRecord(plan) ? Object.entries(plan) : []
}

function readDay(day: string, stored: unknown, { isWorking, defaultHours }: PlanVariant): WorkingDayRow {
  if (!isRecord(stored)) return { day, isSelect: false, ...defaultHours }
  const hours = hoursIn(stored)
  const isSelect = isWorking(hours)
  const [start, end] = [hours.start || defaultHours.start, hours.end || defaultHours.end]
  return { day, isSelect, start, end, incomplete: isSelect ? undefined : hours }
}

function readBreaks(day: string, stored: unknown): BreakRow[] {
  const breaks: unknown[] = isRecord(stored) && Array.isArray(stored.breaks) ? stored.breaks : []
  return breaks.filter(isRecord).map((each) => ({ ...each, ...hoursIn(each), day, isEdit: false }))
}

export function readPlan(text: string, variant: PlanVariant): WorkingPlan {
  const stored = storedDays(text)
  if (stored.length === 0) {
    const days = DAY_KEYS.map((day) => readDay(day, null, variant))
    return { days, breaks: [], unread: text || variant.keepsEmptyText ? text : undefined }
  }
  return {
    days: stored.map(([day, value]) => readDay(day, value, variant)),
    breaks: stored.flatMap(([day, value]) => readBreaks(day, value)),
  }
}

const hoursOf = ({ isSelect, start, end, incomplete }: WorkingDayRow) => (isSelect ? { start, end } : incomplete)

/** Whether a day has hours. Breaks are saved only for days that do. */
export const hasHours = (day: string, { days }: WorkingPlan, { keyOf }: PlanVariant) =>
  days.some((row) => keyOf(row.day) === keyOf(day) && hoursOf(row))

export function writePlan({ days, breaks, unread }: WorkingPlan, { keyOf, writeBreak }: PlanVariant) {
  if (unread !== undefined && !days.some(hoursOf)) return unread
  const entries = days.map((row) => {
    const [key, hours] = [keyOf(row.day), hoursOf(row)]
    return [key, hours ? { ...hours, breaks: breaks.filter(({ day }) => keyOf(day) === key).map(writeBreak) } : null]
  })
  return JSON.stringify(Object.fromEntries(entries))
}

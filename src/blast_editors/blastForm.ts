import dayjs, { type Dayjs } from 'dayjs'
import { SERVER_DAY } from '@/app/dateUtils'
import { endWithinDay, timeOf, type TimeRange } from '@/app/timeOfDay'
import { isOn, isSameId, mayBeSameId } from '@/app/values'
import { EVERY_DAY, inWeekOrder } from '@/app/weekDays'
import type { Family } from '@/blasts/families'
import type { Blast, OfficeOption } from '@/blasts/readBlast'
import type { CustomerTag } from '@/services/records'
import { BLAST_EDITOR_MODES, type BlastEditorParams } from './modes'

/** A message of a drip campaign. `key` is its React key, since steps have no id. */
export type Step = Blast['steps'][number] & { key: number }

/** The fields of all three blast editors. Each editor shows and sends only some of them. */
export type BlastForm = {
  name: string
  isTemplate: boolean
  access: string
  message: string
  mediaIds: string[]

  lists: string[]
  tagIds: string[]
  suppressLists: string[]
  suppressTagIds: string[]
  suppressBlastIds: string[]

  isSchedule: boolean
  startDate: string
  endDate: string
  window: TimeRange
  resumeWindow: TimeRange
  /** The time zone of `window`. Empty in a new schedule until the server's list of time zones has loaded. */
  timeZone: string
  days: string[]
  officeOption: OfficeOption
  /** Empty until the user picks one. If the account has a single office, that one is used. */
  officeId: string

  recurringNumber: string
  recurringInterval: string
  recurringWeekOfMonth: string
  recurringDayOfWeek: string

  description: string
  /** Whether the steps are timed from `eventDate`, and not from the day when a contact got the tag */
  usesEventDate: boolean
  eventDate: string
  stopOnResponse: boolean
  steps: Step[]
}

const DEFAULT_MESSAGE = "Hi <FIRST_NAME>, it's <MANAGER_FIRST_NAME> at <COMPANY_NAME>\n\nReply Stop to Unsubscribe"

const OFFICE_HOURS = { from: '10:00', to: '17:00' }

const threeHoursFrom = (start: Dayjs): TimeRange => ({
  from: timeOf(start),
  to: timeOf(endWithinDay(start, start.add(3, 'hour'))),
})

export const newStep = (key: number, message = ''): Step => ({
  key,
  message,
  mediaIds: [],
  reminderNumber: '',
  reminderType: '',
  beforeOrAfter: '',
})

function newForm(family: Family, now: Dayjs): BlastForm {
  const start = family === 'oneTime' ? now.add(10, 'minute') : now
  return {
    name: '',
    isTemplate: false,
    access: '',
    message: DEFAULT_MESSAGE,
    mediaIds: [],
    lists: [],
    tagIds: [],
    suppressLists: [],
    suppressTagIds: [],
    suppressBlastIds: [],
    isSchedule: family !== 'oneTime',
    startDate: start.format(SERVER_DAY),
    endDate: now.format(SERVER_DAY),
    window: family === 'drip' ? OFFICE_HOURS : threeHoursFrom(start),
    resumeWindow: OFFICE_HOURS,
    timeZone: '',
    days: EVERY_DAY,
    officeOption: 'specific',
    officeId: '',
    recurringNumber: '1',
    recurringInterval: 'Days',
    recurringWeekOfMonth: '',
    recurringDayOfWeek: '',
    description: '',
    usesEventDate: false,
    eventDate: '',
    stopOnResponse: true,
    steps: [newStep(0)],
  }
}

/**
 * Returns the record that the editor opens with, for a blast of the client `clientId`. If the record belongs to another
 * client, its tags, office and earlier blasts can't be used and are removed.
 */
export function originalFor(clientId: string | undefined, data: Blast): Blast {
  if (mayBeSameId(data.clientId, clientId)) return data
  const isKnown = (tag: CustomerTag) => isOn(tag.published) || isSameId(tag.clientId, clientId)
  const suppressTags = data.suppressTags.filter(isKnown)
  return {
    ...data,
    officeId: '',
    tags: data.tags.filter(isKnown),
    suppressTags,
    suppressTagIds: suppressTags.map(({ id }) => String(id)),
    suppressBlastIds: [],
  }
}

/**
 * The form's initial values. They come from the blast alone and not from the loaded lists, so that a stored tag or
 * office which is missing from those lists isn't lost.
 */
export function toForm(family: Family, { forWhat = '', data }: BlastEditorParams, now = dayjs()): BlastForm {
  const fresh = newForm(family, now)
  if (!forWhat || !data) return fresh
  const { changes, isTemplate, suffix } = BLAST_EDITOR_MODES[forWhat]
  const keepsWindows = changes || family === 'drip' || (family === 'recurring' && data.from === 'BLAST')
  const stored = ({ from, to }: Partial<TimeRange>) => (keepsWindows && from && to ? { from, to } : undefined)
  const { repeat } = data
  // A blast that is sent right away has no schedule of its own: what is stored are default values that nobody chose.
  const isNow = family === 'oneTime' && data.isNow
  const window = isNow ? undefined : stored(data.window)
  // Only an edit keeps days that have passed. A copy starts today at the earliest, and never ends before it starts.
  const notBefore = (earliest: string, day = fresh.startDate) => (changes || day > earliest ? day : earliest)
  const startDate = notBefore(fresh.startDate, isNow ? undefined : data.startDate)

  return {
    name: data.name + suffix,
    isTemplate,
    access: data.access === 'private' || data.access === 'public' ? data.access : '',
    message: data.message,
    mediaIds: data.mediaIds,
    lists: data.lists.map(({ id }) => id),
    tagIds: data.tags.map(({ id }) => String(id)),
    suppressLists: data.suppressLists,
    suppressTagIds: data.suppressTagIds,
    suppressBlastIds: data.suppressBlastIds,
    isSchedule: !isNow,
    startDate,
    endDate: notBefore(startDate, data.endDate),
    window: window ?? fresh.window,
    resumeWindow: stored(data.resumeWindow) ?? fresh.resumeWindow,
    timeZone: window ? data.timeZone : fresh.timeZone,
    days: inWeekOrder(data.days),
    officeOption: data.officeOption,
    officeId: data.officeId,
    recurringNumber: repeat.number,
    recurringInterval: repeat.interval || fresh.recurringInterval,
    recurringWeekOfMonth: noneIfZero(repeat.weekOfMonth),
    recurringDayOfWeek: noneIfZero(repeat.dayOfWeek),
    description: data.description,
    usesEventDate: data.eventDate !== '',
    eventDate: data.eventDate,
    stopOnResponse: data.stopOnResponse,
    steps: data.steps.length > 0 ? data.steps.map((step, key) => ({ ...step, key })) : fresh.steps,
  }
}

export const noneIfZero = (key: string) => (key === '0' ? '' : key)

import dayjs from 'dayjs'
import { dayFromToday, SERVER_DAY } from '@/app/dateUtils'
import { splitIds } from '@/app/values'
import { toChoice, type Choice } from '@/app/widgets/choices'
import type { ConversationSearch } from '@/services/conversations'
import type { DialogFilterFieldValues, DialogFilterSettings, Id } from '@/services/records'

/** What the list can be narrowed to, each with its choices, once the server has sent them. */
export type FilterField = {
  keySubName: 'offices' | 'campaigns' | 'messageDirection' | 'deliveryStatus'
  /** What people call it; the account may have a word of its own for an office. */
  value: string
  data: Choice[]
}

const choice = (id: Id, title?: string | null) => toChoice({ id, title })

const CONVERSATION_FILTER_FIELDS = [
  {
    keySubName: 'offices',
    value: 'Office',
    of: ({ offices }: DialogFilterFieldValues) =>
      offices?.map(({ officeId, officeName }) => choice(officeId, officeName)),
  },
  {
    keySubName: 'campaigns',
    value: 'Campaign',
    of: ({ campaigns }: DialogFilterFieldValues) => campaigns?.map(({ id, description }) => choice(id, description)),
  },
  {
    keySubName: 'messageDirection',
    value: 'Type',
    of: ({ directions }: DialogFilterFieldValues) => directions?.map(({ code, desc }) => choice(code, desc)),
  },
  {
    keySubName: 'deliveryStatus',
    value: 'Delivery status',
    of: ({ deliveryStatuses }: DialogFilterFieldValues) =>
      deliveryStatuses?.map(({ statusCode, statusDesc }) => choice(statusCode, statusDesc)),
  },
] as const

export const fieldsOf = (values: DialogFilterFieldValues = {}): FilterField[] =>
  CONVERSATION_FILTER_FIELDS.map(({ of, ...field }) => {
    const choices = of(values) ?? []
    const isFirst = ({ id }: Choice, place: number) => choices.findIndex((each) => each.id === id) === place
    return { ...field, data: choices.filter(isFirst) }
  })

export type Preset = 'ALL' | 'INCOMING' | 'SCHEDULED'

/** The ids that are chosen in each field. All of them restrict nothing. */
export type Chosen = Record<FilterField['keySubName'], string[]>

/** "YYYY-MM-DD", or a number of days from today, which moves on with the calendar */
type Day = string | number

export type ConversationFilter = {
  name: string
  phone: string
  from?: Day
  to?: Day
  tags: string[]
  chosen: Chosen
  filterType?: Preset
  isUnread: boolean
  rememberDirection: boolean
}

const WINDOW_DAYS = 30

const dateOf = (day?: Day) => (typeof day === 'number' ? dayFromToday(day) : day)

type Window = Pick<ConversationFilter, 'from' | 'to'>

export const windowOf = ({ from, to }: Window) => ({ from: dateOf(from), to: dateOf(to) })

const usualWindow: Window = { from: -WINDOW_DAYS, to: 0 }

/** Where the filter screen begins its dates when none have been chosen */
export const sixMonthsAgo = () => dayjs().subtract(6, 'month').format(SERVER_DAY)

const idsOf = ({ data }: FilterField) => data.map(({ id }) => id)

const chosenBy = (fields: FilterField[], pick: (field: FilterField) => string[]) =>
  Object.fromEntries(fields.map((field) => [field.keySubName, pick(field)])) as Chosen

/**
 * The filter that the server keeps for the user. At the app's start (`isFirst`) its dates reach to today, however long
 * ago they were saved.
 */
export function savedFilter(
  fields: FilterField[],
  settings: DialogFilterSettings = {},
  isFirst = false,
): ConversationFilter {
  const saved = (field: FilterField) => splitIds(settings[field.keySubName])
  return {
    name: '',
    phone: '',
    from: settings.fromDate === dayFromToday(-WINDOW_DAYS) ? -WINDOW_DAYS : settings.fromDate || undefined,
    to: settings.toDate && (isFirst || settings.toDate === dayFromToday(0)) ? 0 : settings.toDate || undefined,
    tags: [],
    chosen: chosenBy(fields, (field) => idsOf(field).filter((id) => saved(field).includes(id))),
    isUnread: false,
    rememberDirection: settings.rememberDirection ?? false,
  }
}

const directionsIn = ['INCM']

/** The last 30 days of everything, of what customers wrote, or the 30 days ahead. */
export function presetFilter(preset: Preset, fields: FilterField[]): Omit<ConversationFilter, 'rememberDirection'> {
  const chosen = chosenBy(fields, idsOf)
  return {
    name: '',
    phone: '',
    ...(preset === 'SCHEDULED' ? { from: 0, to: WINDOW_DAYS } : usualWindow),
    tags: [],
    chosen: preset === 'INCOMING' ? { ...chosen, messageDirection: directionsIn } : chosen,
    filterType: preset,
    isUnread: false,
  }
}

/** The preset as the filter screen has it: only what is still to be sent. */
export function scheduledFilter(fields: FilterField[]) {
  const preset = presetFilter('SCHEDULED', fields)
  const statuses = fields.find(({ keySubName }) => keySubName === 'deliveryStatus')?.data ?? []
  const pending = statuses.filter(({ title }) => title === 'Pending').map(({ id }) => id)
  return { ...preset, chosen: { ...preset.chosen, deliveryStatus: pending } }
}

/** Digits search for a number, anything else for a name. */
export function searchedFor(text: string): Pick<ConversationFilter, 'name' | 'phone'> {
  const sought = text.trim()
  return /^[0-9]+$/.test(sought) ? { name: '', phone: sought } : { name: sought, phone: '' }
}

export function toSearch(
  filter: ConversationFilter,
  fields: FilterField[],
  settings: DialogFilterSettings,
): ConversationSearch {
  const value = (key: FilterField['keySubName']) => {
    const ids = filter.chosen[key]
    const all = fields.find(({ keySubName }) => keySubName === key)?.data ?? []
    if (key !== 'deliveryStatus' && ids.length === all.length) return 'All'
    return ids.length > 0 ? ids.join(',') : (settings[key] ?? '')
  }
  const { from, to } = windowOf(filter)
  return {
    dialogFilterSettingId: settings.dialogFilterSettingsId ?? '',
    campaigns: value('campaigns'),
    offices: value('offices'),
    fromDate: from ?? settings.fromDate ?? undefined,
    toDate: to ?? settings.toDate ?? undefined,
    messageDirection: value('messageDirection'),
    deliveryStatus: value('deliveryStatus'),
    tags: filter.tags.join(','),
    customerName: filter.name,
    customerNumber: filter.phone,
    rememberDirection: filter.rememberDirection,
    ...(filter.isUnread && { unreadMessage: true }),
  }
}

/** How many parts of the filter narrow the list; shown on its button. */
export function getFilterCount(filter: ConversationFilter, fields: FilterField[]) {
  const isNarrow = ({ keySubName, data }: FilterField) =>
    filter.chosen[keySubName].length > 0 && filter.chosen[keySubName].length < data.length
  const [{ from, to }, usual] = [windowOf(filter), windowOf(usualWindow)]
  const hasOwnDates = from && to && (from !== usual.from || to !== usual.to)
  return [filter.tags.length > 0, ...fields.map(isNarrow), hasOwnDates, filter.isUnread].filter(Boolean).length
}

/** Whether the filter leaves out anything that the plain list would show. */
export const isNarrowed = (filter: ConversationFilter, fields: FilterField[]) =>
  Boolean(filter.name || filter.phone) || getFilterCount(filter, fields) > 0

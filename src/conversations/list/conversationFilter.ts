import { dayFromToday } from '@/app/dateUtils'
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

export type ConversationFilter = {
  name: string
  phone: string
  /** "YYYY-MM-DD". Without them the window is the last 30 days, and moves on with the calendar. */
  from?: string
  to?: string
  tags: string[]
  chosen: Chosen
  filterType?: Preset
  isUnread: boolean
  rememberDirection: boolean
}

const WINDOW_DAYS = 30

export const windowOf = ({
  from = dayFromToday(-WINDOW_DAYS),
  to = dayFromToday(0),
}: Pick<ConversationFilter, 'from' | 'to'>) => ({
  from,
  to,
})

const idsOf = ({ data }: FilterField) => data.map(({ id }) => id)

const chosenBy = (fields: FilterField[], pick: (field: FilterField) => string[]) =>
  Object.fromEntries(fields.map((field) => [field.keySubName, pick(field)])) as Chosen

/** The filter that the server keeps for the user. A window that ended when it was saved ends today. */
export function savedFilter(fields: FilterField[], settings: DialogFilterSettings = {}): ConversationFilter {
  const saved = (field: FilterField) => splitIds(settings[field.keySubName])
  return {
    name: '',
    phone: '',
    from: settings.fromDate === dayFromToday(-WINDOW_DAYS) ? undefined : settings.fromDate || undefined,
    to: undefined,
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
    from: preset === 'SCHEDULED' ? dayFromToday(0) : undefined,
    to: preset === 'SCHEDULED' ? dayFromToday(WINDOW_DAYS) : undefined,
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
    fromDate: from,
    toDate: to,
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
  const { from, to } = windowOf(filter)
  const isUsualWindow = from === dayFromToday(-WINDOW_DAYS) && to === dayFromToday(0)
  return [filter.tags.length > 0, ...fields.map(isNarrow), !isUsualWindow, filter.isUnread].filter(Boolean).length
}

/** Whether the filter leaves out anything that the plain list would show. */
export const isNarrowed = (filter: ConversationFilter, fields: FilterField[]) =>
  Boolean(filter.name || filter.phone) || getFilterCount(filter, fields) > 0

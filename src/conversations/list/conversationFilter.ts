import dayjs from 'dayjs'
import { dayFromToday, SERVER_DAY } from '@/app/dateUtils'
import { splitIds } from '@/app/values'
import { toChoice, type Choice } from '@/app/widgets/choices'
import type { ConversationSearch } from '@/services/conversations'
import type { DialogFilterFieldValues, DialogFilterSettings, Id } from '@/services/records'

/** A field of the filter, such as the office, with its choices. They are empty until the server has sent them. */
export type FilterField = {
  keySubName: 'offices' | 'campaigns' | 'messageDirection' | 'deliveryStatus'
  /** The field's label. For offices, the account may have its own term, see `terminology`. */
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

/** The chosen ids of each field. If all are chosen, the field doesn't restrict the list. */
export type Chosen = Record<FilterField['keySubName'], string[]>

/** "YYYY-MM-DD", or a number of days from today, so that the filter stays correct after midnight */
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

const DEFAULT_DAYS = 30

const dateOf = (day?: Day) => (typeof day === 'number' ? dayFromToday(day) : day)

type DateRange = Pick<ConversationFilter, 'from' | 'to'>

export const datesOf = ({ from, to }: DateRange) => ({ from: dateOf(from), to: dateOf(to) })

const defaultDates: DateRange = { from: -DEFAULT_DAYS, to: 0 }

/** The filter screen's start date if the user hasn't chosen one */
export const sixMonthsAgo = () => dayjs().subtract(6, 'month').format(SERVER_DAY)

const idsOf = ({ data }: FilterField) => data.map(({ id }) => id)

const chosenBy = (fields: FilterField[], pick: (field: FilterField) => string[]) =>
  Object.fromEntries(fields.map((field) => [field.keySubName, pick(field)])) as Chosen

/**
 * Returns the filter that the user has saved on the server. When the app starts (`isFirst`), its end date becomes
 * today, so that an old filter doesn't hide new texts.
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
    from: settings.fromDate === dayFromToday(-DEFAULT_DAYS) ? -DEFAULT_DAYS : settings.fromDate || undefined,
    to: settings.toDate && (isFirst || settings.toDate === dayFromToday(0)) ? 0 : settings.toDate || undefined,
    tags: [],
    chosen: chosenBy(fields, (field) => idsOf(field).filter((id) => saved(field).includes(id))),
    isUnread: false,
    rememberDirection: settings.rememberDirection ?? false,
  }
}

/** What the quick filters show: a range of days, and a choice in some of the filter's fields. All others show all. */
const presets: Record<
  Preset,
  Pick<ConversationFilter, 'from' | 'to'> & { only?: Partial<ConversationFilter['chosen']> }
> = {
  ALL: defaultDates,
  INCOMING: { ...defaultDates, only: { messageDirection: ['INCM'] } },
  SCHEDULED: { from: 0, to: DEFAULT_DAYS },
}

export function presetFilter(preset: Preset, fields: FilterField[]): Omit<ConversationFilter, 'rememberDirection'> {
  const { from, to, only } = presets[preset]
  return {
    name: '',
    phone: '',
    from,
    to,
    tags: [],
    chosen: { ...chosenBy(fields, idsOf), ...only },
    filterType: preset,
    isUnread: false,
  }
}

/** The filter screen's version of the SCHEDULED preset, which only shows texts that haven't been sent yet. */
export function scheduledFilter(fields: FilterField[]) {
  const preset = presetFilter('SCHEDULED', fields)
  const statuses = fields.find(({ keySubName }) => keySubName === 'deliveryStatus')?.data ?? []
  const pending = statuses.filter(({ title }) => title === 'Pending').map(({ id }) => id)
  return { ...preset, chosen: { ...preset.chosen, deliveryStatus: pending } }
}

/** Searches for a phone number if the text has only digits, and otherwise for a name. */
export function searchedFor(text: string): Pick<ConversationFilter, 'name' | 'phone'> {
  const searchText = text.trim()
  return /^[0-9]+$/.test(searchText) ? { name: '', phone: searchText } : { name: searchText, phone: '' }
}

/** Builds the search request. Fields without a choice use the saved settings. */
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
  const { from, to } = datesOf(filter)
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

/** Returns how many parts of the filter restrict the list. The filter button shows this number. */
export function getFilterCount(filter: ConversationFilter, fields: FilterField[]) {
  const isNarrow = ({ keySubName, data }: FilterField) =>
    filter.chosen[keySubName].length > 0 && filter.chosen[keySubName].length < data.length
  const [{ from, to }, standard] = [datesOf(filter), datesOf(defaultDates)]
  const hasOwnDates = from && to && (from !== standard.from || to !== standard.to)
  return [filter.tags.length > 0, ...fields.map(isNarrow), hasOwnDates, filter.isUnread].filter(Boolean).length
}

/** Whether the filter restricts the list at all */
export const isNarrowed = (filter: ConversationFilter, fields: FilterField[]) =>
  Boolean(filter.name || filter.phone) || getFilterCount(filter, fields) > 0

import type { Check } from '@/frames/form'
import type { Flag } from '@/services/records'

/**
 * One message. What a record lacked and nobody has filled in stays absent, and so is not sent. Times are held as the
 * server writes them: one that can't be read goes back as it came.
 */
export type Slot = {
  text?: string
  /** Ids of library files, known to the library or not */
  media: string[]
  /** When it goes out: so many `unit`s before or after what starts the campaign */
  lag?: string | number
  unit?: string
  isOn?: Flag | null
  start?: string
  end?: string
}

/** The messages for one group of customers. */
export type Entry = {
  /** Ids of the tags or services, or the one engagement type or disbursement mode, that it is for */
  keys: string[]
  /** How many of the slots are sent, where that can be chosen; the others keep what they hold. */
  count?: string
  stopOnResponse?: boolean
  slots: Slot[]
}

export type OfficeHoursRow = { day: string; start: string; end: string; isOpen: boolean }

/** All that a campaign can hold. Each uses some of it, and leaves the rest empty. */
export type CampaignForm = {
  entries: Entry[]
  timeFrom: string
  timeTo: string
  /** Keys of the week's days, Sunday first */
  days: string[]
  isASAP: boolean
  minutes: string
  apptStatus: string
  officeHours: OfficeHoursRow[]
  earlyDate: string
  discount: string
  discountDate: string
}

export const EMPTY_FORM: CampaignForm = {
  entries: [],
  timeFrom: '',
  timeTo: '',
  days: [],
  isASAP: true,
  minutes: '',
  apptStatus: '',
  officeHours: [],
  earlyDate: '',
  discount: '',
  discountDate: '',
}

const EMPTY_SLOT: Slot = { media: [] }

/** Where a slot stands in the form; both count from 0. */
export type SlotPlace = { entry: number; slot: number }

export const slotAt = (form: CampaignForm, { entry, slot }: SlotPlace) => form.entries[entry]?.slots[slot] ?? EMPTY_SLOT

/** The message of a campaign that has only one. */
export const ONLY_SLOT: SlotPlace = { entry: 0, slot: 0 }

/** The slots that are shown, checked and sent. */
export const slotsInUse = ({ count, slots }: Entry) =>
  count === undefined ? slots : slots.slice(0, Math.max(0, Number.parseInt(count, 10)))

/** An entry that is for nobody is left out of the campaign. */
export const entriesInUse = ({ entries }: CampaignForm) => entries.filter(({ keys }) => keys.length > 0)

/** A check that asks of each entry in turn what is wrong with it. */
export const entryCheck =
  (problemOf: (entry: Entry) => string | undefined): Check<CampaignForm> =>
  ({ entries }) => {
    const message = entries.map(problemOf).find(Boolean)
    return message ? { message } : undefined
  }

export const changedAt = <T>(list: T[], place: number, change: (old: T) => Partial<T>) =>
  list.map((old, index) => (index === place ? { ...old, ...change(old) } : old))

export const withEntry = (form: CampaignForm, entry: number, change: Partial<Entry>): CampaignForm => ({
  ...form,
  entries: changedAt(form.entries, entry, () => change),
})

export const withSlot = (form: CampaignForm, { entry, slot }: SlotPlace, change: Partial<Slot>): CampaignForm => ({
  ...form,
  entries: changedAt(form.entries, entry, ({ slots }) => ({ slots: changedAt(slots, slot, () => change) })),
})

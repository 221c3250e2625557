import { isSameWord, textOf } from '@/app/values'
import type { Check } from '@/frames/form'
import type { Flag } from '@/services/records'

/**
 * One message. Fields that the server's record lacks stay undefined until the user fills them in, so they aren't sent.
 * Times keep the server's format, so that one which can't be parsed is sent back unchanged.
 */
export type Slot = {
  text?: string
  /** Ids of library files, some of which may have been deleted */
  media: string[]
  /** How many `unit`s before or after the triggering event, such as an appointment, the message is sent */
  lag?: string | number
  unit?: string
  isOn?: Flag | null
  start?: string
  end?: string
}

/** The unit for sending right away, which needs no number */
export const ASAP = 'ASAP'
export const isASAP = ({ unit }: Slot) => isSameWord(unit, ASAP)

/** The messages for one group of customers. */
export type Entry = {
  /** Which customers get the messages: ids of tags or services, or one engagement type or disbursement mode */
  keys: string[]
  /** How many of the slots are sent, if the user can choose that. The others keep their content. */
  count?: string
  stopOnResponse?: boolean
  slots: Slot[]
  /** Its values when the campaign was last loaded or saved: see `lostEntryCheck` */
  before?: Entry
}

export type OfficeHoursRow = { day: string; start: string; end: string; isOpen: boolean }

/** The form fields of all campaigns. Each campaign uses some of them and leaves the others empty. */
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

/** The position of a slot in the form: the index of its entry, and its index within that entry */
export type SlotPosition = { entry: number; slot: number }

export const slotAt = (form: CampaignForm, { entry, slot }: SlotPosition) =>
  form.entries[entry]?.slots[slot] ?? EMPTY_SLOT

/** The position of the message in campaigns that have only one */
export const ONLY_SLOT: SlotPosition = { entry: 0, slot: 0 }

/** The slots of an entry that are shown, checked and sent */
export const slotsInUse = ({ count, slots }: Entry) =>
  count === undefined ? slots : slots.slice(0, Math.max(0, Number.parseInt(count, 10)))

/** The entries that are saved. One for which no tag, service or type is chosen is left out. */
export const entriesInUse = ({ entries }: CampaignForm) => entries.filter(({ keys }) => keys.length > 0)

/** Makes a check that shows the first problem which `problemOf` finds in an entry. */
export const entryCheck =
  (problemOf: (entry: Entry) => string | undefined): Check<CampaignForm> =>
  ({ entries }) => {
    const message = entries.map(problemOf).find(Boolean)
    return message ? { message } : undefined
  }

/**
 * Refuses an entry that was filled in without choosing who gets its messages, because a save would leave it out. If the
 * user has just removed its tags or services, leaving it out is what they want.
 */
export const lostEntryCheck = (message: string) =>
  entryCheck(({ before, ...entry }) => {
    if (!before || before.keys.length > 0 || entry.keys.length > 0) return undefined
    return slotsInUse(entry).some((slot, index) => isFilledIn(slot, before.slots[index] ?? EMPTY_SLOT))
      ? message
      : undefined
  })

/**
 * Whether the user has filled in a message. A time can't be unselected, so it only counts together with a text, and
 * only if it is complete: "3 Hours", not "Hours".
 */
function isFilledIn(slot: Slot, before: Slot) {
  const hasChanged = (...parts: (keyof Slot)[]) => parts.some((part) => textOf(slot[part]) !== textOf(before[part]))
  if (hasChanged('media', 'isOn')) return true
  if (!slot.text?.trim()) return false
  const isTimed = isASAP(slot) || (slot.unit && Number(slot.lag) > 0) || (slot.start && slot.end)
  return hasChanged('text') || (isTimed && hasChanged('lag', 'unit', 'start', 'end'))
}

/** For a form that was just loaded or saved: sets `before` in each entry. */
export const asSaved = (form: CampaignForm): CampaignForm => ({
  ...form,
  entries: form.entries.map((entry) => ({ ...entry, before: { ...entry, before: undefined } })),
})

export const changedAt = <T>(list: T[], position: number, change: (old: T) => Partial<T>) =>
  list.map((old, index) => (index === position ? { ...old, ...change(old) } : old))

export const withEntry = (form: CampaignForm, entry: number, change: Partial<Entry>): CampaignForm => ({
  ...form,
  entries: changedAt(form.entries, entry, () => change),
})

export const withSlot = (form: CampaignForm, { entry, slot }: SlotPosition, change: Partial<Slot>): CampaignForm => ({
  ...form,
  entries: changedAt(form.entries, entry, ({ slots }) => ({ slots: changedAt(slots, slot, () => change) })),
})

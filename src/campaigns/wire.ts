/** Converts the server's records to form values and back. Each campaign has its own names for the same fields. */
import dayjs from 'dayjs'
import { onAnyDay } from '@/app/timeOfDay'
import { isRecord, splitIds, textOf } from '@/app/values'
import { inWeekOrder } from '@/app/weekDays'
import type { CampaignInfo, CampaignValues } from '@/services/campaigns'
import { ONLY_SLOT, slotAt, type CampaignForm, type Entry, type Slot } from './form'

export const rowsOf = (list: unknown): CampaignValues[] => (Array.isArray(list) ? list.filter(isRecord) : [])

/** The value itself if it is a record, or the first record if it is a list. Otherwise an empty record. */
export const firstOf = (value: unknown): CampaignValues => rowsOf([value].flat())[0] ?? {}

/** The id and name of the engagement type to which a row belongs */
export const engagementOf = (row: CampaignValues) => firstOf(row.ENGAGEMENT_DETAILS)

/** Reads the server's flags, which may be texts: "false" and "0" mean no, every other non-empty value means yes. */
export const saysYes = (flag: unknown) => Boolean(flag) && !['false', '0'].includes(String(flag).toLowerCase())

// Slots

/** The names of the fields in which a campaign's row stores one of its messages, a "slot" */
export type SlotKeys = { text: string; media: string } & { [Part in keyof Slot]?: string }

export const ONE_TO_THREE = [1, 2, 3]

export const numbers = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => String(first + index))

export function readSlot(row: CampaignValues, keys: SlotKeys): Slot {
  // The server sends null for an empty text.
  const valueOf = (key?: string) => (key === undefined || row[key] === undefined ? undefined : textOf(row[key]))
  return {
    text: valueOf(keys.text),
    media: splitIds(row[keys.media]),
    lag: valueOf(keys.lag),
    unit: valueOf(keys.unit),
    isOn: keys.isOn && (row[keys.isOn] as Slot['isOn']),
    start: keys.start && textOf(row[keys.start]),
    end: keys.end && textOf(row[keys.end]),
  }
}

function writeSlot(slot: Slot, keys: SlotKeys): CampaignValues {
  const values: CampaignValues = { ...slot, media: slot.media.join(',') }
  return Object.fromEntries(Object.entries(keys).map(([part, key]) => [key, values[part]]))
}

export const readSlots = (row: CampaignValues, keys: SlotKeys[]) => keys.map((names) => readSlot(row, names))

export const writeSlots = (slots: Slot[], keys: SlotKeys[]): CampaignValues =>
  Object.assign({}, ...keys.map((names, index) => slots[index] && writeSlot(slots[index], names)))

/** An entry without a count has one message. */
export const readCount = (count: unknown) => textOf(count) || '1'

/** The stored entries, and a blank one after them. The blank one is saved if the user chooses who gets its messages. */
export const readEntries = (rows: unknown, toEntry: (row: CampaignValues) => Entry, blank: CampaignValues) =>
  [...rowsOf(rows), blank].map(toEntry)

export const readOnlyMessage = (row: CampaignValues, keys: SlotKeys): Entry[] => [
  { keys: [], slots: [readSlot(row, keys)] },
]

export function writeOnlyMessage(form: CampaignForm, keys: SlotKeys) {
  const { text = '', media } = slotAt(form, ONLY_SLOT)
  return writeSlot({ text: text.trim(), media }, keys)
}

// Times

export const CLOCK_12 = 'hh:mm A'
export const CLOCK_24 = 'HH:mm:ss'

/** Formats a time for the server. A time that can't be parsed is returned unchanged. */
export function writeTime(time: string, pattern: string) {
  return dayjs(time, pattern, true).isValid() ? time : (onAnyDay(time)?.format(pattern) ?? time)
}

export const readWindow = ({ startTime, endTime }: CampaignInfo) => ({
  timeFrom: textOf(startTime),
  timeTo: textOf(endTime),
})

export const writeWindow = ({ timeFrom, timeTo }: CampaignForm, pattern: string) => ({
  startTime: writeTime(timeFrom, pattern),
  endTime: writeTime(timeTo, pattern),
})

/** The send window and the days of the week. */
export const readSchedule = (record: CampaignInfo) => ({
  ...readWindow(record),
  days: inWeekOrder(splitIds(record.sendOn)),
})

export const writeSchedule = (form: CampaignForm, pattern: string) => ({
  ...writeWindow(form, pattern),
  sendOn: form.days.join(','),
})

export const DAY = 'M/D/YYYY'

/** Parses "M/D/YYYY", also with leading zeros. */
export function readDate(text: string) {
  const day = dayjs(text.replace(/\b0(?=\d\/)/g, ''), DAY, true)
  return day.isValid() ? day : undefined
}

export const writeDay = (text: string) => readDate(text)?.format(DAY) ?? text

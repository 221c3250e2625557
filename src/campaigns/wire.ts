/** Reading and writing what many campaigns have, under whatever names each gives it. */
import dayjs from 'dayjs'
import { onAnyDay } from '@/app/timeOfDay'
import { isRecord, splitIds, textOf } from '@/app/values'
import { inWeekOrder } from '@/app/weekDays'
import type { CampaignInfo, CampaignValues } from '@/services/campaigns'
import { ONLY_SLOT, slotAt, type CampaignForm, type Entry, type Slot } from './form'

export const rowsOf = (list: unknown): CampaignValues[] => (Array.isArray(list) ? list.filter(isRecord) : [])

/** A record that stands alone, or first in a list. */
export const firstOf = (value: unknown): CampaignValues => rowsOf([value].flat())[0] ?? {}

/** The engagement type that a row names in full */
export const engagementOf = (row: CampaignValues) => firstOf(row.ENGAGEMENT_DETAILS)

/** Whatever is there says yes, unless it spells out a no. */
export const saysYes = (flag: unknown) => Boolean(flag) && !['false', '0'].includes(String(flag).toLowerCase())

// Slots

/** The names under which a row keeps one slot. */
export type SlotKeys = { text: string; media: string } & { [Part in keyof Slot]?: string }

export const THREE = [1, 2, 3]

export const numbers = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, place) => String(first + place))

export function readSlot(row: CampaignValues, keys: SlotKeys): Slot {
  // Null is how the server writes an empty text.
  const held = (key?: string) => (key === undefined || row[key] === undefined ? undefined : textOf(row[key]))
  return {
    text: held(keys.text),
    media: splitIds(row[keys.media]),
    lag: held(keys.lag),
    unit: held(keys.unit),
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

/** The stored rows, and a blank entry after them that becomes one more when it is given somebody to write to. */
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

/** A time in one of the server's patterns. One that has it already, or that can't be read, stays as it is. */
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

/** Leading zeros are let pass. */
export function readDate(text: string) {
  const day = dayjs(text.replace(/\b0(?=\d\/)/g, ''), DAY, true)
  return day.isValid() ? day : undefined
}

export const writeDay = (text: string) => readDate(text)?.format(DAY) ?? text

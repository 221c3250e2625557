import dayjs, { type Dayjs } from 'dayjs'
import { onAnyDay } from '@/app/timeOfDay'
import { listIn } from '@/app/values'
import { WEEK_DAYS } from '@/app/weekDays'
import type { Sparse } from '@/services/records'

/** Replaces a service's number of simultaneous appointments for some hours of a weekday or for a range of dates. */
export type AttendantsNumberOverride = Sparse<{
  start: string
  end: string
  attendants_number: string | number
  is_day: boolean
}>

/** Returns an empty list if the text isn't a JSON list. */
export const readOverrides = (text: string) => listIn<AttendantsNumberOverride | null>(text)

/** The values in the dialog. `start` and `end` are both times ("weekly") or both dates ("dated"). */
export type OverrideDraft = { weekday?: string; is: 'weekly' | 'dated'; start?: Dayjs; end?: Dayjs; count: string }

export const blankDraft: OverrideDraft = { is: 'weekly', count: '' }

const CLOCK = 'hh:mm A'
const DATE = 'MM/DD/YYYY hh:mm A'

export const withPicked = (draft: OverrideDraft, is: OverrideDraft['is'], end: 'start' | 'end', picked: Dayjs) => ({
  ...draft,
  ...(draft.is !== is && { is, start: undefined, end: undefined }),
  [end]: picked,
})

export function draftOf(override: AttendantsNumberOverride | null): OverrideDraft {
  const texts = [String(override?.start ?? ''), String(override?.end ?? '')]
  const count = String(override?.attendants_number ?? '')
  const weekday = WEEK_DAYS.find(({ title }) => texts[0]?.startsWith(title))?.title
  const [start, end] = texts
    .map((text) => (weekday ? onAnyDay(text.replace(/^\w+/, '')) : dayjs(text, [DATE, 'MM/DD/YYYY'])))
    .map((time) => (time?.isValid() ? time : undefined))
  return { weekday, is: weekday ? 'weekly' : 'dated', start, end, count }
}

/** The override to save. Undefined while a field is empty. */
export function overrideOf({ weekday, is, start, end, count }: OverrideDraft): AttendantsNumberOverride | undefined {
  const attendants_number = count.trim()
  if (!attendants_number || !start || !end) return undefined
  if (is === 'dated') return { start: start.format(DATE), end: end.format(DATE), attendants_number, is_day: false }
  if (!weekday) return undefined
  // The server's format has two spaces before the end time.
  return {
    start: `${weekday} ${start.format(CLOCK)}`,
    end: `${weekday}  ${end.format(CLOCK)}`,
    attendants_number,
    is_day: true,
  }
}

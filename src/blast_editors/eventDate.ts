import dayjs from 'dayjs'
import '@/app/dateUtils'
import type { BlastForm } from './blastForm'

const parse = (text: string) => dayjs(text, 'MM/DD/YYYY', true)

export const isWholeDate = (text: string) => parse(text).isValid()

/** Whether a step can be sent "Before": this needs an event date in the future. */
export const allowsBefore = ({ usesEventDate, eventDate }: BlastForm, now = dayjs()) =>
  usesEventDate && parse(eventDate).isAfter(now)

/** Completes a month or a day during typing: as a month, "2" becomes "02", but "1" stays, since it may become "12". */
function checkValue(part: string, limit: number) {
  if (part === '' || (part.startsWith('0') && part !== '00')) return part
  const value = Number(part) > 0 && Number(part) <= limit ? Number(part) : 1
  return value < 10 && value > Math.floor(limit / 10) ? `0${value}` : String(value)
}

/**
 * Formats the typed text as "MM/DD/YYYY". Any separator ends the month or the day: "6/1/" and "6-1-" become "06/01/".
 * Deleting a "/" also deletes the digit before it.
 */
export function maskEventDate(typed: string, before: string) {
  if (typed.length <= before.length) return before === `${typed}/` ? typed.slice(0, -1) : typed
  const [month = '', day = '', ...year] = typed
    .replace(/\b([1-9])\D/g, '0$1/')
    .split('/')
    .map((part) => part.replace(/\D/g, ''))
  const parts = [checkValue(month, 12), checkValue(day, 31)].map((part) => (part.length === 2 ? `${part}/` : part))
  return [...parts, ...year].join('').slice(0, 14)
}

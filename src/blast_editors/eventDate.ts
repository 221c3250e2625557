import dayjs from 'dayjs'
import '@/app/dateUtils'
import type { BlastForm } from './blastForm'

const read = (text: string) => dayjs(text, 'MM/DD/YYYY', true)

export const isWholeDate = (text: string) => read(text).isValid()

/** A text can only go out before a day that is known and still to come. */
export const allowsBefore = ({ usesEventDate, eventDate }: BlastForm, now = dayjs()) =>
  usesEventDate && read(eventDate).isAfter(now)

/** A month or a day while it is typed: "2" can only be "02", but "1" may become "12". */
function checkValue(part: string, limit: number) {
  if (part === '' || (part.startsWith('0') && part !== '00')) return part
  const value = Number(part) > 0 && Number(part) <= limit ? Number(part) : 1
  return value < 10 && value > Math.floor(limit / 10) ? `0${value}` : String(value)
}

/** Shapes what is typed into "MM/DD/YYYY". Deleting is left alone, but a "/" takes the digit before it along. */
export function maskEventDate(typed: string, before: string) {
  if (typed.length <= before.length) return before === `${typed}/` ? typed.slice(0, -1) : typed
  const [month = '', day = '', ...year] = (/\D\/$/.test(typed) ? typed.slice(0, -3) : typed)
    .split('/')
    .map((part) => part.replace(/\D/g, ''))
  const parts = [checkValue(month, 12), checkValue(day, 31)].map((part) => (part.length === 2 ? `${part}/` : part))
  return [...parts, ...year].join('').slice(0, 14)
}

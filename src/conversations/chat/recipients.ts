import { plainNumber } from '@/app/store'
import { fullName, joinWords } from '@/app/values'
import type { ContactRecord } from '@/services/records'

/** Somebody who can be texted: a contact, or a number that was typed. */
export type Recipient = ContactRecord & { mobile: string }

/** "Ines Halvard (5550102213)". A number that comes with brackets gets no second pair, one without a name none. */
export const labelOf = (recipient: Recipient) => {
  const [name, { mobile }] = [fullName(recipient), recipient]
  return joinWords(name, name && !mobile.includes('(') ? `(${mobile})` : mobile)
}

export const isSameNumber = (one: Recipient, other: Recipient) => plainNumber(one.mobile) === plainNumber(other.mobile)

/** Nobody is listed twice. */
export const withRecipients = (listed: Recipient[], more: Recipient[]) =>
  [...listed, ...more].filter((one, index, all) => all.findIndex((other) => isSameNumber(one, other)) === index)

/** Texts reach a number, not one of its extensions: "555 010 2213 x123". */
const withoutExtension = (number: string) => number.replace(/\s*\b(x|ext\.?)\s*\d+\s*$/i, '')

/** The digits of a text that can be a phone number or a short code; nothing for any other text. */
export function numberIn(text: string) {
  const digits = withoutExtension(text)
    .replace(/[\s().+-]/g, '')
    .replace(/^0+/, '')
  return /^(\d{3,6}|\d{10,15})$/.test(digits) ? digits : undefined
}

/** The server finds a whole number by its ten digits. */
export function searchKeyOf(text: string) {
  const number = plainNumber(withoutExtension(text))
  return /^\d{10}$/.test(number) ? number : text.trim()
}

/** A number with its area code, however it is spaced, else a run of digits */
const numbers = /(?:\+?1[\s.-]?)?\(?\d{3}\)?[\s.-]?\d{3}[\s.-]?\d{4}(?!\d)|\d+/g

/** The numbers of a pasted list. None when the text is a single number or something else to search for. */
export function pastedNumbers(text: string) {
  const entries = text.split(/[,;\n\t]|(?=\+)/).filter((entry) => /\d/.test(entry))
  const found = entries.flatMap((entry) => {
    const parts = withoutExtension(entry).match(numbers) ?? []
    // "5550102213 55501" are two numbers, "+351 912 345 678" and "351 912 345 678" are one.
    const isOne = entry.startsWith('+') || parts.every((part) => part.length < 10)
    return (isOne && numberIn(entry)) || parts.map(numberIn)
  })
  return text.length > 10 && found.length > 1 && found.every((number) => number !== undefined) ? found : []
}

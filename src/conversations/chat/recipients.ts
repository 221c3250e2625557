import { plainNumber } from '@/app/store'
import { fullName, joinWords } from '@/app/values'
import type { ContactRecord } from '@/services/records'

/** A contact with a mobile number, or only a number that the user typed */
export type Recipient = ContactRecord & { mobile: string }

/** For example "Ines Halvard (5550102213)". No brackets if there is no name, or if the number has brackets itself. */
export const labelOf = (recipient: Recipient) => {
  const [name, { mobile }] = [fullName(recipient), recipient]
  return joinWords(name, name && !mobile.includes('(') ? `(${mobile})` : mobile)
}

export const isSameNumber = (one: Recipient, other: Recipient) => plainNumber(one.mobile) === plainNumber(other.mobile)

/** Adds recipients, but no number twice. */
export const withRecipients = (listed: Recipient[], more: Recipient[]) =>
  [...listed, ...more].filter((one, index, all) => all.findIndex((other) => isSameNumber(one, other)) === index)

/** Removes an extension, such as " x123", " ext. 123" or ";ext=123". Texts can't be sent to extensions. */
const withoutExtension = (number: string) =>
  number.replace(/[\s,;]*(#|(?<![a-z])(x|ext\.?|extension))[\s=]*\d+\s*$/i, '')

/** Returns the digits of a phone number or short code, or undefined if the text isn't one. */
export function numberIn(text: string) {
  const digits = withoutExtension(text)
    .replace(/[\s().+-]/g, '')
    .replace(/^0+/, '')
  return /^(\d{3,6}|\d{10,15})$/.test(digits) ? digits : undefined
}

/** The text to search for on the server, which finds complete phone numbers only by their ten digits. */
export function searchKeyOf(text: string) {
  const number = plainNumber(withoutExtension(text))
  return /^\d{10}$/.test(number) ? number : text.trim()
}

/** Matches ten-digit numbers with any separators, and any other sequence of digits. */
const numbers = /(?:\+?1[\s.-]?)?\(?\d{3}\)?[\s.-]?\d{3}[\s.-]?\d{4}(?!\d)|\d+/g

/** Returns the numbers of a pasted list, or an empty array for a single number or any other text. */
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

import { unparse } from 'papaparse'
import { cleanNumber } from '@/app/stringUtils'
import { joinWords } from '@/app/values'
import type { DeviceContact } from '@/platform/deviceContact'

/** A contact from the device's address book, with the two texts of its list row */
export type ListedContact = DeviceContact & { name: string; numbers: string }

/** The sort key. Contacts with only a family name come first, then only a given name, then both, then only a number. */
function placeOf({ givenName, familyName, numbers }: ListedContact) {
  const [given, family] = [joinWords(givenName), joinWords(familyName)]
  const group = given ? (family ? 2 : 1) : family ? 0 : 3
  return { group, first: given || family || numbers, second: family }
}

/** Returns the contacts that have a phone number, sorted for the list. */
export function listed(addressBook: readonly DeviceContact[]): ListedContact[] {
  const { compare } = new Intl.Collator()
  return addressBook
    .map((entry) => ({
      ...entry,
      name: joinWords(entry.givenName, entry.familyName),
      numbers: entry.phones.flatMap(({ number }) => number || []).join(', '),
    }))
    .filter(({ numbers }) => numbers !== '')
    .map((contact) => ({ contact, ...placeOf(contact) }))
    .sort((a, b) => a.group - b.group || compare(a.first, b.first) || compare(a.second, b.second))
    .map(({ contact }) => contact)
}

export function matching(contacts: readonly ListedContact[], text: string) {
  const searchText = text.trim().toLowerCase()
  if (!searchText) return contacts
  return contacts.filter(({ name, numbers }) => name.toLowerCase().includes(searchText) || numbers.includes(searchText))
}

const COLUMNS = ['phone', 'first_name', 'last_name', 'phone_home', 'phone_work', 'phone_alternate']

/** The server requires a space for missing values. */
const NONE = ' '

function csvLine({ givenName, familyName, phones }: DeviceContact) {
  const numbers = phones
    .map(({ label, number }) => ({ label, digits: cleanNumber(number ?? '') }))
    .filter(({ digits }) => digits !== '')
  const labelled = (label: string) => numbers.find((each) => each.label === label)?.digits
  const mobile = labelled('mobile')
  const others = ['home', 'work', 'alternate'].map(labelled)
  const phone = mobile ?? others.find(Boolean) ?? numbers[0]?.digits ?? ''
  const further = others.map((number) => (number && (mobile || number !== phone) ? number : NONE))
  return [phone, givenName || NONE, familyName || NONE, ...further]
}

export const toCsv = (contacts: readonly DeviceContact[]) =>
  unparse([COLUMNS, ...contacts.map(csvLine)], { newline: '\n' })

import type { DeviceContact, Rationale } from './deviceContact'

const entries: [givenName: string, familyName: string | null, phones: Record<string, string>][] = [
  ['Amara', 'Lindgren', { mobile: '(555) 011-2001', home: '(555) 011-2002' }],
  ['Robert "Bob"', 'Smith, Jr.', { mobile: '+1 555 011 2003' }],
  ['Zoë', 'Åkesson', { home: '(555) 011-2004', work: '(555) 011-2012' }],
  ['Ines', 'Halvard', { mobile: '(555) 010-2213', work: '(555) 010-2215' }],
  ['Plumber, the good one', null, { main: '(555) 011-2006' }],
  ['Grandma', null, { home: '(555) 011-2007', mobile: '(555) 011-2008' }],
  ['Julian', 'Castellanos', { mobile: '(555) 011-2009' }],
  ['Pizza', null, { work: '(555) 011-2010', alternate: '(555) 011-2011' }],
  ['Siobhan', 'O’Neil', { iPhone: '(555) 011-2013' }],
]

const sample = entries.map(([givenName, familyName, phones], id) => ({
  id: String(id),
  givenName,
  familyName,
  phones: Object.entries(phones).map(([label, number]) => ({ label, number })),
}))

/**
 * Browsers have no address book, so this returns sample entries. Tests replace them with `window.quilloryAddressBook`.
 */
export async function readAddressBook(_rationale: Rationale): Promise<DeviceContact[] | null> {
  const { quilloryAddressBook = sample } = window as { quilloryAddressBook?: DeviceContact[] | null }
  return quilloryAddressBook
}

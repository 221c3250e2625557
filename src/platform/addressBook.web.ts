import type { DeviceContact, Rationale } from './deviceContact'

const entries: [givenName: string | null, familyName: string | null, phones: Record<string, string>][] = [
  ['Amara', 'Lindgren', { mobile: '(555) 011-2001', home: '555-011-2002' }],
  ['Robert "Bob"', 'Smith, Jr.', { mobile: '+1 555 011 2003' }],
  ['Zoë', 'Åkesson', { home: '555.011.2004', work: '(555) 011-2004' }],
  ['Ines', 'Halvard', { mobile: '555 010 2213', work: '555 011 2005' }],
  [null, 'Plumber, the good one', { main: '555-011-2006' }],
  ['Grandma', '', { other: '555 011 2007', pager: '555 011 2008' }],
  [null, null, { mobile: '555 011 2009' }],
  ['Nadia', 'Nonumber', {}],
  ['Pizza', null, { work: '555-011-2010', alternate: '555-011-2011' }],
  ['Line\nBreak', 'O’Neil', { iPhone: '555 011 2012' }],
  ['明', '李', { mobile: '555 011 2013' }],
  ['Voicemail', ' ', { mobile: '*86' }],
]

const sample = entries.map(([givenName, familyName, phones], id) => ({
  id: String(id),
  givenName,
  familyName,
  phones: Object.entries(phones).map(([label, number]) => ({ label, number })),
}))

/** A browser has no address book: this one is a sample, unless the page holds its own as `quilloryAddressBook`. */
export async function readAddressBook(_rationale: Rationale): Promise<DeviceContact[] | null> {
  const { quilloryAddressBook = sample } = window as { quilloryAddressBook?: DeviceContact[] | null }
  return quilloryAddressBook
}

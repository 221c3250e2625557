import { parse } from 'papaparse'
import type { DeviceContact } from '@/platform/deviceContact'
import { listed, matching, toCsv } from './deviceContacts'

const entry = (givenName: string | null, familyName: string | null, phones: Record<string, string>): DeviceContact => ({
  id: `${givenName} ${familyName}`,
  givenName,
  familyName,
  phones: Object.entries(phones).map(([label, number]) => ({ label, number })),
})

it('lists family names first, then given names, full names and bare numbers, and nobody without a number', () => {
  const offered = listed([
    entry(null, ' ', { main: '2', other: '3' }),
    entry('Émile', 'Zola', { home: '1' }),
    entry('Frida', 'Kahlo', { home: '1' }),
    entry('Émile', 'Abel', { home: '1' }),
    entry('Abe', null, { home: '1' }),
    entry('No', 'Number', { home: '' }),
    entry('', 'Zed', { home: '1' }),
  ])
  expect(offered.map(({ name, numbers }) => name || numbers)).toEqual([
    'Zed',
    'Abe',
    'Émile Abel',
    'Émile Zola',
    'Frida Kahlo',
    '2, 3',
  ])
  expect(matching(offered, 'z').map(({ name }) => name)).toEqual(['Zed', 'Émile Zola'])
})

it.each([
  [{ mobile: '(555) 1', home: '555-1', work: '2' }, ['5551', '5551', '2', ' ']],
  [{ work: '555 1', home: '555.1' }, ['5551', ' ', ' ', ' ']],
  [{ mobile: '', alternate: '3', work: '2' }, ['2', ' ', ' ', '3']],
  [{ main: '7', other: '8' }, ['7', ' ', ' ', ' ']],
  [{ main: '7', work: '2' }, ['2', ' ', ' ', ' ']],
])('writes the numbers %j into the CSV columns as %j', (phones, [phone, ...others]) => {
  expect(parse(toCsv([entry('Ann', null, phones)])).data[1]).toEqual([phone, 'Ann', ' ', ...others])
})

it('escapes commas, quotes and line breaks in names', () => {
  expect(toCsv([entry('"Bob"\n', 'Smith, Jr.', { mobile: '1', home: '2', work: '3', alternate: '4' })])).toBe(
    'phone,first_name,last_name,phone_home,phone_work,phone_alternate\n1,"""Bob""\n","Smith, Jr.",2,3,4',
  )
})

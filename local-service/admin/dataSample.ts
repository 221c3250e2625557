import type { Client, Customer } from '../core/state'
import { dayMs } from '../core/time'
import { harborLaneId, soloId } from '../session/sample'

export type Cell = string | number | null

export interface DataFile {
  id: number
  title: string
  /** The first column is the row's id, the last one names the row's source. */
  columns: string[]
  rows: Cell[][]
  changedAt?: number
}

const inTurn = <T>(list: T[], turn: number) => list[turn % list.length] ?? null

const fileOf = (id: number, title: string, columns: string[], rows: Cell[][]): DataFile => ({
  id,
  title,
  columns: ['Record Id', ...columns, 'Upload Batch'],
  rows: rows.map((cells, place) => [id * 1000 + place + 1, ...cells, `batch-${id}`]),
  changedAt: rows.length > 0 ? Date.now() - id * dayMs : undefined,
})

const filingStatuses = [
  'Married filing jointly',
  'Single',
  'Single',
  'Married filing jointly',
  'Head of household',
  'Single',
]

/** A row about a customer's tax return. Its values fit the customer's tags. */
function returnOf(client: Client, { tags, messages }: Customer, turn: number): Cell[] {
  const isTagged = (name: string) => tags.some((tag) => tag.name === name)
  const waits = isTagged('Missing documents')
  const open = [waits && 'On hold', isTagged('Extension filed') && 'Extension', isTagged('New client') && 'In progress']
  const status = open.find(Boolean) || 'Accepted'
  const office = client.offices.find(({ id }) => id === messages.at(-1)?.officeId)
  return [
    new Date().getFullYear() - 1,
    inTurn(filingStatuses, turn),
    status,
    status === 'Accepted' && !isTagged('Balance due') ? `$${310 + turn * 27}` : null,
    office?.name ?? null,
    office?.name === 'Mill Street' ? 'Sam Idris' : 'Nora Pell',
    waits ? 'Waiting for documents' : null,
  ]
}

export function sampleFiles(client: Client): DataFile[] {
  if (client.id === soloId) return []
  const people = [...client.customers.values()].filter(({ name, members }) => !members && name.split(' ').length === 2)
  const namesOf = ({ name, phone }: Customer) => [...name.split(' '), phone]
  const who = ['First Name', 'Last Name', 'Mobile']

  const birthdates = fileOf(
    2,
    'Customer Contacts with Birthdates',
    [...who, 'Birthdate'],
    people
      .slice(0, 8)
      .map((person, turn) => [...namesOf(person), `${((turn * 5 + 3) % 12) + 1}/${17 - turn}/${1988 - turn * 3}`]),
  )
  if (client.id !== harborLaneId) return [birthdates]

  const returns = fileOf(
    1,
    'Tax Returns',
    [...who, 'Tax Year', 'Filing Status', 'Return Status', 'Refund', 'Office', 'Preparer', 'Notes'],
    people
      .filter(({ tags }) => tags.some(({ name }) => name === 'Form 1040' || name === 'Extension filed'))
      .slice(0, 24)
      .map((person, turn) => [...namesOf(person), ...returnOf(client, person, turn)]),
  )
  return [returns, birthdates, fileOf(3, 'Prior Year Clients', [...who, 'Last Visit'], [])]
}

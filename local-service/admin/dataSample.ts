import type { Client } from '../core/state'
import { dayMs } from '../core/time'
import { harborLaneId, soloId } from '../session/sample'

export type Cell = string | number | null

/** The first column is the id, and the last one says where a row came from. */
export interface DataFile {
  id: number
  title: string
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

export function sampleFiles(client: Client): DataFile[] {
  if (client.id === soloId) return []
  const people = [...client.customers.values()]
    .filter(({ name, members }) => !members && name.split(' ').length === 2)
    .map(({ name, phone }) => [...name.split(' '), phone])
  const who = ['First Name', 'Last Name', 'Mobile']

  const birthdates = fileOf(
    2,
    'Customer Contacts with Birthdates',
    [...who, 'Birthdate'],
    people.slice(0, 8).map((person, turn) => [...person, `${1 + turn}/${11 + turn * 2}/${1988 - turn * 3}`]),
  )
  if (client.id !== harborLaneId) return [birthdates]

  const returns = fileOf(
    1,
    'Tax Returns',
    [...who, 'Tax Year', 'Filing Status', 'Return Status', 'Refund', 'Office', 'Preparer', 'Notes'],
    people
      .slice(0, 24)
      .map((person, turn) => [
        ...person,
        2023,
        inTurn(['Married filing jointly', 'Single', 'Head of household', 'Single'], turn),
        inTurn(['Accepted', 'Filed', 'On hold', 'Accepted', 'Extension'], turn),
        turn % 4 === 2 ? null : `$${310 + turn * 27}`,
        inTurn(client.offices, turn)?.name ?? null,
        inTurn(['Nora Pell', 'Sam Idris'], turn),
        turn % 5 === 2 ? 'Waiting for a corrected W-2' : null,
      ]),
  )
  return [returns, birthdates, fileOf(3, 'Prior Year Clients', [...who, 'Last Visit'], [])]
}

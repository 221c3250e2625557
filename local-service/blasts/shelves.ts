import type { Values } from '../core/fields'
import { perClient } from '../core/perClient'
import { Refusal, WrongRequest } from '../core/refusals'
import { state, type Client, type User } from '../core/state'
import type { dripDetailFields, dripFields, mailingFields, recurringFields } from './fields'
import { sampleShelves } from './sample'

/** Whom a blast has texted, and when */
export interface Outcome {
  reached: string[]
  sentAt?: number
}

export interface OneTimeBlast extends Values<typeof mailingFields>, Outcome {
  id: number
  textBlastName: string
  textTemplate: string
  suppressTagIds: string
  now: string
  sendFromAssociatedOfficeFirst: string
  status: 'DRAFT' | 'SCHEDULED' | 'WAITING_ON_FUNDS' | 'SENDING' | 'COMPLETED' | 'STOPPED'
  /** Until when it is "SENDING" */
  doneAt?: number
  username: string
}

export interface RecurringBlast extends Values<typeof recurringFields> {
  id: number
  sendFromAssociatedOffice: string
}

export interface Drip extends Values<typeof dripFields>, Outcome {
  id: number
  isActive: boolean
  campaignDetails: Values<typeof dripDetailFields>
}

export interface Template {
  id: number
  campaignId: string
  access: string
  /** When a partner gave it to all their clients */
  publishedAt?: number
  tagIds: string
  /** As it was saved, under the names of the request */
  details: Record<string, unknown>
}

/** Each newest first */
export interface Shelves {
  oneTime: OneTimeBlast[]
  recurring: RecurringBlast[]
  drips: Drip[]
  templates: Template[]
}

export const shelvesOf = perClient(sampleShelves)

type Caller = { user: User; clients: Client[] }

/** The account that a request names. Where it names none, the first that the session works on. */
export function clientFor({ user, clients: [first] }: Caller, clientId?: number) {
  const client = clientId === undefined ? first : state.clients.get(String(clientId))
  if (!client || !user.clientIds.includes(client.id)) throw new WrongRequest('This user has no such client.')
  return client
}

/** A record by its id, in the account that the request names or else in any that the session works on. */
export function find<Shelf extends keyof Shelves>(caller: Caller, shelf: Shelf, id?: number, clientId?: number) {
  for (const client of clientId === undefined ? caller.clients : [clientFor(caller, clientId)]) {
    const records: Shelves[Shelf][number][] = shelvesOf(client)[shelf]
    const record = records.find((known) => known.id === id)
    if (record) return { client, record, remove: () => void records.splice(records.indexOf(record), 1) }
  }
  throw new Refusal(`This ${shelf === 'templates' ? 'template' : 'campaign'} no longer exists.`)
}

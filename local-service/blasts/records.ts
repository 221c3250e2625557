import type { Values } from '../core/fields'
import { perClient } from '../core/perClient'
import { Refusal, WrongRequest } from '../core/refusals'
import { state, type Client, type User } from '../core/state'
import type { dripDetailFields, dripFields, mailingFields, recurringFields } from './fields'
import { sampleBlasts } from './sample'

/** What is known of a blast once it was sent */
export interface Outcome {
  /** The recipients' phone numbers */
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
  /** When the status changes from "SENDING" to "COMPLETED" */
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
  /** When a partner published the template to their clients */
  publishedAt?: number
  tagIds: string
  /** The template's fields as they were sent when it was saved */
  details: Record<string, unknown>
}

/** An account's blasts, drip campaigns and templates. Each list has the newest first. */
export interface Blasts {
  oneTime: OneTimeBlast[]
  recurring: RecurringBlast[]
  drips: Drip[]
  templates: Template[]
}

export const blastsOf = perClient(sampleBlasts)

type Caller = { user: User; clients: Client[] }

/** The account with this id, or by default the first one that the session works on. */
export function clientFor({ user, clients: [first] }: Caller, clientId?: number) {
  const client = clientId === undefined ? first : state.clients.get(String(clientId))
  if (!client || !user.clientIds.includes(client.id)) throw new WrongRequest('This user has no such client.')
  return client
}

/** Finds a record by its id, in the given account or by default in all accounts that the session works on. */
export function find<Kind extends keyof Blasts>(caller: Caller, kind: Kind, id?: number, clientId?: number) {
  for (const client of clientId === undefined ? caller.clients : [clientFor(caller, clientId)]) {
    const records: Blasts[Kind][number][] = blastsOf(client)[kind]
    const record = records.find((known) => known.id === id)
    if (record) return { client, record, remove: () => void records.splice(records.indexOf(record), 1) }
  }
  throw new Refusal(`This ${kind === 'templates' ? 'template' : 'campaign'} no longer exists.`)
}

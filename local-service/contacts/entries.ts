import { personOf } from '../conversations/groups'
import { filled, ids, ofClients, optional, tokenId, whole } from '../core/fields'
import { endpoint } from '../core/http'
import { perClient } from '../core/perClient'
import { Refusal } from '../core/refusals'
import { customerOf, nextId, phoneText, type Client, type Customer, type NumberLists, type User } from '../core/state'
import { dayMs } from '../core/time'
import { harborLaneId } from '../session/sample'

/** The details of an entry in a list of special numbers. `customer.lists` has only the entry's id. */
interface Entry {
  at: number
  by: string
  source: string
  reason?: string
  name?: string
  days?: number
}

const entriesOf = perClient(() => new Map<number, Entry>())

/** Stores the details of a new entry and returns its id. */
export function addEntry(client: Client, user: User, more: Pick<Entry, 'reason' | 'name' | 'days'> = {}) {
  const id = nextId()
  entriesOf(client).set(id, { at: Date.now(), by: `${user.firstName} ${user.lastName}`, source: 'Mobile App', ...more })
  return id
}

/** The details of an entry. Those of the sample data are made up here, dated like the customer's last message. */
function entryOf(client: Client, customer: Customer, id: number) {
  const last = customer.messages.at(-1)
  const at = last?.at ?? Date.now()
  const origin = last?.text === 'STOP' ? { by: customer.name, source: 'Text' } : { by: client.owner, source: 'Web' }
  const days = id === customer.lists.systemPause ? 30 : undefined
  const entry = entriesOf(client).get(id) ?? { at, days, ...origin, reason: 'Abusive texts' }
  entriesOf(client).set(id, entry)
  return entry
}

/** All entries of these lists, the newest first */
export const listed = (clients: Client[], ...lists: (keyof NumberLists)[]) =>
  clients
    .flatMap((client) =>
      [...client.customers.values()].flatMap((customer) =>
        lists.flatMap((list) => {
          const id = customer.lists[list]
          return id ? [{ id, client, customer, entry: entryOf(client, customer, id) }] : []
        }),
      ),
    )
    .sort((a, b) => b.entry.at - a.entry.at)

export function listedAs(clients: Client[], list: keyof NumberLists, id: number) {
  const found = listed(clients, list).find((each) => each.id === id)
  if (!found) throw new Refusal('This number is no longer on this list.')
  return found
}

/** Endpoints for wrong numbers put the message for the user into `userMessage`, and one for logs into `message`. */
export const alreadyWrong = ({ phone }: Customer) => ({
  status: 'error',
  message: 'Duplicate entry',
  userMessage: `${phone} is already marked as a wrong number.`,
})

/** Restricted numbers are stored apart from the customers, because conversations don't show them. */
const restrictedOf = perClient(({ id }) =>
  id === harborLaneId
    ? [
        { id: nextId(), phone: '(555) 010-8212', reason: 'Only through his attorney', at: Date.now() - 9 * dayMs },
        { id: nextId(), phone: '(555) 010-0911', reason: 'Emergency line', at: Date.now() - 40 * dayMs },
      ]
    : [],
)

const dates = new Intl.DateTimeFormat('en-US', { dateStyle: 'medium', timeStyle: 'short' })

const owner = (client: Client, user: User) => user.isSupport && { clientId: client.id, clientName: client.company }

const clientId = optional(ids)

export const entryEndpoints = [
  endpoint('GET mossgate/getAllDntNumbersForClient.json', {
    query: { tokenId },
    answer: ({ clients }) => ({
      data: listed(clients, 'systemDNT', 'systemPause').map(({ id, customer, entry }) => ({
        dntId: id,
        phoneNumber: customer.phone,
        createdBy: entry.by,
        requestSource: entry.source,
        dntAddedDate: dates.format(entry.at),
        dntExpirationDate: entry.days ? dates.format(entry.at + entry.days * dayMs) : '',
      })),
    }),
  }),

  endpoint('GET mossgate/getAllWrongNumbersForClient.json', {
    query: ofClients,
    answer: ({ clients, user }) => ({
      data: listed(clients, 'systemWrongNumber').map(({ id, client, customer, entry }) => ({
        wrongNumberId: id,
        wrongPhoneNumber: customer.phone,
        customerName: entry.name ?? customer.name,
        createdBy: entry.by,
        requestSource: entry.source,
        createdDate: dates.format(entry.at),
        ...owner(client, user),
      })),
    }),
  }),

  endpoint('POST mossgate/updateWrongNumberDetails.json', {
    query: { tokenId, wrongNumberId: whole, clientId },
    body: { customerName: filled, wrongPhoneNumber: filled },
    answer({ query, body, client }) {
      const { id, customer, entry } = listedAs([client], 'systemWrongNumber', query.wrongNumberId)
      const now = customerOf(client, body.wrongPhoneNumber)
      if (now !== customer && now.lists.systemWrongNumber) return alreadyWrong(now)
      customer.lists.systemWrongNumber = null
      now.lists.systemWrongNumber = id
      entry.name = body.customerName
      return { userMessage: 'The wrong number was updated.' }
    },
  }),

  endpoint('GET mossgate/getAllDoNotReceiveNumbers.json', {
    query: ofClients,
    answer: ({ clients, user }) => ({
      data: listed(clients, 'systemDNR').map(({ id, client, customer, entry }) => ({
        id,
        phoneNumber: customer.phone,
        reason: entry.reason,
        createdBy: entry.by,
        createdAt: dates.format(entry.at),
        ...owner(client, user),
      })),
    }),
  }),

  endpoint('POST mossgate/updateDoNotReceiveNumber.json', {
    query: { tokenId, reason: filled, phone: filled, doNotReceiveId: whole, clientId },
    answer({ query, client, user }) {
      const { id, customer, entry } = listedAs([client], 'systemDNR', query.doNotReceiveId)
      const now = customerOf(client, query.phone)
      if (now !== customer && now.lists.systemDNR) throw new Refusal(`${now.phone} is already blocked.`)
      customer.lists.systemDNR = null
      now.lists.systemDNR = id
      now.lists.systemDNT ??= addEntry(client, user)
      entry.reason = query.reason
      return { message: 'The blocked number was updated.' }
    },
  }),

  endpoint('GET mossgate/getAllRestrictedNumbersForClient.json', {
    query: ofClients,
    answer: ({ clients, user }) => ({
      data: clients.flatMap((client) =>
        restrictedOf(client).map(({ id, phone, reason, at }) => {
          const customer = client.customers.get(phone)
          const { firstName = '', lastName = '' } = customer ? personOf(customer) : {}
          const names = { firstName, lastName, ...owner(client, user) }
          return { restrictedPhoneId: id, phoneNumber: phone, reason, addedDate: dates.format(at), ...names }
        }),
      ),
    }),
  }),

  endpoint('POST mossgate/addToRestricted.json', {
    query: { tokenId, reason: filled, phoneNumber: filled, clientId },
    answer({ query, client }) {
      const phone = phoneText(query.phoneNumber)
      if (restrictedOf(client).some((each) => each.phone === phone))
        throw new Refusal(`${phone} is already restricted.`)
      restrictedOf(client).unshift({ id: nextId(), phone, reason: query.reason, at: Date.now() })
      return { message: `${phone} was restricted.` }
    },
  }),

  endpoint('DELETE mossgate/deleteRestrictedNumber.json', {
    query: { tokenId, restrictedPhoneId: whole },
    answer({ query, clients }) {
      const isMeant = ({ id }: { id: number }) => id === query.restrictedPhoneId
      const list = clients.map(restrictedOf).find((entries) => entries.some(isMeant))
      if (!list) throw new Refusal('This number is no longer on this list.')
      list.splice(list.findIndex(isMeant), 1)
      return { message: 'The number is no longer restricted.' }
    },
  }),
]

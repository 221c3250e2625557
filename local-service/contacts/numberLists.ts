import { filled, ids, optional, text, tokenId, whole } from '../core/fields'
import { endpoint } from '../core/http'
import { Refusal } from '../core/refusals'
import { clientTextingWith, customerOf, phoneText, type Client, type Customer, type NumberLists } from '../core/state'
import { alreadyWrong, addEntry, listed, listedAs } from './entries'

const clientId = optional(ids)

/** Endpoints that add a number to a list such as "Do Not Text", or remove it */
export const numberListEndpoints = [
  endpoint('POST mossgate/addNumberToDNTList.json', {
    query: { tokenId, adddntnumber: filled, numberOfDays: optional(whole), clientId },
    answer(call) {
      const { adddntnumber, numberOfDays: days } = call.query
      const client = clientFor(call, adddntnumber)
      const customer = customerOf(client, adddntnumber)
      put(customer, { [days ? 'systemPause' : 'systemDNT']: addEntry(client, call.user, { days }) })
      const userMessage = days
        ? `${customer.phone} gets no texts for ${days} ${days === 1 ? 'day' : 'days'}.`
        : `${customer.phone} was added to the Do Not Text list.`
      return { userMessage, ...doNotTextIds(customer) }
    },
  }),

  endpoint('POST mossgate/removeNumberFromDNTList.json', {
    query: { tokenId, removedntnumber: filled, clientId },
    answer(call) {
      const { removedntnumber: number } = call.query
      const customer = customerOf(clientFor(call, number, 'systemDNT', 'systemPause'), number)
      put(customer, { systemDNT: null, systemPause: null })
      return { message: `${customer.phone} gets texts again.`, ...doNotTextIds(customer) }
    },
  }),

  endpoint('POST mossgate/changePauseToDNT.json', {
    query: { tokenId, phone: filled, pauseId: whole, clientId },
    answer({ query, client, user }) {
      const customer = entryOf(customerOf(client, query.phone), query.pauseId, 'systemPause')
      put(customer, { systemPause: null, systemDNT: addEntry(client, user) })
      return {
        userMessage: `${customer.phone} was added to the Do Not Text list.`,
        ...doNotTextIds(customer),
      }
    },
  }),

  endpoint('POST mossgate/addWrongNumber.json', {
    query: { tokenId, customerNumber: filled, customerName: text, clientId },
    answer(call) {
      const { customerNumber, customerName: name } = call.query
      const client = clientFor(call, customerNumber)
      const customer = customerOf(client, customerNumber)
      if (customer.lists.systemWrongNumber) return alreadyWrong(customer)
      const message = `${customer.phone} was marked as a wrong number.`
      return { message, userMessage: message, ...markWrong(customer, addEntry(client, call.user, { name })) }
    },
  }),

  endpoint('POST mossgate/clearWrongNumber.json', {
    query: { tokenId, phoneNumber: filled, customerName: text, clientId },
    answer(call) {
      const { phoneNumber } = call.query
      const customer = customerOf(clientFor(call, phoneNumber, 'systemWrongNumber'), phoneNumber)
      put(customer, { systemWrongNumber: null })
      return { message: `${customer.phone} is no longer a wrong number.` }
    },
  }),

  endpoint('POST mossgate/changeWrongNumberToDNT.json', {
    query: { tokenId, phone: filled, name: text, wrongNumberId: whole, clientId },
    answer({ query, client, user }) {
      const customer = entryOf(customerOf(client, query.phone), query.wrongNumberId, 'systemWrongNumber')
      put(customer, { systemWrongNumber: null, systemDNT: addEntry(client, user) })
      return { userMessage: `${customer.phone} moved to the Do Not Text list.`, ...doNotTextIds(customer) }
    },
  }),

  endpoint('POST mossgate/changeToWrongNumber.json', {
    query: { tokenId, phone: filled, customerName: text, dntId: whole, clientId },
    answer({ query, client, user }) {
      const customer = entryOf(customerOf(client, query.phone), query.dntId, 'systemDNT', 'systemPause')
      put(customer, { systemDNT: null, systemPause: null })
      return {
        message: `${customer.phone} was marked as a wrong number.`,
        ...markWrong(customer, addEntry(client, user)),
      }
    },
  }),

  endpoint('POST mossgate/addDoNotReceiveNumber.json', {
    query: { tokenId, phone: filled, name: optional(text), reason: text, clientId },
    answer({ query, client, user }) {
      const customer = customerOf(client, query.phone)
      put(customer, {
        systemDNR: addEntry(client, user, { reason: query.reason }),
        systemDNT: customer.lists.systemDNT ?? addEntry(client, user),
      })
      const { systemDNR: id, systemDNT: dntId } = customer.lists
      return { message: `${customer.phone} was blocked.`, phoneNumber: customer.phone, data: { id, dntId } }
    },
  }),

  endpoint('DELETE mossgate/deleteDoNotReceiveNumber.json', {
    query: { tokenId, phone: optional(filled), name: optional(text), doNotReceiveId: whole, clientId },
    answer({ query, clients }) {
      const { customer } = listedAs(clients, 'systemDNR', query.doNotReceiveId)
      put(customer, { systemDNR: null })
      return { message: `${customer.phone} is no longer blocked.` }
    },
  }),
]

const put = (customer: Customer, entries: Partial<NumberLists>) => Object.assign(customer.lists, entries)

function markWrong(customer: Customer, wrongNumberId: number) {
  put(customer, { systemWrongNumber: wrongNumberId })
  return { wrongNumberId }
}

type Call = { query: { clientId?: string }; client: Client; clients: Client[] }

/** The account with `clientId`. By default the one that has the number on these lists, or last texted with it. */
function clientFor(call: Call, number: string, ...lists: (keyof NumberLists)[]) {
  if (call.query.clientId) return call.client
  const entry = listed(call.clients, ...lists).find(({ customer }) => customer.phone === phoneText(number))
  return entry?.client ?? clientTextingWith(call.clients, number)
}

const doNotTextIds = ({ lists }: Customer) => ({ dntId: lists.systemDNT, pauseId: lists.systemPause })

/** Returns the customer, or throws a `Refusal` if the entry is no longer on one of these lists. */
function entryOf(customer: Customer, id: number, ...lists: (keyof NumberLists)[]) {
  if (!lists.some((list) => customer.lists[list] === id))
    throw new Refusal(`${customer.phone} is no longer on this list.`)
  return customer
}

import { filled, ids, optional, text, tokenId, whole } from '../core/fields'
import { endpoint } from '../core/http'
import { Refusal } from '../core/refusals'
import { clientTextingWith, customerOf, nextId, type Customer, type NumberLists } from '../core/state'

const clientId = optional(ids)

/** Moves of a number onto the lists of numbers that get or send no texts, and off them again. */
export const numberListEndpoints = [
  endpoint('POST mossgate/addNumberToDNTList.json', {
    query: { tokenId, adddntnumber: filled, numberOfDays: optional(whole), clientId },
    answer({ query: { adddntnumber, numberOfDays: days }, client }) {
      const customer = customerOf(client, adddntnumber)
      put(customer, days ? { systemPause: nextId() } : { systemDNT: nextId() })
      const userMessage = days
        ? `${customer.phone} gets no texts for ${days} ${days === 1 ? 'day' : 'days'}.`
        : `${customer.phone} was added to the Do Not Text list.`
      return { userMessage, ...doNotTextIds(customer) }
    },
  }),

  endpoint('POST mossgate/removeNumberFromDNTList.json', {
    query: { tokenId, removedntnumber: filled, clientId },
    answer({ query, client }) {
      const customer = customerOf(client, query.removedntnumber)
      put(customer, { systemDNT: null, systemPause: null })
      return { message: `${customer.phone} gets texts again.`, ...doNotTextIds(customer) }
    },
  }),

  endpoint('POST mossgate/changePauseToDNT.json', {
    query: { tokenId, phone: filled, pauseId: whole, clientId },
    answer({ query, client }) {
      const customer = entryOf(customerOf(client, query.phone), query.pauseId, 'systemPause')
      put(customer, { systemPause: null, systemDNT: nextId() })
      return {
        userMessage: `${customer.phone} was added to the Do Not Text list.`,
        ...doNotTextIds(customer),
      }
    },
  }),

  endpoint('POST mossgate/addWrongNumber.json', {
    query: { tokenId, customerNumber: filled, customerName: text },
    answer({ query, clients }) {
      const customer = customerOf(clientTextingWith(clients, query.customerNumber), query.customerNumber)
      const message = `${customer.phone} was marked as a wrong number.`
      return { message, userMessage: message, ...markWrong(customer) }
    },
  }),

  endpoint('POST mossgate/clearWrongNumber.json', {
    query: { tokenId, phoneNumber: filled, customerName: text, clientId },
    answer({ query, client }) {
      const customer = customerOf(client, query.phoneNumber)
      put(customer, { systemWrongNumber: null })
      return { message: `${customer.phone} is no longer a wrong number.` }
    },
  }),

  endpoint('POST mossgate/changeWrongNumberToDNT.json', {
    query: { tokenId, phone: filled, name: text, wrongNumberId: whole, clientId },
    answer({ query, client }) {
      const customer = entryOf(customerOf(client, query.phone), query.wrongNumberId, 'systemWrongNumber')
      put(customer, { systemWrongNumber: null, systemDNT: nextId() })
      return { userMessage: `${customer.phone} moved to the Do Not Text list.`, ...doNotTextIds(customer) }
    },
  }),

  endpoint('POST mossgate/changeToWrongNumber.json', {
    query: { tokenId, phone: filled, customerName: text, dntId: whole, clientId },
    answer({ query, client }) {
      const customer = entryOf(customerOf(client, query.phone), query.dntId, 'systemDNT', 'systemPause')
      put(customer, { systemDNT: null, systemPause: null })
      return { message: `${customer.phone} was marked as a wrong number.`, ...markWrong(customer) }
    },
  }),

  endpoint('POST mossgate/addDoNotReceiveNumber.json', {
    query: { tokenId, phone: filled, name: optional(text), reason: text, clientId },
    answer({ query, client }) {
      const customer = customerOf(client, query.phone)
      put(customer, { systemDNR: nextId(), systemDNT: customer.lists.systemDNT ?? nextId() })
      const { systemDNR: id, systemDNT: dntId } = customer.lists
      return { message: `${customer.phone} was blocked.`, phoneNumber: customer.phone, data: { id, dntId } }
    },
  }),

  endpoint('DELETE mossgate/deleteDoNotReceiveNumber.json', {
    query: { tokenId, phone: filled, name: optional(text), doNotReceiveId: whole, clientId },
    answer({ query, client }) {
      const customer = entryOf(customerOf(client, query.phone), query.doNotReceiveId, 'systemDNR')
      put(customer, { systemDNR: null })
      return { message: `${customer.phone} is no longer blocked.` }
    },
  }),
]

const put = (customer: Customer, entries: Partial<NumberLists>) => Object.assign(customer.lists, entries)

function markWrong(customer: Customer) {
  put(customer, { systemWrongNumber: nextId() })
  return { wrongNumberId: customer.lists.systemWrongNumber }
}

const doNotTextIds = ({ lists }: Customer) => ({ dntId: lists.systemDNT, pauseId: lists.systemPause })

/** The customer, if the entry named by the app is still on one of these lists. */
function entryOf(customer: Customer, id: number, ...lists: (keyof NumberLists)[]) {
  if (!lists.some((list) => customer.lists[list] === id))
    throw new Refusal(`${customer.phone} is no longer on this list.`)
  return customer
}

import { day, filled, flag, ids, ofClients, oneOf, optional, text, tokenId, whole } from '../core/fields'
import { endpoint } from '../core/http'
import { markRead, pushUnreadCount } from '../core/live'
import {
  customerOf,
  isPending,
  unreadCount,
  type Client,
  type Customer,
  type Message,
  type SavedFilter,
} from '../core/state'
import { filterRecords, matchesFilter, startOf, toSave } from './filters'
import { groupWith } from './groups'
import { conversationRecord, messageRecord } from './records'

const rowsOfPage = 25
const messagesOfHistory = 100
const messagesOfPage = 50

const direction = oneOf('INCM', 'OUTG', 'INCMMGR')

export const conversationEndpoints = [
  endpoint('GET mossgate/getCustomerConversations.json', {
    query: ofClients,
    answer: ({ user, clients, origin }) => ({
      ...firstRows(rowsOf(clients, user.filter), origin),
      ...filterRecords(user, clients),
    }),
  }),

  endpoint('GET mossgate/loadMoreConversations.json', {
    query: {
      tokenId,
      clientIds: optional(ids),
      messageId: optional(whole),
      messageDirection: optional(direction),
    },
    answer: ({ query: { messageId = Infinity }, user, clients, origin }) =>
      firstRows(
        rowsOf(clients, user.filter).filter(({ newest }) => newest.id < messageId),
        origin,
      ),
  }),

  endpoint('POST mossgate/searchCustomerConversations.json', {
    query: {
      tokenId,
      clientIds: optional(ids),
      dialogFilterSettingId: optional(whole),
      campaigns: optional(ids),
      offices: optional(ids),
      fromDate: optional(day),
      toDate: optional(day),
      messageDirection: optional(ids),
      deliveryStatus: optional(ids),
      tags: optional(ids),
      customerName: optional(text),
      customerNumber: optional(text),
      rememberDirection: optional(flag),
      unreadMessage: optional(flag),
    },
    answer({ query, user, clients, origin }) {
      const filter = {
        offices: chosen(query.offices),
        campaigns: chosen(query.campaigns),
        directions: chosen(query.messageDirection),
        statuses: chosen(query.deliveryStatus),
        fromDate: query.fromDate,
        toDate: query.toDate,
        rememberDirection: query.rememberDirection ?? false,
      }
      const tags = chosen(query.tags)
      const name = (query.customerName ?? '').trim().toLowerCase()
      const digits = (query.customerNumber ?? '').replace(/\D/g, '')
      const found = rowsOf(clients, filter).filter(
        ({ customer }) =>
          customer.name.toLowerCase().includes(name) &&
          customer.phone.replace(/\D/g, '').includes(digits) &&
          (!tags || customer.tags.some(({ id }) => tags.includes(String(id)))) &&
          (!query.unreadMessage || customer.unread > 0),
      )
      user.filter = toSave(filter)
      return {
        customerConversations: found.map((row) => record(row, origin)),
        ...filterRecords(user, clients),
      }
    },
  }),

  endpoint('GET mossgate/getDialogFilterSettings.json', {
    query: ofClients,
    answer: ({ user, clients }) => ({ data: filterRecords(user, clients).dialogFilterSettings }),
  }),

  endpoint('GET mossgate/getConversationHistory.json', {
    query: {
      tokenId,
      officeID: optional(whole),
      customerNumber: filled,
      fromDate: day,
      toDate: day,
      clientId: optional(ids),
    },
    answer({ query, client, origin }) {
      const customer = partnerOf(client, query.customerNumber)
      const from = startOf(query.fromDate)
      // Include the next day: a phone further west may still have yesterday's date, but needs today's messages.
      const until = startOf(query.toDate, 2)
      const messages = customer.messages.filter((each) => isPending(each) || (each.at >= from && each.at < until))
      markRead(client, customer)
      return history(client, customer, client.answersInPages ? messages.slice(-messagesOfHistory) : messages, origin)
    },
  }),

  endpoint('GET mossgate/getMoreConversationHistory.json', {
    query: {
      tokenId,
      customerNumber: filled,
      currentMessageId: whole,
      currentMessageDirection: direction,
      conversationDirection: oneOf('Past', 'Recent'),
      clientId: optional(ids),
    },
    answer({ query, client, origin }) {
      const customer = partnerOf(client, query.customerNumber)
      const messages =
        query.conversationDirection === 'Past'
          ? customer.messages.filter(({ id }) => id < query.currentMessageId).slice(-messagesOfPage)
          : customer.messages.filter(({ id }) => id > query.currentMessageId).slice(0, messagesOfPage)
      return history(client, customer, messages, origin)
    },
  }),

  endpoint('GET mossgate/unReadMessageCount.json', {
    answer: ({ clients }) => ({ message: String(unreadCount(clients)) }),
  }),

  endpoint('POST mossgate/markAsUnread.json', {
    query: { tokenId, messageId: whole, messageDirection: optional(direction), clientId: optional(ids) },
    body: { tokenId, messageId: whole, messageDirection: optional(direction), clientId: optional(ids) },
    answer({ query, client }) {
      const customer = [...client.customers.values()].find(({ messages }) =>
        messages.some(({ id }) => id === query.messageId),
      )
      if (customer) customer.unread ||= 1
      pushUnreadCount(client)
      return {}
    },
  }),
]

/** The customer with this number, or the group if there are several comma-separated numbers */
const partnerOf = (client: Client, numbers: string) =>
  numbers.includes(',') ? groupWith(client, numbers.split(',')) : customerOf(client, numbers)

interface Row {
  client: Client
  customer: Customer
  newest: Message
}

function rowsOf(clients: Client[], filter?: SavedFilter): Row[] {
  const isShown = matchesFilter(filter)
  return clients
    .flatMap((client) =>
      [...client.customers.values()].flatMap((customer) => {
        // Look at the newest sent and the newest scheduled message: if the filter hides one, the other may still match.
        const candidates = [
          customer.messages.findLast((each) => !isPending(each)),
          customer.messages.findLast(isPending),
        ]
        const [newest] = candidates.flatMap((each) => (each && isShown(each) ? [each] : [])).sort((a, b) => b.id - a.id)
        return newest ? [{ client, customer, newest }] : []
      }),
    )
    .sort((a, b) => b.newest.id - a.newest.id)
}

function firstRows(rows: Row[], origin: string) {
  const shown = rows.some(({ client }) => !client.answersInPages) ? rows : rows.slice(0, rowsOfPage)
  return {
    customerConversations: shown.map((row) => record(row, origin)),
    loadMoreConversations: shown.length < rows.length,
  }
}

const record = ({ client, customer, newest }: Row, origin: string) =>
  conversationRecord(client, customer, newest, origin)

const history = (client: Client, customer: Customer, messages: Message[], origin: string) => ({
  customerConversations: messages.map((message) => messageRecord(client, customer, message, origin)),
  countOfRecords: messages.length,
  message: messages.length ? '' : 'There are no more messages.',
})

/** The chosen values of a filter. "All" and a missing field both allow every value. */
const chosen = (value?: string) => (value === 'All' ? undefined : value?.split(','))

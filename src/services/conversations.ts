import {
  conversationChanged,
  CONVERSATION_HISTORY,
  CONVERSATION_LIST,
  CONVERSATION_MORE_HISTORY,
  conversationsCaughtUp,
  moreConversationsLoaded,
  store,
} from '@/app/store'
import type {
  Conversation,
  ConversationId,
  ConversationMessage,
  DialogFilterFieldValues,
  DialogFilterSettings,
} from './records'
import { get, ofClient, ofClients, post, type ServiceResult } from './send'
import { Outdated } from './tokens'

export type ConversationPage = {
  customerConversations?: Conversation[]
  loadMoreConversations?: boolean
  dialogFilterSettings?: DialogFilterSettings
  dialogFilterFieldValues?: DialogFilterFieldValues
}

/** Counts the requests that fill the list anew. Answers to those before the newest one are dropped. */
let newestFilling = 0

function watchList() {
  const mine = newestFilling
  return () => {
    if (mine !== newestFilling) throw new Outdated()
  }
}

async function fillList(ask: () => Promise<ServiceResult<ConversationPage>>) {
  newestFilling += 1
  const assertNewest = watchList()
  const result = await ask().finally(assertNewest)
  if (result.status) store.dispatch(CONVERSATION_LIST(result.data.customerConversations ?? []))
  return result
}

const askFirstPage = () => get<ConversationPage>('conversation', ofClients())

const askMatches = (search: ConversationSearch) =>
  post<ConversationPage>('searchConversation', { ...ofClients(), ...search })

export const customerConversation = () => fillList(askFirstPage)

export const searchCustomerConversation = (search: ConversationSearch) => fillList(() => askMatches(search))

/** Brings what the list has missed, without shortening it. While a search is shown, the search is repeated. */
export async function catchUpWithList(search?: ConversationSearch) {
  const assertNewest = watchList()
  const result = await (search ? askMatches(search) : askFirstPage())
  assertNewest()
  const rows = (result.status && result.data.customerConversations) || []
  if (result.status) store.dispatch(search ? CONVERSATION_LIST(rows) : conversationsCaughtUp(rows))
  return result
}

export type ConversationSearch = {
  dialogFilterSettingId: string | number
  campaigns: string
  offices: string
  fromDate: string
  toDate: string
  messageDirection: string
  deliveryStatus: string
  tags: string
  customerName: string
  customerNumber: string
  rememberDirection: boolean
  unreadMessage?: true
}

/** The rows after the last one. They are dropped when the list was filled anew meanwhile. */
export async function loadMoreConversations() {
  const assertNewest = watchList()
  const last = store.getState().conversation.conversation.at(-1)
  const fields = { messageId: last?.messageId ?? '', messageDirection: last?.messageDirection ?? '' }
  const result = await get<ConversationPage>('loadMoreConversations', { ...ofClients(), ...fields })
  assertNewest()
  if (result.status) store.dispatch(moreConversationsLoaded(result.data.customerConversations ?? []))
  return result
}

type HistoryPage = { customerConversations?: ConversationMessage[]; countOfRecords?: number }

/** The server sends the oldest message first and now and then a record that is none; the app keeps the newest first. */
const newestFirst = (page: HistoryPage) =>
  (page.customerConversations ?? []).filter((message) => message.messageId).reverse()

type HistoryFields = { fromDate: string; toDate: string }

/** Fills the open chat, or brings what it has missed. The server marks the conversation as read. */
export async function conversationHistory(chat: ConversationId & Partial<Conversation>, range: HistoryFields) {
  const result = await get<HistoryPage>('conversationHistory', {
    officeID: chat.officeId,
    customerNumber: chat.customerPhoneNumber,
    ...range,
    ...ofClient(chat),
  })
  if (result.status) {
    store.dispatch(conversationChanged({ chat, change: { unreadMessage: false } }))
    store.dispatch(CONVERSATION_HISTORY({ chat, messages: newestFirst(result.data) }))
  }
  return result
}

/** A further page of the open chat, beyond its oldest or its newest message. */
export async function conversationMoreHistory(chat: ConversationId, edge: ConversationMessage, are: 'older' | 'newer') {
  const result = await get<HistoryPage>(
    'conversationMoreHistory',
    {
      customerNumber: chat.customerPhoneNumber,
      currentMessageId: String(edge.messageId),
      currentMessageDirection: edge.messageDirection,
      conversationDirection: are === 'older' ? 'Past' : 'Recent',
      ...ofClient(chat),
    },
    // An empty page is answered with a sentence for the user, like a refusal.
    { succeeded: (reply) => reply.status === 'success' && reply.countOfRecords !== 0 },
  )
  if (result.status) store.dispatch(CONVERSATION_MORE_HISTORY({ chat, messages: newestFirst(result.data), are }))
  return result
}

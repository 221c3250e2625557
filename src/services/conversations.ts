import { serverMs } from '@/app/dateUtils'
import {
  conversationChanged,
  CONVERSATION_HISTORY,
  CONVERSATION_LIST,
  CONVERSATION_MORE_HISTORY,
  conversationsCaughtUp,
  findChat,
  isSameChat,
  moreConversationsLoaded,
  store,
  withoutRepeats,
} from '@/app/store'
import { isOn } from '@/app/values'
import type {
  Conversation,
  ConversationId,
  ConversationMessage,
  DialogFilterFieldValues,
  DialogFilterSettings,
  Flag,
  Sparse,
} from './records'
import { get, ofClient, ofClients, post, type ServiceResult } from './send'
import { Outdated } from './tokens'

export type ConversationPage = Sparse<{
  customerConversations: Conversation[]
  loadMoreConversations: Flag
  dialogFilterSettings: DialogFilterSettings
  dialogFilterFieldValues: DialogFilterFieldValues
}>

const listedRows = () => store.getState().conversation.conversation

/** Counts the requests that fill the list anew. Answers to those before the newest one are dropped. */
let newestFilling = 0

function watchList() {
  const mine = newestFilling
  return () => {
    if (mine !== newestFilling) throw new Outdated()
  }
}

const textOf = (row: Conversation) => `${row.customerPhoneNumber} ${row.messageId}`

/** Remembers which texts the list shows when a request leaves. */
function watchTexts() {
  const known = new Set(listedRows().map(textOf))
  const isKnown = (row: Conversation) => known.has(textOf(row))
  return {
    isKnown,
    /** The reply's rows, under those of the texts that came or went while it was on its way. */
    underNewer(reply: Conversation[]) {
      const listed = listedRows()
      const end = listed.findIndex(isKnown)
      const isOvertaken = (row: Conversation) =>
        reply.some(
          (other) =>
            isSameChat(other, row) &&
            !isKnown(other) &&
            serverMs(other.sentReceiveDatetime) > serverMs(row.sentReceiveDatetime),
        )
      const newer = (end < 0 ? listed : listed.slice(0, end)).filter((row) => !isOvertaken(row))
      return withoutRepeats([...newer, ...reply])
    },
  }
}

async function fillList(ask: () => Promise<ServiceResult<ConversationPage>>) {
  newestFilling += 1
  const assertNewest = watchList()
  const { underNewer } = watchTexts()
  const result = await ask().finally(assertNewest)
  if (result.status) store.dispatch(CONVERSATION_LIST(underNewer(result.data.customerConversations ?? [])))
  return result
}

const askFirstPage = () => get<ConversationPage>('conversation', ofClients())

const askPageAfter = (last?: Conversation) =>
  get<ConversationPage>('loadMoreConversations', {
    ...ofClients(),
    messageId: last?.messageId ?? '',
    messageDirection: last?.messageDirection ?? '',
  })

/** The first page of the list as the server has it now. The list on the screen stays as it is. */
export const getNewestConversations = askFirstPage

export const customerConversation = () => fillList(askFirstPage)

export const searchCustomerConversation = (search: ConversationSearch) =>
  fillList(() => post<ConversationPage>('searchConversation', { ...ofClients(), ...search }))

const MOST_PAGES_CAUGHT_UP = 8

/**
 * Brings what the list has missed: page after page, until they meet the rows that it has. Where they don't, they take
 * its place, and `hasMore` tells whether further pages follow.
 */
export async function catchUpWithList(): Promise<ServiceResult<{ hasMore?: boolean }>> {
  const assertNewest = watchList()
  const { isKnown, underNewer } = watchTexts()
  let rows: Conversation[] = []
  let last: Conversation | undefined
  for (let pages = 1; ; pages += 1) {
    const result = await (last ? askPageAfter(last) : askFirstPage()).finally(assertNewest)
    if (!result.status) return result
    const page = result.data.customerConversations ?? []
    rows = withoutRepeats([...rows, ...page])
    last = page.at(-1)

    if (last && isKnown(last)) {
      store.dispatch(conversationsCaughtUp(underNewer(rows)))
      return { ...result, data: {} }
    }
    const hasMore = last !== undefined && isOn(result.data.loadMoreConversations)
    if (!hasMore || pages === MOST_PAGES_CAUGHT_UP) {
      // A further page of the old rows would leave a gap.
      newestFilling += 1
      store.dispatch(CONVERSATION_LIST(underNewer(rows)))
      return { ...result, data: { hasMore } }
    }
  }
}

export type ConversationSearch = {
  dialogFilterSettingId: string | number
  campaigns: string
  offices: string
  fromDate?: string
  toDate?: string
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
  const result = await askPageAfter(listedRows().at(-1)).finally(assertNewest)
  if (result.status) store.dispatch(moreConversationsLoaded(result.data.customerConversations ?? []))
  return result
}

type HistoryPage = { customerConversations?: ConversationMessage[]; countOfRecords?: number }

/** The server sends the oldest message first and now and then a record that is none; the app keeps the newest first. */
const newestFirst = (page: HistoryPage) =>
  (page.customerConversations ?? []).filter((message) => message.messageId).reverse()

type HistoryFields = { fromDate: string; toDate: string }

/**
 * Fills an open chat, or brings what it has missed until the day `readOn`. The server marks the conversation as read,
 * but not a text that comes after its reply has left.
 */
export async function conversationHistory(
  chat: ConversationId & Partial<Conversation>,
  range: HistoryFields,
  readOn = range.toDate,
) {
  const shownByRow = () => store.getState().conversation.conversation.find((row) => isSameChat(row, chat))?.messageId
  const shown = shownByRow()
  const known = findChat(store.getState().conversation.chats, chat)?.messages ?? []
  const result = await get(
    'conversationHistory',
    { officeID: chat.officeId, customerNumber: chat.customerPhoneNumber, ...range, ...ofClient(chat) },
    { data: newestFirst },
  )
  if (result.status) {
    if (shownByRow() === shown) store.dispatch(conversationChanged({ chat, change: { unreadMessage: false } }))
    store.dispatch(CONVERSATION_HISTORY({ chat, messages: result.data, known, readOn }))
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

import { replaceEqualDeep } from '@tanstack/react-query'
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
  withoutDuplicates,
} from '@/app/store'
import { isOn } from '@/app/values'
import { updateMarkAsUnread } from './messages'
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

/** Counts the requests that replace the list. Only the reply to the newest one is used. */
let newestListRequest = 0

function watchList() {
  const mine = newestListRequest
  return () => {
    if (mine !== newestListRequest) throw new Outdated()
  }
}

const textOf = (row: Conversation) => `${row.customerPhoneNumber} ${row.messageId}`

const byText = (rows: Conversation[]) => new Map(rows.map((row) => [textOf(row), row]))

/**
 * Remembers the listed rows when a request is sent, so that neither texts that arrive before the reply nor changes that
 * the user makes to a row until then are lost.
 */
function watchTexts() {
  const known = byText(listedRows())
  const isKnown = (row: Conversation) => known.has(textOf(row))
  return {
    isKnown,
    /**
     * Returns the reply's rows, below those of the texts that arrived or were sent while the request was running. A row
     * that has changed since, for example because the user has read it, stays as it is. A deleted one doesn't return.
     */
    underNewer(reply: Conversation[]) {
      const listed = listedRows()
      const present = byText(listed)
      const upToDate = (row: Conversation) => {
        const shown = present.get(textOf(row))
        if (!shown) return isKnown(row) && !listed.some((other) => isSameChat(other, row)) ? [] : row
        // An unchanged row keeps its object, so that it doesn't rerender, and another running request sees no change.
        return shown === known.get(textOf(row)) ? replaceEqualDeep(shown, row) : shown
      }
      const end = listed.findIndex(isKnown)
      const isOvertaken = (row: Conversation) =>
        reply.some(
          (other) =>
            isSameChat(other, row) &&
            !isKnown(other) &&
            serverMs(other.sentReceiveDatetime) > serverMs(row.sentReceiveDatetime),
        )
      const newer = (end < 0 ? listed : listed.slice(0, end)).filter((row) => !isOvertaken(row))
      return withoutDuplicates([...newer, ...reply.flatMap(upToDate)])
    },
  }
}

async function replaceList(ask: () => Promise<ServiceResult<ConversationPage>>) {
  newestListRequest += 1
  const assertNewest = watchList()
  const { underNewer } = watchTexts()
  const result = await ask().finally(assertNewest)
  if (result.status) store.dispatch(CONVERSATION_LIST(underNewer(result.data.customerConversations ?? [])))
  return result
}

const getFirstPage = () => get<ConversationPage>('conversation', ofClients())

const getPageAfter = (last?: Conversation) =>
  get<ConversationPage>('loadMoreConversations', {
    ...ofClients(),
    messageId: last?.messageId ?? '',
    messageDirection: last?.messageDirection ?? '',
  })

/** Loads the first page without changing the list in the store. */
export const getNewestConversations = getFirstPage

export const customerConversation = () => replaceList(getFirstPage)

export const searchCustomerConversation = (search: ConversationSearch) =>
  replaceList(() => post<ConversationPage>('searchConversation', { ...ofClients(), ...search }))

const MOST_PAGES_CAUGHT_UP = 8

/**
 * Loads what the list has missed, for example while the app was offline: page after page, until a page reaches a row
 * that is already listed. If none does, the loaded pages replace the list, and `hasMore` is true if the server has
 * further ones.
 */
export async function catchUpWithList(): Promise<ServiceResult<{ hasMore?: boolean }>> {
  const assertNewest = watchList()
  const { isKnown, underNewer } = watchTexts()
  let rows: Conversation[] = []
  let last: Conversation | undefined
  for (let pages = 1; ; pages += 1) {
    const result = await (last ? getPageAfter(last) : getFirstPage()).finally(assertNewest)
    if (!result.status) return result
    const page = result.data.customerConversations ?? []
    rows = withoutDuplicates([...rows, ...page])
    last = page.at(-1)

    if (last && isKnown(last)) {
      store.dispatch(conversationsCaughtUp(underNewer(rows)))
      return { ...result, data: {} }
    }
    const hasMore = last !== undefined && isOn(result.data.loadMoreConversations)
    if (!hasMore || pages === MOST_PAGES_CAUGHT_UP) {
      // Drops a running `loadMoreConversations`: its page continues the old list and would leave a gap in the new one.
      newestListRequest += 1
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

/** Loads the next page of the list. Its rows are dropped if the list has been replaced meanwhile. */
export async function loadMoreConversations() {
  const assertNewest = watchList()
  const result = await getPageAfter(listedRows().at(-1)).finally(assertNewest)
  if (result.status) store.dispatch(moreConversationsLoaded(result.data.customerConversations ?? []))
  return result
}

type HistoryPage = { customerConversations?: ConversationMessage[]; countOfRecords?: number }

/**
 * The app keeps the newest message first, the server sends it last. Some of the server's records have no id and aren't
 * messages.
 */
const newestFirst = (page: HistoryPage) =>
  (page.customerConversations ?? []).filter((message) => message.messageId).reverse()

type HistoryFields = { fromDate: string; toDate: string }

/**
 * Loads the messages of an open chat in `range`. `readOn` is stored with the chat as the last day up to which it is
 * complete. The server then marks the conversation as read, except for texts that arrive after it has sent the reply.
 * If the user has marked the open chat as unread, this restores the mark.
 */
export async function conversationHistory(
  chat: ConversationId & Partial<Conversation>,
  range: HistoryFields,
  readOn = range.toDate,
) {
  const openChat = () => findChat(store.getState().conversation.chats, chat)
  const listedRow = () => listedRows().find((row) => isSameChat(row, chat))
  const shown = listedRow()?.messageId
  const known = openChat()?.messages ?? []
  const result = await get(
    'conversationHistory',
    { officeID: chat.officeId, customerNumber: chat.customerPhoneNumber, ...range, ...ofClient(chat) },
    { data: newestFirst },
  )
  if (result.status) {
    const row = listedRow()
    // If this fails, the next refetch repeats it.
    if (row && openChat()?.isMarkedUnread) updateMarkAsUnread(row).catch(() => {})
    else if (row?.messageId === shown) store.dispatch(conversationChanged({ chat, change: { unreadMessage: false } }))
    store.dispatch(CONVERSATION_HISTORY({ chat, messages: result.data, known, readOn }))
  }
  return result
}

/** Loads the next page of an open chat, before its oldest message or after its newest. */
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
    // For an empty page the server sends a message for the user, as for a refusal.
    { succeeded: (reply) => reply.status === 'success' && reply.countOfRecords !== 0 },
  )
  if (result.status) store.dispatch(CONVERSATION_MORE_HISTORY({ chat, messages: newestFirst(result.data), are }))
  return result
}

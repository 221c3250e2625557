import { createAction, type UnknownAction } from '@reduxjs/toolkit'
import { serverMs } from '@/app/dateUtils'
import type { Conversation, ConversationId, ConversationMessage } from '@/services/records'
import { RESET_STORE } from './user'

type Id = string | number
type Of<T> = { chat: ConversationId } & T

/** The list of conversations, as the server or a search gives it. */
export const CONVERSATION_LIST = createAction<Conversation[]>('CONVERSATION_LIST')
export const moreConversationsLoaded = createAction<Conversation[]>('moreConversationsLoaded')
/** The newest rows, read again after a break; those below them stay. */
export const conversationsCaughtUp = createAction<Conversation[]>('conversationsCaughtUp')
export const conversationChanged = createAction<Of<{ change: Partial<Conversation> }>>('conversationChanged')
export const conversationRemoved = createAction<ConversationId>('conversationRemoved')
/** Messages were read elsewhere; the rows that show them are no longer unread. */
export const messagesRead = createAction<string[]>('messagesRead')

/** A chat is on the screen from now on, empty until its history arrives. */
export const CURRENT_USER = createAction<ConversationId>('CURRENT_USER')
export const chatLeft = createAction<ConversationId>('chatLeft')
/** The newest stretch of the open chat. Read again, it brings what was missed and what has changed. */
export const CONVERSATION_HISTORY = createAction<Of<{ messages: ConversationMessage[] }>>('CONVERSATION_HISTORY')
export const historyFailed = createAction<ConversationId>('historyFailed')
export const CONVERSATION_MORE_HISTORY =
  createAction<Of<{ messages: ConversationMessage[]; are: 'older' | 'newer' }>>('CONVERSATION_MORE_HISTORY')

/** A customer texted, or a colleague did. */
export const messageArrived = createAction<Conversation>('messageArrived')
export const messageSent = createAction<Of<{ message: ConversationMessage }>>('messageSent')
export const messageChanged = createAction<{ messageId: Id; change: Partial<ConversationMessage> }>('messageChanged')
export const messageRemoved = createAction<Id>('messageRemoved')

const nothing = {
  /** In the order in which they are shown. */
  conversation: [] as Conversation[],
  /** Those of the open chat, newest first. */
  messages: [] as ConversationMessage[],
  chatFace: 'loading' as 'loading' | 'failed' | 'messages',
  /** The open chat's number, and the client account that it belongs to. */
  currUser: '',
  currClient: undefined as ConversationId['clientId'],
}

type State = typeof nothing

/**
 * The same customer of the same client account. Records that name no client, such as a tapped notification's,
 * match by their number.
 */
export const isSameChat = (one: ConversationId, other: ConversationId) =>
  one.customerPhoneNumber === other.customerPhoneNumber &&
  (one.clientId == null || other.clientId == null || String(one.clientId) === String(other.clientId))

export const conversationKey = ({ customerPhoneNumber, clientId }: ConversationId) =>
  `${clientId ?? ''}:${customerPhoneNumber}`

export const isOpenChat = (state: Pick<State, 'currUser' | 'currClient'>, chat: ConversationId) =>
  state.currUser !== '' && isSameChat({ customerPhoneNumber: state.currUser, clientId: state.currClient }, chat)

const sameId = (one: Id, other: Id) => String(one) === String(other)

const idsOf = (items: { messageId: Id }[]) => new Set(items.map(({ messageId }) => String(messageId)))

/** Those of `items` whose ids aren't in `known`. */
function without<T extends { messageId: Id }>(items: T[], known: { messageId: Id }[]) {
  const ids = idsOf(known)
  return items.filter(({ messageId }) => !ids.has(String(messageId)))
}

/** Those of `rows` whose customers have none in `known`. */
function unlisted(rows: Conversation[], known: Conversation[]) {
  const keys = new Set(known.map(conversationKey))
  return rows.filter((row) => !keys.has(conversationKey(row)))
}

function changeRow(state: State, chat: ConversationId, change: Partial<Conversation>): State {
  const conversation = state.conversation.map((row) => (isSameChat(row, chat) ? { ...row, ...change } : row))
  return { ...state, conversation }
}

/** The conversation's row goes to the top with its newest message. */
function moveToTop(state: State, chat: ConversationId, newest: Partial<Conversation>): State {
  const old = state.conversation.find((row) => isSameChat(row, chat))
  if (!old && !isWhole(newest)) return state
  const others = old ? state.conversation.filter((row) => row !== old) : state.conversation
  return { ...state, conversation: [{ ...old, ...newest } as Conversation, ...others] }
}

const isWhole = (row: Partial<Conversation>): row is Conversation =>
  row.customerPhoneNumber !== undefined && row.messageId !== undefined

function addNewest(state: State, message: ConversationMessage): State {
  return { ...state, messages: [message, ...without(state.messages, [message])] }
}

/** Puts a freshly read stretch into its place. What was sent or arrived since it was read stays before it. */
function catchUp(old: ConversationMessage[], fresh: ConversationMessage[]) {
  const others = without(old, fresh)
  const readUntil = serverMs(fresh[0]?.sentReceiveDatetime)
  const firstOlder = others.findIndex((message) => serverMs(message.sentReceiveDatetime) <= readUntil)
  const end = firstOlder < 0 ? others.length : firstOlder
  return [...others.slice(0, end), ...fresh, ...others.slice(end)]
}

/**
 * Written without drafts: with thousands of rows a plain copy is many times faster. Replies that belong to a chat
 * that was left meanwhile change nothing.
 */
export function conversationReducer(state: State = nothing, action: UnknownAction): State {
  if (RESET_STORE.match(action)) return nothing
  if (CONVERSATION_LIST.match(action)) return { ...state, conversation: action.payload }
  if (moreConversationsLoaded.match(action)) {
    return { ...state, conversation: [...state.conversation, ...unlisted(action.payload, state.conversation)] }
  }
  if (conversationsCaughtUp.match(action)) {
    return { ...state, conversation: [...action.payload, ...unlisted(state.conversation, action.payload)] }
  }
  if (conversationChanged.match(action)) return changeRow(state, action.payload.chat, action.payload.change)
  if (conversationRemoved.match(action)) {
    return { ...state, conversation: state.conversation.filter((row) => !isSameChat(row, action.payload)) }
  }
  if (messagesRead.match(action)) {
    const read = new Set(action.payload)
    const conversation = state.conversation.map((row) =>
      row.unreadMessage && read.has(String(row.messageId)) ? { ...row, unreadMessage: false } : row,
    )
    return { ...state, conversation }
  }

  if (CURRENT_USER.match(action)) {
    const { customerPhoneNumber, clientId } = action.payload
    return { ...state, currUser: customerPhoneNumber, currClient: clientId, messages: [], chatFace: 'loading' }
  }
  if (chatLeft.match(action)) {
    return isOpenChat(state, action.payload)
      ? { ...state, currUser: '', currClient: undefined, messages: [], chatFace: 'loading' }
      : state
  }
  if (historyFailed.match(action)) return isOpenChat(state, action.payload) ? { ...state, chatFace: 'failed' } : state
  if (messageChanged.match(action)) {
    const { messageId, change } = action.payload
    const messages = state.messages.map((message) =>
      sameId(message.messageId, messageId) ? { ...message, ...change } : message,
    )
    return { ...state, messages }
  }
  if (messageRemoved.match(action)) {
    return { ...state, messages: state.messages.filter(({ messageId }) => !sameId(messageId, action.payload)) }
  }

  if (messageArrived.match(action)) {
    const row = action.payload
    const isOpen = isOpenChat(state, row)
    const moved = moveToTop(state, row, isOpen ? { ...row, unreadMessage: false } : row)
    return isOpen ? addNewest(moved, row as ConversationMessage) : moved
  }
  if (messageSent.match(action)) {
    const { chat, message } = action.payload
    const { messageId, messageDirection, messageText, sentReceiveDatetime } = message
    const moved = moveToTop(state, chat, { messageId, messageDirection, messageText, sentReceiveDatetime })
    return isOpenChat(state, chat) ? addNewest(moved, message) : moved
  }

  if (CONVERSATION_MORE_HISTORY.match(action)) {
    const { chat, messages, are } = action.payload
    if (!isOpenChat(state, chat)) return state
    const fresh = without(messages, state.messages)
    return { ...state, messages: are === 'newer' ? [...fresh, ...state.messages] : [...state.messages, ...fresh] }
  }
  if (CONVERSATION_HISTORY.match(action)) {
    const { chat, messages } = action.payload
    return isOpenChat(state, chat)
      ? { ...state, messages: catchUp(state.messages, messages), chatFace: 'messages' }
      : state
  }
  return state
}

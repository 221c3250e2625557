import { createAction, type UnknownAction } from '@reduxjs/toolkit'
import { serverMs } from '@/app/dateUtils'
import { isSameId } from '@/app/values'
import type { ContactTag, Conversation, ConversationId, ConversationMessage, Id } from '@/services/records'
import {
  chatsReducer,
  conversationChanged,
  isPending,
  pushNewMessage,
  messageChanged,
  messageRemoved,
  messageSent,
  type OpenChat,
} from './chats'
import { isSameChat, withoutDuplicates } from './sameChat'
import { RESET_STORE } from './user'

/** Replaces the list of conversations with a first page or with search results. */
export const CONVERSATION_LIST = createAction<Conversation[]>('CONVERSATION_LIST')
export const moreConversationsLoaded = createAction<Conversation[]>('moreConversationsLoaded')
/** Puts the newest rows, refetched after a lost connection, above the existing ones. */
export const conversationsCaughtUp = createAction<Conversation[]>('conversationsCaughtUp')
export const conversationRemoved = createAction<ConversationId>('conversationRemoved')
/** These messages were read on another device. Marks the rows that show them as read. */
export const messagesRead = createAction<string[]>('messagesRead')
/** A tag was renamed or has a new colour. Without `now` it was deleted. */
export const tagChanged = createAction<{ tagId: Id; now?: Omit<ContactTag, 'tagId'> }>('tagChanged')

/** Marks the row of this chat as the open one. */
export const CURRENT_USER = createAction<ConversationId>('CURRENT_USER')
export const chatLeft = createAction<ConversationId>('chatLeft')

const initialState = {
  /** The rows of the conversation list, in the order in which they are shown */
  conversation: [] as Conversation[],
  chats: [] as OpenChat[],
  /** The phone number and the client of the open chat */
  currUser: '',
  currClient: undefined as ConversationId['clientId'],
}

type State = typeof initialState

export const isOpenChat = (state: Pick<State, 'currUser' | 'currClient'>, chat: ConversationId) =>
  state.currUser !== '' && isSameChat({ customerPhoneNumber: state.currUser, clientId: state.currClient }, chat)

function changeRow(state: State, chat: ConversationId, change: Partial<Conversation>): State {
  const conversation = state.conversation.slice()
  const index = conversation.findIndex((row) => isSameChat(row, chat))
  const old = conversation[index]
  if (!old) return state
  conversation[index] = { ...old, ...change }
  return { ...state, conversation }
}

/** Moves the conversation's row to the top and shows its newest message there. Adds a row if there is none. */
function moveToTop(state: State, chat: ConversationId, newest: Partial<Conversation>): State {
  const conversation = state.conversation.slice()
  const index = conversation.findIndex((row) => isSameChat(row, chat))
  if (index < 0 && !isComplete(newest)) return state
  const [old] = index < 0 ? [] : conversation.splice(index, 1)
  conversation.unshift({ ...old, ...newest, clientId: newest.clientId ?? old?.clientId } as Conversation)
  return { ...state, conversation }
}

const isComplete = (row: Partial<Conversation>): row is Conversation =>
  row.customerPhoneNumber !== undefined && row.messageId !== undefined

/** The fields of its newest message that a row has */
function previewOf(message: ConversationMessage) {
  const { messageId, messageDirection, messageText, messageStatusText, sentReceiveDatetime, officeId } = message
  const preview = { messageId, messageDirection, messageText, messageStatusText, sentReceiveDatetime }
  // Some replies have no office. The row then keeps the one that it has.
  return officeId ? { ...preview, officeId } : preview
}

/** Shows a sent text in its conversation's row, unless the customer has answered before the server's reply arrived. */
function withSent(state: State, to: ConversationId, message: ConversationMessage): State {
  const chat = { customerPhoneNumber: message.customerPhoneNumber || to.customerPhoneNumber, clientId: to.clientId }
  const old = state.conversation.find((row) => isSameChat(row, chat))
  if (!old) return moveToTop(state, chat, { ...message, ...chat, clientId: chat.clientId ?? message.clientId })
  if (isSameId(old.messageId, message.messageId)) return changeRow(state, chat, previewOf(message))
  const isLate = !isPending(old) && serverMs(old.sentReceiveDatetime) > serverMs(message.sentReceiveDatetime)
  return isLate ? state : moveToTop(state, chat, previewOf(message))
}

/** A row that showed the deleted message now shows the newest remaining one. If there is none, the row is removed. */
function withoutMessage(state: State, messageId: Id): State {
  const isDeleted = (each: { messageId: Id }) => isSameId(each.messageId, messageId)
  const newest = state.chats.find(({ messages }) => messages.some(isDeleted))?.messages.find((each) => !isDeleted(each))
  const conversation = state.conversation.flatMap((row) => {
    if (!isDeleted(row)) return [row]
    return newest ? [{ ...row, ...previewOf(newest) }] : []
  })
  return { ...state, conversation }
}

/**
 * A plain reducer, because `createReducer` copies by way of Immer drafts, which is many times slower with thousands of
 * rows.
 */
export function conversationReducer(state: State = initialState, action: UnknownAction): State {
  if (RESET_STORE.match(action)) return initialState
  const listed = listReducer(state, action)
  const chats = chatsReducer(listed.chats, action)
  return chats === listed.chats ? listed : { ...listed, chats }
}

function listReducer(state: State, action: UnknownAction): State {
  if (CONVERSATION_LIST.match(action)) return { ...state, conversation: action.payload }
  if (moreConversationsLoaded.match(action)) {
    return { ...state, conversation: withoutDuplicates([...state.conversation, ...action.payload]) }
  }
  if (conversationsCaughtUp.match(action)) {
    return { ...state, conversation: withoutDuplicates([...action.payload, ...state.conversation]) }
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
  if (tagChanged.match(action)) {
    const { tagId, now } = action.payload
    const isChanged = (tag: ContactTag) => isSameId(tag.tagId, tagId)
    const update = (tag: ContactTag) => (isChanged(tag) ? (now ? { ...tag, ...now } : []) : tag)
    const conversation = state.conversation.map((row) =>
      row.tags?.some(isChanged) ? { ...row, tags: row.tags.flatMap(update) } : row,
    )
    return { ...state, conversation }
  }

  if (CURRENT_USER.match(action)) {
    const { customerPhoneNumber, clientId } = action.payload
    return { ...state, currUser: customerPhoneNumber, currClient: clientId }
  }
  if (chatLeft.match(action)) {
    return isOpenChat(state, action.payload) ? { ...state, currUser: '', currClient: undefined } : state
  }
  if (pushNewMessage.match(action)) return moveToTop(state, action.payload, action.payload)
  if (messageSent.match(action)) return withSent(state, action.payload.chat, action.payload.message)
  if (messageRemoved.match(action)) return withoutMessage(state, action.payload)
  if (messageChanged.match(action)) {
    const { messageId, change } = action.payload
    const row = state.conversation.find((each) => isSameId(each.messageId, messageId))
    return row ? changeRow(state, row, previewOf({ ...row, ...change })) : state
  }
  return state
}

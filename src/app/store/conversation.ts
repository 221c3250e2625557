import { createAction, type UnknownAction } from '@reduxjs/toolkit'
import { serverMs } from '@/app/dateUtils'
import { isSameId } from '@/app/values'
import type { ContactTag, Conversation, ConversationId, ConversationMessage, Id } from '@/services/records'
import {
  chatsReducer,
  isPending,
  pushNewMessage,
  messageChanged,
  messageRemoved,
  messageSent,
  type OpenChat,
} from './chats'
import { isSameChat, withoutRepeats } from './sameChat'
import { RESET_STORE } from './user'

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
/** A tag has another name or colour. Without `now` it is gone. */
export const tagChanged = createAction<{ tagId: Id; now?: Omit<ContactTag, 'tagId'> }>('tagChanged')

/** The chat whose row is marked as the open one */
export const CURRENT_USER = createAction<ConversationId>('CURRENT_USER')
export const chatLeft = createAction<ConversationId>('chatLeft')

const nothing = {
  /** In the order in which they are shown. */
  conversation: [] as Conversation[],
  chats: [] as OpenChat[],
  /** The open chat's number, and the client account that it belongs to. */
  currUser: '',
  currClient: undefined as ConversationId['clientId'],
}

type State = typeof nothing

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

/** The conversation's row goes to the top with its newest message. */
function moveToTop(state: State, chat: ConversationId, newest: Partial<Conversation>): State {
  const conversation = state.conversation.slice()
  const index = conversation.findIndex((row) => isSameChat(row, chat))
  if (index < 0 && !isWhole(newest)) return state
  const [old] = index < 0 ? [] : conversation.splice(index, 1)
  conversation.unshift({ ...old, ...newest, clientId: newest.clientId ?? old?.clientId } as Conversation)
  return { ...state, conversation }
}

const isWhole = (row: Partial<Conversation>): row is Conversation =>
  row.customerPhoneNumber !== undefined && row.messageId !== undefined

/** What a row shows of its newest message */
function previewOf(message: ConversationMessage) {
  const { messageId, messageDirection, messageText, messageStatusText, sentReceiveDatetime } = message
  return { messageId, messageDirection, messageText, messageStatusText, sentReceiveDatetime }
}

/** Our text becomes its conversation's row, unless the customer has answered while the server's reply was on its way. */
function withSent(state: State, to: ConversationId, message: ConversationMessage): State {
  const chat = { customerPhoneNumber: message.customerPhoneNumber || to.customerPhoneNumber, clientId: to.clientId }
  const old = state.conversation.find((row) => isSameChat(row, chat))
  if (!old) return moveToTop(state, chat, { ...message, ...chat, clientId: chat.clientId ?? message.clientId })
  if (isSameId(old.messageId, message.messageId)) return changeRow(state, chat, previewOf(message))
  const isLate = !isPending(old) && serverMs(old.sentReceiveDatetime) > serverMs(message.sentReceiveDatetime)
  return isLate ? state : moveToTop(state, chat, previewOf(message))
}

/** The row that showed a deleted message shows the newest one that is left, or goes with the last one. */
function withoutMessage(state: State, messageId: Id): State {
  const isDeleted = (each: { messageId: Id }) => isSameId(each.messageId, messageId)
  const newest = state.chats.find(({ messages }) => messages.some(isDeleted))?.messages.find((each) => !isDeleted(each))
  const conversation = state.conversation.flatMap((row) => {
    if (!isDeleted(row)) return [row]
    return newest ? [{ ...row, ...previewOf(newest) }] : []
  })
  return { ...state, conversation }
}

/** Written without drafts: with thousands of rows a plain copy is many times faster. */
export function conversationReducer(state: State = nothing, action: UnknownAction): State {
  if (RESET_STORE.match(action)) return nothing
  const listed = listReducer(state, action)
  const chats = chatsReducer(listed.chats, action)
  return chats === listed.chats ? listed : { ...listed, chats }
}

function listReducer(state: State, action: UnknownAction): State {
  if (CONVERSATION_LIST.match(action)) return { ...state, conversation: action.payload }
  if (moreConversationsLoaded.match(action)) {
    return { ...state, conversation: withoutRepeats([...state.conversation, ...action.payload]) }
  }
  if (conversationsCaughtUp.match(action)) {
    return { ...state, conversation: withoutRepeats([...action.payload, ...state.conversation]) }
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
    const isIt = (tag: ContactTag) => isSameId(tag.tagId, tagId)
    const follow = (tag: ContactTag) => (isIt(tag) ? (now ? { ...tag, ...now } : []) : tag)
    const conversation = state.conversation.map((row) =>
      row.tags?.some(isIt) ? { ...row, tags: row.tags.flatMap(follow) } : row,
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

import { createAction, type UnknownAction } from '@reduxjs/toolkit'
import { replaceEqualDeep } from '@tanstack/react-query'
import { serverMs } from '@/app/dateUtils'
import { isSameId } from '@/app/values'
import type { Conversation, ConversationId, ConversationMessage, Id } from '@/services/records'
import { conversationKey, isSameChat } from './sameChat'

type Of<T> = { chat: ConversationId } & T
type Messages = ConversationMessage[]

/** The messages of a conversation that a screen shows. Several are open at once: in two tabs, or one under another. */
export type OpenChat = {
  chat: ConversationId
  /** How many screens show it; it is forgotten with the last one. */
  screens: number
  face: 'loading' | 'failed' | 'messages'
  /** Newest first, and so those that are still to go out before all others. */
  messages: Messages
  /** The number that the server has given it, when it was opened for several recipients */
  groupNumber?: string
  /** The office of the newest message when it was opened */
  officeId?: Id | null
  /** The last day on which it is known to have missed nothing */
  readOn?: string
  /** The message that has joined it last, and the last one that the customer has added live */
  latestId?: Id
  unreadId?: Id
}

export const chatOpened = createAction<ConversationId>('chatOpened')
export const chatClosed = createAction<ConversationId>('chatClosed')
/**
 * The newest stretch of a chat. Read again, it brings what was missed and what has changed. `known` are the messages
 * as they were when it was asked for: what became of them since is newer than the stretch.
 */
export const CONVERSATION_HISTORY =
  createAction<Of<{ messages: Messages; known: Messages; readOn?: string }>>('CONVERSATION_HISTORY')
export const historyFailed = createAction<ConversationId>('historyFailed')
export const CONVERSATION_MORE_HISTORY =
  createAction<Of<{ messages: Messages; are: 'older' | 'newer' }>>('CONVERSATION_MORE_HISTORY')

/** A customer texted, or a colleague did. */
export const pushNewMessage = createAction<Conversation>('pushNewMessage')
export const messageSent = createAction<Of<{ message: ConversationMessage }>>('messageSent')
export const messageChanged = createAction<{ messageId: Id; change: Partial<ConversationMessage> }>('messageChanged')
export const messageRemoved = createAction<Id>('messageRemoved')

/** Groups have made-up numbers, which nobody can call. */
export const isGroup = ({ customerPhoneNumber }: ConversationId) => customerPhoneNumber.includes('grp')

export const isOurs = ({ messageDirection }: ConversationMessage) =>
  messageDirection === 'OUTG' || messageDirection === 'INCMMGR'

/** Scheduled, and not yet gone out */
export const isPending = (message: ConversationMessage) => isOurs(message) && message.messageStatusText === 'Pending'

export const findChat = (chats: OpenChat[], id: ConversationId) =>
  chats.find(({ chat }) => conversationKey(chat) === conversationKey(id))

const shows = ({ chat, groupNumber }: OpenChat, other: ConversationId) =>
  isSameChat(chat, other) || groupNumber === other.customerPhoneNumber

const byId = (messages: Messages) => new Map(messages.map((message) => [String(message.messageId), message]))

const placeOf = (messages: Messages, { messageId }: ConversationMessage) =>
  messages.findIndex((other) => isSameId(other.messageId, messageId))

/** Puts a message where its time belongs, in place of what was known of it. Without a time it is of now. */
function placed(messages: Messages, message: ConversationMessage): Messages {
  const others = messages.slice()
  const known = placeOf(others, message)
  if (known >= 0) others.splice(known, 1)
  const time = serverMs(message.sentReceiveDatetime)
  const index = others.findIndex((other) => (time ? serverMs(other.sentReceiveDatetime) <= time : !isPending(other)))
  others.splice(index < 0 ? others.length : index, 0, message)
  return others
}

/** Adds those of the messages, newest first, that the chat doesn't have yet. */
function withNew(open: OpenChat, messages: Messages): OpenChat {
  const fresh = messages.filter((message) => placeOf(open.messages, message) < 0)
  // A scheduled text that was missed draws no attention from one that has arrived.
  const latest = fresh.find((message) => !isPending(message)) ?? fresh[0]
  return latest ? { ...open, messages: fresh.reduceRight(placed, open.messages), latestId: latest.messageId } : open
}

function withFirstStretch(open: OpenChat, stretch: Messages): OpenChat {
  const sent = stretch.filter((message) => !isPending(message))
  const messages = [...open.messages, ...stretch.filter(isPending)].reduceRight(placed, sent)
  return { ...open, face: 'messages', messages, officeId: stretch[0]?.officeId }
}

function withStretch(open: OpenChat, stretch: Messages, known: Messages): OpenChat {
  const [fresh, before] = [byId(stretch), byId(known)]
  const messages = open.messages.map((message) => {
    const id = String(message.messageId)
    const now = before.get(id) === message && fresh.get(id)
    // One that reads the same stays the same, and its bubble isn't drawn again.
    return now ? replaceEqualDeep(message, now) : message
  })
  // What was known and isn't there any more has been deleted meanwhile.
  const missed = stretch.filter(({ messageId }) => !before.has(String(messageId)))
  return withNew({ ...open, messages }, missed)
}

/** Replies that belong to a chat that was closed meanwhile change nothing. */
export function chatsReducer(chats: OpenChat[], action: UnknownAction): OpenChat[] {
  const changing = (isMeant: (open: OpenChat) => boolean, change: (open: OpenChat) => OpenChat) =>
    chats.some(isMeant) ? chats.map((open) => (isMeant(open) ? change(open) : open)) : chats
  const showing = (chat: ConversationId) => (open: OpenChat) => shows(open, chat)
  const exactly = (chat: ConversationId) => (open: OpenChat) => open === findChat(chats, chat)

  if (chatOpened.match(action)) {
    if (findChat(chats, action.payload))
      return changing(exactly(action.payload), (open) => ({ ...open, screens: open.screens + 1 }))
    return [...chats, { chat: action.payload, screens: 1, face: 'loading', messages: [] }]
  }
  if (chatClosed.match(action)) {
    const left = changing(exactly(action.payload), (open) => ({ ...open, screens: open.screens - 1 }))
    return left.filter(({ screens }) => screens > 0)
  }
  if (historyFailed.match(action)) {
    return changing(exactly(action.payload), (open) => (open.face === 'messages' ? open : { ...open, face: 'failed' }))
  }
  if (CONVERSATION_HISTORY.match(action)) {
    const { chat, messages, known, readOn } = action.payload
    return changing(exactly(chat), (open) => ({
      ...(open.face === 'messages' ? withStretch(open, messages, known) : withFirstStretch(open, messages)),
      readOn,
    }))
  }
  if (CONVERSATION_MORE_HISTORY.match(action)) {
    const { chat, messages, are } = action.payload
    return changing(exactly(chat), (open) =>
      are === 'newer'
        ? withNew(open, messages)
        : { ...open, messages: [...byId([...open.messages, ...messages]).values()] },
    )
  }
  if (pushNewMessage.match(action)) {
    const message = action.payload
    return changing(showing(message), (open) => ({
      ...withNew(open, [message]),
      unreadId: isOurs(message) ? open.unreadId : message.messageId,
    }))
  }
  if (messageSent.match(action)) {
    const { chat, message } = action.payload
    const filed = { ...chat, customerPhoneNumber: message.customerPhoneNumber || chat.customerPhoneNumber }
    return changing(
      (open) => shows(open, chat) || shows(open, filed),
      (open) => ({
        ...open,
        messages: placed(open.messages, message),
        latestId: message.messageId,
        ...(isGroup(filed) && { groupNumber: filed.customerPhoneNumber }),
      }),
    )
  }
  if (messageChanged.match(action)) {
    const { messageId, change } = action.payload
    return chats.map((open) => {
      const old = open.messages.find((message) => isSameId(message.messageId, messageId))
      if (!old) return open
      const changed = { ...old, ...change }
      const messages = change.sentReceiveDatetime
        ? placed(open.messages, changed)
        : open.messages.map((message) => (message === old ? changed : message))
      return { ...open, messages }
    })
  }
  if (messageRemoved.match(action)) {
    const stays = ({ messageId }: ConversationMessage) => !isSameId(messageId, action.payload)
    return changing(
      ({ messages }) => !messages.every(stays),
      (open) => ({ ...open, messages: open.messages.filter(stays) }),
    )
  }
  return chats
}

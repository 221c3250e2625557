import { createAction, type UnknownAction } from '@reduxjs/toolkit'
import { replaceEqualDeep } from '@tanstack/react-query'
import { serverMs } from '@/app/dateUtils'
import { isSameId } from '@/app/values'
import type { Conversation, ConversationId, ConversationMessage, Id } from '@/services/records'
import { conversationKey, isSameChat } from './sameChat'

type Of<T> = { chat: ConversationId } & T
type Messages = ConversationMessage[]

/**
 * A conversation that at least one screen shows, with its messages. Several can be open at once, for example in two
 * tabs.
 */
export type OpenChat = {
  chat: ConversationId
  /** The number of screens that show the chat. When it drops to 0, the chat is removed from the store. */
  screens: number
  face: 'loading' | 'failed' | 'messages'
  /** Newest first. Scheduled texts come before all others, since their time is in the future. */
  messages: Messages
  /** The phone number that the server has assigned to the group, if the chat was opened for several recipients */
  groupNumber?: string
  /** The office of the newest message at the time when the chat was opened */
  officeId?: Id | null
  /** The last day up to which the chat is complete. Later messages may be missing after a lost connection. */
  readOn?: string
  /** The message that was added last, and the customer's last message that arrived live */
  latestId?: Id
  unreadId?: Id
  /** The user has marked the chat as unread since it was opened, and hasn't read or sent a text since. */
  isMarkedUnread?: boolean
}

export const chatOpened = createAction<ConversationId>('chatOpened')
export const chatClosed = createAction<ConversationId>('chatClosed')
/**
 * The newest messages of a chat, from its first request or a later refetch. `known` are the chat's messages when the
 * request was sent: a message that has changed in the store since then is newer than the reply, and is kept.
 */
export const CONVERSATION_HISTORY =
  createAction<Of<{ messages: Messages; known: Messages; readOn?: string }>>('CONVERSATION_HISTORY')
export const historyFailed = createAction<ConversationId>('historyFailed')
export const CONVERSATION_MORE_HISTORY =
  createAction<Of<{ messages: Messages; are: 'older' | 'newer' }>>('CONVERSATION_MORE_HISTORY')

/** A text from a customer or a colleague has arrived over the live socket. */
export const pushNewMessage = createAction<Conversation>('pushNewMessage')
export const messageSent = createAction<Of<{ message: ConversationMessage }>>('messageSent')
export const messageChanged = createAction<{ messageId: Id; change: Partial<ConversationMessage> }>('messageChanged')
export const messageRemoved = createAction<Id>('messageRemoved')
/** A change to the conversation's row in the list */
export const conversationChanged = createAction<Of<{ change: Partial<Conversation> }>>('conversationChanged')

/** The server gives groups made-up phone numbers, which can't be called. */
export const isGroup = ({ customerPhoneNumber }: ConversationId) => customerPhoneNumber.includes('grp')

export const isFromBusiness = ({ messageDirection }: ConversationMessage) =>
  messageDirection === 'OUTG' || messageDirection === 'INCMMGR'

/** Whether a message is scheduled and hasn't been sent yet */
export const isPending = (message: ConversationMessage) =>
  isFromBusiness(message) && message.messageStatusText === 'Pending'

export const findChat = (chats: OpenChat[], id: ConversationId) =>
  chats.find(({ chat }) => conversationKey(chat) === conversationKey(id))

const shows = ({ chat, groupNumber }: OpenChat, other: ConversationId) =>
  isSameChat(chat, other) || groupNumber === other.customerPhoneNumber

const byId = (messages: Messages) => new Map(messages.map((message) => [String(message.messageId), message]))

const placeOf = (messages: Messages, { messageId }: ConversationMessage) =>
  messages.findIndex((other) => isSameId(other.messageId, messageId))

/**
 * Inserts a message at the position of its time, and removes its old version. A message without a time counts as sent
 * now.
 */
function placed(messages: Messages, message: ConversationMessage): Messages {
  const others = messages.slice()
  const known = placeOf(others, message)
  if (known >= 0) others.splice(known, 1)
  const time = serverMs(message.sentReceiveDatetime)
  const index = others.findIndex((other) => (time ? serverMs(other.sentReceiveDatetime) <= time : !isPending(other)))
  others.splice(index < 0 ? others.length : index, 0, message)
  return others
}

/** Adds the messages (newest first) that the chat doesn't have yet. */
function withNew(open: OpenChat, messages: Messages): OpenChat {
  const fresh = messages.filter((message) => placeOf(open.messages, message) < 0)
  // A text that has arrived takes precedence over a scheduled one.
  const latest = fresh.find((message) => !isPending(message)) ?? fresh[0]
  return latest ? { ...open, messages: fresh.reduceRight(placed, open.messages), latestId: latest.messageId } : open
}

/** Removes null members, so that a live text doesn't overwrite what only the history has, such as files. */
const withoutNulls = <T extends object>(record: T) =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null)) as T

/** Changes a message, if the chat has it. */
function withChanged(open: OpenChat, change: ConversationMessage): OpenChat {
  const old = open.messages[placeOf(open.messages, change)]
  if (!old) return open
  const changed = { ...old, ...change }
  const messages = change.sentReceiveDatetime
    ? placed(open.messages, changed)
    : open.messages.map((message) => (message === old ? changed : message))
  return { ...open, messages }
}

function withFirstPage(open: OpenChat, page: Messages): OpenChat {
  const sent = page.filter((message) => !isPending(message))
  const messages = [...open.messages, ...page.filter(isPending)].reduceRight(placed, sent)
  return { ...open, face: 'messages', messages, officeId: page[0]?.officeId }
}

/**
 * Merges refetched messages into a chat. A scheduled text that the page lacks has been deleted or replaced. Other
 * messages may just be older than the page.
 */
function withRefetched(open: OpenChat, page: Messages, known: Messages): OpenChat {
  const [refetched, before] = [byId(page), byId(known)]
  const messages = open.messages.flatMap((message) => {
    const id = String(message.messageId)
    if (before.get(id) !== message) return message
    const now = refetched.get(id)
    // An unchanged message keeps its object, so that its bubble doesn't rerender.
    if (now) return replaceEqualDeep(message, now)
    // After a group text has been sent here, a missing one proves nothing: the server adds group texts to the history
    // only after its reply, or keeps them under the group's own number.
    return isPending(message) && !open.groupNumber ? [] : message
  })
  // Messages that were known and are missing from the chat now have been deleted meanwhile, so they aren't added again.
  const missed = page.filter(({ messageId }) => !before.has(String(messageId)))
  return withNew({ ...open, messages }, missed)
}

/** Replies for a chat that has been closed meanwhile are ignored. */
export function chatsReducer(chats: OpenChat[], action: UnknownAction): OpenChat[] {
  const changing = (matches: (open: OpenChat) => boolean, change: (open: OpenChat) => OpenChat) =>
    chats.some(matches) ? chats.map((open) => (matches(open) ? change(open) : open)) : chats
  const showing = (chat: ConversationId) => (open: OpenChat) => shows(open, chat)
  const exactly = (chat: ConversationId) => (open: OpenChat) => open === findChat(chats, chat)

  if (chatOpened.match(action)) {
    if (findChat(chats, action.payload))
      return changing(exactly(action.payload), (open) => ({
        ...open,
        screens: open.screens + 1,
        isMarkedUnread: false,
      }))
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
      ...(open.face === 'messages' ? withRefetched(open, messages, known) : withFirstPage(open, messages)),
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
      ...withNew(withChanged(open, withoutNulls(message)), [message]),
      unreadId: isFromBusiness(message) ? open.unreadId : message.messageId,
    }))
  }
  if (messageSent.match(action)) {
    const { chat, message } = action.payload
    const stored = { ...chat, customerPhoneNumber: message.customerPhoneNumber || chat.customerPhoneNumber }
    return changing(
      (open) => shows(open, chat) || shows(open, stored),
      (open) => ({
        ...open,
        messages: placed(open.messages, message),
        latestId: message.messageId,
        isMarkedUnread: false,
        ...(isGroup(stored) && { groupNumber: stored.customerPhoneNumber }),
      }),
    )
  }
  if (messageChanged.match(action)) {
    const { messageId, change } = action.payload
    return chats.map((open) => withChanged(open, { ...change, messageId }))
  }
  if (conversationChanged.match(action) && action.payload.change.unreadMessage !== undefined) {
    const isMarkedUnread = Boolean(action.payload.change.unreadMessage)
    return changing(showing(action.payload.chat), (open) => ({ ...open, isMarkedUnread }))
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

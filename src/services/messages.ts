import {
  conversationChanged,
  conversationRemoved,
  messageChanged,
  messageRemoved,
  messageSent,
  store,
} from '@/app/store'
import type { Body, Fields } from './http'
import type { Conversation, ConversationId, ConversationMessage, DialogFilterSettings } from './records'
import { get, ofClient, ofClients, post, type Reply } from './send'

type SendReply = { customerConversation?: ConversationMessage; mediaFileUrlList?: string[] }

/** Sends one text; `chat` is the conversation that it belongs to when the reply arrives. */
export async function sendNewMessage(chat: ConversationId, fields: Fields, body?: Body) {
  const result = await post<SendReply>('sendMessage', fields, { body })
  if (result.status && result.data.customerConversation) {
    const message = { ...result.data.customerConversation, attachmentUrls: result.data.mediaFileUrlList }
    store.dispatch(messageSent({ chat, message }))
  }
  return result
}

/** What a request calls the direction of a message that it is about. */
const directionOf = ({ messageDirection }: ConversationMessage) =>
  messageDirection === 'INCMMGR' ? 'INCM' : messageDirection

export async function deleteMessage(chat: ConversationId, message: ConversationMessage) {
  const { messageId } = message
  const result = await post('deleteMessage', {
    textId: messageId,
    messageDirection: directionOf(message),
    ...ofClient(chat),
  })
  if (result.status) store.dispatch(messageRemoved(messageId))
  return result
}

export async function deleteCustomerConversation(chat: ConversationId) {
  const result = await post('deleteCustomerConversation', { phoneNumber: chat.customerPhoneNumber })
  if (result.status) store.dispatch(conversationRemoved(chat))
  return result
}

type DeliveryReply = { deliveryStatusResponse?: { status?: string; messageDeliveryStatus?: string } }

/** Asks how far a text has come and shows it under its bubble. */
export async function getMessageDelvieryStatus({ messageId }: { messageId: string | number }) {
  const result = await get<DeliveryReply>(
    'messageDeliveryStatus',
    { messageId },
    {
      succeeded: (reply) => reply.deliveryStatusResponse?.status === 'success',
      message: (reply: Reply) => reply.message,
    },
  )
  const messageStatusText = result.status && result.data.deliveryStatusResponse?.messageDeliveryStatus
  if (messageStatusText) store.dispatch(messageChanged({ messageId, change: { messageStatusText } }))
  return result
}

export async function updateMarkAsUnread(row: Conversation) {
  const { messageId, messageDirection } = row
  const fields = { messageId, messageDirection: messageDirection ?? '', ...ofClient(row) }
  const result = await post('markAsUnread', fields, { body: fields, tokenIn: 'both' })
  if (result.status) store.dispatch(conversationChanged({ chat: row, change: { unreadMessage: true } }))
  return result
}

/** Marks the row as read in this app; the server learns of it when the conversation is opened. */
export const updateMarkAsRead = (row: Conversation) =>
  store.dispatch(conversationChanged({ chat: row, change: { unreadMessage: false } }))

export const getFilterSettings = () =>
  get('filterSettings', ofClients(), { data: (reply: { data?: DialogFilterSettings }) => reply.data ?? {} })

import {
  conversationChanged,
  conversationRemoved,
  messageChanged,
  messageRemoved,
  messageSent,
  store,
} from '@/app/store'
import { splitIds } from '@/app/values'
import type { Body, Fields } from './http'
import type { Conversation, ConversationId, ConversationMessage, DialogFilterSettings, Id, Sparse } from './records'
import { dataRecord, get, ofClient, ofClients, post, showsReplyMessage, unconfirmedWarning } from './send'

type SendReply = Sparse<{ customerConversation: ConversationMessage; mediaFileUrlList: string[] }>

/** Sends a text to the conversation `chat`. Resolves to the message as the server has stored it. */
export async function sendNewMessage(chat: ConversationId, fields: Fields, body?: Body) {
  const result = await post('sendMessage', fields, {
    body,
    onceOnly: unconfirmedWarning('text', 'the conversation'),
    data: ({ customerConversation: message, mediaFileUrlList }: SendReply) =>
      message ? { ...message, attachmentUrls: mediaFileUrlList ?? message.attachmentUrls } : undefined,
  })
  if (result.status && result.data) store.dispatch(messageSent({ chat, message: result.data }))
  return result
}

/** The request fields that identify a message. */
export const aboutMessage = ({ messageId, messageDirection }: ConversationMessage) => ({
  textId: messageId,
  messageDirection: !messageDirection || messageDirection === 'INCMMGR' ? 'INCM' : messageDirection,
})

const changedMessage = { data: (reply: SendReply) => reply.customerConversation ?? undefined }

type EditFields = { textId: Id; officeId?: Id; textBody?: string; mediaFileIds?: string; scheduledDateTime?: string }

/**
 * Edits a scheduled text, which `fields` identify. Resolves to the message as the server has stored it. If the reply
 * lacks it, the store gets what `fields` contain, but keeps the URLs of the old files.
 */
export async function updateScheduleMessage(fields: Fields & EditFields, body?: Body) {
  const result = await post('updatePendingMessage', fields, { body, ...changedMessage })
  if (result.status && result.data) {
    const {
      attachmentIds,
      attachmentUrls,
      mediaFileIds,
      messageText,
      messageStatusText,
      sentReceiveDatetime,
      username,
    } = result.data
    const change = {
      attachmentIds,
      attachmentUrls,
      mediaFileIds,
      messageText,
      messageStatusText,
      sentReceiveDatetime,
      username,
      officeId: fields.officeId,
    }
    store.dispatch(messageChanged({ messageId: fields.textId, change }))
  } else if (result.status) {
    const { textId: messageId, textBody: messageText, mediaFileIds, officeId, scheduledDateTime } = fields
    const newTime = scheduledDateTime && { sentReceiveDatetime: scheduledDateTime }
    store.dispatch(messageChanged({ messageId, change: { messageText, mediaFileIds, officeId, ...newTime } }))
  }
  return result
}

export async function updateReschedulePendingMessage(
  chat: ConversationId,
  message: ConversationMessage,
  rescheduleTime: string,
) {
  const fields = { ...aboutMessage(message), rescheduleTime, ...ofClient(chat) }
  const result = await post('reschedulePendingMessage', fields, changedMessage)
  if (result.status) {
    const { sentReceiveDatetime, username } = result.data ?? { ...message, sentReceiveDatetime: rescheduleTime }
    store.dispatch(messageChanged({ messageId: message.messageId, change: { sentReceiveDatetime, username } }))
  }
  return result
}

/** Changes the recipient of a scheduled text, which keeps its files and leaves this conversation. */
export async function updateScheduleMessageContact(
  chat: ConversationId,
  message: ConversationMessage,
  to: { officeId?: Id; customerPhoneNumber: string },
) {
  const files = { attachmentIds: message.attachmentIds ?? '', mediaFileIds: splitIds(message.mediaFileIds).join(',') }
  const fields = { ...to, ...aboutMessage(message), ...files, ...ofClient(chat) }
  const result = await post('updatePendingMessageContact', fields, showsReplyMessage)
  if (result.status) store.dispatch(messageRemoved(message.messageId))
  return result
}

const deleting =
  (endpoint: 'deleteMessage' | 'deletePendingMessage') =>
  async (chat: ConversationId, message: ConversationMessage) => {
    const result = await post(endpoint, { ...aboutMessage(message), ...ofClient(chat) })
    if (result.status) store.dispatch(messageRemoved(message.messageId))
    return result
  }

export const deleteMessage = deleting('deleteMessage')
export const deletePendingMessage = deleting('deletePendingMessage')

export async function deleteCustomerConversation(chat: ConversationId) {
  const result = await post('deleteCustomerConversation', { phoneNumber: chat.customerPhoneNumber })
  if (result.status) store.dispatch(conversationRemoved(chat))
  return result
}

type DeliveryReply = { deliveryStatusResponse?: { status?: string; messageDeliveryStatus?: string } }

/** Loads the delivery status of a text, which is shown below its bubble. */
export async function getMessageDelvieryStatus({ messageId }: { messageId: string | number }) {
  const result = await get<DeliveryReply>(
    'messageDeliveryStatus',
    { messageId },
    {
      succeeded: (reply) => reply.deliveryStatusResponse?.status === 'success',
      ...showsReplyMessage,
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

/** Marks the row as read in this app only. The server marks it as read when the conversation is opened. */
export const updateMarkAsRead = (row: Conversation) =>
  store.dispatch(conversationChanged({ chat: row, change: { unreadMessage: false } }))

export const getFilterSettings = () => get('filterSettings', ofClients(), { data: dataRecord<DialogFilterSettings> })

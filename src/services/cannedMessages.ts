import type { Flag, Id, Sparse } from './records'
import { dataList, get, post, showsReplyMessage, unconfirmedWarning } from './send'

/** A saved text that users can send again and again. */
export type CannedMessageRecord = { cannedMessageId: Id } & Sparse<{
  name: string
  message: string
  cannedMessagesPermission: 'Private' | 'Public'
  usageCount: number
  /** Ids of media library files, joined by commas. The server expects them as `mediaFileIds` when saving. */
  mediaFieldIds: string
  published: Flag
}>

export const getAllCannedMessages = () => get('cannedMessageList', {}, { data: dataList<CannedMessageRecord> })

export type CannedMessageSaveBody = {
  mediaFileIds: string
  name: string
  message: string
  duplicateCannedMsg: 'false'
  cannedMessagesPermission: string
}

export const addCannedMessage = (body: CannedMessageSaveBody) =>
  post(
    'addCannedMessage',
    {},
    { body, tokenIn: 'header', ...showsReplyMessage, onceOnly: unconfirmedWarning('template', 'your templates') },
  )

export const updateCannedMessage = ({ cannedMessageId }: CannedMessageRecord, body: CannedMessageSaveBody) =>
  post('updateCannedMessage', { cannedMessageId }, { body, ...showsReplyMessage })

export const deleteCannedMessage = ({ cannedMessageId }: CannedMessageRecord) =>
  post('deleteCannedMessage', { cannedMessageId }, showsReplyMessage)

/** Resolves to the message with its placeholders filled in for this customer and office. */
export const getCannedMessagePlaceholder = (fields: {
  phoneNumber: string
  officeId?: string | number | null
  message: string
}) => get('cannedMessagePlaceholder', fields, { data: (reply: { data?: string | null }) => reply.data ?? '' })

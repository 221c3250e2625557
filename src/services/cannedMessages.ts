import type { Flag, Id, Sparse } from './records'
import { dataList, get, mayBeDone, post, showsReplyMessage } from './send'

/** A text that is written once and sent again and again. */
export type CannedMessageRecord = { cannedMessageId: Id } & Sparse<{
  name: string
  message: string
  cannedMessagesPermission: 'Private' | 'Public'
  usageCount: number
  /** Ids of library files, joined by commas. They are saved as `mediaFileIds`. */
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
    { body, tokenIn: 'header', ...showsReplyMessage, onceOnly: mayBeDone('template', 'your templates') },
  )

export const updateCannedMessage = ({ cannedMessageId }: CannedMessageRecord, body: CannedMessageSaveBody) =>
  post('updateCannedMessage', { cannedMessageId }, { body, ...showsReplyMessage })

export const deleteCannedMessage = ({ cannedMessageId }: CannedMessageRecord) =>
  post('deleteCannedMessage', { cannedMessageId }, showsReplyMessage)

/** The text with its placeholders filled for one customer, as it would come from that office. */
export const getCannedMessagePlaceholder = (fields: {
  phoneNumber: string
  officeId?: string | number | null
  message: string
}) => get('cannedMessagePlaceholder', fields, { data: (reply: { data?: string | null }) => reply.data ?? '' })

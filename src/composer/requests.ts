import type { Dayjs } from 'dayjs'
import { getFileType } from '@/app/stringUtils'
import { formOf, type LocalFile } from '@/platform/files'
import type { GroupTextRequest } from '@/services/groupTexts'
import { aboutMessage } from '@/services/messages'
import type { ConversationMessage, Id } from '@/services/records'
import { libraryIds, type Media } from './attachments'

/** The server's format for the time of a scheduled text, in the device's time zone */
export const SCHEDULE_TIME = 'MM/DD/YYYY hh:mm A'

type Outgoing = {
  /** Only set for support users */
  clientId?: Id
  officeId?: Id
  text: string
  media: Media[]
  cannedMsgId?: Id
  /** When the server should send the text. Default: now. */
  at?: Dayjs
}

/** Returns the text with the signature, if there is one. */
export const withSignature = (text: string, signature = '') => (signature ? `${text}\n\n${signature}` : text)

type Single = Outgoing & {
  customerNumber: string
  signature?: string
  /** The scheduled text that this request changes */
  edited?: ConversationMessage
  /** The user has accepted that carriers may fine this text. */
  isAgreed?: boolean
}

/** Builds the request fields for a text to one customer. */
export function buildMessageRequest({ text, signature, media, edited, at, isAgreed = false, ...named }: Single) {
  const body = withSignature(text.trim(), signature)
  return {
    officeId: named.officeId,
    customerNumber: named.customerNumber,
    ...(edited
      ? { textBody: body, ...aboutMessage(edited), attachmentIds: edited.attachmentIds ?? '' }
      : { messageBody: body, textId: '' }),
    cannedMsgId: String(named.cannedMsgId ?? ''),
    mediaFileIds: libraryIds(media),
    scheduledDateTime: at?.format(SCHEDULE_TIME),
    tenDlcVerification: !isAgreed,
    clientId: named.clientId,
  }
}

/** Builds the form that uploads device files as `file1`, `file2` and so on. Resolves to undefined without files. */
export async function messageForm(files: Omit<LocalFile, 'size'>[]) {
  const typed = (file: Omit<LocalFile, 'size'>) =>
    getFileType(file.name).toUpperCase() === 'SMIL' ? { ...file, mime: 'application/smil' } : file
  return files.length > 0 ? formOf(files.map((file, index) => [`file${index + 1}`, typed(file)])) : undefined
}

/** The recipients of a group text: an existing group conversation, a list of numbers, or everybody with a tag */
export type Group = { groupId?: string; customerNumbers?: string[]; customerTag?: Id }

/** Builds the request for a text to several customers. Group texts have no signature. */
export const buildGroupRequest = ({ to, text, media, at, ...named }: Outgoing & { to: Group }): GroupTextRequest => ({
  clientId: named.clientId,
  officeId: named.officeId,
  customerNumbers: to.customerNumbers,
  messageBody: text.trim(),
  mediaFileIds: libraryIds(media),
  cannedMsgId: String(named.cannedMsgId ?? ''),
  customerTag: to.customerTag ?? '',
  scheduledDateTime: at?.format(SCHEDULE_TIME),
  groupId: to.groupId,
})

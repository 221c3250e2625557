import type { Dayjs } from 'dayjs'
import { getFileType } from '@/app/stringUtils'
import { formOf, type LocalFile } from '@/platform/files'
import type { GroupTextRequest } from '@/services/groupTexts'
import { aboutMessage } from '@/services/messages'
import type { ConversationMessage, Id } from '@/services/records'
import { libraryIds, type Media } from './attachments'

/** The form in which the server takes the time of a scheduled text, on the device's clock */
export const SCHEDULE_TIME = 'MM/DD/YYYY hh:mm A'

type Outgoing = {
  /** Only support users name one. */
  clientId?: Id
  officeId?: Id
  text: string
  media: Media[]
  cannedMsgId?: Id
  /** When it goes out; at once, unless told. */
  at?: Dayjs
}

/** The text as it goes out. */
export const signed = (text: string, signature = '') => (signature ? `${text}\n\n${signature}` : text)

type Single = Outgoing & {
  customerNumber: string
  signature?: string
  /** The pending text that it changes */
  edited?: ConversationMessage
  /** The user has agreed to the carriers' penalties. */
  isAgreed?: boolean
}

/** The fields of one text to one customer. */
export function buildMessageRequest({ text, signature, media, edited, at, isAgreed = false, ...named }: Single) {
  const body = signed(text.trim(), signature)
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

/** The body of such a text: its files from the device, numbered; none without any. */
export async function messageForm(files: Omit<LocalFile, 'size'>[]) {
  const typed = (file: Omit<LocalFile, 'size'>) =>
    getFileType(file.name).toUpperCase() === 'SMIL' ? { ...file, mime: 'application/smil' } : file
  return files.length > 0 ? formOf(files.map((file, index) => [`file${index + 1}`, typed(file)])) : undefined
}

/** A group that has a conversation already, or its members by their numbers or their tag */
export type Group = { groupId?: string; customerNumbers?: string[]; customerTag?: Id }

/** One text to several customers. It carries no signature. */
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

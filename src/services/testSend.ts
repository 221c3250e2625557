import type { Id } from './records'
import { mayBeDone, post, showsReplyMessage } from './send'

export type PreviewTestSendRequest = {
  customerNumber: string
  messageBody: string
  mediaFileIds: string
  officeId?: Id
  campaignId?: Id
  /** Despite its name, the id of an office */
  textBlast?: Id
}

/** Texts what a preview shows to one phone, to see how it arrives. */
export const sendMessageToPhoneNumber = (fields: PreviewTestSendRequest) =>
  post('sendMessage', fields, { ...showsReplyMessage, onceOnly: mayBeDone('test text', 'the phone') })

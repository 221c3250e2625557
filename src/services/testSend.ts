import type { Id } from './records'
import { post, showsReplyMessage, unconfirmedWarning } from './send'

export type PreviewTestSendRequest = {
  customerNumber: string
  messageBody: string
  mediaFileIds: string
  officeId?: Id
  campaignId?: Id
  /** Despite its name, the id of an office */
  textBlast?: Id
}

/** Sends the previewed message to a single phone as a test. */
export const sendMessageToPhoneNumber = (fields: PreviewTestSendRequest) =>
  post('sendMessage', fields, { ...showsReplyMessage, onceOnly: unconfirmedWarning('test text', 'the phone') })

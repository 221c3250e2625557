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

/** Sends the previewed message to a single phone as a test. */
export const sendMessageToPhoneNumber = (fields: PreviewTestSendRequest) =>
  post('sendMessage', fields, { ...showsReplyMessage, onceOnly: mayBeDone('test text', 'the phone') })

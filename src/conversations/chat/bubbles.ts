import { serverMs } from '@/app/dateUtils'
import { isFromBusiness, isPending } from '@/app/store'
import type { ConversationMessage } from '@/services/records'

const GROUP_MS = 5 * 60_000

/** Whether a text couldn't be delivered. The server sends no status code, only a text to show. */
export const hasFailed = (message: ConversationMessage) =>
  isFromBusiness(message) && /not (delivered|sent)|undeliver|fail|reject|error/i.test(message.messageStatusText ?? '')

/** The colleague or the customer who wrote a message */
export const writerOf = (message: ConversationMessage) =>
  isFromBusiness(message)
    ? message.username || 'Your business'
    : message.customerFullName || message.customerPhoneNumber || 'Customer'

/**
 * Whether two messages are shown as one group, with a single line for time and status: same sender, same status, and
 * less than five minutes apart. Scheduled and failed texts always have their own line.
 */
export const belongTogether = (one: ConversationMessage, next?: ConversationMessage) =>
  next !== undefined &&
  !isPending(one) &&
  !hasFailed(one) &&
  isFromBusiness(one) === isFromBusiness(next) &&
  (one.messageStatusText ?? '') === (next.messageStatusText ?? '') &&
  (one.username ?? '') === (next.username ?? '') &&
  Math.abs(serverMs(next.sentReceiveDatetime) - serverMs(one.sentReceiveDatetime)) < GROUP_MS

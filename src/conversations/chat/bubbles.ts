import { serverMs } from '@/app/dateUtils'
import { isOurs, isPending } from '@/app/store'
import type { ConversationMessage } from '@/services/records'

const GROUP_MS = 5 * 60_000

/** The server tells a text's fate in words only. */
export const hasFailed = (message: ConversationMessage) =>
  isOurs(message) && /not (delivered|sent)|undeliver|fail|reject|error/i.test(message.messageStatusText ?? '')

/**
 * Whether two messages read as one: from the same side, with the same fate, at nearly the same time. One that is still
 * to go out, or never did, speaks for itself.
 */
export const belongTogether = (one: ConversationMessage, next?: ConversationMessage) =>
  next !== undefined &&
  !isPending(one) &&
  !hasFailed(one) &&
  isOurs(one) === isOurs(next) &&
  (one.messageStatusText ?? '') === (next.messageStatusText ?? '') &&
  (one.username ?? '') === (next.username ?? '') &&
  Math.abs(serverMs(next.sentReceiveDatetime) - serverMs(one.sentReceiveDatetime)) < GROUP_MS

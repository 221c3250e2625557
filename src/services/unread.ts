import { BADGE_COUNT, messagesRead, store } from '@/app/store'
import { splitIds } from '@/app/values'
import { get } from './send'

/**
 * Counts requests and live updates of the unread count, so that a reply that is older than the newest update is
 * dropped.
 */
let newest = 0

/** The server sends the count at the start of a message such as "7" or "12 messages". */
export async function getUnreadMessageCount() {
  const mine = ++newest
  const result = await get('unreadMessageCount', {}, { tokenIn: 'header' })
  if (result.status && mine === newest) store.dispatch(BADGE_COUNT(Number.parseInt(result.data.message ?? '', 10) || 0))
  return result
}

/** Sets the count that the live socket has sent, and marks the messages that were read on another device. */
export function setUnreadMessageCount(count: unknown, frame: { readMessageIds?: string | null } = {}) {
  if (frame.readMessageIds) store.dispatch(messagesRead(splitIds(frame.readMessageIds)))
  if (count == null) return
  newest += 1
  store.dispatch(BADGE_COUNT(Number(count) || 0))
}

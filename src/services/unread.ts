import { BADGE_COUNT, messagesRead, store } from '@/app/store'
import { get } from './send'

/** The number at the start of a text such as "7" or "12 messages". */
export async function getUnreadMessageCount() {
  const result = await get('unreadMessageCount', {}, { tokenIn: 'header' })
  if (result.status) store.dispatch(BADGE_COUNT(Number.parseInt(result.data.message ?? '', 10) || 0))
  return result
}

/** A count that the live channel brings, with the messages that were read elsewhere. */
export function setUnreadMessageCount(count: unknown, frame: { readMessageIds?: string } = {}) {
  if (frame.readMessageIds) store.dispatch(messagesRead(String(frame.readMessageIds).split(',')))
  store.dispatch(BADGE_COUNT(Number(count) || 0))
}

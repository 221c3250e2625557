import { BADGE_COUNT, messagesRead, store } from '@/app/store'
import { splitIds } from '@/app/values'
import { get } from './send'

/** Counts the questions, and what the live channel told. An answer that something newer has overtaken is dropped. */
let newest = 0

/** The number at the start of a text such as "7" or "12 messages". */
export async function getUnreadMessageCount() {
  const mine = ++newest
  const result = await get('unreadMessageCount', {}, { tokenIn: 'header' })
  if (result.status && mine === newest) store.dispatch(BADGE_COUNT(Number.parseInt(result.data.message ?? '', 10) || 0))
  return result
}

/** A count that the live channel brings, with the messages that were read elsewhere. */
export function setUnreadMessageCount(count: unknown, frame: { readMessageIds?: string | null } = {}) {
  if (frame.readMessageIds) store.dispatch(messagesRead(splitIds(frame.readMessageIds)))
  if (count == null) return
  newest += 1
  store.dispatch(BADGE_COUNT(Number(count) || 0))
}

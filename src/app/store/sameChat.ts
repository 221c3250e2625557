import { mayBeSameId } from '@/app/values'
import type { Conversation, ConversationId } from '@/services/records'

/*
 * Two rules tell whether two records are about the same conversation.
 *
 * - `isSameChat` asks whether they are about the same customer. Use it wherever records from different sources meet:
 *   rows, live texts, replies, drafts, notifications.
 * - `conversationKey` names one conversation exactly as it was opened. Use it for React keys, and to find what belongs
 *   to one particular screen.
 */

/** "(555) 010-2213", "555.010.2213" and "+1 555 010 2213" are one number. */
export const plainNumber = (number: string) =>
  String(number)
    .replace(/[\s().+-]/g, '')
    .replace(/^1(?=\d{10}$)/, '')

/** Compares the last digits first: this runs over thousands of rows for each new text. */
const isSameNumber = (one: string, other: string) =>
  one === other || (String(one).at(-1) === String(other).at(-1) && plainNumber(one) === plainNumber(other))

/**
 * The same number, however it is written, of the same client account. Not every record names its client: a tapped
 * notification doesn't, nor may the reply to a sent text. Such a record matches by its number alone. Where both name
 * one, a number that texts two clients has two conversations.
 */
export const isSameChat = (one: ConversationId, other: ConversationId) =>
  mayBeSameId(one.clientId, other.clientId) && isSameNumber(one.customerPhoneNumber, other.customerPhoneNumber)

export const conversationKey = ({ customerPhoneNumber, clientId }: ConversationId) =>
  `${clientId ?? ''}:${customerPhoneNumber}`

/**
 * Keeps the first row of each conversation. If that row names no client, it takes the client, and all else that it
 * lacks, from the next row of its conversation.
 */
export function withoutRepeats(rows: Conversation[]) {
  const kept: Conversation[] = []
  /** The places in `kept` by the numbers' last four digits, so that each row is compared with a few others only */
  const places = new Map<string, number[]>()
  for (const row of rows) {
    const digits = String(row.customerPhoneNumber).slice(-4)
    const alike = places.get(digits) ?? []
    const place = alike.find((each) => kept[each] && isSameChat(kept[each], row)) ?? kept.length
    const first = kept[place]
    if (!first) {
      places.set(digits, [...alike, place])
      kept.push(row)
    } else if (!first.clientId && row.clientId) kept[place] = { ...row, ...first, clientId: row.clientId }
  }
  return kept
}

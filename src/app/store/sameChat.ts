import { mayBeSameId } from '@/app/values'
import type { Conversation, ConversationId } from '@/services/records'

/*
 * There are two ways to compare conversations:
 *
 * - `isSameChat` tells whether two records belong to the same customer. Use it wherever records from different sources
 *   meet: rows, live texts, replies, drafts, notifications.
 * - `conversationKey` identifies a conversation exactly as it was opened. Use it for React keys, and to find the data of
 *   one particular screen.
 */

/** Normalizes a phone number: "(555) 010-2213", "555.010.2213" and "+1 555 010 2213" give the same result. */
export const plainNumber = (number: string) =>
  String(number)
    .replace(/[\s().+-]/g, '')
    .replace(/^1(?=\d{10}$)/, '')

/** A new message to a group has the numbers of all members, in the order in which they were chosen. */
const plainMembers = (numbers: string) => String(numbers).split(',').map(plainNumber).sort().join(',')

/** Compares the last digit first, because this runs over thousands of rows for each new text. */
const isSameNumber = (one: string, other: string) =>
  one === other ||
  ((String(one).at(-1) === String(other).at(-1) || String(one).includes(',')) &&
    plainMembers(one) === plainMembers(other))

/**
 * Whether two records belong to the same customer of the same client. Phone numbers may be formatted differently. Some
 * records have no client, such as a tapped notification or the reply to a sent text; these match by number alone.
 */
export const isSameChat = (one: ConversationId, other: ConversationId) =>
  mayBeSameId(one.clientId, other.clientId) && isSameNumber(one.customerPhoneNumber, other.customerPhoneNumber)

export const conversationKey = ({ customerPhoneNumber, clientId }: ConversationId) =>
  `${clientId ?? ''}:${customerPhoneNumber}`

/**
 * Removes duplicate rows: keeps the first one of each conversation. If it has no client, the client and other missing
 * fields are taken from the next row of that conversation.
 */
export function withoutDuplicates(rows: Conversation[]) {
  const kept: Conversation[] = []
  /**
   * Indexes into `kept` by the last four digits of the phone number, so that each row is compared with only a few
   * others
   */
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

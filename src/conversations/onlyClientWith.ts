import { plainNumber, store } from '@/app/store'
import { splitIds } from '@/app/values'
import type { Conversation } from '@/services/records'

/**
 * Finds the client of a customer's number, for notifications and live texts of support users that don't name it: the
 * only selected client, or the only one that has a conversation with the number. Looks at the listed conversations and
 * at `others`. Returns undefined if several clients have one, or none.
 */
export function onlyClientWith(number: string, others: Conversation[] = []) {
  const { user, conversation } = store.getState()
  const selected = splitIds(user.selClient)
  if (selected.length === 1) return selected[0]
  const owners = [...others, ...conversation.conversation]
    .filter(({ customerPhoneNumber }) => plainNumber(customerPhoneNumber) === plainNumber(number))
    .map(({ clientId }) => String(clientId ?? ''))
  return new Set(owners).size === 1 ? owners[0] : undefined
}

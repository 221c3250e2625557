import { ids, optional, tokenId } from '../core/fields'
import { endpoint } from '../core/http'
import type { Client, Customer } from '../core/state'
import { dayMs } from '../core/time'

/** The contact lists of every account. `name` may be missing: the app then shows `displayName`. */
export const contactLists = [
  { id: 1, shortName: 'ALL', name: 'All Contacts', displayName: 'All Contacts' },
  { id: 2, shortName: 'CURRENT', name: 'Current Clients', displayName: 'Current Clients' },
  { id: 3, shortName: 'PRIOR', name: null, displayName: 'Prior Year Clients' },
  { id: 4, shortName: 'PROSPECTS', name: 'Prospects', displayName: 'Prospects' },
]

/**
 * The customers on a contact list. Those with a tag are clients: "current" if their last message is less than 30 days
 * old, or else "prior". All others are prospects.
 */
export function membersOf({ customers }: Client, shortName: string) {
  const listOf = ({ tags, messages }: Customer) => {
    const isRecent = (messages.at(-1)?.at ?? 0) > Date.now() - 30 * dayMs
    return tags.length === 0 ? 'PROSPECTS' : isRecent ? 'CURRENT' : 'PRIOR'
  }
  return [...customers.values()].filter((customer) => ['ALL', listOf(customer)].includes(shortName))
}

export const contactListEndpoints = [
  endpoint('GET mossgate/getAllContactLists.json', {
    query: { tokenId: optional(tokenId), clientIds: optional(ids) },
    answer: () => ({ contactLists }),
  }),
]

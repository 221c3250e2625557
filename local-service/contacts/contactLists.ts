import { ids, optional, tokenId } from '../core/fields'
import { endpoint } from '../core/http'

/** Every account has the same lists. Some have only one of the two names. */
export const contactLists = [
  { id: 1, shortName: 'ALL', name: 'All Contacts', displayName: 'All Contacts' },
  { id: 2, shortName: 'CURRENT', name: 'Current Clients', displayName: 'Current Clients' },
  { id: 3, shortName: 'PRIOR', name: null, displayName: 'Prior Year Clients' },
  { id: 4, shortName: 'PROSPECTS', name: 'Prospects', displayName: 'Prospects' },
]

export const contactListEndpoints = [
  endpoint('GET mossgate/getAllContactLists.json', {
    query: { tokenId: optional(tokenId), clientIds: optional(ids) },
    answer: () => ({ contactLists }),
  }),
]

import { ids, optional, tokenId } from '../core/fields'
import { endpoint } from '../core/http'
import { perClient } from '../core/perClient'

const fundsOf = perClient(() => ({ amount: 184.5, availableCredit: 12_300, mmsRateForCredit: 3 }))

export const fundEndpoints = [
  endpoint('GET mossgate/getAvailableFunds.json', {
    query: { tokenId, clientIds: optional(ids) },
    answer: ({ clients: [client] }) => (client ? fundsOf(client) : {}),
  }),
]

import { ids, optional, tokenId } from '../core/fields'
import { endpoint } from '../core/http'
import type { Client } from '../core/state'
import { balanceOf } from './ledger'

const fundsOf = (client: Client) => ({
  amount: balanceOf(client, 'funds'),
  availableCredit: balanceOf(client, 'credits'),
  mmsRateForCredit: 3,
})

export const fundEndpoints = [
  endpoint('GET mossgate/getAvailableFunds.json', {
    query: { tokenId, clientIds: optional(ids) },
    answer: ({ clients: [client] }) => (client ? fundsOf(client) : {}),
  }),
]

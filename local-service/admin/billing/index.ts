import { dollars } from '../../blasts/funds'
import { balanceOf, toCents } from '../../blasts/ledger'
import { localDay } from '../../conversations/records'
import { tokenId } from '../../core/fields'
import { endpoint } from '../../core/http'
import { Refusal } from '../../core/refusals'
import { accountOf, type Client } from '../../core/state'
import { billingOf, monthStart } from './account'
import { cardEndpoints, chargeableCard } from './card'
import { reportEndpoints } from './reports'

const summary = (name: string, dataOf: (client: Client) => object) =>
  endpoint(`GET mossgate/${name}.json`, {
    query: { tokenId },
    answer: ({ clients }) => ({ data: dataOf(accountOf(clients)) }),
  })

export const billingEndpoints = [
  ...cardEndpoints,
  ...reportEndpoints,
  summary('getCurrentPaymentDueForClient', (client) => ({ totalChargeAmount: billingOf(client).due })),
  summary('getAllActiveCredits', (client) => ({ totalCreditBalance: balanceOf(client, 'credits') })),
  summary('getNextBillingDate', () => ({ nextBillingDate: new Date(monthStart(1)).toLocaleDateString('en-US') })),

  endpoint('POST mossgate/chargeCard.json', {
    query: { tokenId, creditAmount: dollars },
    answer({ query: { creditAmount: amount }, clients }) {
      const client = accountOf(clients)
      const { lastFour } = chargeableCard(client)
      if (amount < 1) throw new Refusal('The smallest payment is $1.')
      const billing = billingOf(client)
      billing.due = Math.max(0, toCents(billing.due - amount))
      client.outstandingBalance = Math.min(client.outstandingBalance, billing.due)
      if (billing.due === 0) {
        for (const transaction of billing.transactions) transaction.status = 'PAID'
        // An account is limited or paused because of its unpaid bills.
        if (client.status !== 'TRIAL') client.status = 'ACTIVE'
      }
      const description = `Payment, card ending in ${lastFour}`
      billing.transactions.push({ date: localDay(Date.now()), amount, status: 'PAID', description })
      return {}
    },
  }),
]

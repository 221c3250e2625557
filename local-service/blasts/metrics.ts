import { oneOf, optional, tokenId, whole } from '../core/fields'
import { endpoint } from '../core/http'
import { find } from './records'

export const metricEndpoints = [
  endpoint('GET mossgate/getCampaignPerformanceMetrics.json', {
    query: {
      tokenId,
      campaignId: oneOf('6', '15'),
      myCampaignId: whole,
      officeId: optional(whole),
      clientId: optional(whole),
    },
    answer({ query, user, clients }) {
      const kind = query.campaignId === '6' ? 'oneTime' : 'drips'
      const { client, record } = find({ user, clients }, kind, query.myCampaignId, query.clientId)
      const { reached, sentAt = Infinity } = record
      const customers = reached.flatMap((phone) => client.customers.get(phone) ?? [])
      const answered = customers.filter(({ messages }) =>
        messages.some(({ direction, at }) => direction === 'INCM' && at > sentAt),
      )
      const optedOut = customers.filter(({ lists }) => lists.systemDNT)
      const percent = ({ length }: unknown[]) => (length ? (100 * length) / reached.length : null)
      return {
        data: {
          messageSent: reached.length,
          messageReceive: answered.length,
          responseRate: percent(answered),
          optOutRate: percent(optedOut),
        },
      }
    },
  }),
]

import { filled, oneOf, text, tokenId } from '../core/fields'
import { endpoint } from '../core/http'
import { perClient } from '../core/perClient'
import { accountOf } from '../core/state'

const mailOf = perClient(({ owner }) => ({
  clientEmail: `${owner.replace(/\W+/g, '.').toLowerCase()}@quillory.example`,
  sendWeeklyReport: false,
  sendWeeklyReportTo: null as string | null,
}))

export const companyProfileEndpoints = [
  endpoint('GET mossgate/companyProfile/get.json', {
    query: { tokenId },
    answer({ clients }) {
      const client = accountOf(clients)
      return { clientName: client.owner, companyName: client.company, ...mailOf(client) }
    },
  }),

  endpoint('POST mossgate/companyProfile/update.json', {
    body: {
      tokenId,
      clientEmail: filled,
      clientName: filled,
      companyName: filled,
      sendWeeklyReport: oneOf('true', 'false'),
      sendWeeklyReportTo: text,
    },
    answer({ clients, body }) {
      const client = accountOf(clients)
      client.owner = body.clientName
      client.company = body.companyName
      Object.assign(mailOf(client), {
        clientEmail: body.clientEmail,
        sendWeeklyReport: body.sendWeeklyReport === 'true',
        sendWeeklyReportTo: body.sendWeeklyReportTo || null,
      })
      return {}
    },
  }),
]

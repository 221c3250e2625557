import { filled, tokenId } from '../core/fields'
import { endpoint } from '../core/http'
import { clientTextingWith, phoneText } from '../core/state'
import { messageRecord } from './records'

export const attachmentEndpoints = [
  endpoint('GET mossgate/getAttachmentURLsForPhone.json', {
    query: { tokenId, phoneNumber: filled },
    answer({ query, clients, origin }) {
      const client = clientTextingWith(clients, query.phoneNumber)
      const customer = client.customers.get(phoneText(query.phoneNumber))
      const urls = customer?.messages.flatMap(
        (message) => messageRecord(client, customer, message, origin).attachmentUrls,
      )
      return { data: urls?.reverse() ?? [], userMessage: '' }
    },
  }),
]

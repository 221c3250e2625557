import { ids, optional, tokenId } from '../core/fields'
import { endpoint } from '../core/http'

export const officeEndpoints = [
  endpoint('GET mossgate/getOffices.json', {
    query: { tokenId, clientIds: optional(ids) },
    answer: ({ clients }) => ({
      officeList: clients.flatMap((client) =>
        client.offices.map(({ id, name, phone }) => ({
          officeId: id,
          officeName: name,
          name,
          officePhoneNumber: phone,
          clientId: client.id,
        })),
      ),
    }),
  }),
]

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

  endpoint('GET mossgate/getOfficesDetails.json', {
    query: { tokenId, clientIds: optional(ids), campaignId: optional(ids) },
    answer: ({ clients }) => ({
      officeList: clients.flatMap((client) =>
        client.offices.map(({ id, name, phone }) => ({
          officeId: id,
          name,
          officePhoneNumber: phone,
          managerFirstName: client.owner.split(' ').at(-2),
          managerLastName: client.owner.split(' ').at(-1),
          clientId: client.id,
        })),
      ),
    }),
  }),
]

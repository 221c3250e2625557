import { ids, optional, tokenId } from './fields'
import { endpoint } from './http'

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

  endpoint('GET mossgate/getAvailableFunds.json', {
    query: { tokenId, clientIds: optional(ids) },
    answer: () => ({ amount: 184.5, availableCredit: 12_300, mmsRateForCredit: 3 }),
  }),
]

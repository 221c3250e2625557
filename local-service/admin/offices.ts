import { filled, ids, ofClients, optional, tokenId, whole } from '../core/fields'
import { endpoint } from '../core/http'
import { perClient } from '../core/perClient'
import { Refusal } from '../core/refusals'
import { accountOf, type Client, type Office } from '../core/state'
import { assertMay, tagIdsIn } from './checks'

/** A made-up address, in a street named after the office */
export const addressOf = ({ id, name }: Office) => ({
  address: `${id * 4} ${name}`,
  city: 'Port Alder',
  state: 'ME',
  zip: `040${id}`,
})

const sampleDetails = ({ owner, tags }: Client, office: Office, place: number) => ({
  officeIdPk: 3000 + office.id,
  key: String(101 + place),
  ...addressOf(office),
  managerFirstName: owner.split(' ').at(-2),
  managerLastName: owner.split(' ').at(-1),
  managerCellPhoneNumber: `(555) 010-71${office.id}`,
  mossgatePhoneNumber: `(555) 010-72${office.id}`,
  securityCode: 4000 + office.id * 37,
  tagIds: place === 0 ? tags.slice(-2).map((tag) => tag.id) : [],
})

/** Office details that only the screens for managing offices show, in the order of the list of offices */
const detailsOf = perClient((client) =>
  client.offices.map((office, place) => ({ office, details: sampleDetails(client, office, place) })),
)

const detailRecords = (client: Client) =>
  detailsOf(client).map(({ office, details: { tagIds, ...details } }) => ({
    officeId: office.id,
    name: office.name,
    officePhoneNumber: office.phone,
    ...details,
    customerTags: client.tags.filter(({ id }) => tagIds.includes(id)).map(({ name }) => ({ tag: name })),
    clientId: client.id,
  }))

export const officeEndpoints = [
  endpoint('GET mossgate/getOffices.json', {
    query: ofClients,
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
    answer: ({ clients, query }) => ({
      officeList: (query.clientIds || query.campaignId ? clients : [accountOf(clients)]).flatMap(detailRecords),
    }),
  }),

  endpoint('GET mossgate/updateOffice.json', {
    query: {
      tokenId,
      name: filled,
      managerFirstNname: filled,
      managerLastName: filled,
      address: filled,
      city: filled,
      state: filled,
      zip: filled,
      managerCellPhoneNumber: filled,
      officePhoneNumber: filled,
      officeNumber: filled,
      officeId: whole,
      tagIds: optional(ids),
    },
    answer({ clients, user, query }) {
      assertMay(user, 'Offices')
      const client = accountOf(clients)
      const named = detailsOf(client).find(
        ({ details }) => details.officeIdPk === query.officeId && details.key === query.officeNumber,
      )
      if (!named) throw new Refusal('This office no longer exists.')
      const { address, city, state, zip, managerLastName, managerCellPhoneNumber } = query
      Object.assign(named.details, {
        address,
        city,
        state,
        zip,
        managerFirstName: query.managerFirstNname,
        managerLastName,
        managerCellPhoneNumber,
        tagIds: tagIdsIn(client, query.tagIds),
      })
      Object.assign(named.office, { name: query.name, phone: query.officePhoneNumber })
      return {}
    },
  }),
]

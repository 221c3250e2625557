import { tagOfCustomer } from '../conversations/records'
import { filled, flag, ids, list, optional, text, tokenId } from '../core/fields'
import { endpoint } from '../core/http'
import { Refusal } from '../core/refusals'
import { clientTextingWith, customerOf, type Client, type Tag } from '../core/state'

export const tagEndpoints = [
  endpoint('GET mossgate/getUserDefinedTagsForClient.json', {
    query: { tokenId, clientIds: optional(ids), clientId: optional(ids) },
    answer: ({ clients, query: { clientId } }) => ({
      data: clients
        .filter(({ id }) => !clientId || id === clientId)
        .flatMap((client) => client.tags.map((tag) => tagRecord(client, tag))),
    }),
  }),

  endpoint('GET mossgate/getAllTags.json', {
    query: { tokenId, clientIds: optional(ids) },
    answer: ({ clients }) => ({
      data: clients.flatMap((client) => client.tags.map((tag) => tagRecord(client, tag))),
    }),
  }),

  endpoint('POST mossgate/assignTagForCustomer.json', {
    query: { tokenId, checkSpeedToLeadWarning: flag },
    body: {
      tagId: text,
      customerFirstName: text,
      customerLastName: text,
      name: filled,
      tagNames: text,
      tagList: list,
      phoneNumber: filled,
    },
    answer({ body, clients }) {
      const client = clientTextingWith(clients, body.phoneNumber)
      const chosen = body.tagId.split(',').filter(Boolean)
      const tags = client.tags.filter(({ id }) => chosen.includes(String(id)))
      if (tags.length < chosen.length) throw new Refusal('One of these tags no longer exists.')
      const customer = customerOf(client, body.phoneNumber)
      customer.tags = tags
      customer.name = `${body.customerFirstName} ${body.customerLastName}`.trim()
      return { data: tags.map(tagOfCustomer) }
    },
  }),
]

export function tagRecord(client: Client, tag: Tag) {
  const count = [...client.customers.values()].filter(({ tags }) => tags.includes(tag)).length
  return {
    id: tag.id,
    tagName: tag.name,
    displayName: tag.name,
    colorCode: tag.color,
    totalContactCount: count,
    uniqueContactCount: count,
    published: true,
    createdBy: client.owner,
    clientId: client.id,
    clientName: client.company,
  }
}

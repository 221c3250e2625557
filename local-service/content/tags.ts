import { tagOfCustomer } from '../conversations/records'
import {
  filled,
  flag,
  ids,
  idsIn,
  list,
  ofClients,
  optional,
  text,
  tokenId,
  whole,
  type Field,
  type Values,
} from '../core/fields'
import { endpoint } from '../core/http'
import { Refusal, WrongRequest } from '../core/refusals'
import { accountOf, clientTextingWith, customerOf, nextId, type Client, type Tag } from '../core/state'
import { keywordsOf } from './keywords'
import { assertChanges, assertDeletes } from './rights'
import { sampleTagDetails, type TagDetails } from './sample'

const savedDetails = new WeakMap<Tag, TagDetails>()
const detailsOf = (tag: Tag) => savedDetails.get(tag) ?? sampleTagDetails[tag.id] ?? {}

const keywordOf = (client: Client, tag: Tag) => keywordsOf(client).find((keyword) => keyword.tag === tag)

const colorCode: Field<string> = {
  is: 'a colour like #2E86C1',
  read: (value) => /^#[\da-f]{6}$/i.exec(String(value))?.[0],
}
const oneOrZero: Field<boolean> = {
  is: 'the number 1 or 0',
  read: (value) => (value === 1 || value === 0 ? value === 1 : undefined),
}

const saveBody = {
  colorCode,
  sendConfirmationText: oneOrZero,
  sendFrom: optional(whole),
  confirmationText: optional(text),
  mediaFileId: optional(ids),
  shortCodeKeyword: text,
  signUpKeyword: text,
  tag: filled,
}

function save(client: Client, tag: Tag, body: Values<typeof saveBody>) {
  const { sendFrom: officeId, confirmationText, mediaFileId: fileIds, signUpKeyword } = body
  if (!body.sendConfirmationText && (officeId || confirmationText || fileIds))
    throw new WrongRequest('sendFrom, confirmationText and mediaFileId only come with sendConfirmationText 1.')
  if (client.tags.some((other) => other !== tag && other.name.trim().toLowerCase() === body.tag.trim().toLowerCase()))
    throw new Refusal('A tag with this name already exists.')
  if (officeId && !client.offices.some(({ id }) => id === officeId))
    throw new Refusal('This account has no such office.')
  const keyword = keywordsOf(client).find((each) => each.keyword === body.shortCodeKeyword)
  if (body.shortCodeKeyword && !keyword) throw new Refusal('This account has no such keyword.')

  const before = keywordOf(client, tag)
  if (before) before.tag = undefined
  if (keyword) keyword.tag = tag
  Object.assign(tag, { name: body.tag, color: body.colorCode })
  const confirmation = { officeId, text: confirmationText ?? '', fileIds }
  savedDetails.set(tag, { ...detailsOf(tag), signUpKeyword, confirmation })
}

function tagWith(clients: Client[], id: number) {
  for (const client of clients) {
    const tag = client.tags.find((known) => known.id === id)
    if (tag) return { client, tag }
  }
  throw new Refusal('This tag no longer exists.')
}

export const tagEndpoints = [
  endpoint('GET mossgate/getUserDefinedTagsForClient.json', {
    query: { tokenId, clientIds: optional(ids), clientId: optional(ids) },
    answer: ({ clients, query: { clientId, clientIds } }) => ({
      data: (clientId || clientIds ? clients : [accountOf(clients)])
        .filter(({ id }) => !clientId || id === clientId)
        .flatMap((client) => client.tags.map((tag) => tagRecord(client, tag))),
    }),
  }),

  endpoint('GET mossgate/getAllTags.json', {
    query: ofClients,
    answer: ({ clients }) => ({
      data: clients.flatMap((client) => client.tags.map((tag) => tagRecord(client, tag))),
    }),
  }),

  endpoint('POST mossgate/addTag.json', {
    query: { tokenId, clientId: optional(ids) },
    body: saveBody,
    answer({ body, client, user }) {
      const tag = { id: nextId(), name: '', color: '' }
      savedDetails.set(tag, { createdBy: `${user.firstName} ${user.lastName}` })
      save(client, tag, body)
      client.tags.unshift(tag)
      return { data: tagRecord(client, tag) }
    },
  }),

  endpoint('POST mossgate/updateTag.json', {
    query: { tokenId, clientId: optional(ids) },
    body: { ...saveBody, tagId: whole },
    answer({ body, client, user }) {
      const { tag } = tagWith([client], body.tagId)
      assertChanges(user, detailsOf(tag))
      save(client, tag, body)
      return { data: tagRecord(client, tag) }
    },
  }),

  endpoint('POST mossgate/deleteTag.json', {
    query: { tokenId, tagId: whole },
    answer({ query, clients }) {
      const { client, tag } = tagWith(clients, query.tagId)
      assertDeletes(detailsOf(tag))
      for (const holder of [client, ...client.customers.values()])
        holder.tags = holder.tags.filter((each) => each !== tag)
      for (const keyword of keywordsOf(client)) if (keyword.tag === tag) keyword.tag = undefined
      return {}
    },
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
      const chosen = idsIn(body.tagId)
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
  const { createdBy = client.owner, isPublished = false, signUpKeyword = '', confirmation } = detailsOf(tag)
  return {
    id: tag.id,
    tagName: tag.name,
    displayName: tag.name,
    colorCode: tag.color,
    totalContactCount: count,
    uniqueContactCount: count,
    published: isPublished,
    createdBy,
    signUpKeyword,
    shortCodeKeyword: keywordOf(client, tag)?.keyword ?? null,
    sendFrom: confirmation?.officeId ?? null,
    confirmationText: confirmation?.text ?? null,
    confirmationMessageMediaId: confirmation?.fileIds ?? null,
    clientId: client.id,
    clientName: client.company,
  }
}

import { filled, ids, oneOf, optional, text, tokenId, whole, type Values } from '../core/fields'
import { endpoint } from '../core/http'
import { fillUp, perClient } from '../core/perClient'
import { Refusal } from '../core/refusals'
import { accountOf, clientTextingWith, nextId, phoneText, state, type Client } from '../core/state'
import { fillPlaceholders } from './placeholders'
import { assertChanges, assertDeletes } from './rights'
import { sampleCannedMessages } from './sample'

export interface CannedMessage {
  id: number
  name: string
  text: string
  permission: 'Private' | 'Public'
  /** Comma-separated ids of files in the media library */
  fileIds: string
  uses: number
  isPublished: boolean
}

const cannedMessagesOf = perClient((client): CannedMessage[] =>
  (sampleCannedMessages[client.id] ?? []).map((canned) => ({
    permission: 'Public',
    fileIds: '',
    uses: 0,
    isPublished: false,
    ...canned,
  })),
)

export const addCannedMessages = (client: Client, count: number) =>
  fillUp(cannedMessagesOf(client), count, (canned, id) => ({ ...canned, id, name: `${canned.name} ${id}` }))

/** Counts a sent message that was written from this canned message. */
export function countUse(cannedMsgId: string | number | null | undefined) {
  const used = [...state.clients.values()].flatMap(cannedMessagesOf).find(({ id }) => id === Number(cannedMsgId))
  if (used) used.uses += 1
}

const saveBody = {
  mediaFileIds: optional(ids),
  name: filled,
  message: filled,
  duplicateCannedMsg: oneOf('false'),
  cannedMessagesPermission: oneOf('Private', 'Public'),
}

const saved = (body: Values<typeof saveBody>) => ({
  name: body.name,
  text: body.message,
  permission: body.cannedMessagesPermission,
  fileIds: body.mediaFileIds ?? '',
})

function cannedWith(clients: Client[], id: number) {
  for (const all of clients.map(cannedMessagesOf)) {
    const canned = all.find((known) => known.id === id)
    if (canned) return { all, canned }
  }
  throw new Refusal('This message template no longer exists.')
}

export const cannedMessageEndpoints = [
  endpoint('GET mossgate/cannedMessage/getAll.json', {
    query: { tokenId },
    answer: ({ clients }) => ({ data: clients.flatMap(cannedMessagesOf).map(cannedRecord) }),
  }),

  endpoint('POST mossgate/cannedMessage/add.json', {
    body: saveBody,
    answer({ body, clients }) {
      cannedMessagesOf(accountOf(clients)).unshift({ id: nextId(), uses: 0, isPublished: false, ...saved(body) })
      return { message: 'Canned message added.' }
    },
  }),

  endpoint('POST mossgate/cannedMessage/update.json', {
    query: { tokenId, cannedMessageId: whole },
    body: saveBody,
    answer({ query, body, clients, user }) {
      const { canned } = cannedWith(clients, query.cannedMessageId)
      assertChanges(user, canned)
      Object.assign(canned, saved(body))
      return { message: 'Canned message updated.' }
    },
  }),

  endpoint('POST mossgate/cannedMessage/delete.json', {
    query: { tokenId, cannedMessageId: whole },
    answer({ query, clients }) {
      const { all, canned } = cannedWith(clients, query.cannedMessageId)
      assertDeletes(canned)
      all.splice(all.indexOf(canned), 1)
      return { message: 'Canned message deleted.' }
    },
  }),

  endpoint('GET mossgate/cannedMessage/getPlaceholderReplacedMessage.json', {
    query: { tokenId, phoneNumber: filled, officeId: optional(whole), message: text },
    answer({ query: { phoneNumber, officeId, message }, clients }) {
      const client =
        clients.find(({ offices }) => offices.some(({ id }) => id === officeId)) ??
        clientTextingWith(clients, phoneNumber)
      const phone = phoneText(phoneNumber)
      const customer = client.customers.get(phone) ?? { phone, name: '' }
      return { data: fillPlaceholders(message, { client, customer, officeId }) }
    },
  }),
]

const cannedRecord = (canned: CannedMessage) => ({
  cannedMessageId: canned.id,
  name: canned.name,
  message: canned.text,
  cannedMessagesPermission: canned.permission,
  usageCount: canned.uses,
  mediaFieldIds: canned.fileIds,
  published: canned.isPublished,
})

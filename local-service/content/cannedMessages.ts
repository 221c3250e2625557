import { filled, optional, text, tokenId, whole } from '../core/fields'
import { endpoint } from '../core/http'
import { perClient } from '../core/perClient'
import { clientTextingWith, phoneText, state } from '../core/state'
import { fillPlaceholders } from './placeholders'
import { sampleCannedMessages } from './sample'

export interface CannedMessage {
  id: number
  name: string
  text: string
  permission: 'Private' | 'Public'
  /** Ids of library files, joined by commas */
  fileIds: string
  uses: number
  isPublished: boolean
}

export const cannedMessagesOf = perClient((client): CannedMessage[] =>
  (sampleCannedMessages[client.id] ?? []).map((canned) => ({
    permission: 'Public',
    fileIds: '',
    uses: 0,
    isPublished: false,
    ...canned,
  })),
)

/** A text that began as this canned message has been sent. */
export function countUse(cannedMsgId: string | number | null | undefined) {
  const used = [...state.clients.values()].flatMap(cannedMessagesOf).find(({ id }) => id === Number(cannedMsgId))
  if (used) used.uses += 1
}

export const cannedMessageEndpoints = [
  endpoint('GET mossgate/cannedMessage/getAll.json', {
    query: { tokenId },
    answer: ({ clients }) => ({ data: clients.flatMap(cannedMessagesOf).map(cannedRecord) }),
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

import { libraryFiles } from '../content/library'
import { filled, flag, ids, optional, text, whole } from '../core/fields'
import { endpoint } from '../core/http'
import { Refusal } from '../core/refusals'
import { customerOf, isPending, nextId, type Client } from '../core/state'
import { keepUpload } from '../core/uploads'
import { aboutMessage, assertReachable, assertSendable, messageWith, scheduleTime, senderName } from './outgoing'
import { attachmentIdsOf, messageRecord } from './records'

/** The files that a changed message keeps, by their ids, and its office. Other files are removed. */
const keptFields = { attachmentIds: optional(ids), mediaFileIds: optional(ids), officeId: optional(whole) }

export const pendingEndpoints = [
  endpoint('POST mossgate/updatePendingMessage.json', {
    query: {
      ...aboutMessage,
      ...keptFields,
      customerNumber: filled,
      textBody: optional(text),
      cannedMsgId: optional(whole),
      scheduledDateTime: optional(scheduleTime),
      tenDlcVerification: optional(flag),
    },
    files: /^file\d+$/,
    async answer({ query, files, clients, user, origin }) {
      const { client, customer, message, keptValues } = pendingWith(clients, query)
      const changed = {
        ...message,
        ...keptValues,
        files: [...keptValues.files, ...(await Promise.all(files.map(keepUpload)))],
        text: query.textBody ?? '',
        at: query.scheduledDateTime ?? message.at,
        username: senderName(user),
      }
      assertSendable(client, changed)
      return { customerConversation: messageRecord(client, customer, Object.assign(message, changed), origin) }
    },
  }),

  endpoint('POST mossgate/reschedulePendingMessage.json', {
    query: { ...aboutMessage, rescheduleTime: scheduleTime },
    answer({ query, clients, user, origin }) {
      const { client, customer, message } = pendingWith(clients, query)
      Object.assign(message, { at: query.rescheduleTime, username: senderName(user) })
      return { customerConversation: messageRecord(client, customer, message, origin) }
    },
  }),

  endpoint('POST mossgate/updatePendingMessageContact.json', {
    query: { ...aboutMessage, ...keptFields, customerPhoneNumber: filled },
    answer({ query, clients }) {
      const { client, customer, message, keptValues } = pendingWith(clients, query)
      const next = customerOf(client, query.customerPhoneNumber)
      const moved = { ...message, ...keptValues, id: nextId() }
      assertReachable(next)
      assertSendable(client, moved)
      customer.messages = customer.messages.filter((kept) => kept !== message)
      next.messages.push(moved)
      return { message: `The scheduled message now goes to ${next.name || next.phone}.` }
    },
  }),

  endpoint('POST mossgate/deletePendingMessage.json', {
    query: aboutMessage,
    answer({ query, clients }) {
      const { customer, message } = pendingWith(clients, query)
      customer.messages = customer.messages.filter((kept) => kept !== message)
      return {}
    },
  }),
]

type Named = { textId: number; attachmentIds?: string; mediaFileIds?: string; officeId?: number }

function pendingWith(clients: Client[], { textId, attachmentIds = '', mediaFileIds, officeId }: Named) {
  const { client, customer, message } = messageWith(clients, textId)
  if (!isPending(message)) throw new Refusal('This message has already been sent.')
  const fileIds = attachmentIdsOf(message).split(',')
  const keptValues = {
    files: message.files.filter((_, index) => attachmentIds.split(',').includes(fileIds[index] ?? '')),
    media: libraryFiles(mediaFileIds),
    officeId: officeId ?? message.officeId,
  }
  return { client, customer, message, keptValues }
}

import { blank, filled, flag, ids, oneOf, optional, text, tokenId, whole } from '../core/fields'
import { endpoint } from '../core/http'
import { markRead, pushMessage, pushUnreadCount } from '../core/live'
import { Refusal } from '../core/refusals'
import { clientTextingWith, customerOf, deliveryStatuses, nextId, type Client, type Message } from '../core/state'
import { keepUpload } from '../core/uploads'
import { answerLater } from './answers'
import { messageRecord } from './records'

const longestText = 1600
const direction = oneOf('INCM', 'OUTG')

export const messageEndpoints = [
  endpoint('POST mossgate/sendMessage.json', {
    query: {
      tokenId,
      clientId: optional(ids),
      officeId: optional(whole),
      customerNumber: filled,
      messageBody: optional(text),
      textId: blank,
      cannedMsgId: blank,
      mediaFileIds: blank,
      tenDlcVerification: optional(flag),
    },
    files: /^file\d+$/,
    async answer({ query, files, client, user, origin }) {
      const customer = customerOf(client, query.customerNumber)
      const body = query.messageBody ?? ''
      const officeId = query.officeId ?? customer.messages.at(-1)?.officeId ?? client.offices[0]?.id ?? 0
      const { systemDNT, systemPause, systemWrongNumber } = customer.lists
      if (!/\d{3}/.test(customer.phone)) throw new Refusal(`${customer.phone} is not a phone number.`)
      if (!body.trim() && !files.length) throw new Refusal('Please enter a message.')
      if (body.length > longestText) throw new Refusal(`A message has at most ${longestText} characters.`)
      if (!client.offices.some(({ id }) => id === officeId)) throw new Refusal('This office is not one of yours.')
      if (systemDNT || systemPause) throw new Refusal(`${customer.phone} is on the Do Not Text list.`)
      if (systemWrongNumber) throw new Refusal(`${customer.phone} is marked as a wrong number.`)
      if (!client.isBrandFiled && query.tenDlcVerification !== false) throw new Refusal(brandWarning, 'warning')

      const message: Message = {
        id: nextId(),
        direction: 'OUTG',
        text: body,
        at: Date.now(),
        status: 'DLVD',
        username: `${user.firstName} ${user.lastName}`,
        officeId,
        campaignId: 1,
        files: await Promise.all(files.map(keepUpload)),
      }
      markRead(client, customer)
      customer.messages.push(message)
      pushMessage(client, customer, message, user.username)
      answerLater(client, customer, body)
      // It is delivered at once, but says so only to who asks for its status.
      const sent = messageRecord(client, customer, { ...message, status: 'QUED' }, origin)
      return { customerConversation: sent, mediaFileUrlList: sent.attachmentUrls }
    },
  }),

  endpoint('GET mossgate/getMessageDeliveryStatus.json', {
    query: { tokenId, messageId: whole },
    answer({ query, clients }) {
      const { message } = messageWith(clients, query.messageId)
      return {
        deliveryStatusResponse: {
          status: 'success',
          messageDeliveryStatus: deliveryStatuses[message.status],
        },
      }
    },
  }),

  endpoint('POST mossgate/deleteMessage.json', {
    query: { tokenId, textId: whole, messageDirection: direction, clientId: optional(ids) },
    answer({ query, clients }) {
      const { client, customer, message } = messageWith(clients, query.textId)
      customer.messages = customer.messages.filter((kept) => kept !== message)
      customer.unread = Math.min(customer.unread, customer.messages.length)
      pushUnreadCount(client)
      return {}
    },
  }),

  endpoint('POST mossgate/deleteCustomerConversation.json', {
    query: { tokenId, phoneNumber: filled },
    answer({ query, clients }) {
      const client = clientTextingWith(clients, query.phoneNumber)
      const customer = customerOf(client, query.phoneNumber)
      markRead(client, customer)
      customer.messages = []
      return {}
    },
  }),
]

const brandWarning =
  'Your Telecom 10DLC Certification is incomplete. Phone carriers may block your messages and/or apply ' +
  'penalties. You may incur these charges if you continue.'

function messageWith(clients: Client[], id: number) {
  for (const client of clients)
    for (const customer of client.customers.values()) {
      const message = customer.messages.find((known) => known.id === id)
      if (message) return { client, customer, message }
    }
  throw new Refusal('This message no longer exists.')
}

import { blank, filled, flag, ids, optional, text, tokenId, whole } from '../core/fields'
import { endpoint } from '../core/http'
import { markRead, pushUnreadCount } from '../core/live'
import { Refusal } from '../core/refusals'
import { clientTextingWith, customerOf, deliveryStatuses, statusOf } from '../core/state'
import { aboutMessage, assertReachable, messageWith, newMessage, post, scheduleTime, sendingClient } from './outgoing'

export const messageEndpoints = [
  endpoint('POST mossgate/sendMessage.json', {
    query: {
      tokenId,
      clientId: optional(ids),
      officeId: optional(whole),
      customerNumber: filled,
      messageBody: optional(text),
      textId: blank,
      cannedMsgId: optional(whole),
      mediaFileIds: optional(ids),
      // Set when a user sends a campaign's or blast's preview as a test message.
      campaignId: optional(whole),
      textBlast: optional(text),
      scheduledDateTime: optional(scheduleTime),
      tenDlcVerification: optional(flag),
    },
    files: /^file\d+$/,
    async answer({ query, files, clients, user, origin }) {
      const client = sendingClient(clients, query)
      const customer = customerOf(client, query.customerNumber)
      assertReachable(customer)
      const message = await newMessage({ client, customer, user }, query, files)
      if (!client.isBrandFiled && query.tenDlcVerification !== false) throw new Refusal(brandWarning, 'warning')
      const sent = post({ client, customer, user }, message, origin)
      return { customerConversation: { ...sent, attachmentUrls: null }, mediaFileUrlList: sent.attachmentUrls }
    },
  }),

  endpoint('GET mossgate/getMessageDeliveryStatus.json', {
    query: { tokenId, messageId: whole },
    answer({ query, clients }) {
      const { message } = messageWith(clients, query.messageId)
      return {
        deliveryStatusResponse: {
          status: 'success',
          messageDeliveryStatus: deliveryStatuses[statusOf(message)],
        },
      }
    },
  }),

  endpoint('POST mossgate/deleteMessage.json', {
    query: aboutMessage,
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

export const brandWarning =
  'Your Telecom 10DLC Certification is incomplete. Phone carriers may block your messages and/or apply ' +
  'penalties. You may incur these charges if you continue.'

import { deliveryStatuses, statusOf, type Client, type Customer, type Message, type Tag } from '../core/state'

export const attachmentIdsOf = ({ id, files }: Message) => files.map((_, index) => `${id}${index + 1}`).join(',')

/** A message as the app reads it */
export const messageRecord = (client: Client, customer: Customer, message: Message, origin: string) => ({
  messageId: message.id,
  messageDirection: message.direction,
  messageText: message.text,
  sentReceiveDatetime: localTime(message.at),
  messageStatusText: message.direction === 'INCM' ? '' : deliveryStatuses[statusOf(message)],
  username: message.username,
  attachmentUrls: [...(message.media ?? []).map(({ path }) => path), ...message.files].map(
    (path) => `${origin}${path}`,
  ),
  attachmentIds: attachmentIdsOf(message),
  mediaFileIds: (message.media ?? []).map(({ id }) => id).join(','),
  cannedMsgId: message.cannedMsgId ?? '',
  officeId: String(message.officeId),
  clientId: client.id,
  customerPhoneNumber: customer.phone,
  customerFullName: customer.name,
})

/** A row of the conversation list: the newest message with details of the customer */
export const conversationRecord = (client: Client, customer: Customer, newest: Message, origin: string) => ({
  ...messageRecord(client, customer, newest, origin),
  unreadMessage: customer.unread > 0,
  tags: customer.tags.map(tagOfCustomer),
  ...customer.lists,
})

export const tagOfCustomer = ({ id, name, color }: Tag) => ({ tagId: id, tagName: name, colorCode: color })

/** ISO 8601 in this machine's time, with its offset: "2026-03-07T09:38:00.000-05:00". */
export function localTime(time: number) {
  const offset = -new Date(time).getTimezoneOffset()
  const [hours, minutes] = [Math.floor(Math.abs(offset) / 60), Math.abs(offset) % 60]
  const zone = [hours, minutes].map((value) => String(value).padStart(2, '0')).join(':')
  return new Date(time + offset * 60_000).toISOString().replace('Z', `${offset < 0 ? '-' : '+'}${zone}`)
}

/** The date of a time in this machine's time zone: "2026-03-07" */
export const localDay = (time: number) => localTime(time).slice(0, 10)

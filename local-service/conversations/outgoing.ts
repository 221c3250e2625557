import { countUse } from '../content/cannedMessages'
import { libraryFiles } from '../content/library'
import { ids, oneOf, optional, tokenId, whole, type Field } from '../core/fields'
import { markRead, pushMessage } from '../core/live'
import { Refusal, WrongRequest } from '../core/refusals'
import { isPending, nextId, type Client, type Customer, type Message, type User } from '../core/state'
import { keepUpload } from '../core/uploads'
import { answerLater } from './answers'
import { messageRecord } from './records'

const longestText = 1600

/** A time in this machine's time zone */
export const scheduleTime: Field<number> = {
  is: 'a time like 03/07/2026 09:30 AM',
  read: (value) =>
    (/^\d\d\/\d\d\/\d{4} \d\d:\d\d [AP]M$/.test(String(value)) && Date.parse(String(value))) || undefined,
}

/** The fields with which a request names a message */
export const aboutMessage = { tokenId, textId: whole, messageDirection: oneOf('INCM', 'OUTG'), clientId: optional(ids) }

type Parties = { client: Client; customer: Customer; user: User }

/** The account that sends a message: `clientId`, by default the office's, or else the session's first. */
export function sendingClient(
  clients: Client[],
  { clientId, officeId }: { clientId?: number | string; officeId?: number },
) {
  const client = clientId
    ? clients.find(({ id }) => id === String(clientId))
    : (clients.find(({ offices }) => offices.some(({ id }) => id === officeId)) ?? clients[0])
  if (!client) throw new WrongRequest('This user works on no such client.')
  return client
}

export const senderName = ({ firstName, lastName }: User) => `${firstName} ${lastName}`

export function assertReachable({ phone, lists }: Customer) {
  if (!/^\(\d{3}\) |^\+?\d{3,}$/.test(phone)) throw new Refusal(`${phone} is not a phone number.`)
  if (lists.systemDNT || lists.systemPause) throw new Refusal(`${phone} is on the Do Not Text list.`)
  if (lists.systemWrongNumber) throw new Refusal(`${phone} is marked as a wrong number.`)
}

export function assertSendable(client: Client, { text, files, media = [], officeId }: Message) {
  if (!text.trim() && files.length + media.length === 0) throw new Refusal('Please enter a message.')
  if (text.length > longestText) throw new Refusal(`A message has at most ${longestText} characters.`)
  if (!client.offices.some(({ id }) => id === officeId)) throw new Refusal('This office is not one of yours.')
}

type Content = {
  messageBody?: string
  officeId?: number
  mediaFileIds?: string
  cannedMsgId?: number
  scheduledDateTime?: number
}

/** Creates a message to a customer, to be sent now or at its scheduled time. Throws a `Refusal` if it can't be sent. */
export async function newMessage({ client, customer, user }: Parties, content: Content, files: File[]) {
  const at = Math.max(content.scheduledDateTime ?? 0, Date.now())
  const message: Message = {
    id: nextId(),
    direction: 'OUTG',
    text: content.messageBody ?? '',
    at,
    status: at > Date.now() ? 'PEND' : 'DLVD',
    username: senderName(user),
    officeId: content.officeId ?? customer.messages.at(-1)?.officeId ?? client.offices[0]?.id ?? 0,
    campaignId: 1,
    files: await Promise.all(files.map(keepUpload)),
    media: libraryFiles(content.mediaFileIds),
    cannedMsgId: content.cannedMsgId,
  }
  assertSendable(client, message)
  return message
}

/** Adds a message to its conversation and pushes it to other users. Returns the reply for its author. */
export function post({ client, customer, user }: Parties, message: Message, origin: string) {
  markRead(client, customer)
  customer.messages.push(message)
  countUse(message.cannedMsgId)
  pushMessage(client, customer, message, user.username)
  if (isPending(message)) return messageRecord(client, customer, message, origin)
  if (!customer.members) answerLater(client, customer, message.text)
  // The message is delivered at once, but the reply says "queued". The app gets the new status when it requests it.
  return messageRecord(client, customer, { ...message, status: 'QUED' }, origin)
}

export function messageWith(clients: Client[], id: number) {
  for (const client of clients)
    for (const customer of client.customers.values()) {
      const message = customer.messages.find((known) => known.id === id)
      if (message) return { client, customer, message }
    }
  throw new Refusal('This message no longer exists.')
}

import { assertShape, filled, ids, isRecord, list, optional, text, tokenId, valuesIn, whole } from '../core/fields'
import { endpoint } from '../core/http'
import { Refusal, WrongRequest } from '../core/refusals'
import { customerOf, nextId, phoneText, type Client, type Customer } from '../core/state'
import { newMessage, post, scheduleTime, sendingClient } from './outgoing'

const groupTextRequest = {
  clientId: optional(whole),
  officeId: optional(whole),
  customerNumbers: optional(list),
  messageBody: optional(text),
  mediaFileIds: optional(ids),
  cannedMsgId: optional(whole),
  customerTag: optional(whole),
  scheduledDateTime: optional(scheduleTime),
  groupId: optional(filled),
}

export const groupEndpoints = [
  endpoint('POST mossgate/sendGroupText.json', {
    files: /^(groupTextRequest|mmsAttachment)$/,
    async answer({ files: [requestFile, ...files], clients, user, origin, context }) {
      if (!requestFile || [...(await context.req.formData()).keys()][0] !== 'groupTextRequest')
        throw new WrongRequest('The form must begin with the part groupTextRequest.')
      const request = await readRequest(requestFile)
      const client = sendingClient(clients, request)
      const customer = request.groupId
        ? knownGroup([client], request.groupId).group
        : groupWith(client, recipientsOf(client, request))
      const parties = { client, customer, user }
      const sent = post(parties, await newMessage(parties, request, files), origin)
      return { message: 'Group text sent.', customerPhoneNumber: customer.phone, customerConversation: sent }
    },
  }),

  endpoint('GET mossgate/getGroupContacts.json', {
    query: { tokenId, groupId: filled },
    answer({ query, clients }) {
      const { client, group } = knownGroup(clients, query.groupId)
      return { data: group.members?.map((number) => personOf(customerOf(client, number))) }
    },
  }),
]

export function personOf({ name, phone }: Customer) {
  const [firstName = '', ...lastNames] = name.split(' ')
  return { firstName, lastName: lastNames.join(' '), mobile: phone }
}

/** Finds or creates the group with these members. The order and format of the numbers don't matter. */
export function groupWith(client: Client, numbers: string[]): Customer {
  const members = [...new Set(numbers.map(phoneText))]
  const known = [...client.customers.values()].find(
    (group) => group.members?.length === members.length && group.members.every((each) => members.includes(each)),
  )
  const name = members.map((number) => client.customers.get(number)?.name || number).join(', ')
  return known ?? Object.assign(customerOf(client, `grp${nextId()}`), { name, members })
}

function knownGroup(clients: Client[], groupId: string) {
  for (const client of clients) {
    const group = client.customers.get(groupId)
    if (group?.members) return { client, group }
  }
  throw new Refusal('This group no longer exists.')
}

function recipientsOf(client: Client, named: { customerNumbers?: unknown[]; customerTag?: number }) {
  const tagged = [...client.customers.values()].filter(({ tags }) => tags.some(({ id }) => id === named.customerTag))
  const numbers = [...(named.customerNumbers ?? []).map(String), ...tagged.map(({ phone }) => phone)].filter(Boolean)
  if (numbers.length === 0) throw new Refusal('A group text needs at least one recipient.')
  return numbers
}

async function readRequest(file: File) {
  const sent: unknown = await new Response(file).json().catch(() => undefined)
  if (!file.type.startsWith('application/json') || !isRecord(sent))
    throw new WrongRequest('groupTextRequest must be a JSON file with one record.')
  assertShape(sent, groupTextRequest, 'request file')
  return valuesIn(sent, groupTextRequest)
}

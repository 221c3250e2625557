import { addDataRows } from './admin/dataFiles'
import { addAppointments } from './appointments/diary'
import { sendSampleBlasts } from './blasts/sending'
import { addContacts } from './contacts/cards'
import { addCannedMessages } from './content/cannedMessages'
import { matchesFilter } from './conversations/filters'
import { harborLane } from './conversations/sample/harborLane'
import { otherTalks } from './conversations/sample/otherTalks'
import { addTalk } from './conversations/sample/talks'
import { optional, whole, type Values } from './core/fields'
import { fillUp } from './core/perClient'
import { customerOf, isPending, nextId, state, type Client, type Customer, type Message } from './core/state'
import { dayMs, minuteMs } from './core/time'
import { accounts, harborLaneId, users } from './session/sample'

/** The body of `/dev/reset`: how many records of each kind the owner's account gets, for tests of large accounts. */
export const sizes = {
  conversations: optional(whole),
  /** Messages in the topmost conversation */
  messages: optional(whole),
  /** The conversations are spread over this many days, for the dashboard's charts. The default is 28. */
  days: optional(whole),
  contacts: optional(whole),
  tags: optional(whole),
  templates: optional(whole),
  offices: optional(whole),
  /** Rows of the first data file, which then also has 30 columns */
  dataRows: optional(whole),
  appointments: optional(whole),
}
export type Sizes = Partial<Values<typeof sizes>>

/** Replaces all data with the sample data. If a size is given, the owner's account becomes a large one. */
export function fillWithSample(size: Sizes = {}) {
  const isLarge = Object.values(size).some(Boolean)
  state.users = new Map(users().map((user) => [user.username, user]))
  state.clients = new Map(
    accounts.map((account) => [
      account.id,
      {
        ...structuredClone(account),
        customers: new Map(),
        answersInPages: !(isLarge && account.id === harborLaneId),
      },
    ]),
  )
  for (const client of state.clients.values()) {
    const talks = client.id === harborLaneId ? harborLane : (otherTalks[client.id] ?? [])
    for (const talk of talks) addTalk(client, talk)
    sendSampleBlasts(client)
    for (const { messages } of client.customers.values()) messages.sort((one, other) => one.at - other.at)
    if (!client.answersInPages) enlarge(client, size)
  }

  const texts = [...state.clients.values()].flatMap(({ customers }) =>
    [...customers.values()].flatMap((customer) => customer.messages),
  )
  for (const message of texts.sort((a, b) => a.at - b.at)) message.id = nextId()
}

function enlarge(client: Client, size: Sizes) {
  const { conversations = 0, messages = 0, days = 28, tags = 0, offices = 0 } = size
  addConversations(client, conversations, messages, days)
  if (size.contacts) addContacts(client, size.contacts)
  fillUp(client.tags, tags, (tag, id) => ({ ...tag, id, name: `${tag.name} ${id}` }))
  fillUp(client.offices, offices, (office, id) => ({ ...office, id, name: `${office.name} ${id}` }))
  if (size.templates) addCannedMessages(client, size.templates)
  if (size.dataRows) addDataRows(client, size.dataRows)
  if (size.appointments) addAppointments(client, size.appointments)
}

/** Adds conversations until the list shows `conversations`, and messages until the topmost one has `messages`. */
function addConversations(client: Client, conversations: number, messages: number, days: number) {
  const samples = [...client.customers.values()]
  const isListed = matchesFilter()
  const lastSent = (count: number, { messages }: Customer) => messages.filter((each) => !isPending(each)).slice(-count)
  const hidden = samples.filter((customer) => !lastSent(1, customer).some(isListed)).length
  const people = samples.map(({ name }) => name.split(' ')).filter(({ length }) => length === 2)
  const words = samples.flatMap((sample) => lastSent(2, sample))
  const newest = Date.now() - 10 * minuteMs
  const gap = (days * dayMs) / conversations
  const copy = (index: number, at: number): Message[] => {
    const message = words[index % words.length]
    return message ? [{ ...message, at }] : []
  }
  for (let index = 0; client.customers.size < conversations + hidden; index += 1) {
    const customer = customerOf(client, String(5_550_200_000 + index))
    const [first, last] = [people[index % people.length], people[(index * 7 + 3) % people.length]]
    customer.name = `${first?.[0]} ${last?.[1]}`
    customer.tags = samples[index % samples.length]?.tags ?? []
    customer.messages = [1, 0].flatMap((back) => copy(index + back, newest - index * gap - back * minuteMs))
  }
  const [top] = samples
  const oldest = top?.messages[0]?.at ?? Date.now()
  top?.messages.unshift(
    ...Array.from({ length: messages - top.messages.length }, (_, index) =>
      copy(index, oldest - (messages - index) * 30 * minuteMs),
    ).flat(),
  )
}

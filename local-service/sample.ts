import { addContacts } from './contacts/cards'
import { fits } from './conversations/filters'
import { harborLane } from './conversations/sample/harborLane'
import { otherTalks } from './conversations/sample/otherTalks'
import { tell } from './conversations/sample/talks'
import { customerOf, isPending, nextId, state, type Client, type Customer, type Message } from './core/state'
import { dayMs, minuteMs } from './core/time'
import { accounts, harborLaneId, users } from './session/sample'

const daysOfLargeAccount = 28

/** Begins again with the sample data. With a size the owner's account becomes a large one. */
export function fillWithSample({ conversations = 0, messages = 0, contacts = 0 } = {}) {
  const isLarge = conversations + messages + contacts > 0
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
    for (const talk of talks) tell(client, talk)
    if (!client.answersInPages) enlarge(client, conversations, messages)
    if (!client.answersInPages && contacts) addContacts(client, contacts)
  }

  const texts = [...state.clients.values()].flatMap(({ customers }) =>
    [...customers.values()].flatMap((customer) => customer.messages),
  )
  for (const message of texts.sort((a, b) => a.at - b.at)) message.id = nextId()
}

/** Fills a client up to so many conversations, and the one on top to so many messages. */
function enlarge(client: Client, conversations: number, messages: number) {
  const samples = [...client.customers.values()]
  const isListed = fits()
  const lastSent = (count: number, { messages }: Customer) => messages.filter((each) => !isPending(each)).slice(-count)
  const hidden = samples.filter((customer) => !lastSent(1, customer).some(isListed)).length
  const people = samples.map(({ name }) => name.split(' ')).filter(({ length }) => length === 2)
  const words = samples.flatMap((sample) => lastSent(2, sample))
  const newest = Date.now() - 10 * minuteMs
  const gap = (daysOfLargeAccount * dayMs) / conversations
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

import { customFieldsOf, customValuesOf } from '../content/customFields'
import { personOf } from '../conversations/groups'
import { tagOfCustomer } from '../conversations/records'
import { perClient } from '../core/perClient'
import { Refusal } from '../core/refusals'
import { customerOf, phoneText, type Client, type Customer, type User } from '../core/state'
import { harborLaneId } from '../session/sample'

/** Contact details that aren't part of `Customer`, because only the contacts' own screens show them */
export interface Card {
  id: number
  /** Set if the first name isn't just the first word of the customer's name */
  firstName?: string
  /** The customer has no mobile phone. Their `phone` is one of the other numbers below. */
  lacksMobile?: boolean
  homePhone?: string
  workPhone?: string
  altPhone?: string
  email?: string
  notes?: string
  officeId?: number | null
}

let lastId = 9000

const cardsOf = perClient((client) => {
  const cards = new Map<Customer, Card>()
  if (client.id !== harborLaneId) return cards
  const note = (number: string, card: Omit<Card, 'id'>, values: Record<string, string> = {}) => {
    const customer = customerOf(client, number)
    cards.set(customer, { id: ++lastId, ...card })
    for (const field of customFieldsOf(client)) {
      const value = values[field.name]
      if (value) field.values.set(customer, value)
    }
    return customer
  }
  note(
    '(555) 010-2213',
    {
      homePhone: '(555) 010-2214',
      workPhone: '(555) 010-2215',
      email: 'ines.halvard@mail.example',
      notes: 'Prefers texts to calls. Her husband changed jobs in June: two W-2s.',
    },
    { Birthday: '04/17/1988', 'Filing status': 'Married filing jointly', Dependents: '2' },
  )
  note('(555) 010-7781', { workPhone: '(555) 010-7700', email: 'marguerite@patisserie.example' })
  note('(555) 010-2290', { email: 'tobias@renn.example' }, { 'Filing status': 'Single', 'Last refund': '$2,350' })
  const landline = '(555) 010-0377'
  note(landline, { lacksMobile: true, homePhone: landline, notes: 'Has no mobile phone.' }).name = 'Winifred Oakes'
  return cards
})

/** Returns a customer's card. Creates it on first use, because every customer with a name is a contact. */
export function cardOf(client: Client, customer: Customer): Card {
  const cards = cardsOf(client)
  const card = cards.get(customer) ?? { id: ++lastId }
  cards.set(customer, card)
  return card
}

export const isContact = (client: Client, customer: Customer) =>
  cardsOf(client).has(customer) || (customer.name !== '' && !customer.members)

export interface Contact {
  client: Client
  customer: Customer
  card: Card
}

export const contactsOf = (clients: Client[]): Contact[] =>
  clients.flatMap((client) => {
    const cards = cardsOf(client)
    return [...client.customers.values()]
      .filter((customer) => isContact(client, customer))
      .map((customer) => ({ client, customer, card: cards.get(customer) ?? cardOf(client, customer) }))
  })

/** The contacts with these comma-separated ids */
export function contactsNamed(clients: Client[], ids: string) {
  const wanted = new Set(ids.split(','))
  const found = contactsOf(clients).filter(({ card }) => wanted.has(String(card.id)))
  if (found.length < wanted.size) throw new Refusal('A contact no longer exists.')
  return found
}

export function namesOf({ customer, card: { firstName } }: Contact) {
  const { name } = customer
  if (firstName === undefined || !name.startsWith(firstName)) return personOf(customer)
  return { firstName, lastName: name.slice(firstName.length).trim() }
}

export function rename({ customer, card }: Contact, firstName: string, lastName: string) {
  card.firstName = firstName.trim()
  customer.name = `${firstName.trim()} ${lastName.trim()}`.trim()
}

export const mobileOf = ({ customer, card }: Contact) => (card.lacksMobile ? '' : customer.phone)

export function contactRecord(contact: Contact, user: User) {
  const { client, customer, card } = contact
  const { id, homePhone = '', workPhone = '', altPhone = '', email = '', notes = '' } = card
  const { officeId = customer.messages.at(-1)?.officeId ?? client.offices[0]?.id } = card
  return {
    id,
    ...namesOf(contact),
    mobile: mobileOf(contact),
    homePhone,
    workPhone,
    altPhone,
    email,
    notes,
    tags: customer.tags.map(tagOfCustomer),
    customFields: customValuesOf(client, customer),
    officeId,
    ...(user.isSupport && { clientId: client.id, clientName: client.company }),
  }
}

/** Changes a contact's number. The conversation moves along. Entries such as "Do Not Text" stay with the old number. */
export function renumber({ client, customer, card }: Contact, number: string) {
  const [before, phone] = [customer.phone, phoneText(number)]
  if (phone !== before) {
    const other = customerOf(client, phone)
    if (isContact(client, other)) throw new Refusal('Another contact has this mobile number.')
    client.customers.delete(before)
    client.customers.set(phone, customer)
    customerOf(client, before).lists = customer.lists
    const messages = [...customer.messages, ...other.messages].sort((a, b) => a.at - b.at)
    Object.assign(customer, { phone, messages, lists: other.lists })
    for (const group of client.customers.values())
      group.members &&= group.members.map((member) => (member === before ? phone : member))
  }
  card.lacksMobile = false
}

/** Deletes a contact. The conversation remains, without a name. */
export function forget({ client, customer }: Contact) {
  cardsOf(client).delete(customer)
  Object.assign(customer, { name: '', tags: [] })
  for (const { values } of customFieldsOf(client)) values.delete(customer)
}

export function tagsNamed(client: Client, ids: unknown[]) {
  const tags = client.tags.filter(({ id }) => ids.map(String).includes(String(id)))
  if (tags.length < ids.length) throw new Refusal('One of these tags no longer exists.')
  return tags
}

export function checkOffice(client: Client, officeId?: number) {
  if (officeId !== undefined && !client.offices.some(({ id }) => id === officeId))
    throw new Refusal('This office no longer exists.')
}

/** Adds contacts until the client has `count`, with names combined from its present ones. */
export function addContacts(client: Client, count: number) {
  const samples = contactsOf([client]).map(({ customer }) => customer)
  const people = samples.map(({ name }) => name.split(' ')).filter(({ length }) => length === 2)
  for (let index = 0; index < count - samples.length; index += 1) {
    const [first, last] = [people[index % people.length], people[Math.floor(index / 7) % people.length]]
    const customer = customerOf(client, String(5_550_400_000 + index))
    customer.name = `${first?.[0]} ${last?.[1]}`
    customer.tags = samples[index % samples.length]?.tags ?? []
  }
}

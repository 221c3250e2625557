import { customValuesOf } from '../content/customFields'
import { filled, ids, isRecord, optional, text, tokenId, whole } from '../core/fields'
import { endpoint } from '../core/http'
import { WrongRequest } from '../core/refusals'
import { contactRecord, contactsOf, mobileOf, namesOf, type Contact } from './cards'

const paging = { tokenId, searchKey: optional(text), pageNum: whole, pageSize: whole }

export const searchEndpoints = [
  endpoint('GET mossgate/searchContacts.json', {
    query: paging,
    answer({ query: { searchKey = '', ...page }, clients, user }) {
      const fits = holding(searchKey)
      const found = contactsOf(clients).filter((each) => mobileOf(each) && fits([each.customer.name], [mobileOf(each)]))
      return { data: { contacts: pageOf(byName(found), page).map((each) => contactRecord(each, user)) } }
    },
  }),

  endpoint('POST mossgate/allContacts.json', {
    query: { ...paging, clientIds: optional(ids) },
    readsOwnBody: true,
    async answer({ query: { searchKey = '', ...page }, clients, user, context }) {
      const body: unknown = await context.req.json()
      const criteria = criteriaIn(body)
      const fits = holding(searchKey)
      const found = byName(
        contactsOf(clients).filter(
          (each) => fits(wordsOf(each), numbersOf(each)) && criteria.every((holds) => holds(each)),
        ),
      )
      const rows = clients.every(({ answersInPages }) => answersInPages) ? pageOf(found, page) : found
      const contacts = rows.map((each) => contactRecord(each, user))
      return { data: { contacts, totalNoOfContacts: found.length, contactFilterCriteria: body } }
    },
  }),

  endpoint('GET mossgate/filterContacts.json', {
    query: {
      tokenId,
      pageNum: whole,
      pageSize: whole,
      filterType: filled,
      filterKey: filled,
      clientIds: optional(ids),
    },
    answer({ query: { filterType, filterKey, ...page }, clients, user }) {
      const field = filterType.replace(/^phone(\w+)/, (_all, kind: string) => kind.toLowerCase())
      const criteria = criteriaIn({ [field]: [{ operator: 'CONTAINS', value: filterKey }] })
      const found = byName(contactsOf(clients).filter((each) => criteria.every((holds) => holds(each))))
      const contacts = pageOf(found, page).map((each) => contactRecord(each, user))
      return { data: { contacts, totalNoOfContacts: found.length } }
    },
  }),
]

const { compare } = new Intl.Collator('en')

const byName = (contacts: Contact[]) => contacts.sort((a, b) => compare(a.customer.name, b.customer.name))

const pageOf = (all: Contact[], { pageNum, pageSize }: { pageNum: number; pageSize: number }) =>
  all.slice((pageNum - 1) * pageSize, pageNum * pageSize)

const digitsOf = (number = '') => number.replace(/\D/g, '')

const tagNamesOf = ({ customer }: Contact) => customer.tags.map(({ name }) => name)

const wordsOf = (contact: Contact) => [contact.customer.name, contact.card.email, ...tagNamesOf(contact)]

export const numbersOf = (contact: Contact) => {
  const { homePhone, workPhone, altPhone } = contact.card
  return [mobileOf(contact), homePhone, workPhone, altPhone]
}

type Texts = (string | null | undefined)[]

/** Returns a function that searches texts and phone numbers for the key. The format of phone numbers doesn't matter. */
function holding(searchKey: string) {
  const key = searchKey.trim().toLowerCase()
  const digits = /^[\d\s()+.-]+$/.test(key) ? digitsOf(key) : ''
  return (words: Texts, numbers: Texts) =>
    words.some((word) => word?.toLowerCase().includes(key)) ||
    (digits !== '' && numbers.some((number) => digitsOf(number ?? '').includes(digits)))
}

const operators: Record<string, (text: string, value: string) => boolean> = {
  EQUALS: (text, value) => text === value,
  CONTAINS: (text, value) => text.includes(value),
  STARTS_WITH: (text, value) => text.startsWith(value),
  ENDS_WITH: (text, value) => text.endsWith(value),
}

const eitherForm = (number?: string) => [number, digitsOf(number)]

/** The contact fields that a search can filter by. Any other key is the name of a custom field. */
const filterFields: Record<string, (contact: Contact) => Texts> = {
  firstName: (contact) => [namesOf(contact).firstName],
  lastName: (contact) => [namesOf(contact).lastName],
  email: ({ card }) => [card.email],
  tags: tagNamesOf,
  mobile: (contact) => eitherForm(mobileOf(contact)),
  home: ({ card }) => eitherForm(card.homePhone),
  work: ({ card }) => eitherForm(card.workPhone),
  alternate: ({ card }) => eitherForm(card.altPhone),
  dateOfBirth: ({ client, customer }) => [customValuesOf(client, customer).Birthday],
}

function criteriaIn(body: unknown) {
  if (!isRecord(body)) throw new WrongRequest('The body must be a record of criteria; {} when there are none.')
  return Object.entries(body).map(([key, sent]) => {
    const [only]: unknown[] = Array.isArray(sent) && sent.length === 1 ? sent : []
    const { operator, value } = isRecord(only) ? only : {}
    const holds = operators[String(operator)]
    if (!holds || typeof value !== 'string' || value === '')
      throw new WrongRequest('A criterion must be a list of one record, with an operator and a value.')
    const textsOf = filterFields[key] ?? (({ client, customer }: Contact) => [customValuesOf(client, customer)[key]])
    return (contact: Contact) => textsOf(contact).some((text) => text && holds(text.toLowerCase(), value.toLowerCase()))
  })
}

import { customFieldsOf } from '../content/customFields'
import { filled, flag, ids, idsIn, isRecord, list, optional, text, tokenId, whole } from '../core/fields'
import type { Field, Values } from '../core/fields'
import { endpoint } from '../core/http'
import { Refusal, WrongRequest } from '../core/refusals'
import { clientTextingWith, customerOf, phoneText, type Client } from '../core/state'
import {
  cardOf,
  checkOffice,
  contactRecord,
  contactsNamed,
  contactsOf,
  forget,
  isContact,
  mobileOf,
  rename,
  renumber,
  tagsNamed,
  type Contact,
} from './cards'
import { numbersOf } from './search'

type CustomValues = Record<string, string | null>

const customValues: Field<CustomValues> = {
  is: 'a record of texts',
  read: (value) =>
    isRecord(value) && Object.values(value).every((each) => each === null || typeof each === 'string')
      ? (value as CustomValues)
      : undefined,
}

const digits: Field<string> = {
  is: 'a number written as a text',
  read: (value) => (typeof value === 'string' && /^\d+$/.test(value) ? value : undefined),
}

const saveQuery = { tokenId, checkSpeedToLeadWarning: flag }

const saveBody = {
  contactFirstName: text,
  contactLastName: text,
  phoneMobile: filled,
  phoneHome: text,
  phoneWork: text,
  phoneAlternate: text,
  email: text,
  notes: text,
  officeId: optional(whole),
  tags: list,
  customFields: customValues,
}

type SaveBody = Values<typeof saveBody>

export const contactEndpoints = [
  endpoint('GET mossgate/contacts.json', {
    query: { tokenId, phoneNumber: filled },
    answer({ query, clients, user }) {
      const phone = phoneText(query.phoneNumber)
      const all = contactsOf(clients)
      const contact =
        all.find((each) => mobileOf(each) === phone) ?? all.find((each) => numbersOf(each).includes(phone))
      return { data: contact ? contactRecord(contact, user) : { id: 0 } }
    },
  }),

  endpoint('POST mossgate/contacts.json', {
    query: { ...saveQuery, clientId: optional(ids) },
    body: saveBody,
    answer: ({ body, client }) => add(client, body),
  }),

  endpoint('PUT mossgate/contacts.json', {
    query: saveQuery,
    body: { customerId: digits, ...saveBody },
    answer({ body, clients }) {
      if (body.customerId !== '0') throw new WrongRequest('A saved contact is changed by updateContact.')
      return add(clientTextingWith(clients, body.phoneMobile), body)
    },
  }),

  endpoint('PUT mossgate/updateContact.json', {
    query: saveQuery,
    body: { customerId: digits, ...saveBody },
    answer({ body, clients }) {
      for (const contact of contactsNamed(clients, body.customerId)) {
        check(contact.client, body)
        renumber(contact, body.phoneMobile)
        fill(contact, body)
      }
      return {}
    },
  }),

  endpoint('DELETE mossgate/contacts/:file', {
    query: { tokenId, mobileId: digits },
    answer({ query, clients, context }) {
      if (context.req.param('file') !== `${query.mobileId}.json`)
        throw new WrongRequest('The path and mobileId must name the same contact.')
      contactsNamed(clients, query.mobileId).forEach(forget)
      return {}
    },
  }),

  endpoint('DELETE mossgate/deleteContacts.json', {
    query: { tokenId, contactIds: ids },
    answer({ query, clients }) {
      contactsNamed(clients, query.contactIds).forEach(forget)
      return { message: 'Contacts deleted.' }
    },
  }),

  endpoint('POST mossgate/updateFieldForCustomers.json', {
    query: { tokenId, customerIds: ids },
    readsOwnBody: true,
    async answer({ query, clients, context }) {
      const change = customValues.read(await context.req.json())
      const [name, ...more] = Object.keys(change ?? {})
      if (!change || !name || more.length)
        throw new WrongRequest('The body must have one member: a field and its text.')
      const contacts = contactsNamed(clients, query.customerIds)
      if (!contacts.every(({ client }) => customFieldsOf(client).some((field) => field.name === name)))
        throw new Refusal('Not all of these contacts have this field.')
      for (const contact of contacts) setValues(contact, change)
      return { message: `${name} was updated for ${contacts.length} contact(s).` }
    },
  }),

  endpoint('POST mossgate/assignTagForCustomers.json', {
    query: { tokenId, tagId: optional(ids), customerIds: ids },
    answer({ query, clients }) {
      const chosen = idsIn(query.tagId)
      const contacts = contactsNamed(clients, query.customerIds)
      const added = contacts.map(({ client }) => tagsNamed(client, chosen))
      contacts.forEach(({ customer }, index) => {
        customer.tags = [...new Set([...customer.tags, ...(added[index] ?? [])])]
      })
      return {}
    },
  }),
]

function check(client: Client, body: SaveBody) {
  tagsNamed(client, body.tags)
  checkOffice(client, body.officeId)
}

function add(client: Client, body: SaveBody) {
  check(client, body)
  const customer = customerOf(client, body.phoneMobile)
  if (isContact(client, customer)) throw new Refusal('A contact with this mobile number already exists.')
  fill({ client, customer, card: cardOf(client, customer) }, body)
  return {}
}

/** Replaces all fields of a contact. An empty list removes its tags, an empty `officeId` its office. */
function fill(contact: Contact, body: SaveBody) {
  rename(contact, body.contactFirstName, body.contactLastName)
  contact.customer.tags = tagsNamed(contact.client, body.tags)
  Object.assign(contact.card, {
    homePhone: phoneText(body.phoneHome),
    workPhone: phoneText(body.phoneWork),
    altPhone: phoneText(body.phoneAlternate),
    email: body.email,
    notes: body.notes,
    officeId: body.officeId ?? null,
  })
  setValues(contact, body.customFields)
}

function setValues({ client, customer }: Contact, change: CustomValues) {
  for (const { name, values } of customFieldsOf(client)) {
    const value = change[name]
    if (value) values.set(customer, value)
    else if (value !== undefined) values.delete(customer)
  }
}

import { isRecord, tokenId } from '../core/fields'
import { endpoint } from '../core/http'
import { perClient } from '../core/perClient'
import { Refusal, WrongRequest } from '../core/refusals'
import { accountOf, type Client, type Customer } from '../core/state'
import { harborLaneId } from '../session/sample'

export interface CustomField {
  name: string
  type: string
  published: string | null
  /** The contacts' values are kept here, so that renaming or deleting the field needs no change to the contacts. */
  values: Map<Customer, string>
}

const field = (name: string, type: string, published: string | null = null): CustomField => ({
  name,
  type,
  published,
  values: new Map(),
})

export const customFieldsOf = perClient(({ id }) => [
  field('Birthday', 'date', 'true'),
  ...(id === harborLaneId
    ? [field('Filing status', 'TEXT', 'false'), field('Dependents', 'number'), field('Last refund', 'currency')]
    : []),
])

/** A contact's values by the names of the custom fields, null where the contact has none */
export const customValuesOf = (client: Client, customer: Customer) =>
  Object.fromEntries(customFieldsOf(client).map(({ name, values }) => [name, values.get(customer) ?? null]))

const types = ['text', 'date', 'number']

function nameAndType(body: unknown) {
  const [only, ...more] = isRecord(body) ? Object.entries(body) : []
  if (!only || more.length) throw new WrongRequest('The body must have one member: the name with its type.')
  return only
}

function fieldNamed(fields: CustomField[], name: unknown) {
  const known = fields.find((each) => each.name === name)
  if (!known) throw new Refusal('This custom field no longer exists.')
  return known
}

/** Checks a new or changed field. A changed one (`own`) may keep its name, and a type that is no longer offered. */
function checked(fields: CustomField[], name: unknown, type: unknown, own?: CustomField) {
  if (typeof name !== 'string' || !name.trim()) throw new WrongRequest('name must be a text that is not empty.')
  if (typeof type !== 'string' || (!types.includes(type) && type !== own?.type))
    throw new WrongRequest(`type must be one of ${types.join(', ')}.`)
  if (fields.some((other) => other !== own && other.name.toLowerCase() === name.toLowerCase()))
    throw new Refusal('A custom field with this name already exists.')
  return { name, type }
}

export const customFieldEndpoints = [
  endpoint('GET mossgate/getCustomFieldsForClient.json', {
    query: { tokenId },
    answer: ({ clients }) => ({
      data: customFieldsOf(accountOf(clients)).map(({ name, type, published }) => ({ name, type, published })),
    }),
  }),

  endpoint('GET mossgate/getAllCustomFieldsForClient.json', {
    query: { tokenId },
    answer: ({ clients }) => ({
      data: Object.fromEntries(customFieldsOf(accountOf(clients)).map(({ name, type }) => [name, type])),
    }),
  }),

  endpoint('POST mossgate/addCustomFieldsForCustomers.json', {
    readsOwnBody: true,
    async answer({ clients, context }) {
      const fields = customFieldsOf(accountOf(clients))
      const { name, type } = checked(fields, ...nameAndType(await context.req.json()))
      fields.push(field(name, type, 'false'))
      return {}
    },
  }),

  endpoint('POST mossgate/updateCustomFieldsForCustomers.json', {
    readsOwnBody: true,
    async answer({ clients, context }) {
      const fields = customFieldsOf(accountOf(clients))
      const body: unknown = await context.req.json()
      if (!Array.isArray(body) || !body.every(isRecord)) throw new WrongRequest('The body must be a list of fields.')
      for (const { name, type, published = null, editedCustomField } of body) {
        const own = fieldNamed(fields, editedCustomField)
        if (published !== own.published) throw new WrongRequest('published must come back as it was given out.')
        Object.assign(own, checked(fields, name, type, own))
      }
      return {}
    },
  }),

  endpoint('DELETE mossgate/deleteCustomField.json', {
    readsOwnBody: true,
    async answer({ clients, context }) {
      const fields = customFieldsOf(accountOf(clients))
      const [name, type] = nameAndType(await context.req.json())
      const own = fieldNamed(fields, name)
      if (type !== own.type) throw new WrongRequest('The type must come back as it was given out.')
      if (own.published === 'true') throw new Refusal('A published field can’t be deleted.')
      fields.splice(fields.indexOf(own), 1)
      return {}
    },
  }),
]

import type { Flag, Sparse } from './records'
import { dataList, del, get, post, unconfirmedWarning } from './send'

/** A field that the account adds to all its contacts. Its name is its id. */
export type CustomField = { name: string } & Sparse<{ type: string; published: Flag }>

/** The custom fields as the contact screens need them: types by name. */
export type CustomFieldSchema = Record<string, string | null>

/** Leaves out fields without a name, which the app couldn't show, change or delete. */
export const getCustomFields = () =>
  get(
    'getCustomFieldsForClient',
    {},
    { data: (reply: { data?: CustomField[] | null }) => dataList(reply).filter(({ name }) => name) },
  )

export const getCustomFieldsForClient = () =>
  get('getAllCustomFieldsForClient', {}, { data: (reply: { data?: CustomFieldSchema | null }) => reply.data ?? {} })

export const addCustomFieldsForCustomers = ({ name, type }: CustomField) =>
  post(
    'addCustomFieldsForCustomers',
    {},
    { body: { [name]: type }, tokenIn: 'header', onceOnly: unconfirmedWarning('field', 'your custom fields') },
  )

export const updateCustomFields = (field: CustomField & { editedCustomField: string }) =>
  post('updateCustomFieldsForCustomers', {}, { body: [field], tokenIn: 'header' })

export const deleteCustomField = ({ name, type = null }: CustomField) =>
  del('deleteCustomField', {}, { body: { [name]: type }, tokenIn: 'header' })

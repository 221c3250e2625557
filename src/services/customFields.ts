import type { Flag, Sparse } from './records'
import { dataList, del, get, mayBeDone, post } from './send'

/** A value that every contact of the account can carry. It is known by its name. */
export type CustomField = { name: string } & Sparse<{ type: string; published: Flag }>

/** The same fields as contacts need them: each name with its type. */
export type CustomFieldSchema = Record<string, string | null>

/** A field without a name is left out: nothing could show, change or delete it. */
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
    { body: { [name]: type }, tokenIn: 'header', onceOnly: mayBeDone('field', 'your custom fields') },
  )

export const updateCustomFields = (field: CustomField & { editedCustomField: string }) =>
  post('updateCustomFieldsForCustomers', {}, { body: [field], tokenIn: 'header' })

export const deleteCustomField = ({ name, type = null }: CustomField) =>
  del('deleteCustomField', {}, { body: { [name]: type }, tokenIn: 'header' })

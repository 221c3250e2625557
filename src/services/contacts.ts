import { conversationChanged, store } from '@/app/store'
import { strings } from '@/app/strings'
import { joinWords, splitIds } from '@/app/values'
import { deleteFile, formOf, writeTextFile } from '@/platform/files'
import type { ContactRecord, CustomValues, Id, Sparse } from './records'
import { dataRecord, del, get, ofClients, post, put, showsReplyMessage, unconfirmedWarning } from './send'

/** The first 50 contacts whose name or number matches. An empty key matches all. */
export const getAllContacts = (searchKey: string) =>
  get(
    'searchContacts',
    { searchKey, pageNum: '1', pageSize: '50' },
    { data: (reply: Sparse<{ data: Sparse<{ contacts: ContactRecord[] }> }>) => reply.data?.contacts ?? [] },
  )

export const PAGE_SIZE = 10

/** The filter's conditions for each contact field */
export type ContactFilterDict = Record<string, { operator: string; value: string }[]>

type ContactPage = Sparse<{ data: Sparse<{ contacts: ContactRecord[]; totalNoOfContacts: number | string }> }>

const contactPage = ({ data }: ContactPage) => ({
  contacts: data?.contacts ?? [],
  total: Number(data?.totalNoOfContacts ?? 0),
})

export const getAllTypeContacts = (fields: { pageNum: number; searchKey: string }, body: ContactFilterDict = {}) =>
  post('allContacts', { pageSize: PAGE_SIZE, ...fields, ...ofClients() }, { body, data: contactPage })

/** The contacts whose field `filterType`, such as "lastName", contains `filterKey`. */
export const getAllFilterContacts = (fields: { pageNum: number; filterType: string; filterKey: string }) =>
  get('filterContacts', { pageSize: PAGE_SIZE, ...fields, ...ofClients() }, { data: contactPage })

/** For a number that isn't saved as a contact, the server returns a record with the id 0 or without an id. */
export const isSaved = ({ id }: ContactRecord) => Number(id) > 0

export const numbersOf = ({ mobile, homePhone, workPhone, altPhone }: ContactRecord) =>
  [mobile, homePhone, workPhone, altPhone].flatMap((number) => (number?.trim() ? [number] : []))

/**
 * Loads the contact with this number, and updates the name and tags of its row in the conversation list. If a support
 * user has selected several clients and the contact doesn't name its client, no row is updated: the number may belong to
 * customers of more than one client.
 */
export async function getContactDetail(phoneNumber: string) {
  const result = await get('contactDetail', { phoneNumber }, { data: dataRecord<ContactRecord> })
  const hasOneClient = splitIds(ofClients().clientIds).length < 2
  if (result.status && isSaved(result.data) && (result.data.clientId || hasOneClient)) {
    const { firstName, lastName, tags, clientId } = result.data
    const change = { customerFullName: joinWords(firstName, lastName), tags: tags ?? [] }
    store.dispatch(conversationChanged({ chat: { customerPhoneNumber: phoneNumber, clientId }, change }))
  }
  return result
}

export type ContactSaveBody = {
  contactFirstName: string
  contactLastName: string
  phoneMobile: string
  phoneHome: string
  phoneWork: string
  phoneAlternate: string
  email: string
  notes: string
  officeId: Id
  tags: Id[]
  customFields: CustomValues
}

const speedToLead = { checkSpeedToLeadWarning: 'true' }

const onceOnly = unconfirmedWarning('contact', 'your contacts')

export const addContact = (fields: { clientId?: string }, body: ContactSaveBody) =>
  post(
    'contactDetail',
    { ...speedToLead, ...fields },
    { body, message: () => strings.CreateContactSuccessfully, onceOnly },
  )

type ContactUpdateBody = { customerId: string } & ContactSaveBody

const updated = { message: () => strings.ContactUpdateSuccessfully }

/** For a number that isn't a contact yet: it becomes one. */
export const updateContactDetail = (body: ContactUpdateBody) =>
  put('contactDetail', speedToLead, { body, ...updated, onceOnly })

/** Once-only, because a new tag can text the contact a confirmation. */
export const updateOldContactDetail = (body: ContactUpdateBody) =>
  put('updateContact', speedToLead, { body, ...updated, onceOnly })

export const deleteContact = (mobileId: Id) => del('deleteContact', { mobileId }, { id: mobileId })

export const deleteContacts = (contactIds: string) => del('deleteContacts', { contactIds }, showsReplyMessage)

export const updateFieldForCustomers = (customerIds: string, body: Record<string, string>) =>
  post('updateFieldForCustomers', { customerIds }, { body, ...showsReplyMessage })

/** Once-only, because a new tag can text the contacts a confirmation. */
export const updateTagForCustomers = (fields: { tagId: string; customerIds: string }) =>
  post('assignTagForCustomers', fields, {
    message: () => 'Tags assigned successfully.',
    onceOnly: unconfirmedWarning('change', 'the contacts’ tags'),
  })

type ImportContactsRequest = { tagIds: string; operationMode: string; officeId: string }

/**
 * Resolves when the server has queued the import. Its outcome arrives over the live socket. The temporary CSV file is
 * deleted afterwards.
 */
export async function uploadImportContacts({ tagIds, operationMode, officeId }: ImportContactsRequest, csv: string) {
  const updateWithEmptyValues = operationMode === 'ADD' ? 0 : 1
  const fields = { tagIds, displayFileName: '', operationMode, updateWithEmptyValues, ...speedToLead, officeId }
  const file = await writeTextFile(`${Date.now()}.csv`, csv, 'text/csv')
  return formOf([['file', file]])
    .then((body) => post('uploadContacts', fields, { body, onceOnly: unconfirmedWarning('import', 'your contacts') }))
    .finally(() => deleteFile(file))
}

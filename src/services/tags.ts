import { conversationChanged, store, tagChanged } from '@/app/store'
import type { Conversation, CustomerTag, Id } from './records'
import { dataList, get, ofClients, post, unconfirmedWarning } from './send'

type TagList = { data?: CustomerTag[] | null }

export const getTagsForClient = (fields: { clientIds?: string; clientId?: string | number } = ofClients()) =>
  get('tagsForClient', fields, { data: dataList<CustomerTag> })

export const getAllTags = (fields: { clientIds?: string } = ofClients()) =>
  get('getAllTags', fields, { data: dataList<CustomerTag> })

/** The fields to save a tag, whose names differ from those of `CustomerTag`. */
export type TagSaveBody = { tag: string; colorCode: string; shortCodeKeyword: string; signUpKeyword: string } & (
  | { sendConfirmationText: 0 }
  | { sendConfirmationText: 1; sendFrom: Id; confirmationText: string; mediaFileId: string }
)

export const addNewTag = (body: TagSaveBody, fields: { clientId?: Id } = {}) =>
  post('addTag', fields, { body, onceOnly: unconfirmedWarning('tag', 'your tags') })

export async function updateTag({ id, clientId }: CustomerTag, body: TagSaveBody) {
  const result = await post('updateTag', clientId ? { clientId } : {}, { body: { ...body, tagId: id } })
  if (result.status) store.dispatch(tagChanged({ tagId: id, now: { tagName: body.tag, colorCode: body.colorCode } }))
  return result
}

export async function deleteTag({ id }: CustomerTag) {
  const result = await post('deleteTag', { tagId: id })
  if (result.status) store.dispatch(tagChanged({ tagId: id }))
  return result
}

/** Replaces all tags of a customer. Once-only, because a new tag can text the customer a confirmation. */
export async function updateTagForCustomer(row: Conversation, tagList: CustomerTag[]) {
  const fullName = row.customerFullName?.trim() ?? ''
  const [customerFirstName = '', ...lastNames] = fullName.split(/\s+/)
  const name = fullName || row.customerPhoneNumber
  const tagNames = tagList.map((tag) => tag.tagName).join(',')
  const body = {
    tagId: tagList.map((tag) => tag.id).join(','),
    customerFirstName,
    customerLastName: lastNames.join(' '),
    name,
    tagNames,
    tagList: tagList.map((tag) => ({ ...tag, isSelect: true, tagId: tag.id })),
    phoneNumber: row.customerPhoneNumber,
  }
  const result = await post(
    'assignTagForCustomer',
    { checkSpeedToLeadWarning: 'true' },
    {
      body,
      data: (reply: TagList) => reply.data,
      onceOnly: unconfirmedWarning('change', 'the contact’s tags'),
      message: () => (tagNames ? `${name} added to ${tagNames} tag list successfully.` : ''),
    },
  )
  if (result.status) {
    const tags = tagList.map(({ id, tagName, colorCode }) => ({ tagId: id, tagName, colorCode }))
    store.dispatch(conversationChanged({ chat: row, change: { tags } }))
  }
  return result
}

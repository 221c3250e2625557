import { conversationChanged, store } from '@/app/store'
import type { Conversation, CustomerTag } from './records'
import { get, ofClients, post } from './send'

type TagList = { data?: CustomerTag[] | null }

export const getTagsForClient = (fields: { clientIds?: string; clientId?: string | number } = ofClients()) =>
  get('tagsForClient', fields, { data: (reply: TagList) => reply.data ?? [] })

export const getAllTags = (fields: { clientIds?: string } = ofClients()) =>
  get('getAllTags', fields, { data: (reply: TagList) => reply.data ?? [] })

/** Gives a customer exactly these tags. */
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
    tagList,
    phoneNumber: row.customerPhoneNumber,
  }
  const result = await post(
    'assignTagForCustomer',
    { checkSpeedToLeadWarning: 'true' },
    {
      body,
      data: (reply: TagList) => reply.data,
      message: () => (tagNames ? `${name} added to ${tagNames} tag list successfully.` : ''),
    },
  )
  if (result.status) {
    const tags = tagList.map(({ id, tagName, colorCode }) => ({ tagId: id, tagName, colorCode }))
    store.dispatch(conversationChanged({ chat: row, change: { tags } }))
  }
  return result
}

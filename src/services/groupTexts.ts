import { messageSent, store } from '@/app/store'
import { deleteFile, formOf, writeTextFile, type LocalFile } from '@/platform/files'
import type { ContactRecord, ConversationId, ConversationMessage, Id, Sparse } from './records'
import { dataList, get, post, showsReplyMessage, unconfirmedWarning } from './send'

export type GroupTextRequest = {
  clientId?: Id
  officeId?: Id
  customerNumbers?: string[]
  messageBody: string
  mediaFileIds: string
  cannedMsgId: string
  customerTag: Id
  scheduledDateTime?: string
  groupId?: string
}

type GroupReply = Sparse<{ customerPhoneNumber: string; customerConversation: ConversationMessage }>

/**
 * Sends one text to several customers, and adds it to their group's conversation in the store. Pass `chat` if the
 * sending screen shows that conversation.
 */
export async function sendGroupMessage(
  request: GroupTextRequest,
  files: Omit<LocalFile, 'size'>[],
  chat?: ConversationId,
) {
  const requestFile = await writeTextFile(`${Date.now()}.json`, JSON.stringify(request), 'application/json')
  const parts = files.map((file) => ['mmsAttachment', file] as const)
  const result = await formOf([['groupTextRequest', requestFile], ...parts])
    .then((body) =>
      post(
        'sendGroupText',
        {},
        {
          body,
          tokenIn: 'header',
          data: sentIn,
          ...showsReplyMessage,
          onceOnly: unconfirmedWarning('group text', 'the conversations'),
        },
      ),
    )
    .finally(() => deleteFile(requestFile))
  if (!result.status || !result.data) return result

  const { customerPhoneNumber } = result.data
  const joins =
    chat ?? (customerPhoneNumber && { customerPhoneNumber, clientId: request.clientId ?? result.data.clientId })
  if (joins) store.dispatch(messageSent({ chat: joins, message: result.data }))
  return result
}

const sentIn = ({ customerConversation: message, customerPhoneNumber }: GroupReply) =>
  message ? { ...message, customerPhoneNumber: customerPhoneNumber || message.customerPhoneNumber } : undefined

/** The members of a group. `groupId` is the phone number of the group's conversation. */
export const getGroupContacts = (groupId: string) =>
  get('getGroupContacts', { groupId }, { data: dataList<ContactRecord> })

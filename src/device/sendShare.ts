import { Platform } from 'react-native'
import { store } from '@/app/store'
import { fullName, isSameId, mayBeSameId, splitIds } from '@/app/values'
import { dataOf } from '@/calls/runCall'
import { messageForm, sendOnce, type Recipient, type SentText } from '@/conversations'
import type { LocalFile } from '@/platform/files'
import { getFilterSettings, sendNewMessage } from '@/services/messages'
import { getAllOffice } from '@/services/offices'
import type { Office } from '@/services/records'
import type { Sendable } from './handleSystemEvent'

/** The first office of the user's saved filter; for support users, the first that belongs to the contact's client */
async function officeFor({ clientId }: Recipient): Promise<Office | undefined> {
  const saved = splitIds((await dataOf(getFilterSettings())).offices)
  if (!store.getState().user.isSupport) return saved.map((officeId) => ({ officeId }))[0]
  const offices = await dataOf(getAllOffice())
  return saved
    .flatMap((id) => offices.filter(({ officeId }) => isSameId(officeId, id)))
    .find((office) => mayBeSameId(office.clientId, clientId))
}

/** Changes a shared file's name and type to those that the server accepts. */
export function asSent(file: LocalFile): LocalFile {
  const [major, minor] = file.mime.split('/')
  const extension = /\.(\w+)$/.exec(file.name)?.[1]
  const name = Platform.OS === 'ios' && extension ? file.name : `test.${extension ?? minor}`
  return { ...file, name, mime: extension ? `${major}/${extension}` : file.mime }
}

/**
 * Notes on sends of one share that got no reply, by the customer's number. `sendOnce` uses them to avoid a second send.
 */
export type Unanswered = Map<string, SentText>

/** Resolves to the conversation in which the share was sent, or to undefined if there is no office to send it from. */
export async function sendShare(share: Sendable, contact: Recipient, unanswered: Unanswered) {
  const office = await officeFor(contact)
  if (!office) return undefined
  const { officeId } = office
  const chat = { customerPhoneNumber: contact.mobile, clientId: office.clientId ?? undefined }
  const fields = {
    officeId,
    customerNumber: contact.mobile,
    messageBody: 'text' in share ? share.text : '',
    textId: '',
  }
  const body = await messageForm('file' in share ? [asSent(share.file)] : [])
  const sent = await sendOnce(
    { ...chat, officeId },
    {
      body: fields.messageBody,
      hasTypedText: 'text' in share,
      fileCount: 'file' in share ? 1 : 0,
      lastAttempt: unanswered.get(contact.mobile),
      setUnconfirmed: (text) => (text ? unanswered.set(contact.mobile, text) : unanswered.delete(contact.mobile)),
      post: () => dataOf(sendNewMessage(chat, fields, body)),
    },
  )
  return {
    ...chat,
    officeId,
    // For a number that the user typed, the conversation has the server's spelling.
    customerPhoneNumber: sent?.customerPhoneNumber || contact.mobile,
    customerFullName: sent?.customerFullName || fullName(contact),
  }
}

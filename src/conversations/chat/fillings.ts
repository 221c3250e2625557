import { serverTime } from '@/app/dateUtils'
import { isFromBusiness } from '@/app/store'
import { isSameId, joinWords } from '@/app/values'
import type { Content } from '@/composer/writing'
import type { ConversationMessage, Office } from '@/services/records'

type Filling = Pick<Content, 'text' | 'media'>

/** The composer's text and files before and after a canned message was inserted */
export type Insertion = { before: Filling; after: Filling }

const joinWithSpace = (first: string, second: string) =>
  /\S$/.test(first) && /^\S/.test(second) ? `${first} ${second}` : first + second

/**
 * Inserts a canned message after what the user has entered. It replaces the `last` one, if the user hasn't changed
 * anything since that was inserted.
 */
export function insertCanned({ text, media }: Filling, canned: Filling, last?: Insertion): Insertion {
  const isUnchanged = last && text === last.after.text && media === last.after.media
  const before = isUnchanged ? last.before : { text, media }
  const after = {
    text: joinWithSpace(before.text, canned.text),
    media: [...new Set([...before.media, ...canned.media])],
  }
  return { before, after }
}

/** The text of a forwarded message, starting with its sender and date */
export function forwardedText(message: ConversationMessage, offices: Office[] = []) {
  const office = offices.find(({ officeId }) => isSameId(officeId, message.officeId))
  const sender = isFromBusiness(message)
    ? joinWords(office?.name, office?.officePhoneNumber)
    : joinWords(message.customerFullName, message.customerPhoneNumber)
  const day = serverTime(message.sentReceiveDatetime)?.format('M/D/YY') ?? ''
  return `Fwd From: ${sender}\n${day}\n\n${message.messageText ?? ''}`
}

import { serverTime } from '@/app/dateUtils'
import { isFromBusiness } from '@/app/store'
import { isSameId, joinWords } from '@/app/values'
import type { Content } from '@/composer/writing'
import type { ConversationMessage, Office } from '@/services/records'

/** Whether a canned message replaces the text and files in the composer, or is added after them */
export type CannedRule = 'replaces' | 'follows'

type Canned = {
  text: string
  media: string[]
  /** The composer's text when the user chose the canned message */
  textBefore: string
}

const joinWithSpace = (first: string, second: string) =>
  /\S$/.test(first) && /^\S/.test(second) ? `${first} ${second}` : first + second

/**
 * Inserts a canned message. Keeps what the user has typed since choosing it, while the server was filling its
 * placeholders.
 */
export function withCanned({ text, media }: Pick<Content, 'text' | 'media'>, canned: Canned, rule: CannedRule) {
  if (rule === 'follows')
    return { text: joinWithSpace(text, canned.text), media: [...new Set([...media, ...canned.media])] }
  const typedSince = text.startsWith(canned.textBefore) ? text.slice(canned.textBefore.length) : text
  return { text: joinWithSpace(canned.text, typedSince), media: canned.media }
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

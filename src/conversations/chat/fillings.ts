import { serverTime } from '@/app/dateUtils'
import { isOurs } from '@/app/store'
import { isSameId, joinWords } from '@/app/values'
import type { Content } from '@/composer/writing'
import type { ConversationMessage, Office } from '@/services/records'

/** What a canned message does to the text and the files that are there */
export type CannedRule = 'replaces' | 'follows'

type Canned = { text: string; media: string[]; /** What stood in the composer when it was chosen */ textBefore: string }

const oneAfterAnother = (first: string, second: string) =>
  /\S$/.test(first) && /^\S/.test(second) ? `${first} ${second}` : first + second

/** What was typed while the server filled the canned message stays. */
export function withCanned({ text, media }: Pick<Content, 'text' | 'media'>, canned: Canned, rule: CannedRule) {
  if (rule === 'follows')
    return { text: oneAfterAnother(text, canned.text), media: [...new Set([...media, ...canned.media])] }
  const typedSince = text.startsWith(canned.textBefore) ? text.slice(canned.textBefore.length) : text
  return { text: oneAfterAnother(canned.text, typedSince), media: canned.media }
}

/** A message with who wrote it and when, as it is passed on. */
export function forwardedText(message: ConversationMessage, offices: Office[] = []) {
  const office = offices.find(({ officeId }) => isSameId(officeId, message.officeId))
  const sender = isOurs(message)
    ? joinWords(office?.name, office?.officePhoneNumber)
    : joinWords(message.customerFullName, message.customerPhoneNumber)
  const day = serverTime(message.sentReceiveDatetime)?.format('M/D/YY') ?? ''
  return `Fwd From: ${sender}\n${day}\n\n${message.messageText ?? ''}`
}

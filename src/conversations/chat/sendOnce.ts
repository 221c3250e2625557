import { dataOf, Refused } from '@/app/calls/runCall'
import { serverMs } from '@/app/dateUtils'
import { isOurs, isPending, messageSent, store } from '@/app/store'
import type { SentText } from '@/conversations/composer/writing'
import { OutcomeUnknown } from '@/services/http'
import type { ConversationMessage } from '@/services/records'
import { Outdated, SessionExpired } from '@/services/tokens'
import { openChatOf, readHistory, type ChatRecord } from './useHistory'

type Sending<T> = Pick<SentText, 'body' | 'hasWords' | 'fileCount' | 'dueOn'> & {
  /** What was noted of the same text when the reply to it was lost */
  last?: SentText
  /** Keeps the note of this text; without a note, the server is known not to have it. */
  remember: (note?: SentText) => void
  post: () => Promise<T>
}

/**
 * Sends a text so that its customer gets it once, even when the server's reply is lost. The text is then looked for in
 * the conversation. When it isn't there, the user is asked to try again, and the next call looks for it first. When it
 * can't be told from other messages, the user is asked to check the conversation.
 */
export async function sendOnce<T>(chat: ChatRecord, { last, remember, post, ...text }: Sending<T>) {
  if (last) {
    remember(last)
    const arrived = await lookUp(chat, last)
    if (arrived) return arrived
  }
  const note = noteOf(chat, text)
  remember(note)
  try {
    return await post()
  } catch (error) {
    if (error instanceof OutcomeUnknown) {
      const found = await lookUp(chat, note).catch(() => undefined)
      if (found) return found
      throw canBeFound(note) ? error.cause : error
    }
    if (!endsSession(error)) remember(undefined)
    throw error
  }
}

export const endsSession = (error: unknown) =>
  error instanceof Outdated || error instanceof SessionExpired || (error instanceof Refused && error.result.expire)

function noteOf(chat: ChatRecord, text: Omit<SentText, 'customerNumber' | 'sentAtMs' | 'twinIds'>): SentText {
  const open = openChatOf(chat)
  return {
    ...text,
    customerNumber: chat.customerPhoneNumber,
    sentAtMs: Date.now(),
    twinIds:
      open?.face === 'messages' ? alike(text, open.messages).map(({ messageId }) => String(messageId)) : undefined,
  }
}

const words = (text?: string | null) => (text ?? '').replace(/\s+/g, ' ').trim()

/** Our messages with the same words and as many files */
function alike({ body, fileCount }: Pick<SentText, 'body' | 'fileCount'>, messages: ConversationMessage[]) {
  const sought = words(body)
  return messages.filter(
    (message) =>
      isOurs(message) &&
      words(message.messageText) === sought &&
      (message.attachmentUrls ?? []).filter(Boolean).length === fileCount,
  )
}

/** Pictures without words all look alike: one is only found where the earlier messages are known. */
const canBeFound = ({ twinIds, hasWords }: SentText) => twinIds !== undefined || hasWords

/** How far the server's clock may be behind the device's */
const CLOCKS_DIFFER_MS = 60_000
const DAY_MS = 86_400_000

/** The message that a text has become, if it is among these. */
export function findSent(text: SentText, messages: ConversationMessage[]) {
  const { twinIds, sentAtMs, dueOn } = text
  if (!canBeFound(text)) return undefined
  // Where the earlier messages are known, the time only keeps out those of older pages.
  const since = sentAtMs - (twinIds ? DAY_MS : CLOCKS_DIFFER_MS)
  return alike(text, messages).find(
    (message) =>
      !twinIds?.includes(String(message.messageId)) &&
      (dueOn !== undefined || !isPending(message)) &&
      serverMs(message.sentReceiveDatetime) > since,
  )
}

async function lookUp(chat: ChatRecord, text: SentText) {
  const message = findSent(text, await dataOf(readHistory(chat, text.dueOn)))
  if (message) store.dispatch(messageSent({ chat, message }))
  return message
}

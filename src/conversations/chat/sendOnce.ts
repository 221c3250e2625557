import { DAY_MS, serverMs } from '@/app/dateUtils'
import { isFromBusiness, isPending, isSameChat, messageSent, store } from '@/app/store'
import { dataOf, Refused } from '@/calls/runCall'
import type { SentText } from '@/composer/writing'
import { OutcomeUnknown } from '@/services/http'
import type { ConversationMessage } from '@/services/records'
import { Outdated, SessionExpired } from '@/services/tokens'
import { openChatOf, readHistory, type ChatRecord } from './useHistory'

type Sending<T> = Pick<SentText, 'body' | 'hasTypedText' | 'fileCount' | 'dueOn'> & {
  /** The last attempt to send this same text, if its reply was lost */
  lastAttempt?: SentText
  /** The server may keep group texts in another conversation, where the app can't find them. */
  isToGroup?: boolean
  /** Stores the text as unconfirmed. Called with undefined once the server certainly doesn't have it. */
  setUnconfirmed: (text?: SentText) => void
  /** Sends the request. */
  post: () => Promise<T>
}

/**
 * Sends a text so that the customer gets it only once, even if the server's reply is lost. (The states of a text are
 * described at `WritingState`.)
 *
 * After a lost reply, the conversation is searched for the text:
 * - Found: the text counts as sent.
 * - Not found, or the search fails too: throws the original network error, and the user can press "Send" again. The
 *   conversation is then searched once more before the text is sent: by send.ts, or here if `lastAttempt` is given.
 * - A search can't rule out that the text has arrived, because it goes to a group, or can't be told apart from older
 *   messages: throws `OutcomeUnknown`, which asks the user to check.
 */
export async function sendOnce<T>(
  chat: ChatRecord,
  { lastAttempt, isToGroup = false, setUnconfirmed, post, ...text }: Sending<T>,
) {
  if (lastAttempt) {
    setUnconfirmed(lastAttempt)
    const arrived = await findOnServer(chat, lastAttempt)
    if (arrived) return arrived
  }
  const attempt = describeAttempt(chat, text)
  setUnconfirmed(attempt)
  const find = () => findOnServer(chat, attempt).catch(() => undefined)
  try {
    const message = await post()
    // The server may accept a text without returning its message. The user doesn't wait for the search then.
    if (!message) void find()
    return message
  } catch (error) {
    if (error instanceof OutcomeUnknown) {
      const found = await find()
      if (found) return found
      throw isRecognizable(attempt) && !isToGroup ? error.cause : error
    }
    if (!endsSession(error)) setUnconfirmed(undefined)
    throw error
  }
}

/** Whether the user is signed out because of this error, or already was */
export const endsSession = (error: unknown) =>
  error instanceof Outdated || error instanceof SessionExpired || (error instanceof Refused && error.result.expire)

function describeAttempt(
  chat: ChatRecord,
  text: Omit<SentText, 'customerNumber' | 'sentAtMs' | 'lookalikeIds'>,
): SentText {
  const open = openChatOf(chat)
  return {
    ...text,
    customerNumber: chat.customerPhoneNumber,
    sentAtMs: Date.now(),
    lookalikeIds:
      open?.face === 'messages' ? lookalikes(text, open.messages).map(({ messageId }) => String(messageId)) : undefined,
  }
}

const withPlainSpaces = (text?: string | null) => (text ?? '').replace(/\s+/g, ' ').trim()

/** Returns the business's own messages with the same text (apart from white space) and the same number of files. */
function lookalikes({ body, fileCount }: Pick<SentText, 'body' | 'fileCount'>, messages: ConversationMessage[]) {
  const searchText = withPlainSpaces(body)
  return messages.filter(
    (message) =>
      isFromBusiness(message) &&
      withPlainSpaces(message.messageText) === searchText &&
      (message.attachmentUrls ?? []).filter(Boolean).length === fileCount,
  )
}

/**
 * Whether the text can be told apart from other messages. Pictures without text all look the same, so for them the
 * older lookalikes must be known.
 */
const isRecognizable = ({ lookalikeIds, hasTypedText }: SentText) => lookalikeIds !== undefined || hasTypedText

/** How far the server's clock may be behind the device's */
const CLOCKS_DIFFER_MS = 60_000

/** Returns the message that the server has made of a sent text, if it is among `messages`. */
export function findSent(text: SentText, messages: ConversationMessage[]) {
  const { lookalikeIds, sentAtMs, dueOn } = text
  if (!isRecognizable(text)) return undefined
  // `lookalikeIds` has only the messages that were loaded. The time rules out older ones that were loaded since.
  const since = sentAtMs - (lookalikeIds ? DAY_MS : CLOCKS_DIFFER_MS)
  return lookalikes(text, messages).find(
    (message) =>
      !lookalikeIds?.includes(String(message.messageId)) &&
      (dueOn !== undefined || !isPending(message)) &&
      serverMs(message.sentReceiveDatetime) > since,
  )
}

/** Whether this text was sent to this chat. The number that the user has typed may be formatted differently. */
export const isSentTo = (chat: ChatRecord, { customerNumber }: SentText) =>
  isSameChat(chat, { customerPhoneNumber: customerNumber })

/** Reads the conversation from the server and searches it for a sent text. If found, the store gets the message. */
export async function findOnServer(chat: ChatRecord, text: SentText) {
  const message = findSent(text, await dataOf(readHistory(chat, text.dueOn)))
  if (message) store.dispatch(messageSent({ chat, message }))
  return message
}

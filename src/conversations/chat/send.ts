import type { Dayjs } from 'dayjs'
import { cannedMessagesChanged } from '@/app/calls/content'
import { dataOf, fail, quietly, Refused, runCall } from '@/app/calls/runCall'
import { TenDlcWarningPrompt } from '@/app/calls/tenDlcWarning'
import { SERVER_DAY, serverMs } from '@/app/dateUtils'
import { ReviewTracker } from '@/app/review'
import { isOurs, isPending, messageSent, store } from '@/app/store'
import { strings } from '@/app/strings'
import { hideProblem, showProblem, showToast, toast } from '@/app/toast'
import { acceptsFiles, deviceFiles } from '@/conversations/composer/attachments'
import {
  buildGroupRequest,
  buildMessageRequest,
  messageForm,
  signed,
  type Group,
} from '@/conversations/composer/requests'
import { ownSignature, type Content, type Unconfirmed, type Writing } from '@/conversations/composer/writing'
import { sendGroupMessage } from '@/services/groupTexts'
import { OutcomeUnknown } from '@/services/http'
import { getMessageDelvieryStatus, sendNewMessage, updateScheduleMessage } from '@/services/messages'
import type { ConversationMessage, Id } from '@/services/records'
import { ofClient } from '@/services/send'
import { Outdated, SessionExpired } from '@/services/tokens'
import { openChatOf, readHistory, type ChatRecord } from './useHistory'

/** Where a screen's texts go */
export type Target = {
  chat: ChatRecord
  /** What the user calls them */
  name: string
  officeId?: Id
  /** Makes every new text a group text. */
  group?: Group
  onGroupSent?: (message?: ConversationMessage) => void
}

type How = { at?: Dayjs; isAgreed?: boolean }

/**
 * Sends what is being written, or the change of a pending text. Until the server has taken it the composer keeps it,
 * and nothing else is sent from there. Completes with whether it has.
 */
export async function send(writing: Writing, target: Target, how: How = {}): Promise<boolean> {
  const { isSending, edit, draft } = writing.state.get()
  if (isSending) return false
  if (!acceptsFiles(writing.content().media)) return false
  if (!edit && target.group && !draft.text.trim() && draft.media.length === 0) {
    showProblem('A voice note can’t be sent to a group.')
    return false
  }
  hideProblem()
  writing.set({ isSending: true })
  try {
    await (edit ? update(writing, target, edit, how) : sendDraft(writing, target, how))
    return true
  } catch (error) {
    const about = writing.shownIn.size > 0 ? '' : `Not sent to ${target.name}: `
    if (error instanceof Refused && error.result.data.status === 'warning' && !edit && !target.group)
      TenDlcWarningPrompt(about + error.message, () => void send(writing, target, { ...how, isAgreed: true }))
    else tell(error, about)
    return false
  } finally {
    writing.set({ isSending: false })
  }
}

/** The usual road, but a failure that is told over another conversation says whose it is. */
function tell(error: unknown, about: string) {
  const before = toast.get()
  fail(error)
  const told = toast.get()
  if (about && told && told !== before && !endsSession(error)) showProblem(about + told.text)
}

const endsSession = (error: unknown) =>
  error instanceof Outdated || error instanceof SessionExpired || (error instanceof Refused && error.result.expire)

const signatureOf = ({ isSigned }: Content, { group }: Target) => (isSigned && !group ? ownSignature() : '')

/** The voice note comes first, and under this name whatever the recorder made of it. */
const filesOf = ({ note, media }: Content) => [
  ...(note ? [{ path: note.path, name: 'audio-message.mp3', mime: 'audio/mp3' }] : []),
  ...deviceFiles(media),
]

type Edit = { message: ConversationMessage; content: Content }

async function update(writing: Writing, { chat, officeId }: Target, { message, content }: Edit, how: How) {
  const request = buildMessageRequest({
    ...content,
    ...how,
    ...ofClient(chat),
    officeId,
    customerNumber: message.customerPhoneNumber || chat.customerPhoneNumber,
    signature: content.isSigned ? ownSignature() : '',
    edited: message,
  })
  const form = await messageForm(filesOf(content))
  ReviewTracker.addSendMessage(await dataOf(updateScheduleMessage({ ...request, textId: message.messageId }, form)))
  if (writing.state.get().edit?.message === message) writing.endEdit()
}

async function sendDraft(writing: Writing, target: Target, how: How) {
  const { chat, group } = target
  const { draft, unconfirmed: doubted } = writing.state.get()
  const carried = group ? { ...draft, note: undefined } : draft
  const body = signed(draft.text.trim(), signatureOf(draft, target))

  // The last try may have gone through after all.
  const isRepeated =
    doubted?.body === body && doubted.customerNumber === chat.customerPhoneNumber && hasSameFiles(doubted, carried)
  const front = () => (writing.state.get().draft.text.startsWith(draft.text) ? draft.text : '')
  if (isRepeated && (await lookUp(chat, doubted))) {
    writing.set({ unconfirmed: { ...doubted, front: front() } })
    return writing.confirm()
  }

  const open = openChatOf(chat)
  const unconfirmed: Unconfirmed = {
    customerNumber: chat.customerPhoneNumber,
    body,
    front: front(),
    sentAtMs: Date.now(),
    dueOn: how.at?.format(SERVER_DAY),
    twinIds:
      open?.face === 'messages' ? saying(body, open.messages).map(({ messageId }) => String(messageId)) : undefined,
    carried,
  }
  writing.set({ unconfirmed })

  const message = await sendOrFind(chat, unconfirmed, () => post(target, carried, how)).catch((error: unknown) => {
    // The next "Send" looks for this text before it sends it again, so the user may simply be asked to try again.
    if (error instanceof OutcomeUnknown) throw error.cause
    if (!endsSession(error)) writing.set({ unconfirmed: undefined })
    throw error
  })
  writing.confirm()
  // Its use has been counted.
  if (carried.cannedMsgId) void cannedMessagesChanged()
  if (!group) ReviewTracker.addSendMessage(message)
  if (group) {
    showToast(strings.GroupTextSent)
    target.onGroupSent?.(message)
  } else if (['Queued', 'Sent'].includes(message?.messageStatusText ?? '')) followDelivery(message)
}

const hasSameFiles = ({ carried }: Unconfirmed, { media, note }: Content) =>
  note === carried?.note && media.every((file) => carried?.media.includes(file))

async function post(target: Target, content: Content, how: How) {
  const { chat, officeId, group } = target
  const outgoing = { ...content, ...how, ...ofClient(chat), officeId }
  if (group) return dataOf(sendGroupMessage(buildGroupRequest({ ...outgoing, to: group }), filesOf(content), chat))
  const signature = signatureOf(content, target)
  const request = buildMessageRequest({ ...outgoing, customerNumber: chat.customerPhoneNumber, signature })
  return dataOf(sendNewMessage(chat, request, await messageForm(filesOf(content))))
}

const words = (text?: string | null) => (text ?? '').replace(/\s+/g, ' ').trim()

function saying(body: string, messages: ConversationMessage[]) {
  const sought = words(body)
  return messages.filter((message) => isOurs(message) && words(message.messageText) === sought)
}

/** How far the server's clock may be behind the device's */
const CLOCKS_DIFFER_MS = 60_000
const DAY_MS = 86_400_000

/**
 * The message that an unconfirmed text has become, if it is among these. Older pages hold no such message. Pictures
 * without words all look alike: they are only found where the earlier messages are known.
 */
export const findSent = ({ body, twinIds, sentAtMs, dueOn }: Unconfirmed, messages: ConversationMessage[]) =>
  (twinIds || words(body) ? saying(body, messages) : []).find(
    (message) =>
      !twinIds?.includes(String(message.messageId)) &&
      (dueOn !== undefined || !isPending(message)) &&
      serverMs(message.sentReceiveDatetime) > sentAtMs - (twinIds ? DAY_MS : CLOCKS_DIFFER_MS),
  )

export async function lookUp(chat: ChatRecord, unconfirmed: Unconfirmed) {
  const message = findSent(unconfirmed, await dataOf(readHistory(chat, unconfirmed.dueOn)))
  if (message) store.dispatch(messageSent({ chat, message }))
  return message
}

/** Sends a text. When the reply is lost, the text is looked for in its conversation, where it may have arrived. */
export async function sendOrFind<T>(chat: ChatRecord, unconfirmed: Unconfirmed, sendIt: () => Promise<T>) {
  try {
    return await sendIt()
  } catch (error) {
    const found = error instanceof OutcomeUnknown && (await lookUp(chat, unconfirmed).catch(() => undefined))
    if (found) return found
    throw error
  }
}

/** The carriers' answer takes a moment; it is asked for once. */
const DELIVERY_CHECK_MS = 3000

export function followDelivery(message?: ConversationMessage) {
  if (!message) return
  const check = () => void runCall(getMessageDelvieryStatus({ messageId: message.messageId }), undefined, quietly)
  setTimeout(check, DELIVERY_CHECK_MS)
}

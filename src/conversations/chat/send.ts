import type { Dayjs } from 'dayjs'
import { SERVER_DAY } from '@/app/dateUtils'
import { ReviewTracker } from '@/app/review'
import { strings } from '@/app/strings'
import { hideProblem, showProblem, showToast, toast } from '@/app/toast'
import { cannedMessagesChanged } from '@/calls/content'
import { dataOf, fail, inBackground, Refused, runCall } from '@/calls/runCall'
import { TenDlcWarningPrompt } from '@/calls/tenDlcWarning'
import { acceptsFiles, deviceFiles, type Media } from '@/composer/attachments'
import { buildGroupRequest, buildMessageRequest, messageForm, withSignature, type Group } from '@/composer/requests'
import { ownSignature, withoutSent, type Content, type Unconfirmed, type Writing } from '@/composer/writing'
import { sendGroupMessage } from '@/services/groupTexts'
import { OutcomeUnknown } from '@/services/http'
import { getMessageDelvieryStatus, sendNewMessage, updateScheduleMessage } from '@/services/messages'
import type { ConversationMessage, Id } from '@/services/records'
import { ofClient } from '@/services/send'
import { endsSession, findOnServer, isSentTo, sendOnce } from './sendOnce'
import type { ChatRecord } from './useHistory'

/** The conversation that a composer sends to */
export type Target = {
  chat: ChatRecord
  /** The recipient's name, for error messages */
  name: string
  /**
   * Resolves to the office that sends the text. Waits for the chat's history if that decides which one it is.
   */
  findOffice: () => Promise<Id | undefined>
  /** If set, every new text is sent as a group text. */
  group?: Group
  onGroupSent?: (message?: ConversationMessage) => void
}

type SendOptions = {
  /** When the server should send the text. Default: now. */
  at?: Dayjs
  /** The user has accepted that carriers may fine this text. */
  isAgreed?: boolean
}

/**
 * Sends the draft, or saves the scheduled text that is being edited. `WritingState` describes what happens to the text.
 * Shows failures itself. Resolves to true if the server accepted the request.
 */
export async function send(writing: Writing, target: Target, options: SendOptions = {}): Promise<boolean> {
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
    await (edit ? update(writing, target, edit, options) : sendDraft(writing, target, options))
    return true
  } catch (error) {
    const name = writing.shownIn.size > 0 ? undefined : target.name
    if (error instanceof Refused && error.result.data.status === 'warning' && !edit && !target.group) {
      const warning = name ? notSentTo(name) + error.message : error.message
      TenDlcWarningPrompt(warning, () => void send(writing, target, { ...options, isAgreed: true }))
    } else showFailure(error, name)
    return false
  } finally {
    writing.set({ isSending: false })
  }
}

/** Like `fail`. Pass the recipient's `name` if the user may be looking at another conversation by now. */
function showFailure(error: unknown, name?: string) {
  if (name && error instanceof OutcomeUnknown) return fail(new OutcomeUnknown(`${name}: ${error.warning}`, error.cause))
  const before = toast.get()
  fail(error)
  const shown = toast.get()
  if (name && shown && shown !== before && !endsSession(error)) showProblem(notSentTo(name) + shown.text)
}

const notSentTo = (name: string) => `Not sent to ${name}: `

const signatureOf = ({ isSigned }: Content, { group }: Target) => (isSigned && !group ? ownSignature() : '')

/** The files to upload: first the voice note, always named "audio-message.mp3", whatever format was recorded. */
const filesOf = ({ note, media }: Content) => [
  ...(note ? [{ path: note.path, name: 'audio-message.mp3', mime: 'audio/mp3' }] : []),
  ...deviceFiles(media),
]

type Edit = { message: ConversationMessage; content: Content }

async function update(writing: Writing, target: Target, { message, content }: Edit, options: SendOptions) {
  const { chat } = target
  const request = buildMessageRequest({
    ...content,
    ...options,
    ...ofClient(chat),
    officeId: await target.findOffice(),
    customerNumber: message.customerPhoneNumber || chat.customerPhoneNumber,
    signature: content.isSigned ? ownSignature() : '',
    edited: message,
  })
  const form = await messageForm(filesOf(content))
  ReviewTracker.addSendMessage(await dataOf(updateScheduleMessage({ ...request, textId: message.messageId }, form)))
  if (writing.state.get().edit?.message === message) writing.endEdit()
}

async function sendDraft(
  writing: Writing,
  target: Target,
  options: SendOptions,
  draft = writing.state.get().draft,
): Promise<void> {
  const { chat, group } = target
  const { unconfirmed } = writing.state.get()
  const content = group ? { ...draft, note: undefined } : draft
  const body = withSignature(draft.text.trim(), signatureOf(draft, target))
  const isRepeated = unconfirmed?.body === body && isSentTo(chat, unconfirmed) && hasSameFiles(unconfirmed, content)
  // An earlier, different text may have arrived although its reply was lost. If the new text only adds to it, the
  // earlier part isn't sent again.
  if (unconfirmed && !isRepeated && (await hasArrived(chat, unconfirmed, draft)) && addsTo(unconfirmed, draft)) {
    writing.confirm()
    const added = withoutSent(draft, unconfirmed)
    return isEmpty(added) ? undefined : sendDraft(writing, target, options, added)
  }

  const message = await sendOnce(chat, {
    body,
    hasTypedText: draft.text.trim() !== '',
    fileCount: content.media.length + (content.note ? 1 : 0),
    dueOn: options.at?.format(SERVER_DAY),
    lastAttempt: isRepeated ? unconfirmed : undefined,
    setUnconfirmed: (sentText) => writing.setUnconfirmed(sentText, content),
    post: () => post(target, content, options),
  })
  writing.confirm()
  // The server counts how often each canned message is used.
  if (content.cannedMsgId) void cannedMessagesChanged()
  if (!group) ReviewTracker.addSendMessage(message)
  if (group) {
    showToast(strings.GroupTextSent)
    target.onGroupSent?.(message)
  } else if (['Queued', 'Sent'].includes(message?.messageStatusText ?? '')) checkDelivery(message)
}

/**
 * Searches the conversation for the earlier text. This also loads its message, so that it isn't mistaken for the draft.
 * Throws if the search fails and the draft contains the earlier text, because the customer could get that part twice.
 */
async function hasArrived(chat: ChatRecord, text: Unconfirmed, draft: Content) {
  if (!isSentTo(chat, text)) return false
  const search = findOnServer(chat, text)
  const found = await (addsTo(text, draft) ? search : search.catch(() => undefined))
  return found !== undefined
}

/**
 * Whether the draft continues the sent text. "Come at 1 or 2" continues "Come at 1", but "Come at 12" doesn't. Any text
 * continues a picture or voice note that was sent without text.
 */
const addsTo = ({ sentPrefix, sentContent }: Unconfirmed, { text }: Content) =>
  sentContent?.text === '' || /^(\s|$)/.test(text.slice(sentPrefix.length))

const isEmpty = ({ text, media, note }: Content) => !text.trim() && media.length === 0 && !note

const hasSameFiles = ({ sentContent }: Unconfirmed, { media, note }: Content) =>
  note === sentContent?.note && media.every((file) => sentContent?.media.some((other) => isSameFile(file, other)))

/** Compares device files by size, because picking the same file again creates a copy with another path. */
const isSameFile = (one: Media, other: Media) =>
  one === other || (typeof one !== 'string' && typeof other !== 'string' && one.size === other.size)

async function post(target: Target, content: Content, options: SendOptions) {
  const { chat, group } = target
  const outgoing = { ...content, ...options, ...ofClient(chat), officeId: await target.findOffice() }
  if (group) return dataOf(sendGroupMessage(buildGroupRequest({ ...outgoing, to: group }), filesOf(content), chat))
  const signature = signatureOf(content, target)
  const request = buildMessageRequest({ ...outgoing, customerNumber: chat.customerPhoneNumber, signature })
  return dataOf(sendNewMessage(chat, request, await messageForm(filesOf(content))))
}

/** Carriers need a moment to report a delivery. */
const DELIVERY_CHECK_MS = 3000

/** Requests the delivery status of a sent message once, after a short delay. */
export function checkDelivery(message?: ConversationMessage) {
  if (!message) return
  const check = () => void runCall(getMessageDelvieryStatus({ messageId: message.messageId }), undefined, inBackground)
  setTimeout(check, DELIVERY_CHECK_MS)
}

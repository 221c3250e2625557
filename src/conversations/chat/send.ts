import type { Dayjs } from 'dayjs'
import { cannedMessagesChanged } from '@/app/calls/content'
import { dataOf, fail, quietly, Refused, runCall } from '@/app/calls/runCall'
import { TenDlcWarningPrompt } from '@/app/calls/tenDlcWarning'
import { SERVER_DAY } from '@/app/dateUtils'
import { ReviewTracker } from '@/app/review'
import { strings } from '@/app/strings'
import { hideProblem, showProblem, showToast, toast } from '@/app/toast'
import { acceptsFiles, deviceFiles, type Media } from '@/conversations/composer/attachments'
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
import { endsSession, sendOnce } from './sendOnce'
import { readHistory, type ChatRecord } from './useHistory'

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

type SendOptions = { at?: Dayjs; isAgreed?: boolean }

/**
 * Sends the draft, or the change of a scheduled text; writing.ts tells what becomes of it. Resolves to whether the server
 * has taken it.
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
    } else tell(error, name)
    return false
  } finally {
    writing.set({ isSending: false })
  }
}

/** Shows a failure as `fail` does. With a customer's name, when another conversation may be on the screen. */
function tell(error: unknown, name?: string) {
  if (name && error instanceof OutcomeUnknown) return fail(new OutcomeUnknown(`${name}: ${error.warning}`, error.cause))
  const before = toast.get()
  fail(error)
  const told = toast.get()
  if (name && told && told !== before && !endsSession(error)) showProblem(notSentTo(name) + told.text)
}

const notSentTo = (name: string) => `Not sent to ${name}: `

const signatureOf = ({ isSigned }: Content, { group }: Target) => (isSigned && !group ? ownSignature() : '')

/** The voice note comes first, and under this name whatever the recorder made of it. */
const filesOf = ({ note, media }: Content) => [
  ...(note ? [{ path: note.path, name: 'audio-message.mp3', mime: 'audio/mp3' }] : []),
  ...deviceFiles(media),
]

type Edit = { message: ConversationMessage; content: Content }

async function update(writing: Writing, { chat, officeId }: Target, { message, content }: Edit, options: SendOptions) {
  const request = buildMessageRequest({
    ...content,
    ...options,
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

async function sendDraft(writing: Writing, target: Target, options: SendOptions) {
  const { chat, group } = target
  const { draft, unconfirmed } = writing.state.get()
  const carried = group ? { ...draft, note: undefined } : draft
  const body = signed(draft.text.trim(), signatureOf(draft, target))
  const isRepeated =
    unconfirmed?.body === body &&
    unconfirmed.customerNumber === chat.customerPhoneNumber &&
    hasSameFiles(unconfirmed, carried)
  // The text before this one may have arrived after all. Its message must be known, or it could be taken for this one.
  if (unconfirmed && !isRepeated) await readHistory(chat).catch(() => undefined)

  const message = await sendOnce(chat, {
    body,
    hasWords: draft.text.trim() !== '',
    fileCount: carried.media.length + (carried.note ? 1 : 0),
    dueOn: options.at?.format(SERVER_DAY),
    last: isRepeated ? unconfirmed : undefined,
    remember: (note) => writing.setUnconfirmed(note, carried),
    post: () => post(target, carried, options),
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
  note === carried?.note && media.every((file) => carried?.media.some((other) => isSameFile(file, other)))

/** A file that is picked once more comes as another copy. */
const isSameFile = (one: Media, other: Media) =>
  one === other || (typeof one !== 'string' && typeof other !== 'string' && one.size === other.size)

async function post(target: Target, content: Content, options: SendOptions) {
  const { chat, officeId, group } = target
  const outgoing = { ...content, ...options, ...ofClient(chat), officeId }
  if (group) return dataOf(sendGroupMessage(buildGroupRequest({ ...outgoing, to: group }), filesOf(content), chat))
  const signature = signatureOf(content, target)
  const request = buildMessageRequest({ ...outgoing, customerNumber: chat.customerPhoneNumber, signature })
  return dataOf(sendNewMessage(chat, request, await messageForm(filesOf(content))))
}

/** The carriers' answer takes a moment; it is asked for once. */
const DELIVERY_CHECK_MS = 3000

export function followDelivery(message?: ConversationMessage) {
  if (!message) return
  const check = () => void runCall(getMessageDelvieryStatus({ messageId: message.messageId }), undefined, quietly)
  setTimeout(check, DELIVERY_CHECK_MS)
}

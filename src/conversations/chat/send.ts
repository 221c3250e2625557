import type { Dayjs } from 'dayjs'
import { SERVER_DAY } from '@/app/dateUtils'
import { ReviewTracker } from '@/app/review'
import { strings } from '@/app/strings'
import { hideProblem, showProblem, showToast, toast } from '@/app/toast'
import { cannedMessagesChanged } from '@/calls/content'
import { dataOf, fail, inBackground, Refused, runCall, writeFailed } from '@/calls/runCall'
import { TenDlcWarningPrompt } from '@/calls/tenDlcWarning'
import { acceptsFiles, deviceFiles, type Media } from '@/composer/attachments'
import { buildGroupRequest, buildMessageRequest, messageForm, withSignature, type Group } from '@/composer/requests'
import { isEmpty, ownSignature, withoutSent, type Content, type Unconfirmed, type Writing } from '@/composer/writing'
import { refetchTexts } from '@/conversations/liveChannel'
import { isSameFile } from '@/platform/files'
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
   * Resolves to the office that sends `content`. Waits for the chat's history if that decides which one it is.
   */
  findOffice: (content: Content) => Promise<Id | undefined>
  /** If set, every new text is sent as a group text. */
  group?: Group
  onGroupSent?: (message?: ConversationMessage) => void
}

type SendOptions = {
  /** When the server should send the text. Default: now. */
  at?: Dayjs
  /** The user has accepted that carriers may fine this text. */
  isAgreed?: boolean
  /** What to send. Default: the draft. */
  content?: Content
}

/** The server has held this text back, until the user accepts that carriers may fine it. */
class HeldBack extends Refused {
  constructor(
    { result }: Refused,
    readonly content: Content,
  ) {
    super(result)
  }
}

/**
 * Sends the draft, or saves the scheduled text that is being edited. `WritingState` describes what happens to the text.
 * Shows failures itself. Resolves to true if the server accepted the request.
 */
export async function send(writing: Writing, target: Target, options: SendOptions = {}): Promise<boolean> {
  const { isSending, edit: openEdit, draft } = writing.state.get()
  // The user may have begun to edit a scheduled text before they agree to send `content`.
  const edit = options.content ? undefined : openEdit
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
    if (edit) writeFailed(error)
    const name = writing.shownIn.size > 0 ? undefined : target.name
    if (error instanceof HeldBack) {
      const warning = name ? notSentTo(name) + error.message : error.message
      TenDlcWarningPrompt(
        warning,
        () => void send(writing, target, { ...options, isAgreed: true, content: error.content }),
      )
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
    officeId: await target.findOffice(content),
    customerNumber: message.customerPhoneNumber || chat.customerPhoneNumber,
    signature: content.isSigned ? ownSignature() : '',
    edited: message,
  })
  const form = await messageForm(filesOf(content))
  const saved = await dataOf(updateScheduleMessage({ ...request, textId: message.messageId }, form))
  ReviewTracker.addSendMessage(saved)
  // The server may accept the edit without returning the message, which has the URLs of its files.
  if (!saved) refetchTexts()
  if (writing.state.get().edit?.message === message) writing.endEdit()
}

async function sendDraft(writing: Writing, target: Target, options: SendOptions) {
  const { chat, group } = target
  const { content: draft = writing.state.get().draft } = options
  const bodyOf = ({ text }: Content) => withSignature(text.trim(), signatureOf(draft, target))
  const arrived = await removeArrived(writing, chat, draft, bodyOf(draft))
  const content = { ...(arrived?.added ?? draft), ...(group && { note: undefined }) }

  const message =
    arrived && isEmpty(content)
      ? arrived.message
      : await sendOnce(chat, {
          body: bodyOf(content),
          hasTypedText: content.text.trim() !== '',
          fileCount: content.media.length + (content.note ? 1 : 0),
          dueOn: options.at?.format(SERVER_DAY),
          isToGroup: group !== undefined,
          setUnconfirmed: (sentText) => writing.setUnconfirmed(sentText, content),
          post: () => post(target, content, options),
        })
  writing.confirm()
  // The server counts how often each canned message is used.
  if (draft.cannedMsgId) void cannedMessagesChanged()
  if (!group) ReviewTracker.addSendMessage(message)
  if (group) {
    showToast(strings.GroupTextSent)
    target.onGroupSent?.(message)
  } else if (['Queued', 'Sent'].includes(message?.messageStatusText ?? '')) checkDelivery(message)
}

/**
 * If the reply to the last text was lost, searches the conversation for it. If it has arrived and the draft contains it,
 * removes it from the composer, and resolves to its message and to what the draft adds to it. That way, the customer
 * gets nothing twice.
 */
async function removeArrived(writing: Writing, chat: ChatRecord, draft: Content, body: string) {
  const { unconfirmed } = writing.state.get()
  if (!unconfirmed || !isSentTo(chat, unconfirmed)) return undefined
  // The user may have typed the same text again.
  const sent = unconfirmed.body === body ? { ...unconfirmed, sentPrefix: draft.text } : unconfirmed
  writing.set({ unconfirmed: sent })

  const search = findOnServer(chat, sent)
  // If the draft is a different text, it can be sent even if the search fails. The search is still useful: it loads the
  // earlier message, so that it isn't mistaken for the draft.
  if (!addsTo(sent, draft)) return void (await search.catch(() => undefined))
  const message = await search
  if (!message) return undefined
  const copies = await copiesOf(sent.sentContent?.media ?? [], draft.media)
  const withoutCopies = ({ media }: Content) => media.filter((file) => !copies.includes(file))
  writing.changeDraft({ media: withoutCopies(writing.state.get().draft) })
  writing.confirm()
  return { message, added: withoutSent({ ...draft, media: withoutCopies(draft) }, sent) }
}

/** Picking a file again creates a copy. Finds one copy in `media` for each sent file that isn't there itself. */
async function copiesOf(sent: Media[], media: Media[]) {
  const copies: Media[] = []
  for (const file of deviceFiles(sent.filter((each) => !media.includes(each)))) {
    for (const other of deviceFiles(media.filter((each) => !sent.includes(each) && !copies.includes(each)))) {
      if (!(await isSameFile(file, other))) continue
      copies.push(other)
      break
    }
  }
  return copies
}

/**
 * Whether the draft continues the sent text. "Come at 1 or 2" continues "Come at 1", but "Come at 12" doesn't. Any text
 * continues a picture or voice note that was sent without text.
 */
const addsTo = ({ sentPrefix, sentContent }: Unconfirmed, { text }: Content) =>
  sentContent?.text === '' || /^(\s|$)/.test(text.slice(sentPrefix.length))

async function post(target: Target, content: Content, options: SendOptions) {
  const { chat, group } = target
  const outgoing = { ...content, ...options, ...ofClient(chat), officeId: await target.findOffice(content) }
  if (group) return dataOf(sendGroupMessage(buildGroupRequest({ ...outgoing, to: group }), filesOf(content), chat))
  const signature = signatureOf(content, target)
  const request = buildMessageRequest({ ...outgoing, customerNumber: chat.customerPhoneNumber, signature })
  return dataOf(sendNewMessage(chat, request, await messageForm(filesOf(content)))).catch((error: unknown) => {
    throw error instanceof Refused && error.result.data.status === 'warning' ? new HeldBack(error, content) : error
  })
}

/** Carriers need a moment to report a delivery. */
const DELIVERY_CHECK_MS = 3000

/** Requests the delivery status of a sent message once, after a short delay. */
export function checkDelivery(message?: ConversationMessage) {
  if (!message) return
  const check = () => void runCall(getMessageDelvieryStatus({ messageId: message.messageId }), undefined, inBackground)
  setTimeout(check, DELIVERY_CHECK_MS)
}

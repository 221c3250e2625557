import dayjs, { type Dayjs } from 'dayjs'
import { useState } from 'react'
import { ask, confirm } from '@/app/ask'
import { copyWithToast } from '@/app/copyWithToast'
import { serverTime } from '@/app/dateUtils'
import { useGo } from '@/app/navigation/go'
import { isPending, store } from '@/app/store'
import { strings } from '@/app/strings'
import { showToast } from '@/app/toast'
import { useLatest } from '@/app/useLatest'
import { isSameId } from '@/app/values'
import { DatePicker } from '@/app/widgets/DatePicker'
import { Options, type OptionItem } from '@/app/widgets/Options'
import { runCall } from '@/calls/runCall'
import { SCHEDULE_TIME } from '@/composer/requests'
import { useFileActions } from '@/composer/useFileActions'
import type { Writing } from '@/composer/writing'
import { playLongPressHaptic } from '@/platform/haptics'
import {
  deleteMessage,
  deletePendingMessage,
  updateReschedulePendingMessage,
  updateScheduleMessageContact,
} from '@/services/messages'
import type { ConversationMessage, Id } from '@/services/records'
import { ContactPickerSheet } from './ContactSearch'
import type { OnAction } from './Message'
import type { Recipient } from './recipients'
import { openChatOf, type ChatRecord } from './useHistory'

/** The open sheet, and the message that it is about */
type OpenSheet = { about: 'textOptions' | 'reschedule' | 'readdress'; message: ConversationMessage }

/** The ids of the texts that the user has deleted or moved to another customer, or that are being removed now */
const removed = new Set<string>()

async function removeBy(call: ReturnType<typeof runCall>, { messageId }: ConversationMessage) {
  removed.add(String(messageId))
  if (!(await call)) removed.delete(String(messageId))
}

/**
 * Puts a scheduled text into the composer. If it is sent meanwhile, or a colleague deletes it, what the user has written
 * becomes a new message. If the user removes it, or hasn't changed anything, editing just ends.
 */
function startEdit(chat: ChatRecord, message: ConversationMessage, writing: Writing) {
  writing.startEdit(message)
  const stopWatching = store.subscribe(() => {
    const { edit, isSending } = writing.state.get()
    if (edit?.message !== message) return stopWatching()
    const open = openChatOf(chat)
    const isScheduled =
      open?.face !== 'messages' ||
      open.messages.some((each) => isSameId(each.messageId, message.messageId) && isPending(each))
    // While the edited text is being saved, the reply decides.
    if (isScheduled || isSending) return
    stopWatching()
    if (removed.has(String(message.messageId)) || !edit.isChanged) return writing.endEdit()
    writing.moveEditToDraft()
    ask('The message that you were editing is no longer scheduled here. What you have written is now a new message.')
  })
}

/** The actions for a conversation's messages. The screen must render `sheets`, at any place. */
export function useMessageActions(of: { chat: ChatRecord; officeId?: Id } | undefined, writing: Writing) {
  const { open } = useGo()
  const { openFile, showFileOptions, fileSheets } = useFileActions()
  const [sheet, setSheet] = useState<OpenSheet>()
  const close = () => setSheet(undefined)

  function askToDelete(message: ConversationMessage, call = deleteMessage) {
    const run = () => void (of && removeBy(runCall(call(of.chat, message)), message))
    confirm(
      strings.AreYouSureWantToDeleteMessage,
      { title: strings.Yes, kind: 'destroys', run },
      { cancel: strings.No },
    )
  }

  function forward(message: ConversationMessage) {
    const customerPhoneNumber = message.customerPhoneNumber || of?.chat.customerPhoneNumber
    const customerFullName = message.customerFullName || of?.chat.customerFullName
    open('NewChat', { forWhat: 'FORWARD', forwardMessage: { ...message, customerPhoneNumber, customerFullName } })
  }

  function reschedule(message: ConversationMessage, at: Dayjs) {
    close()
    if (of) void runCall(updateReschedulePendingMessage(of.chat, message, at.format(SCHEDULE_TIME)))
  }

  function readdress(message: ConversationMessage, contact: Recipient) {
    close()
    if (!of) return
    const to = { officeId: message.officeId || of.officeId, customerPhoneNumber: contact.mobile }
    const moving = runCall(updateScheduleMessageContact(of.chat, message, to), (_reply, said) => {
      showToast(said)
      open('NewChat', {
        forWhat: 'PENDING_SHARE',
        contact: { ...contact, clientId: contact.clientId ?? of.chat.clientId },
      })
    })
    void removeBy(moving, message)
  }

  // `useLatest` keeps this function the same, so that a bubble is rendered again only when its message changes.
  const onAction: OnAction = useLatest((action, message, url = '') => {
    const whole = {
      urls: message.attachmentUrls?.filter(Boolean) ?? [],
      onForward: () => forward(message),
      onDelete: () => askToDelete(message),
    }
    if (action === 'textOptions') playLongPressHaptic()
    if (action === 'openFile') openFile(url, whole)
    else if (action === 'fileOptions') showFileOptions(url, whole)
    else if (action === 'edit') void (of && startEdit(of.chat, message, writing))
    else if (action === 'deletePending') askToDelete(message, deletePendingMessage)
    else setSheet({ about: action, message })
  })

  function sheetFor({ about, message }: OpenSheet) {
    if (about === 'readdress') {
      const onSubmit = (contact: Recipient) => readdress(message, contact)
      return (
        <ContactPickerSheet submit={strings.Update} clientId={of?.chat.clientId} onSubmit={onSubmit} onClose={close} />
      )
    }
    if (about === 'reschedule') {
      const due = serverTime(message.sentReceiveDatetime) ?? dayjs()
      const onSubmit = (at: Dayjs) => reschedule(message, at)
      return <DatePicker title="Reschedule" mode="datetime" value={due} min={due} onSubmit={onSubmit} onClose={close} />
    }
    const copy = () => copyWithToast(message.messageText ?? '')
    const options: OptionItem[] = [
      { title: strings.CopyText, icon: 'copy', run: copy },
      { title: strings.Forward, icon: 'share', run: () => forward(message) },
      { title: strings.Delete, icon: 'trash-alt', startsGroup: true, run: () => askToDelete(message) },
    ]
    return <Options open title={strings.Message} options={options} onClosed={close} />
  }

  const sheets = (
    <>
      {fileSheets}
      {sheet && sheetFor(sheet)}
    </>
  )
  return { onAction, sheets }
}

import dayjs, { type Dayjs } from 'dayjs'
import { useEffect, useEffectEvent, useRef, useState, type ComponentProps } from 'react'
import type { TextInput } from 'react-native'
import { useIsPainted } from '@/app/afterPaint'
import { useSignal } from '@/app/signal'
import { conversationKey, isPending, messageSent, store } from '@/app/store'
import { strings } from '@/app/strings'
import { DatePicker } from '@/app/widgets/DatePicker'
import { IconButton } from '@/app/widgets/IconButton'
import { runRead } from '@/calls/runCall'
import { insertCanned } from '@/composer/canned'
import { CannedMessageSheet } from '@/composer/CannedMessageSheet'
import { ChatInput } from '@/composer/ChatInput'
import { CHAT_OPTIONS } from '@/composer/fileOptions'
import { MediaSource } from '@/composer/MediaSource'
import { placeholderIcon, Placeholders } from '@/composer/Placeholders'
import { useComposer } from '@/composer/useComposer'
import type { Writing } from '@/composer/writing'
import { isMovingByKeys } from '@/platform/focus'
import { getCannedMessagePlaceholder, type CannedMessageRecord } from '@/services/cannedMessages'
import type { ConversationMessage } from '@/services/records'
import { send, type Target } from './send'
import { findSent, isSentTo } from './sendOnce'
import type { ChatHistory } from './useHistory'

type Props = {
  writing: Writing
  /** Undefined if the user can't write, for example before a new message has recipients */
  target?: Target
  history: ChatHistory
  isShown: boolean
}

type Sheet = 'library' | 'canned' | 'placeholders' | 'time'

/** The composer of a conversation, with the sheets for files, canned messages, placeholders and the time. */
export function Compose({ writing, target, history, isShown }: Props) {
  const composer = useComposer(writing, { isGroup: target?.group !== undefined })
  const [sheet, setSheet] = useState<Sheet>()
  const [asksForTime, setAsksForTime] = useState(false)
  // The library and the canned messages are loaded after the conversation, so that they don't delay it.
  const mayReadLists = useIsPainted(history.face !== 'loading' || sheet !== undefined)
  const { canSend, isSending } = composer
  const disabled = !target
  const closeSheet = () => setSheet(undefined)
  if (asksForTime && !canSend) setAsksForTime(false)

  useLateArrival(writing, target, history)

  const field = useRef<TextInput>(null)
  /**
   * Moves the focus of keyboard users to the text field after they have opened the chat, chosen a recipient, or pressed
   * a button such as "Send" or "Cancel editing". That button has disappeared, or is in the other pane.
   */
  const focusForKeyboardUsers = () => {
    if (isMovingByKeys()) field.current?.focus()
  }
  const openedKey = target && conversationKey(target.chat)
  useEffect(focusForKeyboardUsers, [openedKey, composer.edited])

  async function sendAt(at?: Dayjs) {
    focusForKeyboardUsers()
    closeSheet()
    setAsksForTime(false)
    const isSent = target && (await send(writing, target, { at }))
    // The server can be reached again, so retry the history too.
    if (isSent && history.face === 'failed') history.catchUp()
    // Keep showing the choice between "Send Now" and "Schedule for Later". Otherwise another tap at the same position
    // would press "Send" and send a text now that the user wanted to schedule.
    if (at && !isSent) setAsksForTime(true)
  }

  function onChoosingTime(isChoosing: boolean) {
    focusForKeyboardUsers()
    setAsksForTime(isChoosing)
  }

  const opens = (next: Sheet) => ({ disabled, onPress: () => setSheet(next) })
  return (
    <>
      <ChatInput
        composer={composer}
        field={field}
        isShown={isShown}
        disabled={disabled}
        isChoosingTime={asksForTime && !isSending && !disabled}
        onChoosingTime={onChoosingTime}
        onPressSend={() => void sendAt()}
        onPressSchedule={() => setSheet('time')}
        tools={
          <>
            <IconButton icon="images" label={strings.MediaLibrary} {...opens('library')} />
            <IconButton icon="comment-dots" label={strings.MessageTemplates} {...opens('canned')} />
            {target?.group && (
              <IconButton {...placeholderIcon} label={strings.InsertDynamicText} {...opens('placeholders')} />
            )}
          </>
        }
      />
      {mayReadLists && (
        <>
          <MediaSource
            open={sheet === 'library'}
            onClosed={closeSheet}
            options={CHAT_OPTIONS}
            checksSize
            media={composer.media}
            onChange={composer.onChangeMedia}
          />
          <Templates
            open={sheet === 'canned'}
            onClosed={closeSheet}
            onReopen={() => setSheet('canned')}
            writing={writing}
            target={target}
          />
        </>
      )}
      {target?.group && (
        <Placeholders
          open={sheet === 'placeholders'}
          onClosed={closeSheet}
          onSelect={(token) => writing.change({ text: writing.content().text + token })}
        />
      )}
      {sheet === 'time' && (
        <DatePicker
          title={strings.ScheduleForLater}
          mode="datetime"
          min={dayjs()}
          onSubmit={(at) => void sendAt(at)}
          onClose={closeSheet}
        />
      )}
    </>
  )
}

/**
 * Confirms an unconfirmed text when it appears in the history. That can happen after a restart of the app, or when the
 * connection is back.
 */
function useLateArrival(writing: Writing, target: Target | undefined, { messages }: ChatHistory) {
  const { isSending, unconfirmed } = useSignal(writing.state)
  const chat = target?.chat
  const arrived =
    chat && unconfirmed && !isSending && isSentTo(chat, unconfirmed) ? findSent(unconfirmed, messages) : undefined

  const confirm = useEffectEvent((message: ConversationMessage) => {
    // Update the conversation list too, unless a newer message has followed.
    const isNewest = message === messages.find((each) => !isPending(each))
    if (chat && (isNewest || isPending(message))) store.dispatch(messageSent({ chat, message }))
    writing.confirm()
  })
  useEffect(() => {
    if (arrived) confirm(arrived)
  }, [arrived])
}

type TemplatesProps = Pick<Props, 'writing' | 'target'> & Omit<ComponentProps<typeof CannedMessageSheet>, 'onSelect'>

/** The sheet of canned messages. Inserts the chosen one into the composer, with its files and filled placeholders. */
function Templates({ writing, target, ...sheet }: TemplatesProps) {
  function onSelectCanned({ cannedMessageId, message }: CannedMessageRecord, media: string[]) {
    if (!target) return
    const insert = (text: string) =>
      writing.change({ ...insertCanned(writing.content(), { text, media }), cannedMsgId: cannedMessageId })
    // In group texts, the server fills the placeholders for each member when it sends them.
    if (target.group || !message) return insert(message ?? '')
    const { chat, findOffice } = target
    const fill = async () => {
      const officeId = await findOffice(writing.content())
      return getCannedMessagePlaceholder({ phoneNumber: chat.customerPhoneNumber, officeId, message })
    }
    void runRead(fill(), insert)
  }

  return <CannedMessageSheet {...sheet} onSelect={onSelectCanned} />
}

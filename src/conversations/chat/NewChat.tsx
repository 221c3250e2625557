import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { Keyboard } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { useUnsaved } from '@/app/navigation/unsaved'
import { useSignal } from '@/app/signal'
import { conversationKey, useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { fullName, isSameId, mayBeSameId, splitIds } from '@/app/values'
import { Button } from '@/app/widgets/Buttons'
import { TopNavigationBar } from '@/app/widgets/Frame'
import { useCall } from '@/app/widgets/IOSCall'
import { Spinner } from '@/app/widgets/Spinner'
import { useMediaLibrary } from '@/calls/content'
import { dataOf } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
import { inLibrary } from '@/composer/attachments'
import { createWriting, isEmpty, type Writing } from '@/composer/writing'
import { useSearch } from '@/frames/useSearch'
import { getFilterSettings } from '@/services/messages'
import type { ConversationMessage, Office } from '@/services/records'
import { ContactList, useContactSearch } from './ContactSearch'
import { ConversationView } from './ConversationView'
import { findFailed, handOver } from './drafts'
import { forwardedText } from './fillings'
import { useOfficeChoice, type OfficeChoice } from './OfficeRow'
import { isSameNumber, pastedNumbers, withRecipients, type Recipient } from './recipients'
import { SelectedName } from './SelectedName'
import type { ChatRecord } from './useHistory'

/** Shorter texts aren't searched for, because they match nearly every contact. */
const SHORTEST_SEARCH = 3

/**
 * The screen for a new message to one or several recipients. Its text isn't saved as a draft, unless the user leaves
 * while it is being sent.
 */
export function NewChat() {
  const params = useParams<'NewChat'>()
  const { leave } = useGo()
  const { offerCalls, callSheet } = useCall()
  const limit = Number(useStore('user').user.groupTextLimit) || 0
  const [own] = useState(createWriting)
  /** The composer with an earlier message to these recipients, which has failed */
  const [failed, setFailed] = useState<Writing>()
  const writing = failed ?? own
  const isSending = useSignal({ ...writing.state, get: () => writing.state.get().isSending })
  const isEditing = useSignal({ ...writing.state, get: () => writing.state.get().edit !== undefined })
  const [recipients, setRecipients] = useState(params?.forWhat === 'PENDING_SHARE' ? [params.contact] : [])
  const allOffices = useOfficeChoice({})
  const office = officesFor(recipients, allOffices)
  const chat = useChatWith(recipients, office)
  useUnsaved(() => !failed && !isSending && !isEmpty(own.content()))
  useForward(params?.forWhat === 'FORWARD' ? params.forwardMessage : undefined, writing, allOffices)

  const key = chat && conversationKey(chat)
  const onOtherChat = useEffectEvent(() => {
    // Stop editing a scheduled text of the previous conversation.
    writing.endEdit()
    // A forwarded message has its own text, which may still be loading.
    if (!chat || params?.forWhat === 'FORWARD') return
    let isChosen = true
    void findFailed(chat).then((found) => isChosen && isEmpty(own.content()) && setFailed(found))
    return () => {
      isChosen = false
      setFailed(undefined)
    }
  })
  useEffect(() => onOtherChat(), [key])
  const onClose = useEffectEvent(() => void (chat && handOver(writing, chat)))
  useEffect(() => () => onClose(), [])

  const field = useSearch('')
  const isSearching = !isSending && field.text.trim().length >= SHORTEST_SEARCH
  const isSettled = isSearching && field.settledText === field.text
  const search = useContactSearch(isSettled ? field.settledText : undefined, chat?.clientId ?? office.chosen?.clientId)

  function add(more: Recipient[]) {
    setRecipients(withRecipients(recipients, more))
    field.onChange('')
  }
  function onChangeText(text: string) {
    const pasted = field.text === '' ? pastedNumbers(text) : []
    if (pasted.length > 0) add(pasted.map((mobile) => ({ mobile })))
    else field.onChange(text)
  }
  function onPressCancel() {
    Keyboard.dismiss()
    leave()
  }

  const isGroup = recipients.length > 1
  return (
    <ConversationView
      chat={chat}
      name={recipients.map((recipient) => fullName(recipient) || recipient.mobile).join(', ')}
      group={isGroup ? { customerNumbers: recipients.map(({ mobile }) => mobile) } : undefined}
      isClosed={isGroup && recipients.length > limit}
      writing={writing}
      // An office of another client would make this another conversation.
      office={(isSending || isEditing) && chat ? officesFor([chat], office) : office}
      header={
        <TopNavigationBar
          title={strings.NewMessage}
          right={<Button title={strings.Cancel} onPress={onPressCancel} />}
        />
      }
      cover={
        isSearching ? (
          <ContactList
            search={isSettled ? search : { ...search, rows: undefined }}
            marks="fade"
            isChosen={(contact) => recipients.some((recipient) => isSameNumber(recipient, contact))}
            onPress={(contact) => add([contact])}
          />
        ) : (
          recipients.length > 0 && !chat && !office.isError && <Spinner size="large" style={{ flex: 1 }} />
        )
      }
    >
      <SelectedName
        recipients={recipients}
        field={limit === 0 && recipients.length > 0 ? undefined : { ...field, onChange: onChangeText }}
        isFixed={isSending}
        onLongPress={({ mobile }) => offerCalls(mobile)}
        onRemove={(gone) => setRecipients(recipients.filter((recipient) => recipient !== gone))}
      />
      {callSheet}
    </ConversationView>
  )
}

/**
 * Leaves only the offices of the recipients' client. With another client's office, it would be another conversation.
 */
function officesFor(recipients: Pick<Recipient, 'clientId'>[], choice: OfficeChoice): OfficeChoice {
  const owner = recipients.find(({ clientId }) => clientId)?.clientId
  const isOwn = ({ clientId }: Office) => mayBeSameId(clientId, owner)
  const { offices, chosen } = choice
  return { ...choice, offices: offices?.filter(isOwn), chosen: chosen && isOwn(chosen) ? chosen : undefined }
}

/**
 * Returns the conversation with these recipients. The default office is the first one in the user's saved filter. For
 * support users the conversation belongs to the client of the office; it is undefined until that client is known.
 */
function useChatWith(recipients: Recipient[], { offices, chosen, isPending }: OfficeChoice): ChatRecord | undefined {
  const { isSupport, selClient } = useStore('isSupport', 'selClient')
  const saved = useQuery({ queryKey: ['filterSettings'], queryFn: () => dataOf(getFilterSettings()), gcTime: 0 })
  const [first] = recipients
  if (!first || isPending || saved.isPending) return undefined

  const savedOffices = splitIds(saved.data?.offices).flatMap(
    (id) => offices?.find(({ officeId }) => isSameId(officeId, id)) ?? [],
  )
  const office = chosen ?? savedOffices[0] ?? offices?.[0]
  const selected = splitIds(selClient)
  const clientId = office?.clientId ?? first.clientId ?? (selected.length === 1 ? selected[0] : undefined)
  if (isSupport && !clientId) return undefined
  return {
    customerPhoneNumber: recipients.map(({ mobile }) => mobile).join(','),
    officeId: office?.officeId ?? first.officeId,
    clientId: isSupport ? clientId : undefined,
  }
}

/**
 * Puts a forwarded message into the composer, as soon as the offices (for the sender's name) and the media library are
 * loaded. Keeps what the user has typed until then.
 */
function useForward(message: ConversationMessage | undefined, writing: Writing, { offices, isPending }: OfficeChoice) {
  const library = useMediaLibrary()
  const isFilled = useRef(false)
  const isReady = !isPending && !(message?.mediaFileIds && library.isPending)
  useEffect(() => {
    if (!message || !isReady || isFilled.current) return
    isFilled.current = true
    const { text, media } = writing.state.get().draft
    writing.changeDraft({
      text: [text, forwardedText(message, offices)].filter(Boolean).join('\n\n'),
      media: [...new Set([...media, ...inLibrary(message.mediaFileIds, library.data)])],
    })
  }, [message, isReady, writing, offices, library.data])
}

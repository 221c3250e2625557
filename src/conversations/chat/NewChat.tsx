import { useQuery } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { Keyboard } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { useUnsaved } from '@/app/navigation/unsaved'
import { conversationKey, useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { fullName, isSameId, mayBeSameId, splitIds } from '@/app/values'
import { Button } from '@/app/widgets/Buttons'
import { TopNavigationBar } from '@/app/widgets/Frame'
import { useCall } from '@/app/widgets/IOSCall'
import { Spinner } from '@/app/widgets/Spinner'
import { useMediaLibrary } from '@/calls/content'
import { dataOf } from '@/calls/runCall'
import { inLibrary } from '@/composer/attachments'
import { createWriting, type Writing } from '@/composer/writing'
import { useSearch } from '@/frames/useSearch'
import { getFilterSettings } from '@/services/messages'
import type { ConversationMessage, Office } from '@/services/records'
import { ContactList, useContactSearch } from './ContactSearch'
import { ConversationView } from './ConversationView'
import { forwardedText } from './fillings'
import { useOfficeChoice, type OfficeChoice } from './OfficeRow'
import { isSameNumber, pastedNumbers, withRecipients, type Recipient } from './recipients'
import { SelectedName } from './SelectedName'
import type { ChatRecord } from './useHistory'

/** One or two letters would find nearly everybody. */
const SHORTEST_SEARCH = 3

/** A message to somebody new, or to several at once. It keeps no draft. */
export function NewChat() {
  const params = useParams<'NewChat'>()
  const { leave } = useGo()
  const { offerCalls, callSheet } = useCall()
  const limit = Number(useStore('user').user.groupTextLimit) || 0
  const [writing] = useState(createWriting)
  useUnsaved(() => {
    const { text, media, note } = writing.content()
    return text.trim() !== '' || media.length > 0 || note !== undefined
  })
  const [recipients, setRecipients] = useState(params?.forWhat === 'PENDING_SHARE' ? [params.contact] : [])
  const allOffices = useOfficeChoice({})
  const office = officesFor(recipients, allOffices)
  const chat = useChatWith(recipients, office)
  useForward(params?.forWhat === 'FORWARD' ? params.forwardMessage : undefined, writing, allOffices)

  // A pending text that was being changed belongs to the conversation before.
  const key = chat && conversationKey(chat)
  useEffect(() => writing.endEdit(), [key, writing])

  const field = useSearch('')
  const isSearching = field.text.trim().length >= SHORTEST_SEARCH
  const isAsked = isSearching && field.sought === field.text
  const search = useContactSearch(isAsked ? field.sought : undefined, chat?.clientId ?? office.chosen?.clientId)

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
      canned="follows"
      office={office}
      header={
        <TopNavigationBar
          title={strings.NewMessage}
          right={<Button title={strings.Cancel} onPress={onPressCancel} />}
        />
      }
      cover={
        isSearching ? (
          <ContactList
            search={isAsked ? search : { ...search, rows: undefined }}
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
        onLongPress={({ mobile }) => offerCalls(mobile)}
        onRemove={(gone) => setRecipients(recipients.filter((recipient) => recipient !== gone))}
      />
      {callSheet}
    </ConversationView>
  )
}

/** A contact belongs to one client. In another's office the same number is somebody else's conversation. */
function officesFor(recipients: Recipient[], choice: OfficeChoice): OfficeChoice {
  const owner = recipients.find(({ clientId }) => clientId)?.clientId
  const isOwn = ({ clientId }: Office) => mayBeSameId(clientId, owner)
  const { offices, chosen } = choice
  return { ...choice, offices: offices?.filter(isOwn), chosen: chosen && isOwn(chosen) ? chosen : undefined }
}

/**
 * The conversation with these recipients. It is held in the first office of the user's saved filter until they choose
 * another, and for support it is that office's client's. Support has none until its client is known.
 */
function useChatWith(recipients: Recipient[], { offices, chosen, isPending }: OfficeChoice): ChatRecord | undefined {
  const { isSupport, selClient } = useStore('isSupport', 'selClient')
  const saved = useQuery({ queryKey: ['filterSettings'], queryFn: () => dataOf(getFilterSettings()), gcTime: 0 })
  const [first] = recipients
  if (!first || isPending || saved.isPending) return undefined

  const usual = splitIds(saved.data?.offices).flatMap(
    (id) => offices?.find(({ officeId }) => isSameId(officeId, id)) ?? [],
  )
  const office = chosen ?? usual[0] ?? offices?.[0]
  const selected = splitIds(selClient)
  const clientId = office?.clientId ?? first.clientId ?? (selected.length === 1 ? selected[0] : undefined)
  if (isSupport && !clientId) return undefined
  return {
    customerPhoneNumber: recipients.map(({ mobile }) => mobile).join(','),
    officeId: office?.officeId ?? first.officeId,
    clientId: isSupport ? clientId : undefined,
  }
}

/** Fills the forwarded message in, once its office and its files can be named. What was typed until then stays. */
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

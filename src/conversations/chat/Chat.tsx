import { useIsFocused } from '@react-navigation/native'
import { useEffect, useState } from 'react'
import { useParams } from '@/app/navigation/routes'
import { chatLeft, CURRENT_USER, isGroup, store, useRow } from '@/app/store'
import { ChatTagStrip, TopBar } from './ChatHeader'
import { ConversationView } from './ConversationView'
import { useCustomerChanges } from './customerChange'
import { useDraft } from './drafts'
import { useOfficeChoice } from './OfficeRow'

/** One conversation: what was written, and the answer. */
export function Chat() {
  const { data: chat } = useParams<'Chat'>()
  useCustomerChanges(chat)
  const row = useRow(chat)
  const writing = useDraft(chat)
  const office = useOfficeChoice(chat)
  const [areTagsHidden, hideTags] = useState(false)

  // The list marks the row of the chat that was shown last.
  const isFocused = useIsFocused()
  useEffect(() => void (isFocused && store.dispatch(CURRENT_USER(chat))), [isFocused, chat])
  useEffect(() => () => void store.dispatch(chatLeft(chat)), [chat])

  return (
    <ConversationView
      chat={chat}
      name={row.customerFullName?.trim() || chat.customerPhoneNumber}
      group={isGroup(chat) ? { groupId: chat.customerPhoneNumber } : undefined}
      writing={writing}
      canned="replaces"
      office={office}
      header={<TopBar chat={row} />}
    >
      {row.tags?.length && !areTagsHidden ? <ChatTagStrip tags={row.tags} onPressHide={() => hideTags(true)} /> : null}
    </ConversationView>
  )
}

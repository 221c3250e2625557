import { useIsFocused } from '@react-navigation/native'
import { useEffect, useState } from 'react'
import { shallowEqual, useSelector } from 'react-redux'
import { useParams } from '@/app/navigation/routes'
import { chatLeft, CURRENT_USER, isGroup, rowOf, store, type StoreState } from '@/app/store'
import { ChatTagStrip, TopBar } from './ChatHeader'
import { ConversationView } from './ConversationView'
import { useCustomerChanges, useServersName } from './customerChange'
import { useDraft } from './drafts'
import { useOfficeChoice } from './OfficeRow'

/** The screen of one existing conversation, with a customer or a group. */
export function Chat() {
  const params = useParams<'Chat'>()
  const { data: chat } = params
  useCustomerChanges(chat)
  useServersName(params)
  const name = useSelector((state: StoreState) => rowOf(chat, state).customerFullName?.trim() ?? '')
  const tags = useSelector((state: StoreState) => rowOf(chat, state).tags, shallowEqual)
  const writing = useDraft(chat)
  const office = useOfficeChoice(chat)
  const [areTagsHidden, hideTags] = useState(false)

  // The conversation list highlights the row of the chat that was shown last.
  const isFocused = useIsFocused()
  useEffect(() => void (isFocused && store.dispatch(CURRENT_USER(chat))), [isFocused, chat])
  useEffect(() => () => void store.dispatch(chatLeft(chat)), [chat])

  return (
    <ConversationView
      chat={chat}
      name={name || chat.customerPhoneNumber}
      group={isGroup(chat) ? { groupId: chat.customerPhoneNumber } : undefined}
      writing={writing}
      office={office}
      header={<TopBar chat={chat} name={name} />}
    >
      {tags?.length && !areTagsHidden ? <ChatTagStrip tags={tags} onPressHide={() => hideTags(true)} /> : null}
    </ConversationView>
  )
}

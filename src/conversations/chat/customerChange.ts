import { useNavigation, type NavigationProp } from '@react-navigation/native'
import { useEffect, useEffectEvent } from 'react'
import type { Routes } from '@/app/navigation/routes'
import { signal } from '@/app/signal'
import { conversationChanged, conversationRemoved, isSameChat, isSamePartner, store } from '@/app/store'
import type { Conversation, ConversationId } from '@/services/records'
import { moveDraft } from './drafts'

type Change = Partial<Pick<Conversation, 'customerPhoneNumber' | 'customerFullName' | 'tags'>>

const lastChange = signal<{ customer: ConversationId; change: Change } | undefined>(undefined)

/** Gives a customer's row, draft and open conversations their new number, name or tags. Nobody else's are touched. */
export async function changeCustomer(customer: ConversationId, change: Change) {
  const rows = store.getState().conversation.conversation
  const row = rows.find((each) => isSamePartner(each, customer))
  const { customerPhoneNumber } = change

  if (row && customerPhoneNumber) {
    // The new number may have texted already; from now on both are one conversation.
    const twin = rows.find((each) => each !== row && isSameChat(each, { ...row, customerPhoneNumber }))
    if (twin) store.dispatch(conversationRemoved(twin))
  }
  if (row) store.dispatch(conversationChanged({ chat: row, change }))
  const moving = customerPhoneNumber && moveDraft(customer, customerPhoneNumber)
  lastChange.set({ customer, change })
  await moving
}

/** Keeps the calling screen's conversation with its customer. */
export function useCustomerChanges(chat: ConversationId) {
  const navigation = useNavigation<NavigationProp<Pick<Routes, 'Chat'>, 'Chat'>>()
  const follow = useEffectEvent(() => {
    const last = lastChange.get()
    if (last && isSamePartner(chat, last.customer)) navigation.setParams({ data: { ...chat, ...last.change } })
  })
  useEffect(() => lastChange.subscribe(() => follow()), [])
}

import { useNavigation, type NavigationProp } from '@react-navigation/native'
import { useEffect, useEffectEvent } from 'react'
import { useSelector } from 'react-redux'
import type { Routes } from '@/app/navigation/routes'
import { signal, useOnSignal } from '@/app/signal'
import { conversationChanged, conversationRemoved, findChat, isSameChat, store, type StoreState } from '@/app/store'
import type { Conversation, ConversationId, NumberState } from '@/services/records'
import { moveDraft } from './drafts'

type Change = Partial<Pick<Conversation, 'customerPhoneNumber' | 'customerFullName' | 'tags'>> & NumberState

/**
 * States such as do-not-text belong to a phone number, not to its customer. Missing ones are undefined here, so that
 * they clear those of the customer's old number.
 */
const stateOf = ({ systemDNT, systemPause, systemWrongNumber, systemDNR }: NumberState = {}): NumberState => ({
  systemDNT,
  systemPause,
  systemWrongNumber,
  systemDNR,
})

/** Several customers can share a number. If a name is given, only conversations with this name are meant. */
type Customer = ConversationId & Pick<Conversation, 'customerFullName'>

const isOf = (chat: Customer, customer: Customer) =>
  isSameChat(chat, customer) &&
  (customer.customerFullName === undefined || customer.customerFullName === (chat.customerFullName ?? ''))

const lastChange = signal<{ customer: Customer; change: Change } | undefined>(undefined)

/** Updates the list row, the draft and the open chats of a customer whose number, name or tags have changed. */
export async function changeCustomer(customer: Customer, change: Change) {
  const rows = store.getState().conversation.conversation
  const row = rows.find((each) => isOf(each, customer))
  const { customerPhoneNumber } = change

  if (customerPhoneNumber) {
    // The new number may already have a conversation. Both are one from now on, so only one row stays.
    const existing = rows.find((each) => isSameChat(each, { ...(row ?? customer), customerPhoneNumber }))
    if (row && existing && existing !== row) store.dispatch(conversationRemoved(existing))
    change = { ...change, ...stateOf(existing) }
  }
  if (row) store.dispatch(conversationChanged({ chat: row, change }))
  const moving = customerPhoneNumber && moveDraft(customer, customerPhoneNumber)
  lastChange.set({ customer, change })
  await moving
}

const useChatNavigation = () => useNavigation<NavigationProp<Pick<Routes, 'Chat'>, 'Chat'>>()

/**
 * For chats that were opened from a notification: replaces the customer's name by the one in the server's messages, and
 * removes the tags, as soon as the messages are loaded. Notifications can't be trusted, because on Android any app can
 * send one.
 */
export function useServersName({ data: chat, from }: Routes['Chat']) {
  const navigation = useChatNavigation()
  const canCorrect = useSelector(
    ({ conversation }: StoreState) =>
      from === 'notification' && findChat(conversation.chats, chat)?.face === 'messages',
  )
  const correct = useEffectEvent(() => {
    const messages = findChat(store.getState().conversation.chats, chat)?.messages ?? []
    const customerFullName = messages.find((message) => message.customerFullName)?.customerFullName
    navigation.setParams({ data: { ...chat, customerFullName, tags: [] }, from: 'dialog' })
  })
  useEffect(() => {
    if (canCorrect) correct()
  }, [canCorrect])
}

/** Updates the calling screen's route parameters when `changeCustomer` is called for its customer. */
export function useCustomerChanges(chat: Customer) {
  const navigation = useChatNavigation()
  useOnSignal(lastChange, (last) => {
    if (last && isOf(chat, last.customer)) navigation.setParams({ data: { ...chat, ...last.change } })
  })
}

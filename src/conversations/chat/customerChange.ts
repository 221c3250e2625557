import { useNavigation, type NavigationProp } from '@react-navigation/native'
import { useEffect, useEffectEvent } from 'react'
import { useSelector } from 'react-redux'
import type { Routes } from '@/app/navigation/routes'
import { signal } from '@/app/signal'
import { conversationChanged, conversationRemoved, findChat, isSameChat, store, type StoreState } from '@/app/store'
import type { Conversation, ConversationId, NumberState } from '@/services/records'
import { moveDraft } from './drafts'

type Change = Partial<Pick<Conversation, 'customerPhoneNumber' | 'customerFullName' | 'tags'>> & NumberState

/** Do-not-text and its like are said of a number, not of the person who had it. */
const stateOf = ({ systemDNT, systemPause, systemWrongNumber, systemDNR }: NumberState = {}): NumberState => ({
  systemDNT,
  systemPause,
  systemWrongNumber,
  systemDNR,
})

/** A number may be shared: where a name is given, only what bears that name is meant. */
type Customer = ConversationId & Pick<Conversation, 'customerFullName'>

const isOf = (chat: Customer, customer: Customer) =>
  isSameChat(chat, customer) &&
  (customer.customerFullName === undefined || customer.customerFullName === (chat.customerFullName ?? ''))

const lastChange = signal<{ customer: Customer; change: Change } | undefined>(undefined)

/** Gives a customer's row, draft and open conversations their new number, name or tags. Nobody else's are touched. */
export async function changeCustomer(customer: Customer, change: Change) {
  const rows = store.getState().conversation.conversation
  const row = rows.find((each) => isOf(each, customer))
  const { customerPhoneNumber } = change

  if (customerPhoneNumber) {
    // The new number may have texted already; from now on both are one conversation.
    const twin = rows.find((each) => isSameChat(each, { ...(row ?? customer), customerPhoneNumber }))
    if (row && twin && twin !== row) store.dispatch(conversationRemoved(twin))
    change = { ...change, ...stateOf(twin) }
  }
  if (row) store.dispatch(conversationChanged({ chat: row, change }))
  const moving = customerPhoneNumber && moveDraft(customer, customerPhoneNumber)
  lastChange.set({ customer, change })
  await moving
}

const useChatNavigation = () => useNavigation<NavigationProp<Pick<Routes, 'Chat'>, 'Chat'>>()

/**
 * Drops the name and the tags that a notification has given its customer, as soon as the server has sent the messages:
 * on Android any app can send a notification. The name is then that of the messages, if they bear one.
 */
export function useServersName({ data: chat, from }: Routes['Chat']) {
  const navigation = useChatNavigation()
  const isDoubtful = useSelector(
    ({ conversation }: StoreState) =>
      from === 'notification' && findChat(conversation.chats, chat)?.face === 'messages',
  )
  const correct = useEffectEvent(() => {
    const messages = findChat(store.getState().conversation.chats, chat)?.messages ?? []
    const customerFullName = messages.find((message) => message.customerFullName)?.customerFullName
    navigation.setParams({ data: { ...chat, customerFullName, tags: [] }, from: 'dialog' })
  })
  useEffect(() => {
    if (isDoubtful) correct()
  }, [isDoubtful])
}

/** Keeps the calling screen's conversation with its customer. */
export function useCustomerChanges(chat: Customer) {
  const navigation = useChatNavigation()
  const follow = useEffectEvent(() => {
    const last = lastChange.get()
    if (last && isOf(chat, last.customer)) navigation.setParams({ data: { ...chat, ...last.change } })
  })
  useEffect(() => lastChange.subscribe(() => follow()), [])
}

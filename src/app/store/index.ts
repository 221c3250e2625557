import { combineReducers, configureStore, type Middleware } from '@reduxjs/toolkit'
import { shallowEqual, useSelector } from 'react-redux'
import { log } from '@/app/log'
import type { Conversation, ConversationId } from '@/services/records'
import { conversationReducer } from './conversation'
import { notificationReducer } from './notification'
import { isSameChat } from './sameChat'
import { clientsSwitched, userReducer } from './user'

export * from './chats'
export * from './conversation'
export * from './notification'
export * from './sameChat'
export * from './user'

const logging: Middleware = () => (next) => (action) => {
  log('store', action)
  return next(action)
}

const slices = combineReducers({
  user: userReducer,
  conversation: conversationReducer,
  notification: notificationReducer,
})

/** For other clients all but the user and their preferences starts from nothing. */
const reducer: typeof slices = (state, action) =>
  slices(clientsSwitched.match(action) ? { user: state?.user, notification: state?.notification } : state, action)

export const store = configureStore({
  reducer,
  // The checks walk through every row on every change, which takes seconds with a large account.
  middleware: (defaults) => defaults({ immutableCheck: false, serializableCheck: false }).concat(logging),
  devTools: false,
})

export type StoreState = ReturnType<typeof store.getState>

/** All that a screen can read, by the names that screens use. */
export type ScreenStoreProps = StoreState['user'] & StoreState['conversation'] & StoreState['notification']

/** `const { user, unreadCount } = useStore('user', 'unreadCount')`: draws again when one of them has changed. */
export function useStore<Name extends keyof ScreenStoreProps>(...names: Name[]): Pick<ScreenStoreProps, Name> {
  return useSelector((state: StoreState) => {
    const all = { ...state.user, ...state.conversation, ...state.notification }
    return Object.fromEntries(names.map((name) => [name, all[name]])) as Pick<ScreenStoreProps, Name>
  }, shallowEqual)
}

/** A conversation as the list has it now, or as it was when it was opened. */
export const rowOf = (chat: ConversationId & Partial<Conversation>, state = store.getState()) =>
  state.conversation.conversation.find((row) => isSameChat(row, chat)) ?? chat

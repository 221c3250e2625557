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

/** When a support user switches clients, everything is reset except the user and their preferences. */
const reducer: typeof slices = (state, action) =>
  slices(clientsSwitched.match(action) ? { user: state?.user, notification: state?.notification } : state, action)

export const store = configureStore({
  reducer,
  // These development checks visit every row on every action, which takes seconds with a large account.
  middleware: (defaults) => defaults({ immutableCheck: false, serializableCheck: false }).concat(logging),
  devTools: false,
})

export type StoreState = ReturnType<typeof store.getState>

/** All values that `useStore` can select, by name. */
export type ScreenStoreProps = StoreState['user'] & StoreState['conversation'] & StoreState['notification']

/**
 * `const { user, unreadCount } = useStore('user', 'unreadCount')`. Rerenders the component when one of these values
 * changes.
 */
export function useStore<Name extends keyof ScreenStoreProps>(...names: Name[]): Pick<ScreenStoreProps, Name> {
  return useSelector((state: StoreState) => {
    const all = { ...state.user, ...state.conversation, ...state.notification }
    return Object.fromEntries(names.map((name) => [name, all[name]])) as Pick<ScreenStoreProps, Name>
  }, shallowEqual)
}

/** The current row of a conversation, or `chat` itself if the list has none. */
export const rowOf = (chat: ConversationId & Partial<Conversation>, state = store.getState()) =>
  state.conversation.conversation.find((row) => isSameChat(row, chat)) ?? chat

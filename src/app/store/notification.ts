import { createAction, createReducer } from '@reduxjs/toolkit'
import { clientsSwitched, RESET_STORE } from './user'

export const IS_PUSH = createAction<boolean>('IS_PUSH')
export const BADGE_COUNT = createAction<number>('BADGE_COUNT')

const initialState = { isPush: false, unreadCount: 0 }

export const notificationReducer = createReducer(initialState, (on) => {
  on.addCase(RESET_STORE, () => initialState)
  on.addCase(clientsSwitched, (state) => ({ ...state, unreadCount: 0 }))
  on.addCase(IS_PUSH, (state, { payload }) => ({ ...state, isPush: payload }))
  on.addCase(BADGE_COUNT, (state, { payload }) => ({ ...state, unreadCount: payload }))
})

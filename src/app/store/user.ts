import { createAction, createReducer } from '@reduxjs/toolkit'
import type { FundDetail, SessionUser, SupportClient } from '@/services/records'

export const RESET_STORE = createAction('RESET_STORE')
export const LOGIN_USER = createAction<SessionUser>('LOGIN_USER')
export const SET_SIGNATURE = createAction<SessionUser>('SET_SIGNATURE')
export const SUPPORT_CLIENTS = createAction<{ client: SupportClient[]; selClient: string }>('SUPPORT_CLIENTS')
/** A support user has switched to other clients. `user` is the user record that the server returned for them. */
export const clientsSwitched = createAction<{ user: SessionUser; selClient: string }>('clientsSwitched')
export const IS_AUTH = createAction<boolean>('IS_AUTH')
export const FUND_DETAIL = createAction<FundDetail>('FUND_DETAIL')

const initialState = {
  /** The signed-in user. Nobody is signed in if `tokenId` is missing. */
  user: {} as Partial<SessionUser>,
  /** The clients that a support user may choose from, and the ids of the selected ones, joined by commas */
  clients: [] as SupportClient[],
  selClient: '',
  isSupport: false,
  /** Whether the app asks for a fingerprint or face when it starts */
  isAuth: false,
  fundDetail: {} as FundDetail,
}

export const userReducer = createReducer(initialState, (on) => {
  on.addCase(RESET_STORE, () => initialState)
  on.addCase(LOGIN_USER, (state, { payload }) => ({ ...state, user: payload }))
  on.addCase(SET_SIGNATURE, (state, { payload }) => ({ ...state, user: payload }))
  on.addCase(SUPPORT_CLIENTS, (state, { payload }) => ({
    ...state,
    clients: payload.client,
    selClient: payload.selClient,
    isSupport: true,
  }))
  on.addCase(clientsSwitched, (state, { payload }) => ({
    ...state,
    user: { ...payload.user, tokenId: state.user.tokenId },
    selClient: payload.selClient,
    fundDetail: {},
  }))
  on.addCase(IS_AUTH, (state, { payload }) => ({ ...state, isAuth: payload }))
  on.addCase(FUND_DETAIL, (state, { payload }) => ({ ...state, fundDetail: payload }))
})

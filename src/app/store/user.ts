import { createAction, createReducer } from '@reduxjs/toolkit'
import type { FundDetail, SessionUser, SupportClient } from '@/services/records'

export const RESET_STORE = createAction('RESET_STORE')
export const LOGIN_USER = createAction<SessionUser>('LOGIN_USER')
export const SET_SIGNATURE = createAction<SessionUser>('SET_SIGNATURE')
export const SUPPORT_CLIENTS = createAction<{ client: SupportClient[]; selClient: string }>('SUPPORT_CLIENTS')
/** A support user works for other clients from now on, with the record that the server gave for them. */
export const clientsSwitched = createAction<{ user: SessionUser; selClient: string }>('clientsSwitched')
export const IS_AUTH = createAction<boolean>('IS_AUTH')
export const FUND_DETAIL = createAction<FundDetail>('FUND_DETAIL')

const nobody = {
  /** The signed-in user; without a `tokenId` nobody is. */
  user: {} as Partial<SessionUser>,
  /** The client accounts that a support user may act for, and the ids of those chosen, joined by commas. */
  clients: [] as SupportClient[],
  selClient: '',
  isSupport: false,
  /** The app asks for a finger or a face when it starts. */
  isAuth: false,
  fundDetail: {} as FundDetail,
}

export const userReducer = createReducer(nobody, (on) => {
  on.addCase(RESET_STORE, () => nobody)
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

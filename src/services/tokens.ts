import { log } from '@/app/log'
import { settings } from '@/app/settings'
import { changeJson, readJson, writeJson } from '@/app/storage'
import { LOGIN_USER, store } from '@/app/store'
import { HttpError, sendRequest, type Fields } from './http'
import type { SessionUser, TokenData } from './records'

/** The server has refused the refresh token too, so the user must sign in again. */
export class SessionExpired extends Error {}

/**
 * Thrown in place of a reply that is no longer needed, because the session has ended or a newer request has replaced
 * this one.
 */
export class Outdated extends Error {}

let session = 0
let choiceOfClients = 0

/** Makes all running requests reject with `Outdated`. */
export function endSession() {
  session += 1
  renewing = undefined
}

/**
 * Makes all running requests reject with `Outdated` after a support user has switched clients. A token renewal
 * continues.
 */
export function dropClientRequests() {
  choiceOfClients += 1
}

function watch(present: () => unknown) {
  const mine = present()
  return () => {
    if (mine !== present()) throw new Outdated()
  }
}

/** Returns a function that throws `Outdated` if the session has ended or the clients have changed since this call. */
export const watchSession = () => watch(() => `${session}:${choiceOfClients}`)

const clientPair = () => `Basic ${btoa(`${settings.oauthClientId}:${settings.oauthClientSecret}`)}`

/** Requests an access token and a refresh token, either with the password or with an earlier refresh token. */
export const requestTokens = (fields: Fields) =>
  sendRequest('POST', 'getToken', { fields, authorization: clientPair() }) as Promise<Partial<TokenData> | undefined>

/**
 * Stores the new tokens on the device, and the access token also in the user's record, on the device and in the store.
 */
async function keepTokens(tokens: TokenData, assertCurrent: () => void) {
  const tokenId = tokens.access_token
  await Promise.all([
    writeJson('USER_TOKEN', tokens),
    changeJson<Partial<SessionUser>>('USER_DATA', (user) => ({ ...user, tokenId })),
  ])
  assertCurrent()
  store.dispatch(LOGIN_USER({ ...store.getState().user.user, tokenId }))
}

let renewing: Promise<string> | undefined

/**
 * Renews the access token. Calls that need it at the same time share one request. Rejects with `SessionExpired` if the
 * server refuses, and with `HttpError` if it can't be reached; then the session is still valid.
 */
export function renewOldToken(): Promise<string> {
  const mine: Promise<string> = (renewing ??= renew().finally(() => {
    if (renewing === mine) renewing = undefined
  }))
  return mine
}

async function renew() {
  const assertCurrent = watch(() => session)
  const kept = await readJson<TokenData>('USER_TOKEN')
  assertCurrent()
  if (!kept?.refresh_token) throw new SessionExpired()
  const tokens = await requestTokens({ grant_type: 'refresh_token', refresh_token: kept.refresh_token }).catch(
    (error) => {
      log('Renew Token Error:', error)
      assertCurrent()
      throw isRefusal(error) ? new SessionExpired() : error
    },
  )
  assertCurrent()
  // A reply of plain text, such as a maintenance notice, doesn't mean that the token is invalid.
  if (typeof tokens !== 'object') throw new HttpError(200, tokens)
  if (!tokens?.access_token) throw new SessionExpired()
  await keepTokens(
    { ...tokens, access_token: tokens.access_token, refresh_token: tokens.refresh_token || kept.refresh_token },
    assertCurrent,
  )
  return tokens.access_token
}

const isRefusal = (error: unknown) => error instanceof HttpError && [400, 401, 403].includes(error.status ?? 0)

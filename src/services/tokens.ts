import { log } from '@/app/log'
import { settings } from '@/app/settings'
import { changeJson, readJson, writeJson } from '@/app/storage'
import { LOGIN_USER, store } from '@/app/store'
import { HttpError, sendRequest, type Fields } from './http'
import type { SessionUser, TokenData } from './records'

/** Nothing but a new sign-in helps: the refresh token was refused as well. */
export class SessionExpired extends Error {}

/** Nobody waits for this answer any more: the session has ended, or something newer was asked for. */
export class Outdated extends Error {}

let session = 0
let choiceOfClients = 0

/** From now on every answer that is still on its way is `Outdated`. */
export function endSession() {
  session += 1
  renewing = undefined
}

/** The same when a support user turns to other clients; only the tokens stay good. */
export function leaveClients() {
  choiceOfClients += 1
}

function watch(present: () => unknown) {
  const mine = present()
  return () => {
    if (mine !== present()) throw new Outdated()
  }
}

/** Returns a check that throws once the present session has ended, or works for other clients. */
export const watchSession = () => watch(() => `${session}:${choiceOfClients}`)

const clientPair = () => `Basic ${btoa(`${settings.oauthClientId}:${settings.oauthClientSecret}`)}`

/** Asks for a pair of tokens: with a password at the sign-in, later with the refresh token. */
export const grant = (fields: Fields) =>
  sendRequest('POST', 'getToken', { fields, authorization: clientPair() }) as Promise<Partial<TokenData> | undefined>

/** Both tokens as they came, and the user with the new access token, on the device and in the store. */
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
 * Renews the access token, once for all calls that wait for it. A refusal is a `SessionExpired`, a server that
 * can't be reached an `HttpError`: then the session is still good.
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
  const tokens = await grant({ grant_type: 'refresh_token', refresh_token: kept.refresh_token }).catch((error) => {
    log('Renew Token Error:', error)
    assertCurrent()
    throw isRefusal(error) ? new SessionExpired() : error
  })
  assertCurrent()
  // A notice of maintenance, say: it tells nothing about the token.
  if (typeof tokens !== 'object') throw new HttpError(200, tokens)
  if (!tokens?.access_token) throw new SessionExpired()
  await keepTokens(
    { ...tokens, access_token: tokens.access_token, refresh_token: tokens.refresh_token || kept.refresh_token },
    assertCurrent,
  )
  return tokens.access_token
}

const isRefusal = (error: unknown) => error instanceof HttpError && [400, 401, 403].includes(error.status ?? 0)

import { log } from '@/app/log'
import { settings } from '@/app/settings'
import { readJson, writeJson } from '@/app/storage'
import { LOGIN_USER, store } from '@/app/store'
import { HttpError, sendRequest, type Fields } from './http'
import type { SessionUser, TokenData } from './records'

/** Nothing but a new sign-in helps: the refresh token was refused as well. */
export class SessionExpired extends Error {}

/** Nobody waits for this answer any more: the session has ended, or something newer was asked for. */
export class Outdated extends Error {}

let session = 0

/** From now on every answer that is still on its way is `Outdated`. */
export const endSession = () => {
  session += 1
}

/** Returns a check that throws once the present session has ended. */
export function watchSession() {
  const mine = session
  return () => {
    if (mine !== session) throw new Outdated()
  }
}

const clientPair = () => `Basic ${btoa(`${settings.oauthClientId}:${settings.oauthClientSecret}`)}`

/** Asks for a pair of tokens: with a password at the sign-in, later with the refresh token. */
export const grant = (fields: Fields) =>
  sendRequest('POST', 'getToken', { fields, authorization: clientPair() }) as Promise<Partial<TokenData> | undefined>

/** Both tokens as they came, and the user with the new access token, on the device and in the store. */
export async function keepTokens(tokens: TokenData) {
  await writeJson('USER_TOKEN', tokens)
  const user = await readJson<SessionUser>('USER_DATA')
  if (!user) return
  const renewed = { ...user, tokenId: tokens.access_token }
  await writeJson('USER_DATA', renewed)
  store.dispatch(LOGIN_USER(renewed))
}

let renewing: Promise<string> | undefined

/**
 * Renews the access token, once for all calls that wait for it. A refusal is a `SessionExpired`, a server that
 * can't be reached an `HttpError`: then the session is still good.
 */
export function renewOldToken(): Promise<string> {
  renewing ??= renew().finally(() => {
    renewing = undefined
  })
  return renewing
}

async function renew() {
  const assertCurrent = watchSession()
  const kept = await readJson<TokenData>('USER_TOKEN')
  if (!kept?.refresh_token) throw new SessionExpired()
  const tokens = await grant({ grant_type: 'refresh_token', refresh_token: kept.refresh_token }).catch((error) => {
    log('Renew Token Error:', error)
    throw isRefusal(error) ? new SessionExpired() : error
  })
  assertCurrent()
  if (!tokens?.access_token) throw new SessionExpired()
  await keepTokens({ ...kept, ...tokens } as TokenData)
  return tokens.access_token
}

const isRefusal = (error: unknown) => error instanceof HttpError && (error.status === 400 || error.status === 401)

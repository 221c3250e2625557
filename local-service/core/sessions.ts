import { randomUUID } from 'node:crypto'
import { state, type User } from './state'

/** One sign-in of a user. The session stays the same when its tokens are renewed. */
export interface Session {
  username: string
  /** The accounts that the user works on. Empty until a support user has chosen some. */
  clientIds: string[]
  /** False while the user still has to enter a one-time code or change an expired password */
  isSignedIn: boolean
}

const hourMs = 3_600_000
const graceMs = 60_000

const accessTokens = new Map<string, { session: Session; endsAt: number }>()
const refreshTokens = new Map<string, { session: Session; endsAt: number }>()

export const beginSession = (user: User): Session => ({
  username: user.username,
  clientIds: user.isSupport ? [] : user.clientIds,
  isSignedIn: !user.asksForCode && !user.passwordExpired,
})

export function issueTokens(session: Session) {
  const [access_token, refresh_token] = [randomUUID(), randomUUID()]
  accessTokens.set(access_token, { session, endsAt: Date.now() + hourMs })
  refreshTokens.set(refresh_token, { session, endsAt: Infinity })
  return { access_token, refresh_token, token_type: 'bearer', expires_in: hourMs / 1000 }
}

export function sessionOf(accessToken: string): Session | undefined {
  const found = accessTokens.get(accessToken)
  return found && found.endsAt > Date.now() && state.users.has(found.session.username) ? found.session : undefined
}

/**
 * Exchanges a refresh token for new tokens. The old refresh token works once more within a minute: if the response was
 * lost, the app has no other.
 */
export function renewTokens(refreshToken: string) {
  const found = refreshTokens.get(refreshToken)
  if (!found || found.endsAt < Date.now()) return undefined
  if (found.endsAt === Infinity) found.endsAt = Date.now() + graceMs
  else refreshTokens.delete(refreshToken)
  return issueTokens(found.session)
}

/** Signs a user out on every device. */
export function endSessionsOf(username: string) {
  for (const tokens of [accessTokens, refreshTokens]) {
    for (const [token, { session }] of tokens) if (session.username === username) tokens.delete(token)
  }
}

/** Keeps a user signed in whose user name changes. */
export function renameSessions(from: string, to: string) {
  for (const { session } of [...accessTokens.values(), ...refreshTokens.values()]) {
    if (session.username === from) session.username = to
  }
}

export function endTokens({ refresh = false }) {
  accessTokens.clear()
  if (refresh) refreshTokens.clear()
}

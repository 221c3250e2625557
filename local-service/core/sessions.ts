import { randomUUID } from 'node:crypto'
import { state, type User } from './state'

/** One sign-in. Its tokens change, the session stays. */
export interface Session {
  username: string
  /** The accounts chosen at the start of the session. */
  clientIds: string[]
  /** False until a wanted code was confirmed or an expired password changed. */
  isLetIn: boolean
}

const hour = 3_600_000
const graceMs = 60_000

const accessTokens = new Map<string, { session: Session; endsAt: number }>()
const refreshTokens = new Map<string, { session: Session; endsAt: number }>()

export const beginSession = (user: User): Session => ({
  username: user.username,
  clientIds: user.isSupport ? [] : user.clientIds,
  isLetIn: !user.asksForCode && !user.passwordExpired,
})

export function issueTokens(session: Session) {
  const [access_token, refresh_token] = [randomUUID(), randomUUID()]
  accessTokens.set(access_token, { session, endsAt: Date.now() + hour })
  refreshTokens.set(refresh_token, { session, endsAt: Infinity })
  return { access_token, refresh_token, token_type: 'bearer', expires_in: hour / 1000 }
}

export function sessionOf(accessToken: string): Session | undefined {
  const found = accessTokens.get(accessToken)
  return found && found.endsAt > Date.now() && state.users.has(found.session.username) ? found.session : undefined
}

/**
 * New tokens for a refresh token. The old one works once more within a short time: when the reply was lost on
 * its way, the app has nothing else to ask with.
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

/** A user who gets another name stays signed in. */
export function renameSessions(from: string, to: string) {
  for (const { session } of [...accessTokens.values(), ...refreshTokens.values()]) {
    if (session.username === from) session.username = to
  }
}

export function endTokens({ refresh = false }) {
  accessTokens.clear()
  if (refresh) refreshTokens.clear()
}

import { ask } from '@/app/ask'
import { submitError } from '@/app/crashReport'
import { currentRoute, restart } from '@/app/navigation/go'
import { signal } from '@/app/signal'
import { strings } from '@/app/strings'
import { showProblem, toast, type ToastPosition } from '@/app/toast'
import { isRecord, textOf } from '@/app/values'
import { logoutUser } from '@/services/auth'
import { HttpError, OutcomeUnknown } from '@/services/http'
import type { ServiceResult } from '@/services/send'
import { Outdated, SessionExpired } from '@/services/tokens'

/** What a failed call does to the session, and what it shows the user */
const policies = {
  /** Shows an error message. An expired session signs the user out. */
  standard: { endsSession: true, showsError: true },
  /** Like `standard`. A failed HTTP request shows the server's message, if there is one. */
  serverMessage: { endsSession: true, showsError: true, showsServerMessage: true },
  /** For the sign-in itself, which has no session to end */
  signIn: { endsSession: false, showsError: true, showsServerMessage: true, fallback: strings.LoginFailed },
  /** For screens that are also used before a session has begun, such as the sign-up */
  noSession: { endsSession: false, showsError: true },
  /** Like `noSession`. A failed HTTP request shows the server's message, if there is one. */
  noSessionServerMessage: { endsSession: false, showsError: true, showsServerMessage: true },
  /** For calls that the user didn't ask for: shows nothing and leaves the session alone */
  background: { endsSession: false, showsError: false },
  /** Like `background`, but an expired session signs the user out. */
  backgroundInSession: { endsSession: true, showsError: false },
} satisfies Record<string, PolicyRules>

type PolicyRules = { endsSession: boolean; showsError: boolean; showsServerMessage?: boolean; fallback?: string }

export type Policy = keyof typeof policies

/** The server answered, and said no. */
export class Refused extends Error {
  constructor(readonly result: Extract<ServiceResult, { status: false }>) {
    super(result.message)
  }
}

/** The data of a call, for queries: a refusal is thrown, so that it never looks like an empty list. */
export async function dataOf<T>(call: Promise<ServiceResult<T>>): Promise<T> {
  const result = await call
  if (!result.status) throw new Refused(result)
  return result.data
}

/** How many calls run that a person waits for. The screen is covered while there are any. */
export const busy = signal(0)

/** Covers the screen until the work has ended, however that comes about. */
export async function covering<T>(work: Promise<T>): Promise<T> {
  busy.set(busy.get() + 1)
  try {
    return await work
  } finally {
    busy.set(busy.get() - 1)
  }
}

/** For what costs money or can't be undone: a second tap may come before the cover does. */
export const unlessBusy = (work: () => unknown) => () => void (busy.get() === 0 && work())

/** Ends the session here and on the sign-in screen, from which no way leads back. */
export function leaveSession(message?: string) {
  const leaving = logoutUser()
  restart('Login')
  toast.set(undefined)
  showProblem(message)
  return leaving
}

let lastExpiry: SessionExpired | undefined

/** Counts the once-only writes whose outcome is unknown. What is on the screen is then fetched again (changed.ts). */
export const unknownOutcomes = signal(0)

/** The one road of every failed call. */
export function fail(error: unknown, policy: Policy = 'standard', position?: ToastPosition) {
  if (error instanceof Outdated) return
  const rules: PolicyRules = policies[policy]
  const { endsSession, showsError, showsServerMessage, fallback = strings.SomethingWentWrong } = rules

  if (error instanceof SessionExpired) {
    // Calls that waited for the same renewal fail together; one of them is enough.
    if (error === lastExpiry) return
    lastExpiry = error
    void logoutUser()
    restart('Splash')
    showProblem(strings.SessionExpired)
    return
  }

  if (error instanceof Refused) {
    if (error.result.expire && endsSession) void leaveSession(error.message || strings.SessionExpired)
    else if (showsError) showProblem(error.message || fallback, { position })
    return
  }

  const { message } = error instanceof Error ? error : new Error(String(error))
  submitError(message, error, currentRoute())
  if (error instanceof OutcomeUnknown) {
    // A question stays until it has been read, which a toast doesn't.
    if (showsError) ask([messageIn(error.cause), error.warning].filter(Boolean).join('\n\n'))
    unknownOutcomes.set(unknownOutcomes.get() + 1)
    return
  }
  if (showsError) showProblem((showsServerMessage && serverMessageOf(error)) || fallback, { position })
}

const messageIn = ({ reply }: HttpError) => (isRecord(reply) ? textOf(reply.message) : '')

/** A failed request is told in the server's words, where it sent any. */
function serverMessageOf(error: unknown) {
  if (!(error instanceof HttpError)) return ''
  if (!error.status) return error.message
  const theirs = messageIn(error)
  return theirs && `${error.status} ${theirs}`
}

export type CallOptions = {
  policy?: Policy
  /** A call that nobody waits for, such as sending a text, leaves the screen usable. */
  covers?: boolean
  /** What to do with a refusal instead of showing its message. */
  onRefused?: (result: Extract<ServiceResult, { status: false }>) => void
  /** Where a refusal is shown. */
  position?: ToastPosition
}

/** For calls that nobody asked for: they neither cover the screen nor tell of a failure. */
export const quietly = { covers: false, policy: 'background' } as const

/**
 * Runs what a person asked for and goes on with `onOk` when the server has done it. Every failure is told to the
 * user. Completes with whether all went well, or with nothing when nobody waits for the answer any more.
 */
export async function runCall<T>(
  call: Promise<ServiceResult<T>>,
  onOk?: (data: T, message: string) => void,
  { policy = 'standard', covers = true, onRefused, position }: CallOptions = {},
): Promise<boolean | undefined> {
  try {
    const result = await (covers ? covering(call) : call)
    if (result.status) onOk?.(result.data, result.message)
    else if (onRefused && !result.expire) onRefused(result)
    else fail(new Refused(result), policy, position)
    return result.status
  } catch (error) {
    fail(error, policy, position)
    return error instanceof Outdated ? undefined : false
  }
}

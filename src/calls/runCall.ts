import { afterPaint } from '@/app/afterPaint'
import { ask } from '@/app/ask'
import { submitError } from '@/app/crashReport'
import { isAskedFor } from '@/app/isAskedFor'
import { currentRoute, restart } from '@/app/navigation/go'
import { signal } from '@/app/signal'
import { strings } from '@/app/strings'
import { showProblem, toast, type ToastPosition } from '@/app/toast'
import { isRecord, textOf } from '@/app/values'
import { logoutUser } from '@/services/auth'
import { HttpError, isRefusal, OutcomeUnknown } from '@/services/http'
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

/** The policy for what the app loads: shows no error message while the user hasn't asked for anything. */
export const loadPolicy = (policy: Policy = 'standard'): Policy =>
  policy === 'standard' && !isAskedFor.get() ? 'backgroundInSession' : policy

/** The server has replied and refused the request. */
export class Refused extends Error {
  constructor(readonly result: Extract<ServiceResult, { status: false }>) {
    super(result.message)
  }
}

/**
 * Resolves to the data of a call, for `queryFn`. A refusal is thrown: otherwise the query would succeed, and the screen
 * would show an empty list.
 */
export async function dataOf<T>(call: Promise<ServiceResult<T>>): Promise<T> {
  const result = await call
  if (!result.status) throw new Refused(result)
  return result.data
}

/**
 * For a once-only write whose effect can be read back, such as a switch. If its outcome is unknown, `isDone` finds out
 * whether the server did it. If that fails too, the user gets the write's warning.
 */
export async function checkedBy(write: Promise<ServiceResult>, isDone: () => Promise<boolean>): Promise<ServiceResult> {
  try {
    return await write
  } catch (error) {
    if (!(error instanceof OutcomeUnknown)) throw error
    const wasDone = await isDone().catch(() => undefined)
    if (wasDone) return { status: true, data: undefined, message: '', expire: false }
    throw wasDone === undefined ? error : error.cause
  }
}

/** How many calls the user is waiting for */
export const busy = signal(0)

/**
 * Whether the busy overlay covers the screen: from the start of a call until one frame after its end. In this frame, the
 * lists learn what the call has changed, and lock their old rows.
 */
export const isCovered = signal(false)

let cancelUncovering = () => {}
busy.subscribe(() => {
  cancelUncovering()
  if (busy.get() > 0) isCovered.set(true)
  else cancelUncovering = afterPaint(() => isCovered.set(false))
})

const waitedFor = new Set<Promise<unknown>>()

/** Covers the screen with the busy overlay until the promise settles, or until the session ends. */
export async function withBusyOverlay<T>(work: Promise<T>): Promise<T> {
  waitedFor.add(work)
  busy.set(waitedFor.size)
  try {
    return await work
  } finally {
    waitedFor.delete(work)
    busy.set(waitedFor.size)
  }
}

/** Ends the session, and shows this screen with the message. Resolves when the user's data is deleted. */
function endAt(route: 'Login' | 'Splash', message?: string) {
  const leaving = logoutUser()
  restart(route)
  // A call that is still running belongs to the old session, whose replies are ignored.
  waitedFor.clear()
  busy.set(0)
  toast.set(undefined)
  showProblem(message)
  return leaving
}

/**
 * Wraps a press handler that costs money or can't be undone, so that a double tap runs it once. The second tap can come
 * before the busy overlay is on the screen.
 */
export const unlessBusy = (work: () => unknown) => () => void (busy.get() === 0 && work())

/** Signs the user out and shows the sign-in screen, with a message if given. Resolves when their data is deleted. */
export const leaveSession = (message?: string) => endAt('Login', message)

let lastExpiry: SessionExpired | undefined

/**
 * How the last failed write has failed. After each one, changed.ts treats everything that was loaded before as out of
 * date: the server may have done the write without confirming it, or refused it because a colleague was faster.
 */
export const failedWrites = signal<'refused' | 'unconfirmed' | undefined>(undefined)

/** Call this after a failed write that doesn't go through `runCall`. */
export const writeFailed = (error: unknown) =>
  failedWrites.set(error instanceof Refused || isRefusal(error) ? 'refused' : 'unconfirmed')

/** Handles every failed call: ends an expired session, reports what is unexpected, and shows the user a message. */
export function fail(error: unknown, policy: Policy = 'standard', position?: ToastPosition) {
  if (error instanceof Outdated) return
  const rules: PolicyRules = policies[policy]
  const { endsSession, showsError, showsServerMessage, fallback = strings.SomethingWentWrong } = rules

  if (error instanceof SessionExpired) {
    // Calls that waited for the same token renewal all fail with this error. Only the first one signs the user out.
    if (error === lastExpiry) return
    lastExpiry = error
    void endAt('Splash', strings.SessionExpired)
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
    // A dialog, because a toast could disappear before the user has read it.
    if (showsError) ask([messageIn(error.cause), error.warning].filter(Boolean).join('\n\n'))
    return
  }
  if (showsError) showProblem((showsServerMessage && serverMessageOf(error)) || fallback, { position })
}

const messageIn = ({ reply }: HttpError) => (isRecord(reply) ? textOf(reply.message) : '')

/** The server's own message for a failed request, with the HTTP status. Without a connection: a text that says so. */
function serverMessageOf(error: unknown) {
  if (!(error instanceof HttpError)) return ''
  if (!error.status) return error.message
  const serverMessage = messageIn(error)
  return serverMessage && `${error.status} ${serverMessage}`
}

export type CallOptions = {
  policy?: Policy
  /** Whether the busy overlay covers the screen during the call. Default: true. */
  covers?: boolean
  /** Whether the call only reads: see `runRead`. Default: calls that don't cover the screen count as reads. */
  isRead?: boolean
  /** Called if the server refuses, instead of showing its message. */
  onRefused?: (result: Extract<ServiceResult, { status: false }>) => void
  /** Where on the screen the error message is shown */
  position?: ToastPosition
}

/** Options for calls that the user didn't ask for: no busy overlay, no error message. */
export const inBackground = { covers: false, policy: 'background' } as const

/**
 * Runs a call that the user asked for, usually a write. Calls `onOk` if the server accepts it, and shows a message if
 * it fails. Resolves to true or false accordingly, or to undefined if the session has ended in the meantime: the reply
 * is then ignored.
 */
export async function runCall<T>(
  call: Promise<ServiceResult<T>>,
  onOk?: (data: T, message: string) => void,
  {
    covers = true,
    isRead = !covers,
    policy = covers ? 'standard' : loadPolicy(),
    onRefused,
    position,
  }: CallOptions = {},
): Promise<boolean | undefined> {
  try {
    const result = await (covers ? withBusyOverlay(call) : call)
    if (!result.status) throw new Refused(result)
    if (!isRead) isAskedFor.set(false)
    onOk?.(result.data, result.message)
    return true
  } catch (error) {
    if (error instanceof Outdated) return undefined
    if (onRefused && error instanceof Refused && !error.result.expire) onRefused(error.result)
    else fail(error, covers ? policy : loadPolicy(policy), position)
    if (!isRead) writeFailed(error)
    return false
  }
}

/** `runCall` for a call that only reads: if it fails, what the screens show is still up to date. */
export const runRead = <T>(call: Promise<ServiceResult<T>>, onOk?: (data: T) => void) =>
  runCall(call, onOk, { isRead: true })

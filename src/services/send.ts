import { store } from '@/app/store'
import { isOn, isRecord } from '@/app/values'
import type { Endpoint } from './endpoints'
import {
  HttpError,
  OutcomeUnknown,
  requestFile,
  sendRequest,
  type Body,
  type Fields,
  type HttpRequest,
  type Method,
  type ReplyFile,
} from './http'
import type { ConversationId, Flag, Sparse } from './records'
import { Outdated, renewOldToken, watchSession } from './tokens'

/** Every reply of the main server; each call knows its own further fields. */
export type Reply = Sparse<{ status: string; message: string; userMessage: string; sessionExpired: Flag }>

/** What a service function completes with. The server's refusal is an answer, not a failure. */
export type ServiceResult<T = unknown> =
  | { status: true; data: T; message: string; expire: false }
  | { status: false; data: Reply; message: string; expire: boolean }

export type Options<R, T> = Pick<HttpRequest, 'id' | 'body' | 'namesJson' | 'keepsNestedNulls'> & {
  /** The part of the reply that the caller wants; the whole reply unless told. */
  data?: (reply: R & Reply) => T
  /** The text for the user after a success; most calls have none. */
  message?: (reply: R & Reply) => string | null | undefined
  /** What counts as a success, where it isn't the status "success". */
  succeeded?: (reply: R & Reply) => boolean
  /** Who is asking: the signed-in user, nobody, or a sign-in under way with the token of its password. */
  as?: 'user' | 'nobody' | { token: string }
  /** Where the token stands besides the header; in the query unless told. */
  tokenIn?: 'query' | 'body' | 'both' | 'header'
  /**
   * Marks a write that must not happen twice, because it costs money, texts customers or creates a record. The text
   * warns the user when nobody knows whether the server has done it: see `mayBeDone`.
   */
  onceOnly?: string
}

/** The usual warning of a once-only write: `mayBeDone('contact', 'your contacts')` */
export const mayBeDone = (what: string, where: string) =>
  `The server didn’t confirm this ${what}, but it may have gone through. Check ${where} before you try again.`

/** Spread into a call's options: after a success, the user sees the `message` of the server's reply. */
export const showsReplyMessage = { message: (reply: Reply) => reply.message }

/** Most replies hold what was asked for under `data`: a list, or a record of which every member may be absent. */
export const dataList = <T>({ data }: { data?: T[] | null }): T[] => (Array.isArray(data) ? data : [])
export const dataRecord = <T extends object>({ data }: { data?: T | null }): Partial<T> => data ?? {}

/** For a record that is edited. Without it the call has failed: an empty form would be saved over what is stored. */
export function recordToEdit<T extends object>({ data }: { data?: T | null }): Partial<T> {
  if (!data || Object.values(data).every((value) => value == null)) throw new Error('A reply came without its record')
  return data
}

const isSuccess = (reply: Reply) => reply.status === 'success'

/** A form holds only its own parts: there the header alone carries the token. */
const withToken = (body: Body | undefined, tokenId: string) => (body instanceof FormData ? body : { ...body, tokenId })

const refusal = (reply: Reply, endsSession = true): ServiceResult<never> => ({
  status: false,
  data: reply,
  message: reply.message ?? '',
  expire: endsSession && isOn(reply.sessionExpired),
})

type ServerDefaults = Pick<Options<unknown, unknown>, 'succeeded' | 'tokenIn' | 'namesJson'> & {
  /** Whether `sessionExpired` in a refusal ends the session; it does unless told. */
  endsSession?: boolean
}

/** `defaults` are the options that all calls to one server share. */
const caller =
  (method: Method, { endsSession, ...defaults }: ServerDefaults = {}) =>
  async <R, T = R & Reply>(
    endpoint: Endpoint,
    fields: Fields = {},
    options: Options<R, T> = {},
  ): Promise<ServiceResult<T>> => {
    const {
      data,
      message,
      succeeded = isSuccess,
      as = 'user',
      tokenIn = 'query',
      onceOnly,
      ...request
    } = { ...defaults, ...options }
    const isIn = (place: string) => tokenIn === place || tokenIn === 'both'
    const sendOut = (ready: HttpRequest) =>
      onceOnly
        ? confirmed(sendRequest(method, endpoint, { ...ready, isOnceOnly: true }), onceOnly)
        : sendRequest(method, endpoint, ready)
    const send = (tokenId: string) =>
      sendOut({
        ...request,
        fields: isIn('query') ? { tokenId, ...fields } : fields,
        body: isIn('body') ? withToken(request.body, tokenId) : request.body,
        authorization: `Bearer ${tokenId}`,
      })

    const answer =
      as === 'nobody' ? await sendOut({ ...request, fields }) : await (as === 'user' ? inSession(send) : send(as.token))
    const reply = (answer || {}) as R & Reply
    if (!succeeded(reply)) return refusal(reply, endsSession)
    // Without `data` the caller's type is the reply's own.
    const wanted = data ? data(reply) : (reply as unknown as T)
    return { status: true, data: wanted, message: message?.(reply) ?? '', expire: false }
  }

/**
 * Passes on a reply that says what became of a once-only write. A status from 400 to 499 is such an answer too: the
 * server refused the request and did nothing.
 */
async function confirmed(asked: Promise<unknown>, warning: string) {
  const reply = await asked.catch((error: unknown) => {
    const isRefusal = !(error instanceof HttpError) || Math.floor((error.status ?? 0) / 100) === 4
    throw isRefusal ? error : new OutcomeUnknown(warning, error)
  })
  // On Android a reply that was cut short arrives as if it were whole.
  if (!isRecord(reply) || Object.keys(reply).length === 0) throw new OutcomeUnknown(warning, new HttpError(200, reply))
  return reply
}

export const get = caller('GET')
export const post = caller('POST')
export const put = caller('PUT')
export const del = caller('DELETE')

const appointmentDefaults = {
  succeeded: ({ status }: { status?: unknown }) => status === true,
  namesJson: true,
  endsSession: false,
}

/**
 * The appointment server says yes with the boolean true, and its writes have no query. Only its HTTP 401 says that the
 * session has ended, never a member of a reply.
 */
export const appointmentServer = {
  get: caller('GET', appointmentDefaults),
  post: caller('POST', { ...appointmentDefaults, tokenIn: 'header' }),
  put: caller('PUT', { ...appointmentDefaults, tokenIn: 'header' }),
  del: caller('DELETE', { ...appointmentDefaults, tokenIn: 'header' }),
}

/** A call that is answered with a file. A refusal or an error page in its place is no file. */
export async function download(endpoint: Endpoint, fields: Fields = {}): Promise<ServiceResult<ReplyFile>> {
  const { file, reply } = await inSession((tokenId) =>
    requestFile(endpoint, { fields, authorization: `Bearer ${tokenId}` }),
  )
  return file ? { status: true, data: file, message: '', expire: false } : refusal(reply || {})
}

/**
 * Sends with the session's token, and once more with a new one when it has ended: the server did nothing with the
 * first call then.
 */
async function inSession<T>(send: (tokenId: string) => Promise<T>) {
  const present = () => store.getState().user.user.tokenId
  const tokenId = present()
  if (!tokenId) throw new Outdated()
  const assertCurrent = watchSession()
  try {
    const reply = await send(tokenId)
    assertCurrent()
    return reply
  } catch (error) {
    assertCurrent()
    if (!(error instanceof HttpError) || error.status !== 401) throw error
    const renewed = present()
    const reply = await send(renewed && renewed !== tokenId ? renewed : await renewOldToken())
    assertCurrent()
    return reply
  }
}

/** The selected clients of a support user; other users name none. */
export function ofClients(): { clientIds?: string } {
  const { isSupport, selClient } = store.getState().user
  return isSupport ? { clientIds: selClient } : {}
}

/** The client that a conversation belongs to, which only support users name. */
export const ofClient = ({ clientId }: Pick<ConversationId, 'clientId'>): { clientId?: string | number } =>
  store.getState().user.isSupport && clientId ? { clientId } : {}

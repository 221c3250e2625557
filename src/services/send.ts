import { store } from '@/app/store'
import { isOn, isRecord } from '@/app/values'
import type { Endpoint } from './endpoints'
import {
  HttpError,
  isRefusal,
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

/** What every reply of the main server contains. Each call adds the type of its own fields. */
export type Reply = Sparse<{ status: string; message: string; userMessage: string; sessionExpired: Flag }>

/** What a service function resolves to. A refusal by the server is a result too: it doesn't reject the promise. */
export type ServiceResult<T = unknown> =
  | { status: true; data: T; message: string; expire: false }
  | { status: false; data: Reply; message: string; expire: boolean }

export type Options<R, T> = Pick<HttpRequest, 'id' | 'body' | 'sendsJsonType' | 'keepsNestedNulls'> & {
  /** Picks the part of the reply that the caller needs. Default: the whole reply. */
  data?: (reply: R & Reply) => T
  /** The message that the user sees after a success. Most calls have none. */
  message?: (reply: R & Reply) => string | null | undefined
  /** Whether the reply is a success. Default: its `status` is "success". */
  succeeded?: (reply: R & Reply) => boolean
  /**
   * Who makes the request: the signed-in user, nobody (no token is sent), or a user who is still signing in, with the
   * token that the server issued for their password.
   */
  as?: 'user' | 'nobody' | { token: string }
  /** Where the token is sent in addition to the `Authorization` header. Default: in the query. */
  tokenIn?: 'query' | 'body' | 'both' | 'header'
  /**
   * Marks a write that must not happen twice, because it costs money, texts customers or creates a record. The text is
   * the warning that the user sees when the app can't know whether the server did the write: see `unconfirmedWarning`.
   */
  onceOnly?: string
}

/** The usual warning for `onceOnly`, for example `unconfirmedWarning('contact', 'your contacts')` */
export const unconfirmedWarning = (what: string, where: string) =>
  `The server didn’t confirm this ${what}, but it may have gone through. Check ${where} before you try again.`

/** Spread into a call's options: after a success, the user sees the `message` of the server's reply. */
export const showsReplyMessage = { message: (reply: Reply) => reply.message }

/** Most replies carry their content in `data`: a list, or a record of which every member may be absent. */
export function dataList<T>({ data }: { data?: T[] | null }): T[] {
  if (Array.isArray(data)) return data.filter((element) => element != null)
  if (isRecord(data) && Object.keys(data).length > 0) throw new Error('A reply came with a record in place of its list')
  return []
}
export const dataRecord = <T extends object>({ data }: { data?: T | null }): Partial<T> => data ?? {}

/**
 * For a record that the user edits. Throws if the reply has none: otherwise an empty form could be saved over the
 * stored record.
 */
export function recordToEdit<T extends object>({ data }: { data?: T | null }): Partial<T> {
  if (!data || Object.values(data).every((value) => value == null)) throw new Error('A reply came without its record')
  return data
}

const isSuccess = (reply: Reply) => reply.status === 'success'

/** A `FormData` body is sent unchanged: its token is only in the header. */
const withToken = (body: Body | undefined, tokenId: string) => (body instanceof FormData ? body : { ...body, tokenId })

const refusal = (reply: Reply, endsSession = true): ServiceResult<never> => ({
  status: false,
  data: reply,
  message: reply.message ?? '',
  expire: endsSession && isOn(reply.sessionExpired),
})

type ServerDefaults = Pick<Options<unknown, unknown>, 'succeeded' | 'tokenIn' | 'sendsJsonType'> & {
  /** Whether `sessionExpired` in a refusal ends the session. Default: true. */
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
    // Without `data`, `T` is the type of the reply itself.
    const wanted = data ? data(reply) : (reply as unknown as T)
    return { status: true, data: wanted, message: message?.(reply) ?? '', expire: false }
  }

/** Returns the reply to a once-only write, or throws `OutcomeUnknown` if the app can't know whether it was done. */
async function confirmed(request: Promise<unknown>, warning: string) {
  const reply = await request.catch((error: unknown) => {
    throw error instanceof HttpError && !isRefusal(error) ? new OutcomeUnknown(warning, error) : error
  })
  // On Android, a reply that was cut off arrives without an error. An empty reply therefore doesn't confirm the write.
  if (!isRecord(reply) || Object.keys(reply).length === 0) throw new OutcomeUnknown(warning, new HttpError(200, reply))
  return reply
}

export const get = caller('GET')
export const post = caller('POST')
export const put = caller('PUT')
export const del = caller('DELETE')

const appointmentDefaults = {
  succeeded: ({ status }: { status?: unknown }) => status === true,
  sendsJsonType: true,
  endsSession: false,
}

/**
 * The appointment server reports success with the boolean `true`, and its writes take no query. Only an HTTP 401 from
 * it means that the session has ended; `sessionExpired` in its replies is ignored.
 */
export const appointmentServer = {
  get: caller('GET', appointmentDefaults),
  post: caller('POST', { ...appointmentDefaults, tokenIn: 'header' }),
  put: caller('PUT', { ...appointmentDefaults, tokenIn: 'header' }),
  del: caller('DELETE', { ...appointmentDefaults, tokenIn: 'header' }),
}

/** Requests a file. If the server sends a refusal or an error page instead, the result is a refusal. */
export async function download(endpoint: Endpoint, fields: Fields = {}): Promise<ServiceResult<ReplyFile>> {
  const { file, reply } = await inSession((tokenId) =>
    requestFile(endpoint, { fields, authorization: `Bearer ${tokenId}` }),
  )
  return file ? { status: true, data: file, message: '', expire: false } : refusal(reply || {})
}

/**
 * Sends a request with the session's token. After an HTTP 401, which means that the token has expired, the request is
 * sent again with a new token. That is safe for writes too: the server did nothing with the first request.
 */
async function inSession<T>(send: (tokenId: string) => Promise<T>) {
  const currentToken = () => store.getState().user.user.tokenId
  const tokenId = currentToken()
  if (!tokenId) throw new Outdated()
  const assertCurrent = watchSession()
  try {
    const reply = await send(tokenId)
    assertCurrent()
    return reply
  } catch (error) {
    assertCurrent()
    if (!(error instanceof HttpError) || error.status !== 401) throw error
    const renewed = currentToken()
    const reply = await send(renewed && renewed !== tokenId ? renewed : await renewOldToken())
    assertCurrent()
    return reply
  }
}

/** The clients that a support user has selected, as a request field. Other users don't send it. */
export function ofClients(): { clientIds?: string } {
  const { isSupport, selClient } = store.getState().user
  return isSupport ? { clientIds: selClient } : {}
}

/** The client that a conversation belongs to, as a request field. Only support users send it. */
export const ofClient = ({ clientId }: Pick<ConversationId, 'clientId'>): { clientId?: string | number } =>
  store.getState().user.isSupport && clientId ? { clientId } : {}

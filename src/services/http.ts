import { log } from '@/app/log'
import { settings } from '@/app/settings'
import { jsonIn } from '@/app/values'
import { onceOnlyHeader } from '@/platform/onceOnlyHeader'
import { server, type Endpoint } from './endpoints'
import { dropNullElements } from './nullElements'

export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'
export type Fields = Record<string, string | number | boolean | null | undefined>
export type Body = Record<string, unknown> | unknown[] | FormData

/** A request without a usable reply. The error contains what the server sent, never what the app sent. */
export class HttpError extends Error {
  constructor(
    /** Absent when the server couldn't be reached. */
    readonly status?: number,
    readonly reply?: unknown,
  ) {
    super(status ? `HTTP ${status}` : 'No connection to the server')
  }
}

/** Whether the server has refused the request and did nothing, which a status from 400 to 499 says. */
export const isRefusal = (error: unknown) => error instanceof HttpError && Math.floor((error.status ?? 0) / 100) === 4

/**
 * The server may or may not have done a once-only write: the reply was lost or is unclear. Sending the write again
 * could do it twice.
 */
export class OutcomeUnknown extends Error {
  constructor(
    /** Shown to the user: the write may have been done, and where to check */
    readonly warning: string,
    /** The failed request, with whatever the server sent */
    readonly cause: HttpError,
  ) {
    super(`Outcome unknown: ${cause.message}`)
  }
}

/** Half of an emoji (a lone surrogate), left by text that was cut in the middle. `encodeURIComponent` throws on it. */
const brokenCharacters = /[\uD800-\uDBFF](?![\uDC00-\uDFFF])|(?<![\uD800-\uDBFF])[\uDC00-\uDFFF]/g

export const encode = (value: unknown) => encodeURIComponent(String(value).replace(brokenCharacters, '\uFFFD'))

/** Builds every query string of the app. Leaves out fields that are null or undefined. */
export const serializeURL = (fields: Fields) =>
  Object.entries(fields)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) => `${encode(name)}=${encode(value)}`)
    .join('&')

export type HttpRequest = {
  /** Replaces `{id}` in the endpoint's path */
  id?: string | number
  fields?: Fields
  body?: Body
  authorization?: string
  /** Sends the JSON content type even without a body, which some endpoints require */
  sendsJsonType?: boolean
  /** Keeps null elements in lists inside the reply's record, for a record that the app later sends back whole. */
  keepsNestedNulls?: boolean
  /** Keeps the device's HTTP library from repeating the request by itself */
  isOnceOnly?: boolean
}

/** How long a connection may transfer nothing. Phones set no limit of their own. */
const TIME_LIMIT_MS = 60_000

/**
 * Keeps replies out of the HTTP cache, where they would outlive the session. Only browsers respect this option; on
 * phones `modules/no-cache` (iOS) and `modules/once-only` (Android) turn the cache off.
 */
const cache = 'no-store'

/**
 * Waits for the next step of a request, such as its headers or a piece of its body. Aborts the request after
 * `TIME_LIMIT_MS`.
 */
type WithTimeout = <T>(next: Promise<T>) => Promise<T>

const timeoutFor =
  (controller: AbortController): WithTimeout =>
  (next) =>
    new Promise((resolve, reject) => {
      const giveUp = () => {
        reject(new HttpError())
        controller.abort()
      }
      const limit = setTimeout(giveUp, TIME_LIMIT_MS)
      void next.then(resolve, giveUp).finally(() => clearTimeout(limit))
    })

type Upload = { method: Method; headers: Record<string, string>; body: FormData }

/**
 * Uploads a form with files. The upload may take any time as long as data keeps moving. `fetch` doesn't report upload
 * progress, so this uses `XMLHttpRequest`, and resolves to a `Response` as `fetch` does.
 */
const upload = (url: string, { method, headers, body }: Upload) =>
  new Promise<Response>((resolve, reject) => {
    const request = new XMLHttpRequest()
    const giveUp = () => {
      reject(new HttpError())
      request.abort()
    }
    let limit = setTimeout(giveUp, TIME_LIMIT_MS)
    request.upload.onprogress = () => {
      clearTimeout(limit)
      limit = setTimeout(giveUp, TIME_LIMIT_MS)
    }
    request.onload = () => resolve(new Response(request.responseText || null, { status: request.status }))
    // `loadend` follows every outcome. After a reply, this `reject` has no effect.
    request.onloadend = () => {
      clearTimeout(limit)
      reject(new HttpError())
    }
    request.open(method, url)
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.send(body)
  })

async function respond(method: Method, endpoint: Endpoint, request: HttpRequest) {
  log(`call-> ${method} ${server[endpoint]}`)
  const {
    id = '',
    fields = {},
    body = method === 'GET' ? undefined : {},
    authorization,
    sendsJsonType,
    isOnceOnly,
  } = request
  const path = server[endpoint].replace('{id}', () => encode(id))
  const query = serializeURL(fields)
  const url = `${settings.serverUrl}${path}${query && `?${query}`}`
  const headers = {
    Accept: 'application/json, text/plain, */*',
    ...(authorization && { Authorization: authorization }),
    ...(isOnceOnly && onceOnlyHeader),
  }
  const controller = new AbortController()
  const withTimeout = timeoutFor(controller)

  const fail = (error: unknown) => {
    log(`${endpoint} Error:`, error)
    throw error
  }

  const response = await (
    body instanceof FormData
      ? upload(url, { method, headers, body })
      : withTimeout(
          fetch(url, {
            method,
            signal: controller.signal,
            cache,
            headers: { ...headers, ...((body || sendsJsonType) && { 'Content-Type': 'application/json' }) },
            body: body && JSON.stringify(body),
          }),
        )
  ).catch(fail)
  const readReply = async () => parsed(await withTimeout(response.text()))
  if (response.ok) return { response, withTimeout, readReply }
  return fail(new HttpError(response.status, await readReply()))
}

/**
 * Sends one request and resolves to the reply's body: parsed if it is JSON, otherwise as text. A web page, such as a
 * hotel's Wi-Fi sign-in or a maintenance notice, counts as a failure.
 */
export async function sendRequest(method: Method, endpoint: Endpoint, request: HttpRequest = {}): Promise<unknown> {
  const { response, readReply } = await respond(method, endpoint, request)
  const reply = await readReply()
  log(`${endpoint} Data:`, reply)
  if (isPage(reply)) throw new HttpError(response.status, reply)
  dropNullElements(reply, request.keepsNestedNulls ? 1 : undefined)
  return reply
}

export type ReplyFile = { bytes: Uint8Array<ArrayBuffer>; type: string }

/**
 * Requests a file. The content type of the reply isn't reliable, and may be the same for a refusal or an error page, so
 * the content decides: JSON, HTML and an empty body are returned as `reply`, not as `file`.
 */
export async function requestFile(
  endpoint: Endpoint,
  request: HttpRequest,
): Promise<{ file?: ReplyFile; reply?: unknown }> {
  const { response, withTimeout } = await respond('GET', endpoint, request)
  const bytes = await bytesOf(response, withTimeout)
  const file = { bytes, type: typeOf(response) }
  if (String.fromCharCode(...bytes.subarray(0, 4)) === '%PDF') return { file }
  const text = new TextDecoder().decode(bytes)
  const reply = parsed(text)
  return text && reply === text && !isPage(reply) ? { file } : { reply }
}

/** Reads a file, which may take any time as long as data keeps arriving. */
async function bytesOf(response: Response, withTimeout: WithTimeout) {
  const reader = response.body?.getReader()
  const pieces: Uint8Array[] = []
  while (reader) {
    const { value } = await withTimeout(reader.read())
    if (!value) break
    pieces.push(value)
  }
  const bytes = new Uint8Array(pieces.reduce((sum, piece) => sum + piece.length, 0))
  let end = 0
  for (const piece of pieces) {
    bytes.set(piece, end)
    end += piece.length
  }
  return bytes
}

/** Fetches a file from any server. An error page counts as a failure, even with the status 200. */
export async function requestAddress(url: string): Promise<ReplyFile> {
  const controller = new AbortController()
  const withTimeout = timeoutFor(controller)
  const response = await withTimeout(fetch(url, { signal: controller.signal, cache }))
  const type = typeOf(response)
  const isErrorPage = /html|json/i.test(type) && !/\.(html?|json)([?#]|$)/i.test(url)
  if (!response.ok || isErrorPage) throw new HttpError(response.status)
  return { bytes: await bytesOf(response, withTimeout), type }
}

const typeOf = (response: Response) => response.headers.get('Content-Type')?.split(';')[0] ?? ''

const isPage = (reply: unknown) => typeof reply === 'string' && /^\s*</.test(reply)

function parsed(text: string) {
  const json = jsonIn(text)
  return json === undefined ? text : json
}

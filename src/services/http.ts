import { log } from '@/app/log'
import { settings } from '@/app/settings'
import { jsonIn } from '@/app/values'
import { onceOnlyHeader } from '@/platform/onceOnlyHeader'
import { server, type Endpoint } from './endpoints'
import { dropNullElements } from './nullElements'

export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'
export type Fields = Record<string, string | number | boolean | null | undefined>
export type Body = Record<string, unknown> | unknown[] | FormData

/** A request that brought no usable answer. It carries what came back, never what was sent. */
export class HttpError extends Error {
  constructor(
    /** Absent when the server couldn't be reached. */
    readonly status?: number,
    readonly reply?: unknown,
  ) {
    super(status ? `HTTP ${status}` : 'No connection to the server')
  }
}

/**
 * A once-only write that the server may or may not have done: the reply was lost, or doesn't say. Repeating the write
 * could do it twice.
 */
export class OutcomeUnknown extends Error {
  constructor(
    /** Tells the user that it may have been done, and where to check */
    readonly warning: string,
    /** What came in place of a usable reply */
    readonly cause: HttpError,
  ) {
    super(`Outcome unknown: ${cause.message}`)
  }
}

/** Half of an emoji, as careless cutting leaves it, would make encoding fail. */
const brokenCharacters = /[\uD800-\uDBFF](?![\uDC00-\uDFFF])|(?<![\uD800-\uDBFF])[\uDC00-\uDFFF]/g

export const encode = (value: unknown) => encodeURIComponent(String(value).replace(brokenCharacters, '\uFFFD'))

/** The one place where values become part of an address. Fields without a value are left out. */
export const serializeURL = (fields: Fields) =>
  Object.entries(fields)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) => `${encode(name)}=${encode(value)}`)
    .join('&')

export type HttpRequest = {
  /** Stands for `{id}` in the endpoint's path. */
  id?: string | number
  fields?: Fields
  body?: Body
  authorization?: string
  /** For a server that wants to hear of JSON even where there is no body */
  namesJson?: boolean
  /** Keeps null elements in lists inside the reply's record, for a record that the app later sends back whole. */
  keepsNestedNulls?: boolean
  /** The device's HTTP library must not send this request a second time by itself. */
  isOnceOnly?: boolean
}

/** How long the line may be silent. Phones set no limit of their own. */
const TIME_LIMIT_MS = 60_000

/**
 * Keeps replies out of the HTTP cache, where they would outlive the session. Only browsers heed it: phones have no such
 * cache, see `modules/no-cache` (iOS) and `modules/once-only` (Android).
 */
const cache = 'no-store'

/** Waits for the next thing that the line is to bring, and gives the request up when it doesn't come. */
type Patiently = <T>(next: Promise<T>) => Promise<T>

const watching =
  (line: AbortController): Patiently =>
  (next) =>
    new Promise((resolve, reject) => {
      const giveUp = () => {
        reject(new HttpError())
        line.abort()
      }
      const limit = setTimeout(giveUp, TIME_LIMIT_MS)
      void next.then(resolve, giveUp).finally(() => clearTimeout(limit))
    })

type Upload = { method: Method; headers: Record<string, string>; body: FormData }

/**
 * Sends a form with files, which may take as long as it likes while it keeps moving. `fetch` can't tell whether it does,
 * `XMLHttpRequest` can. Resolves to what `fetch` would give.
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
    // Comes last in every case; after a reply, rejecting changes nothing.
    request.onloadend = () => {
      clearTimeout(limit)
      reject(new HttpError())
    }
    request.open(method, url)
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.send(body)
  })

async function respond(method: Method, endpoint: Endpoint, request: HttpRequest) {
  log('call->', `${method} ${server[endpoint]}`)
  const {
    id = '',
    fields = {},
    body = method === 'GET' ? undefined : {},
    authorization,
    namesJson,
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
  const line = new AbortController()
  const patiently = watching(line)

  const response =
    body instanceof FormData
      ? await upload(url, { method, headers, body })
      : await patiently(
          fetch(url, {
            method,
            signal: line.signal,
            cache,
            headers: { ...headers, ...((body || namesJson) && { 'Content-Type': 'application/json' }) },
            body: body && JSON.stringify(body),
          }),
        )
  const readReply = async () => parsed(await patiently(response.text()))
  if (response.ok) return { response, patiently, readReply }
  log(`${endpoint} Error:`, response.status)
  throw new HttpError(response.status, await readReply())
}

/**
 * Sends one request and gives the reply's body: parsed when it is JSON, else as text. A web page, such as a hotel's
 * sign-in or a notice of maintenance, is no reply.
 */
export async function sendRequest(method: Method, endpoint: Endpoint, request: HttpRequest = {}): Promise<unknown> {
  const { response, readReply } = await respond(method, endpoint, request)
  const reply = await readReply()
  if (isPage(reply)) throw new HttpError(response.status, reply)
  log(`${endpoint} Data:`, reply)
  dropNullElements(reply, request.keepsNestedNulls ? 1 : undefined)
  return reply
}

export type ReplyFile = { bytes: Uint8Array<ArrayBuffer>; type: string }

/**
 * Asks for a file. The server may name any type for it, and for a refusal or an error page as well, so the content
 * decides: JSON and HTML are no file but are returned as the `reply`.
 */
export async function requestFile(
  endpoint: Endpoint,
  request: HttpRequest,
): Promise<{ file?: ReplyFile; reply?: unknown }> {
  const { response, patiently } = await respond('GET', endpoint, request)
  const bytes = await bytesOf(response, patiently)
  const file = { bytes, type: typeOf(response) }
  if (String.fromCharCode(...bytes.subarray(0, 4)) === '%PDF') return { file }
  const text = new TextDecoder().decode(bytes)
  const reply = parsed(text)
  return reply === text && !isPage(reply) ? { file } : { reply }
}

/** A file may take as long as it likes while it keeps coming. */
async function bytesOf(response: Response, patiently: Patiently) {
  const reader = response.body?.getReader()
  const pieces: Uint8Array[] = []
  while (reader) {
    const { value } = await patiently(reader.read())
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

/** Fetches a file from anywhere. An error page is no file, even where it comes with the status 200. */
export async function requestAddress(url: string): Promise<ReplyFile> {
  const line = new AbortController()
  const patiently = watching(line)
  const response = await patiently(fetch(url, { signal: line.signal, cache }))
  const type = typeOf(response)
  const isErrorPage = /html|json/i.test(type) && !/\.(html?|json)([?#]|$)/i.test(url)
  if (!response.ok || isErrorPage) throw new HttpError(response.status)
  return { bytes: await bytesOf(response, patiently), type }
}

const typeOf = (response: Response) => response.headers.get('Content-Type')?.split(';')[0] ?? ''

const isPage = (reply: unknown) => typeof reply === 'string' && /^\s*</.test(reply)

function parsed(text: string) {
  const json = jsonIn(text)
  return json === undefined ? text : json
}

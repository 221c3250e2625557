import { log } from '@/app/log'
import { settings } from '@/app/settings'
import { server, type Endpoint } from './endpoints'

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

/** Half of an emoji, as careless cutting leaves it, would make encoding fail. */
const brokenCharacters = /[\uD800-\uDBFF](?![\uDC00-\uDFFF])|(?<![\uD800-\uDBFF])[\uDC00-\uDFFF]/g

const encode = (value: unknown) => encodeURIComponent(String(value).replace(brokenCharacters, '\uFFFD'))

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
}

async function respond(method: Method, endpoint: Endpoint, request: HttpRequest): Promise<Response> {
  log('call->', `${method} ${server[endpoint]}`)
  const { id = '', fields = {}, body = method === 'GET' ? undefined : {}, authorization, namesJson } = request
  const path = server[endpoint].replace('{id}', () => encode(id))
  const query = serializeURL(fields)
  const isForm = body instanceof FormData

  const response = await fetch(`${settings.serverUrl}${path}${query && `?${query}`}`, {
    method,
    headers: {
      Accept: 'application/json, text/plain, */*',
      ...(authorization && { Authorization: authorization }),
      ...((body || namesJson) && !isForm && { 'Content-Type': 'application/json' }),
    },
    body: isForm ? body : body && JSON.stringify(body),
  }).catch(unreachable)
  if (response.ok) return response
  log(endpoint, response.status)
  throw new HttpError(response.status, await replyOf(response))
}

function unreachable(): never {
  throw new HttpError()
}

const replyOf = async (response: Response) => parsed(await response.text().catch(unreachable))

/** Sends one request and gives the reply's body: parsed when it is JSON, else as text. */
export async function sendRequest(method: Method, endpoint: Endpoint, request: HttpRequest = {}): Promise<unknown> {
  const reply = await replyOf(await respond(method, endpoint, request))
  log(endpoint, reply)
  return reply
}

export type ReplyFile = { bytes: Uint8Array<ArrayBuffer>; type: string }

/** Asks for a file. What comes in its place, a refusal or an error page, is given as the `reply`. */
export async function requestFile(
  endpoint: Endpoint,
  request: HttpRequest,
): Promise<{ file?: ReplyFile; reply?: unknown }> {
  const response = await respond('GET', endpoint, request)
  const [type = ''] = (response.headers.get('Content-Type') ?? '').split(';')
  if (/json|html/i.test(type)) return { reply: await replyOf(response) }
  return { file: { bytes: new Uint8Array(await response.arrayBuffer().catch(unreachable)), type } }
}

/** Fetches a file from anywhere. An error page is no file, even where it comes with the status 200. */
export async function requestAddress(url: string): Promise<ReplyFile> {
  const response = await fetch(url).catch(unreachable)
  const [type = ''] = (response.headers.get('Content-Type') ?? '').split(';')
  const isPage = /html|json/i.test(type) && !/\.(html?|json)([?#]|$)/i.test(url)
  if (!response.ok || isPage) throw new HttpError(response.status)
  return { bytes: new Uint8Array(await response.arrayBuffer().catch(unreachable)), type }
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

import { log } from '../app/log'
import { settings } from '../app/settings'
import { server, type Endpoint } from './endpoints'

export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'
export type Fields = Record<string, string | number | boolean | null | undefined>
export type Body = Record<string, unknown> | FormData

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

export type HttpRequest = { fields?: Fields; body?: Body; authorization?: string }

/** Sends one request and gives the reply's body: parsed when it is JSON, else as text. */
export async function sendRequest(method: Method, endpoint: Endpoint, request: HttpRequest = {}): Promise<unknown> {
  const path = server[endpoint]
  log('call->', `${method} ${path}`)
  const query = serializeURL(request.fields ?? {})
  const { body = method === 'GET' ? undefined : {}, authorization } = request
  const isForm = body instanceof FormData

  const response = await fetch(`${settings.serverUrl}${path}${query && `?${query}`}`, {
    method,
    headers: {
      Accept: 'application/json, text/plain, */*',
      ...(authorization && { Authorization: authorization }),
      ...(body && !isForm && { 'Content-Type': 'application/json' }),
    },
    body: isForm ? body : body && JSON.stringify(body),
  }).catch(() => {
    throw new HttpError()
  })

  const text = await response.text().catch(() => {
    throw new HttpError()
  })
  const reply = parsed(text)
  log(endpoint, response.ok ? reply : response.status)
  if (!response.ok) throw new HttpError(response.status, reply)
  return reply
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

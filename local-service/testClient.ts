import { startService, type Service } from './testing'

const basicAuth = `Basic ${btoa('Drqorxmd Ftzexa Wmi 63644853:0b7e5a52-3c1d-4f86-9a40-6d2f8e917c35')}`

export type Fields = Record<string, string | number | boolean>

/** The fields that conversation rows, the messages of a history and live frames have in common. */
export interface Row {
  messageId: number
  messageDirection: string
  messageText: string
  sentReceiveDatetime: string
  attachmentUrls: string[]
  officeId: string
  clientId: string
  customerPhoneNumber: string
  customerFullName: string
  systemDNT: number | null
  systemPause: number | null
  systemWrongNumber: number | null
  systemDNR: number | null
}

/** The reply fields that tests read most. No endpoint sends all of them. */
export interface Reply {
  status: string
  message: string
  access_token: string
  refresh_token: string
  tokenId: string
  emailId: string
  phone: string
  userList: { clientId: string }[]
  isBrandVerified: string
  TcrRegistration: boolean
  customerConversations: Row[]
  customerConversation: Row
  loadMoreConversations: boolean
  dialogFilterSettings: object
  dialogFilterFieldValues: { offices: object[] }
  countOfRecords: number
  deliveryStatusResponse: object
  mediaFileUrlList: string[]
  dntId: number
  pauseId: number
  wrongNumberId: number
}

export interface Sent {
  method?: string
  query?: Fields
  /** `FormData` is sent as a multipart form, any other object as JSON. */
  body?: object
  headers?: Record<string, string>
}

export async function send<T = Reply>(
  url: string,
  path: string,
  { method = 'GET', query = {}, body = {}, headers = {} }: Sent,
) {
  const search = Object.entries(query).map((pair) => pair.map(encodeURIComponent).join('='))
  const isForm = body instanceof FormData
  const reply = await fetch(`${url}/${path}?${search.join('&')}`, {
    method,
    headers: isForm ? headers : { 'Content-Type': 'application/json', ...headers },
    body: method === 'GET' ? undefined : isForm ? body : JSON.stringify(body),
  })
  const isJson = reply.headers.get('Content-Type')?.startsWith('application/json')
  const text = await reply.text()
  const data: T = isJson ? JSON.parse(text) : text
  return { code: reply.status, data }
}

/** Starts a separate service for the calling test file, and resets its sample data before each test. */
export function withService({
  sendsWrongRequests = true,
  env = {},
}: { sendsWrongRequests?: boolean; env?: Record<string, string> } = {}) {
  const service = {} as Service
  const expects = { QUILLORY_EXPECTS_WRONG_REQUESTS: sendsWrongRequests ? '1' : '' }
  beforeAll(async () => void Object.assign(service, await startService({ env: { ...expects, ...env } })))
  beforeEach(() => service.dev('/dev/reset'))
  afterAll(() => service.stop())
  return service
}

/** A user who signs in again before each test. */
export function withUser(service: Service, username: string) {
  const user = {} as ReturnType<typeof caller>
  beforeEach(async () => void Object.assign(user, await signInUser(service.url, username)))
  return user
}

export const askForTokens = (url: string, query: Fields) =>
  send(url, 'oauth/token', { method: 'POST', query, headers: { Authorization: basicAuth } })

/** Signs a user in. Resolves to functions that send requests as this user. */
export async function signInUser(url: string, username: string, password = 'quillory') {
  const { data: tokens } = await askForTokens(url, { grant_type: 'password', username, password })
  return caller(url, tokens.access_token)
}

export function caller(url: string, tokenId: string) {
  const headers = { Authorization: `Bearer ${tokenId}` }
  const call =
    (method: string) =>
    <T = Reply>(path: string, query: Fields = {}, body?: object) =>
      send<T>(url, `mossgate/${path}.json`, { method, query: { tokenId, ...query }, body, headers })
  return {
    tokenId,
    headers,
    get: call('GET'),
    post: call('POST'),
    remove: call('DELETE'),
    /** Sends the access token in the Authorization header only, not in the query. */
    bare: (path: string, query: Fields = {}) => send(url, path, { query, headers }),
  }
}

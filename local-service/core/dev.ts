import type { HttpBindings } from '@hono/node-server'
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response'
import { Hono, type Context, type HonoRequest, type MiddlewareHandler } from 'hono'
import { receive, stopAnswering } from '../conversations/answers'
import { fillWithSample, sizes } from '../sample'
import {
  anything,
  assertShape,
  filled,
  flag,
  isRecord,
  oneOf,
  optional,
  text,
  valuesIn,
  whole,
  type Fields,
} from './fields'
import { closeAuthenticated, openConnections, pushToAll } from './live'
import { closeUnused, cut, goOffline, goOnline } from './network'
import { endTokens } from './sessions'
import { customerOf, state } from './state'

type Env = { Bindings: HttpBindings }

export interface RecordedRequest {
  method: string
  path: string
  query: Record<string, unknown>
  body?: unknown
  /** The parts of a multipart form, in the order in which they were sent */
  parts?: { name: string; value?: string; fileName?: string; type?: string; size?: number }[]
  auth: 'none' | 'basic' | 'bearer'
  contentType: string
}

interface Fault {
  path: string
  method?: string
  status?: number
  body?: unknown
  delayMs?: number
  drop?: 'before' | 'after'
  times: number
}

const requestsKept = 10_000

let requests: RecordedRequest[] = []
let faults: Fault[] = []

/** Endpoints that control the service, for tests and for trying things out by hand. */
export const devCalls = new Hono<Env>()
  .use(async (_, next) => {
    stopAnswering()
    await next()
  })
  .post('/reset', async (context) => {
    fillWithSample(await fieldsOf(context, sizes))
    requests = []
    faults = []
    goOnline()
    return context.json({})
  })
  .get('/requests', (context) => context.json(requests))
  .get('/live', (context) => context.json(openConnections()))
  .post('/live', async (context) => {
    pushToAll(await context.req.json())
    return context.json({})
  })
  .post('/incoming', async (context) => {
    const fields = { from: filled, text, name: optional(text), clientId: optional(text) }
    const { from, text: words, name, clientId } = await fieldsOf(context, fields)
    const client = clientId ? state.clients.get(clientId) : [...state.clients.values()][0]
    if (!client) return context.json({ message: `There is no client ${clientId}.` }, 400)
    const customer = customerOf(client, from)
    if (name) customer.name = name
    return context.json({ messageId: receive(client, customer, words)?.id ?? 0 })
  })
  .post('/fault', async (context) => {
    const fault = await fieldsOf(context, {
      path: filled,
      method: optional(oneOf('GET', 'POST', 'PUT', 'DELETE')),
      status: optional(whole),
      body: optional(anything),
      delayMs: optional(whole),
      drop: optional(oneOf('before', 'after')),
      times: optional(whole),
    })
    faults.push({ ...fault, path: `/${fault.path.replace(/^\//, '')}`, times: fault.times ?? 1 })
    if (fault.drop) closeUnused()
    return context.json({})
  })
  .post('/offline', (context) => {
    goOffline(context.env)
    return context.json({})
  })
  .post('/online', (context) => {
    goOnline()
    return context.json({})
  })
  .post('/expire', async (context) => {
    endTokens(await fieldsOf(context, { refresh: optional(flag) }))
    closeAuthenticated()
    return context.json({})
  })

/** Records each request, and applies the fault that `/dev/fault` has set up for its path, if any. */
export const recordRequest: MiddlewareHandler<Env> = async (context, next) => {
  const { path, method } = context.req
  // Read the body before copying `requests`. Otherwise requests that arrive meanwhile would be lost from the list.
  const record = await recordOf(context)
  requests = [...requests.slice(1 - requestsKept), record]
  const fault = faults.find((ordered) => ordered.path === path && (!ordered.method || ordered.method === method))
  if (!fault) return next()

  fault.times -= 1
  faults = faults.filter(({ times }) => times > 0)
  if (fault.delayMs) await new Promise((resolve) => setTimeout(resolve, fault.delayMs))
  if (fault.drop !== 'before') {
    if (fault.status !== undefined || fault.body !== undefined) return answerOf(fault)
    await next()
  }
  if (!fault.drop) return
  cut(context.env)
  return RESPONSE_ALREADY_SENT
}

function answerOf({ status = 200, body = {} }: Fault) {
  const isText = typeof body === 'string'
  const headers = { 'Content-Type': isText ? 'text/plain' : 'application/json' }
  return new Response(isText ? body : JSON.stringify(body), { status, headers })
}

const secrets = new Set(
  'password confirmPassword oldPass newPass tokenId refresh_token device_token deviceToken authenticationCode otp cardNumber cardCode'.split(
    ' ',
  ),
)

const withoutSecrets = (fields: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, secrets.has(name) ? '***' : value]))

async function recordOf({ req }: Context<Env>): Promise<RecordedRequest> {
  const contentType = req.header('Content-Type') ?? ''
  const [kind = ''] = (req.header('Authorization') ?? '').toLowerCase().split(' ')
  return {
    method: req.method,
    path: req.path,
    query: withoutSecrets(req.query()),
    ...(await contentOf(req, contentType)),
    auth: kind === 'basic' || kind === 'bearer' ? kind : 'none',
    contentType,
  }
}

async function contentOf(req: HonoRequest, contentType: string): Promise<Pick<RecordedRequest, 'body' | 'parts'>> {
  if (req.method === 'GET') return {}
  if (contentType.startsWith('multipart/form-data')) {
    const parts = [...(await req.formData())].map(([name, part]) =>
      part instanceof File ? { name, fileName: part.name, type: part.type, size: part.size } : { name, value: part },
    )
    return { parts }
  }
  const body: unknown = await req.json().catch(() => undefined)
  return { body: isRecord(body) ? withoutSecrets(body) : body }
}

/** Reads the fields of a JSON body. A missing body counts as an empty object. */
async function fieldsOf<F extends Fields>({ req }: Context, fields: F) {
  const sent: unknown = JSON.parse((await req.text()) || '{}')
  assertShape(sent, fields, 'body')
  return valuesIn(sent, fields)
}

import { Hono, type Context } from 'hono'
import { sessionOf, type Session } from './sessions'
import { state, type Client, type User } from './state'

/** One field of a query or of a JSON body. `is` ends the sentence "messageId must be …". */
export interface Field<T> {
  is: string
  read: (value: unknown) => T | undefined
  isOptional?: boolean
}

export type Fields = Record<string, Field<unknown>>
type NoFields = Record<never, never>
export type Values<F extends Fields> = { [Name in keyof F]: F[Name] extends Field<infer T> ? T : never }

const matching = (is: string, pattern: RegExp): Field<string> => ({
  is,
  read: (value) => (typeof value === 'string' && pattern.test(value) ? value : undefined),
})

export const text = matching('a text', /^/)
export const filled = matching('a text that is not empty', /\S/)
export const day = matching('a date like 2026-03-07', /^\d{4}-\d\d-\d\d$/)
export const ids = matching('ids with commas between them', /^[\w-]+(,[\w-]+)*$/)
export const whole: Field<number> = {
  is: 'a whole number',
  read: (value) => (/^\d+$/.test(String(value)) ? Number(value) : undefined),
}
export const flag: Field<boolean> = {
  is: 'true or false',
  read: (value) => ({ true: true, false: false })[String(value)],
}
export const list: Field<unknown[]> = {
  is: 'a list',
  read: (value) => (Array.isArray(value) ? value : undefined),
}
export const oneOf = <T extends string>(...choices: T[]): Field<T> => ({
  is: `one of ${choices.join(', ')}`,
  read: (value) => choices.find((choice) => choice === value),
})

/** The access token, which travels as a field and in the header. */
export const tokenId = matching('the access token of the Authorization header', /^\S+$/)

/** May be missing or empty. */
export const optional = <T>(field: Field<T>): Field<T | undefined> => ({ ...field, isOptional: true })

/** The server's no, in words for the user. The app shows them as they are. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly status = 'error',
  ) {
    super(message)
  }
}

/** A request that the app should never send. Its words are for us, and never repeat what was sent. */
export class WrongRequest extends Error {
  constructor(
    message: string,
    readonly code: 400 | 401 | 404 | 405 | 413 = 400,
  ) {
    super(message)
  }
}

/** What a call may know besides its fields. */
interface Caller {
  session: Session
  user: User
  /** The accounts a list is asked for: `clientIds`, else those the session works on. */
  clients: Client[]
  /** The account a change belongs to: `clientId`, else the only one that the session works on. */
  client: Client
}

interface Call<Query extends Fields, Body extends Fields> {
  query: Values<Query>
  body: Values<Body>
  /** The files of a multipart form, in their order. */
  files: File[]
  /** The address under which the caller reached the service. */
  origin: string
  context: Context
}

type Answer = object | Response
type Route = `${'GET' | 'POST' | 'PUT' | 'DELETE'} ${string}`

interface Form<Query extends Fields, Body extends Fields> {
  query?: Query
  body?: Body
  /** Names of the file parts, when the call may come as a multipart form. */
  files?: RegExp
}

export interface Endpoint {
  method: string
  path: string
  handle: (context: Context) => Promise<Response>
}

/**
 * A call of a signed-in user. The answer becomes `{ status: "success", message: "", ...answer }`, a thrown `Refusal`
 * the server's no.
 */
export function endpoint<Query extends Fields = NoFields, Body extends Fields = NoFields>(
  route: Route,
  form: Form<Query, Body> & {
    /** The call is part of signing in: it needs no confirmed code and no fresh password. */
    whileSigningIn?: boolean
    answer: (call: Call<Query, Body> & Caller) => Answer | Promise<Answer>
  },
) {
  return handled(route, async (context) => {
    const token = bearerToken(context)
    const session = sessionOf(token)
    const user = session && state.users.get(session.username)
    if (!session || !user) throw new WrongRequest('The access token is missing, unknown or has expired.', 401)
    const call = await readCall(context, form)
    if ([context.req.query('tokenId'), call.sent.tokenId].some((sent) => sent !== undefined && sent !== token))
      throw new WrongRequest('tokenId differs from the token in the Authorization header.')
    if (!session.isLetIn && !form.whileSigningIn) throw new Refusal('Please finish signing in first.')

    const { clientId, clientIds } = context.req.query()
    return form.answer({
      ...call,
      session,
      user,
      clients: clientsOf(user, clientIds ? clientIds.split(',') : session.clientIds),
      get client() {
        const [client, ...more] = clientsOf(user, clientId ? [clientId] : session.clientIds)
        if (!client || more.length) throw new WrongRequest('clientId is missing: this user works on several accounts.')
        return client
      },
    })
  })
}

/** A call that needs no signed-in user. */
export const openEndpoint = <Query extends Fields = NoFields, Body extends Fields = NoFields>(
  route: Route,
  form: Form<Query, Body> & { answer: (call: Call<Query, Body>) => Answer | Promise<Answer> },
) => handled(route, async (context) => form.answer(await readCall(context, form)))

/** All endpoints as one app. A path that is known is still refused with the wrong method. */
export function routes(endpoints: Endpoint[]) {
  const app = new Hono()
  for (const { method, path, handle } of endpoints) app.on(method, path, handle)
  for (const path of new Set(endpoints.map((known) => known.path))) {
    const methods = endpoints.filter((known) => known.path === path).map((known) => known.method)
    app.all(path, () => {
      throw new WrongRequest(`This call is sent with ${methods.join(' or ')}.`, 405)
    })
  }
  return app
}

function handled(route: Route, answer: (context: Context) => Promise<Answer>): Endpoint {
  const [method = '', path = ''] = route.split(' ')
  return {
    method,
    path: `/${path}`,
    async handle(context) {
      try {
        const reply = await answer(context)
        return reply instanceof Response ? reply : context.json({ status: 'success', message: '', ...reply })
      } catch (error) {
        if (error instanceof Refusal) return context.json({ status: error.status, message: error.message })
        throw error
      }
    },
  }
}

function bearerToken(context: Context) {
  const [kind, token] = (context.req.header('Authorization') ?? '').split(' ')
  return kind === 'Bearer' ? (token ?? '') : ''
}

function clientsOf(user: User, wanted: string[]) {
  return wanted.map((id) => {
    const client = user.clientIds.includes(id) && state.clients.get(id)
    if (!client) throw new WrongRequest(`${user.username} has no client ${id}.`)
    return client
  })
}

async function readCall<Query extends Fields, Body extends Fields>(context: Context, form: Form<Query, Body>) {
  const { query = {} as Query, body = {} as Body } = form
  const url = new URL(context.req.url)
  if (new Set(url.searchParams.keys()).size < [...url.searchParams.keys()].length)
    throw new WrongRequest('A field stands in the query more than once.')
  const { sent, files } = await readBody(context, form.files)
  return {
    query: readFields(query, Object.fromEntries(url.searchParams), 'query', body),
    body: readFields(body, sent, 'body', query),
    sent,
    files,
    origin: url.origin,
    context,
  }
}

/** Every call but a GET carries a JSON record, be it empty, or a multipart form where the call takes files. */
async function readBody({ req }: Context, fileNames?: RegExp): Promise<{ sent: Record<string, unknown>; files: File[] }> {
  const type = req.header('Content-Type') ?? ''
  if (req.method === 'GET') return { sent: {}, files: [] }
  if (type.startsWith('multipart/form-data')) {
    const parts = [...(await req.formData())]
    const files = parts.flatMap(([name, value]) => (fileNames?.test(name) && value instanceof File ? [value] : []))
    if (files.length < parts.length) throw new WrongRequest('The form has a part that this call does not take.')
    return { sent: {}, files }
  }
  const sent: unknown = type.startsWith('application/json') ? await req.json().catch(() => undefined) : undefined
  if (!isRecord(sent)) throw new WrongRequest('The body must be a JSON record; {} when there is nothing to say.')
  return { sent, files: [] }
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

export function readFields<F extends Fields>(
  fields: F,
  sent: Record<string, unknown>,
  place: string,
  elsewhere: Fields = {},
) {
  const problems = Object.keys(sent)
    .filter((name) => !(name in fields))
    .map((name) => (name in elsewhere ? `${name} does not belong in the ${place}` : `${name} is unknown in the ${place}`))
  const values = Object.entries(fields).map(([name, field]) => {
    const isAbsent = sent[name] === undefined || (field.isOptional && sent[name] === '')
    const value = isAbsent ? undefined : field.read(sent[name])
    if (isAbsent && !field.isOptional) problems.push(`${name} is missing in the ${place}`)
    if (!isAbsent && value === undefined) problems.push(`${name} must be ${field.is}`)
    return [name, value]
  })
  if (problems.length) throw new WrongRequest(`${problems.join('; ')}.`)
  return Object.fromEntries(values) as Values<F>
}

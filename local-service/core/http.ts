import { Hono, type Context } from 'hono'
import { isRecord, problemsIn, valuesIn, type Fields, type NoFields, type Values } from './fields'
import { withNulls } from './nulls'
import { Refusal, WrongRequest } from './refusals'
import { sessionOf, type Session } from './sessions'
import { state, type Client, type User } from './state'

/** What an endpoint knows about the signed-in user who sent the request. */
interface Caller {
  session: Session
  user: User
  /** The accounts whose data a list should contain: `clientIds`, or by default all that the session works on. */
  clients: Client[]
  /** The account to change: `clientId`, which may be left out if the session works on a single account. */
  client: Client
}

interface Call<Query extends Fields, Body extends Fields> {
  query: Values<Query>
  body: Values<Body>
  /** The files of a multipart form, in the order in which they were sent */
  files: File[]
  /** The service's own address as the caller knows it, for links to files: "http://localhost:4600" */
  origin: string
  context: Context
}

type Answer = object | Response
type Route = `${'GET' | 'POST' | 'PUT' | 'DELETE'} ${string}`

interface Form<Query extends Fields, Body extends Fields> {
  query?: Query
  body?: Body
  /** Allows a multipart form, whose file names must match. The form's text parts are the fields of `body`. */
  files?: RegExp
  /** The JSON body is a list or has no fixed fields, so `answer` reads and checks it. */
  readsOwnBody?: boolean
}

export interface Endpoint {
  method: string
  path: string
  handle: (context: Context) => Promise<Response>
}

/**
 * An endpoint for signed-in users. The response is `{ status: "success", message: "", ...answer }`, or the status
 * and message of the `Refusal` that `answer` throws.
 */
export function endpoint<Query extends Fields = NoFields, Body extends Fields = NoFields>(
  route: Route,
  form: Form<Query, Body> & {
    /** Part of signing in: also works while the user still has to enter a code or change an expired password. */
    whileSigningIn?: boolean
    answer: (call: Call<Query, Body> & Caller) => Answer | Promise<Answer>
  },
) {
  return handled(route, async (context) => {
    const token = bearerToken(context)
    const session = sessionOf(token)
    const user = session && state.users.get(session.username)
    if (!session || !user) throw new WrongRequest('The access token is missing, unknown or has expired.', 401)
    const { sent, ...call } = await readCall(context, form)
    if ([context.req.query('tokenId'), sent.tokenId].some((named) => named !== undefined && named !== token))
      throw new WrongRequest('tokenId differs from the token in the Authorization header.')
    if (!session.isSignedIn && !form.whileSigningIn) throw new Refusal('Please finish signing in first.')

    const { clientId, clientIds } = context.req.query()
    const workedOn = session.clientIds.length > 0 ? session.clientIds : user.clientIds
    return form.answer({
      ...call,
      session,
      user,
      clients: clientsOf(user, clientIds ? clientIds.split(',') : workedOn),
      get client() {
        const [client, ...more] = clientsOf(user, clientId ? [clientId] : workedOn)
        if (!client || more.length) throw new WrongRequest('clientId is missing: this user works on several accounts.')
        return client
      },
    })
  })
}

/** An endpoint that works without signing in. */
export const openEndpoint = <Query extends Fields = NoFields, Body extends Fields = NoFields>(
  route: Route,
  form: Form<Query, Body> & { answer: (call: Call<Query, Body>) => Answer | Promise<Answer> },
) => handled(route, async (context) => form.answer(await readCall(context, form)))

/** Two endpoints with the same path. `isFirst` chooses one by the fields of the query and the JSON body. */
export const either = (
  isFirst: (sent: Record<string, unknown>) => boolean,
  first: Endpoint,
  second: Endpoint,
): Endpoint => ({
  ...first,
  async handle(context) {
    const isJson = context.req.header('Content-Type')?.startsWith('application/json')
    const body: unknown = isJson && (await context.req.json().catch(() => undefined))
    return (isFirst({ ...context.req.query(), ...(isRecord(body) && body) }) ? first : second).handle(context)
  },
})

/** Combines all endpoints. A known path with the wrong method gets a 405 that names the right methods. */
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
        if (reply instanceof Response) return reply
        const body = withNulls({ status: 'success', message: '', ...reply })
        return context.body(body, 200, { 'Content-Type': 'application/json' })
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
    if (!client) throw new WrongRequest('This user has no such client.')
    return client
  })
}

async function readCall<Query extends Fields, Body extends Fields>(context: Context, form: Form<Query, Body>) {
  const { query = {} as Query, body = {} as Body } = form
  const { origin, searchParams } = new URL(context.req.url)
  const queryFields = Object.fromEntries(searchParams)
  const { sent, files } = await readBody(context, form)
  const problems = [...problemsIn(queryFields, query, 'query', body), ...problemsIn(sent, body, 'body', query)]
  if (Object.keys(queryFields).length < [...searchParams].length) problems.push('a field is in the query twice')
  if (problems.length) throw new WrongRequest(`${problems.join('; ')}.`)
  return { query: valuesIn(queryFields, query), body: valuesIn(sent, body), sent, files, origin, context }
}

/** Every request except a GET needs a JSON object, even if empty, or a multipart form if the endpoint takes one. */
async function readBody(
  { req }: Context,
  { body = {}, files: fileNames, readsOwnBody }: Form<Fields, Fields>,
): Promise<{ sent: Record<string, unknown>; files: File[] }> {
  const type = req.header('Content-Type') ?? ''
  if (req.method === 'GET') return { sent: {}, files: [] }
  if (type.startsWith('multipart/form-data')) {
    const parts = [...(await req.formData())]
    const files = parts.flatMap(([name, value]) => (fileNames?.test(name) && value instanceof File ? [value] : []))
    const texts = parts.filter(([name, value]) => typeof value === 'string' && Object.hasOwn(body, name))
    if (files.length + texts.length < parts.length)
      throw new WrongRequest('The form has a part that this call does not take.')
    return { sent: Object.fromEntries(texts), files }
  }
  const sent: unknown = type.startsWith('application/json') ? await req.json().catch(() => undefined) : undefined
  if (readsOwnBody && sent) return { sent: {}, files: [] }
  if (!isRecord(sent)) throw new WrongRequest('The body must be a JSON record; {} when there is nothing to say.')
  return { sent, files: [] }
}

import type { HttpBindings } from '@hono/node-server'
import { Hono } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { cors } from 'hono/cors'
import { adminArea } from './admin'
import { appointmentsArea } from './appointments'
import { blastsArea } from './blasts'
import { campaignsArea } from './campaigns'
import { contactsArea } from './contacts'
import { contentArea } from './content'
import { conversationsArea } from './conversations'
import { devCalls, recordRequest } from './core/dev'
import { routes } from './core/http'
import { liveChannel } from './core/live'
import { ownPagesOnly, cutWhileOffline } from './core/network'
import { WrongRequest } from './core/refusals'
import { staticFiles } from './core/staticFiles'
import { deviceArea } from './device'
import { fillWithSample } from './sample'
import { sessionArea } from './session'

const largestBody = 25 * 1024 * 1024
const apiPaths = ['/mossgate/*', '/oauth/*', '/oauth2/*', '/api/*', '/appt/*']

const endpoints = [
  ...adminArea,
  ...appointmentsArea,
  ...blastsArea,
  ...campaignsArea,
  ...contactsArea,
  ...contentArea,
  ...conversationsArea,
  ...deviceArea,
  ...sessionArea,
]

/** The local stand-in for the server: its API, the `/dev` endpoints that control it, and the app's browser build. */
export function createService() {
  fillWithSample()
  const app = new Hono<{ Bindings: HttpBindings }>()

  app.onError((error, context) => {
    const isWrongRequest = error instanceof WrongRequest
    const reason = isWrongRequest ? error.message : error.stack
    // Log which request failed and why, but never its content. A 401 is normal: access tokens expire every hour.
    const isExpected = isWrongRequest && (error.code === 401 || process.env.QUILLORY_EXPECTS_WRONG_REQUESTS)
    if (!isExpected) console.error(`${context.req.method} ${context.req.path}: ${reason}`)
    const message = isWrongRequest ? error.message : 'The local service failed. Its terminal says why.'
    return context.json({ status: 'error', message }, isWrongRequest ? error.code : 500)
  })

  app.use(ownPagesOnly)
  app.use(cors())
  app.use(bodyLimit({ maxSize: largestBody, onError: () => refuse('The body is too large.', 413) }))

  app.route('/dev', devCalls)
  for (const path of apiPaths) app.use(path, cutWhileOffline)
  app.get('/mossgate/websocket/null/:clients', liveChannel)
  for (const path of apiPaths) app.use(path, recordRequest)
  app.route('/', routes(endpoints))
  for (const path of [...apiPaths, '/dev/*']) app.all(path, () => refuse('This endpoint is unknown.', 404))
  app.route('/', staticFiles)
  return app
}

function refuse(message: string, code: 404 | 413): never {
  throw new WrongRequest(message, code)
}

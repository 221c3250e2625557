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
import { devCalls, observed } from './core/dev'
import { routes } from './core/http'
import { liveChannel } from './core/live'
import { ownPagesOnly, reachable } from './core/network'
import { WrongRequest } from './core/refusals'
import { staticFiles } from './core/staticFiles'
import { deviceArea } from './device'
import { fillWithSample } from './sample'
import { sessionArea } from './session'

const largestBody = 25 * 1024 * 1024
const partsOfInterface = ['/mossgate/*', '/oauth/*', '/oauth2/*', '/api/*', '/appt/*']

const endpoints = [
  // One line for each area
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

/** The remote service's interface, the calls that steer it, and the browser build of the app. */
export function createService() {
  fillWithSample()
  const app = new Hono<{ Bindings: HttpBindings }>()

  app.onError((error, context) => {
    const isWrongRequest = error instanceof WrongRequest
    const reason = isWrongRequest ? error.message : error.stack
    // Which call was wrong and why, never what was sent with it. Tokens end every hour, that is no fault.
    const isExpected = isWrongRequest && (error.code === 401 || process.env.QUILLORY_EXPECTS_WRONG_REQUESTS)
    if (!isExpected) console.error(`${context.req.method} ${context.req.path}: ${reason}`)
    const message = isWrongRequest ? error.message : 'The local service failed. Its terminal says why.'
    return context.json({ status: 'error', message }, isWrongRequest ? error.code : 500)
  })

  app.use(ownPagesOnly)
  app.use(cors())
  app.use(bodyLimit({ maxSize: largestBody, onError: () => refuse('The body is too large.', 413) }))

  app.route('/dev', devCalls)
  for (const path of partsOfInterface) app.use(path, reachable)
  app.get('/mossgate/websocket/null/:clients', liveChannel)
  for (const path of partsOfInterface) app.use(path, observed)
  app.route('/', routes(endpoints))
  for (const path of [...partsOfInterface, '/dev/*']) app.all(path, () => refuse('This endpoint is unknown.', 404))
  app.route('/', staticFiles)
  return app
}

function refuse(message: string, code: 404 | 413): never {
  throw new WrongRequest(message, code)
}

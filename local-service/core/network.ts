import type { Server } from 'node:http'
import type { Socket } from 'node:net'
import type { HttpBindings } from '@hono/node-server'
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response'
import type { MiddlewareHandler } from 'hono'
import { WrongRequest } from './refusals'

let offline = false
const sockets = new Set<Socket>()

/**
 * Keeps account of a server's connections, so that they can be cut. Each serves one request: when one breaks
 * that was used before, a browser repeats the request by itself, and nobody would notice the cut.
 */
export function watchConnections(server: Server) {
  server.maxRequestsPerSocket = 1
  server.on('connection', (socket: Socket) => {
    sockets.add(socket)
    socket.on('close', () => sockets.delete(socket))
  })
}

/** Cuts every connection but one, the live ones too. */
export function goOffline({ incoming }: HttpBindings) {
  offline = true
  for (const socket of sockets) if (socket !== incoming.socket) socket.destroy()
}

export const goOnline = () => void (offline = false)

/** While the service is offline, whatever comes after this is cut. */
export const reachable: MiddlewareHandler<{ Bindings: HttpBindings }> = async ({ env }, next) => {
  if (!offline) return next()
  cut(env)
  return RESPONSE_ALREADY_SENT
}

const isLoopback = (host: string) => /^(localhost|127\.0\.0\.1|\[::1\])$/.test(host)

/**
 * Refuses requests that other websites' pages make: in a browser they would reach this service too. The app's own pages
 * come from this machine, on whatever port, or from the host that a phone knows it by. Requests of a phone's app name
 * that host or no origin at all.
 */
export const ownPagesOnly: MiddlewareHandler = async ({ req }, next) => {
  const origin = req.header('Origin')
  const host = URL.canParse(origin ?? '') ? new URL(origin ?? '').hostname : ''
  if (origin && !isLoopback(host) && host !== new URL(req.url).hostname)
    throw new WrongRequest('Pages of other websites may not use this service.', 403)
  return next()
}

export const cut = ({ incoming }: HttpBindings) => incoming.socket.destroy()

/** Closes connections that a browser has opened in advance: it takes them for used ones. */
export function closeUnused() {
  for (const socket of sockets) if (!socket.bytesRead) socket.destroy()
}

import type { Server } from 'node:http'
import type { Socket } from 'node:net'
import type { HttpBindings } from '@hono/node-server'
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response'
import type { MiddlewareHandler } from 'hono'
import { WrongRequest } from './refusals'

let offline = false
const sockets = new Set<Socket>()

/**
 * Remembers the server's open connections, so that they can be cut. Each connection serves only one request: when a
 * reused connection breaks, browsers silently repeat the request, and the app would never see the failure.
 */
export function watchConnections(server: Server) {
  server.maxRequestsPerSocket = 1
  server.on('connection', (socket: Socket) => {
    sockets.add(socket)
    socket.on('close', () => sockets.delete(socket))
  })
}

/** Cuts every connection, live ones too, except the one that carries this request. */
export function goOffline({ incoming }: HttpBindings) {
  offline = true
  for (const socket of sockets) if (socket !== incoming.socket) socket.destroy()
}

export const goOnline = () => void (offline = false)

/** Cuts the request if the service is offline. */
export const cutWhileOffline: MiddlewareHandler<{ Bindings: HttpBindings }> = async ({ env }, next) => {
  if (!offline) return next()
  cut(env)
  return RESPONSE_ALREADY_SENT
}

const isLoopback = (host: string) => /^(localhost|127\.0\.0\.1|\[::1\])$/.test(host)

/**
 * Refuses requests from the pages of other websites, which could reach this service through the user's browser. The
 * app's own pages come from this machine, on any port, or from the host name by which a phone reaches it. The phone
 * apps send that host as their origin, or no origin.
 */
export const ownPagesOnly: MiddlewareHandler = async ({ req }, next) => {
  const origin = req.header('Origin')
  const host = URL.canParse(origin ?? '') ? new URL(origin ?? '').hostname : ''
  if (origin && !isLoopback(host) && host !== new URL(req.url).hostname)
    throw new WrongRequest('Pages of other websites may not use this service.', 403)
  return next()
}

export const cut = ({ incoming }: HttpBindings) => incoming.socket.destroy()

/** Closes connections that a browser opened in advance. If a request is cut on one, browsers silently repeat it. */
export function closeUnused() {
  for (const socket of sockets) if (!socket.bytesRead) socket.destroy()
}

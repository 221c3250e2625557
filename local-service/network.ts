import type { HttpBindings } from '@hono/node-server'
import type { Server } from 'node:http'
import type { Socket } from 'node:net'

let server: Server
let offlineUntil = 0
const sockets = new Set<Socket>()

/** Keeps account of a server's connections, so that they can be cut. */
export function watchConnections(watched: Server) {
  server = watched
  server.on('connection', (socket: Socket) => {
    if (Date.now() < offlineUntil) return socket.destroy()
    sockets.add(socket)
    socket.on('close', () => sockets.delete(socket))
  })
}

/** Cuts every connection, the live ones too, and refuses new ones for a while. */
export function goOffline(ms: number) {
  offlineUntil = Date.now() + ms
  for (const socket of sockets) socket.destroy()
}

export const cut = ({ incoming }: HttpBindings) => incoming.socket.destroy()

/**
 * Browsers repeat a request by themselves when a connection that was used before breaks under it. Before a planned cut
 * no old connection may be left, else nobody would notice the cut.
 */
export const closeIdleConnections = () => server.closeIdleConnections()

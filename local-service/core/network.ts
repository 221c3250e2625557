import type { Server } from 'node:http'
import type { Socket } from 'node:net'
import type { HttpBindings } from '@hono/node-server'

let offlineUntil = 0
const sockets = new Set<Socket>()

/**
 * Keeps account of a server's connections, so that they can be cut. Each serves one request: when one breaks
 * that was used before, a browser repeats the request by itself, and nobody would notice the cut.
 */
export function watchConnections(server: Server) {
  server.maxRequestsPerSocket = 1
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

/** Closes connections that a browser has opened in advance: it takes them for used ones. */
export function closeUnused() {
  for (const socket of sockets) if (!socket.bytesRead) socket.destroy()
}

import type { Server } from 'node:http'
import { serve } from '@hono/node-server'
import { WebSocketServer } from 'ws'
import { createService } from './app'
import { watchConnections } from './core/network'
import { emptyUploads, openUploads } from './core/uploads'

const port = Number(process.env.PORT || 4600)

const server = serve(
  {
    fetch: createService().fetch,
    port,
    // Anyone who can reach the service can control it, so it is open to other devices only when a phone needs it.
    hostname: process.env.QUILLORY_HOST || '127.0.0.1',
    websocket: { server: new WebSocketServer({ noServer: true }) },
    // The app sends message texts in the URL, percent-encoded, and they can be long.
    serverOptions: { maxHeaderSize: 256 * 1024 },
  },
  (address) => {
    const url = `http://localhost:${address.port}`
    openUploads(address.port)
    console.log(`Quillory service on ${url}`)
    process.send?.(url)
  },
) as Server // always a plain HTTP server, because no TLS options are given

watchConnections(server)

server.on('error', (error: NodeJS.ErrnoException) => {
  const isTaken = error.code === 'EADDRINUSE'
  console.error(isTaken ? `Port ${port} is in use. Choose another one: PORT=${port + 1} npm start` : error.message)
  process.exit(1)
})

process.on('exit', emptyUploads)
for (const end of ['SIGINT', 'SIGTERM', 'disconnect']) process.on(end, () => process.exit())

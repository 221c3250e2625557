import { upgradeWebSocket } from '@hono/node-server'
import type { Context } from 'hono'
import type { WSContext } from 'hono/ws'
import { conversationRecord } from '../conversations/records'
import { withNulls } from './nulls'
import { sessionOf, type Session } from './sessions'
import { state, unreadCount, type Client, type Customer, type Message } from './state'

interface Connection {
  /** The end of its address: client ids, or "null". */
  clients: string
  origin: string
  socket: WSContext
  /** Set by the frame that names a valid access token. */
  session?: Session
}

const connections = new Set<Connection>()
const refusedByPolicy = 1008

/** A connection hears nothing until it has said "OAuth2:" and a valid access token; a wrong one closes it. */
export const liveChannel = upgradeWebSocket((context: Context) => {
  let connection: Connection
  return {
    onOpen(_, socket) {
      connection = {
        clients: context.req.param('clients') ?? '',
        origin: new URL(context.req.url).origin,
        socket,
      }
      connections.add(connection)
    },
    onMessage({ data }, socket) {
      const token = /^OAuth2:(\S+)$/.exec(String(data))?.[1] ?? ''
      const session = sessionOf(token)
      if (!session?.isLetIn) return socket.close(refusedByPolicy, 'The access token is not valid.')
      connection.session = session
    },
    onClose() {
      connections.delete(connection)
    },
  }
})

/** A new text, for everybody who works on the account but its author: their app has added it already. */
export function pushMessage(client: Client, customer: Customer, message: Message, author?: string) {
  for (const connection of listeners(client)) {
    if (connection.session?.username !== author)
      send(connection, conversationRecord(client, customer, message, connection.origin))
  }
  pushUnreadCount(client)
}

export function markRead(client: Client, customer: Customer) {
  if (!customer.unread) return
  const read = customer.messages.slice(-customer.unread).map(({ id }) => id)
  customer.unread = 0
  pushUnreadCount(client, { readMessageIds: read.join(',') })
}

export function pushUnreadCount(client: Client, read: { readMessageIds?: string } = {}) {
  for (const connection of listeners(client))
    send(connection, { unreadMessageCount: unreadCount(clientsOf(connection)), ...read })
}

export function pushTo(client: Client, frame: object) {
  for (const connection of listeners(client)) send(connection, frame)
}

export function pushToAll(frame: object) {
  for (const connection of connections) if (connection.session) send(connection, frame)
}

export const openConnections = () =>
  [...connections].map(({ clients, session }) => ({ clients, authenticated: session !== undefined }))

export function closeAuthenticated() {
  for (const { session, socket } of connections)
    if (session) socket.close(refusedByPolicy, 'The access token is no longer valid.')
}

const listeners = (client: Client) => [...connections].filter((connection) => clientsOf(connection).includes(client))

/** The accounts a connection hears about: the user's among those in its address, else the session's. */
function clientsOf({ clients, session }: Connection) {
  if (!session) return []
  const allowed = state.users.get(session.username)?.clientIds ?? []
  const wanted = clients === 'null' ? session.clientIds : clients.split(',').filter((id) => allowed.includes(id))
  return wanted.flatMap((id) => state.clients.get(id) ?? [])
}

const send = ({ socket }: Connection, frame: object) => socket.send(withNulls(frame))

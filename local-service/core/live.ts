import { upgradeWebSocket } from '@hono/node-server'
import type { Context } from 'hono'
import type { WSContext } from 'hono/ws'
import { conversationRecord } from '../conversations/records'
import { withNulls } from './nulls'
import { sessionOf, type Session } from './sessions'
import { state, unreadCount, type Client, type Customer, type Message } from './state'

interface Connection {
  /** The last part of the connection's URL: client ids, or "null" for the accounts that the session works on */
  clients: string
  origin: string
  socket: WSContext
  /** Set once the app has sent a valid access token */
  session?: Session
}

const connections = new Set<Connection>()
const refusedByPolicy = 1008

/** The WebSocket for live updates. The app must first send "OAuth2:" and its access token. An invalid one closes it. */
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
      if (!session?.isSignedIn) return socket.close(refusedByPolicy, 'The access token is not valid.')
      connection.session = session
    },
    onClose() {
      connections.delete(connection)
    },
  }
})

/** Pushes a new message to all users of the account except its author, whose app has already added it. */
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

/** The accounts that a connection gets updates for: the user's own among those in its URL, or the session's. */
function clientsOf({ clients, session }: Connection) {
  if (!session) return []
  const allowed = state.users.get(session.username)?.clientIds ?? []
  const wanted = clients === 'null' ? session.clientIds : clients.split(',').filter((id) => allowed.includes(id))
  return wanted.flatMap((id) => state.clients.get(id) ?? [])
}

const send = ({ socket }: Connection, frame: object) => socket.send(withNulls(frame))

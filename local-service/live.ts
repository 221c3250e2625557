import { upgradeWebSocket } from '@hono/node-server'
import type { Context } from 'hono'
import type { WSContext } from 'hono/ws'
import { conversationRecord } from './records'
import { sessionOf } from './sessions'
import { state, unreadCount, type Client, type Customer, type Message } from './state'

interface Connection {
  /** The end of its address: client ids, or "null". */
  clients: string
  origin: string
  socket: WSContext
  /** Set by the first frame that names a valid access token. */
  username?: string
}

const connections = new Set<Connection>()
const refusedByPolicy = 1008

/** A connection gets nothing before it has said "OAuth2:" and an access token, and closes when the token is not valid. */
export const liveChannel = upgradeWebSocket((context: Context) => {
  let connection: Connection
  return {
    onOpen(_, socket) {
      connection = { clients: context.req.param('clients') ?? '', origin: new URL(context.req.url).origin, socket }
      connections.add(connection)
    },
    onMessage({ data }, socket) {
      const token = /^OAuth2:(\S+)$/.exec(String(data))?.[1] ?? ''
      const session = sessionOf(token)
      if (!session?.isLetIn) return socket.close(refusedByPolicy, 'The access token is not valid.')
      connection.username = session.username
    },
    onClose() {
      connections.delete(connection)
    },
  }
})

/** A new text, for everybody who works on the account but its author: their app has added it already. */
export function pushMessage(client: Client, customer: Customer, message: Message, author?: string) {
  for (const connection of listeners(client)) {
    if (connection.username !== author) send(connection, conversationRecord(client, customer, message, connection.origin))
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

export function pushToAll(frame: object) {
  for (const connection of connections) if (connection.username) send(connection, frame)
}

export const openConnections = () =>
  [...connections].map(({ clients, username }) => ({ clients, authenticated: username !== undefined }))

export function closeAuthenticated() {
  for (const { username, socket } of connections)
    if (username) socket.close(refusedByPolicy, 'The access token is no longer valid.')
}

const listeners = (client: Client) => [...connections].filter((connection) => clientsOf(connection).includes(client))

function clientsOf({ clients, username = '' }: Connection) {
  const allowed = state.users.get(username)?.clientIds ?? []
  const wanted = clients === 'null' ? allowed : allowed.filter((id) => clients.split(',').includes(id))
  return wanted.flatMap((id) => state.clients.get(id) ?? [])
}

const send = ({ socket }: Connection, frame: object) => socket.send(JSON.stringify(frame))

import type { WebSocket as ReconnectingSocket } from 'partysocket'

// partysocket 1.3 creates a `MessageEvent` for each message, but React Native 0.86 has no such class. It is defined
// before the library is loaded, hence `require`. Remove when React Native has the class, or the library does without.
globalThis.MessageEvent ??= class extends Event {
  data: unknown
  constructor(type: string, init?: { data?: unknown }) {
    super(type)
    this.data = init?.data
  }
} as unknown as typeof MessageEvent

const { default: Socket } = require('partysocket/ws') as { default: typeof ReconnectingSocket }

/** Opens a connection that reconnects by itself until it is closed. Each attempt calls `address`. */
export const openLiveSocket = (address: () => string) =>
  new Socket(address, [], { minReconnectionDelay: 500, maxReconnectionDelay: 8000, maxEnqueuedMessages: 0 })

export type LiveSocket = ReturnType<typeof openLiveSocket>

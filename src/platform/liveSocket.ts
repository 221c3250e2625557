import type { WebSocket as ReconnectingSocket } from 'partysocket'

// Phones lack MessageEvent, which the library needs as soon as it is loaded; an `import` would load it too early.
globalThis.MessageEvent ??= class extends Event {
  data: unknown
  constructor(type: string, init?: { data?: unknown }) {
    super(type)
    this.data = init?.data
  }
} as unknown as typeof MessageEvent

const { default: Socket } = require('partysocket/ws') as { default: typeof ReconnectingSocket }

/** A connection that comes back by itself until it is closed. The address is asked for at every attempt. */
export const openLiveSocket = (address: () => string) =>
  new Socket(address, [], { minReconnectionDelay: 500, maxReconnectionDelay: 8000, maxEnqueuedMessages: 0 })

export type LiveSocket = ReturnType<typeof openLiveSocket>

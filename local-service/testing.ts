import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { join } from 'node:path'
import type { RecordedRequest } from './core/dev'
import type { Sizes } from './sample'

export type { RecordedRequest }

/** Sends a request to one of the service's `/dev` endpoints, with which tests control it. */
interface Dev {
  (path: '/dev/requests'): Promise<RecordedRequest[]>
  /** Lists the open live connections. */
  (path: '/dev/live'): Promise<{ clients: string; authenticated: boolean }[]>
  /** Pushes a frame to all signed-in live connections. */
  (path: '/dev/live', frame: object): Promise<object>
  (path: '/dev/reset', size?: Sizes): Promise<object>
  /** Lets a customer text the business. `messageId` is 0 if the number is blocked. */
  (
    path: '/dev/incoming',
    message: { from: string; text: string; name?: string; clientId?: string },
  ): Promise<{ messageId: number }>
  (
    path: '/dev/fault',
    fault: {
      path: string
      method?: 'GET' | 'POST' | 'PUT' | 'DELETE'
      status?: number
      body?: unknown
      delayMs?: number
      drop?: 'before' | 'after'
      times?: number
    },
  ): Promise<object>
  /** While offline, the service cuts all API requests and live connections. */
  (path: '/dev/offline' | '/dev/online'): Promise<object>
  (path: '/dev/expire', tokens?: { refresh: boolean }): Promise<object>
}

export type Service = Awaited<ReturnType<typeof startService>>

/** The time zone of the service and of the browser tests, so that both agree on when a day begins. */
export const timeZone = 'America/New_York'

/** Starts a service on a free port. Its customers never text on their own, and its business is open every day. */
export async function startService({ env = {} }: { env?: Record<string, string> } = {}) {
  const service = spawn(process.execPath, ['--import', 'tsx', join(__dirname, 'main.ts')], {
    cwd: join(__dirname, '..'),
    env: { ...process.env, PORT: '0', QUILLORY_QUIET: '1', QUILLORY_OPEN_DAILY: '1', TZ: timeZone, ...env },
    // The service sends its URL through the IPC channel, and exits when this process ends and closes the channel.
    stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
  })
  const ended = once(service, 'exit')
  const [url = '']: string[] = await Promise.race([
    once(service, 'message'),
    ended.then(([code]) => Promise.reject(new Error(`The local service ended with code ${code} before it listened.`))),
  ])

  const dev: Dev = async (path: string, body?: object) => {
    const isRead = path === '/dev/requests' || (path === '/dev/live' && !body)
    const reply = await fetch(url + path, isRead ? {} : { method: 'POST', body: JSON.stringify(body ?? {}) })
    if (!reply.ok) throw new Error(`${path}: ${await reply.text()}`)
    return reply.json()
  }
  const stop = async () => {
    service.kill()
    await ended
  }
  return { url, dev, stop }
}

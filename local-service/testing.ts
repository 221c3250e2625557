import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { join } from 'node:path'
import type { RecordedRequest } from './core/dev'
import type { Sizes } from './sample'

export type { RecordedRequest }

/** The calls that steer the service. A call with a body is a POST; without one the lists are read. */
interface Dev {
  (path: '/dev/requests'): Promise<RecordedRequest[]>
  (path: '/dev/live'): Promise<{ clients: string; authenticated: boolean }[]>
  (path: '/dev/live', frame: object): Promise<object>
  (path: '/dev/reset', size?: Sizes): Promise<object>
  /** The message's id is 0 when the number is blocked. */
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
  /** Between the two, only these calls get through. */
  (path: '/dev/offline' | '/dev/online'): Promise<object>
  (path: '/dev/expire', tokens?: { refresh: boolean }): Promise<object>
}

export type Service = Awaited<ReturnType<typeof startService>>

/** Its days begin when those of the browser tests do. */
export const timeZone = 'America/New_York'

/** Starts a service of its own on a free port. Its customers never text unasked, and its business is open every day. */
export async function startService({ env = {} }: { env?: Record<string, string> } = {}) {
  const service = spawn(process.execPath, ['--import', 'tsx', join(__dirname, 'main.ts')], {
    cwd: join(__dirname, '..'),
    env: { ...process.env, PORT: '0', QUILLORY_QUIET: '1', QUILLORY_OPEN_DAILY: '1', TZ: timeZone, ...env },
    // The service tells its address through the last channel, and ends when that closes with this process.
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

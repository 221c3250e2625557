import type { CDPSession, Page, Request } from '@playwright/test'
import type { startService } from '../local-service/testing'

/** One of the two pages that are compared: the app or the bare app (bare.tsx), signed in to its own local service */
export type Side = {
  page: Page
  devtools: CDPSession
  service: Awaited<ReturnType<typeof startService>>
  /** The phone number of the topmost conversation */
  customer: string
  /** The page's pending requests */
  requests: Set<Request>
  close: () => Promise<void>
}

type Internals = {
  _connection: { toImpl: (page: Page) => { delegate: { _mainFrameSession: { _client: CDPSession } } } }
}

/**
 * Keeps the debugger from storing a copy of each reply, as Playwright lets it do. The page's main thread makes the copy,
 * and for a reply of several megabytes that takes as long as reading it. Playwright 1.66 has no option for this.
 */
export const keepNoReplies = (page: Page) =>
  (page as unknown as Internals)._connection
    .toImpl(page)
    .delegate._mainFrameSession._client.send('Network.enable', { maxTotalBufferSize: 1, maxResourceBufferSize: 1 })

/** Runs in every page before its scripts. Dispatches a window event for each WebSocket frame, to time what follows. */
export function announceFrames() {
  const Socket = WebSocket
  globalThis.WebSocket = class extends Socket {
    constructor(...address: ConstructorParameters<typeof Socket>) {
      super(...address)
      this.addEventListener('message', () => dispatchEvent(new Event('frame')))
    }
  }
}

/**
 * Measures the milliseconds until `text` is painted and nothing covers it, or until the next frame if no text is given.
 * Starts at the event `since`, or at the page's start.
 */
export async function timeToPaint(
  page: Page,
  act: () => Promise<unknown>,
  { since, text = '' }: { since?: 'click' | 'keydown' | 'frame'; text?: string },
) {
  if (!since) await act()
  const watch = await page.evaluateHandle(
    ({ since, text }) => {
      const isShown = () => {
        const { ORDERED_NODE_SNAPSHOT_TYPE } = XPathResult
        const found = document.evaluate(
          `//*[text()[contains(., "${text}")]]`,
          document,
          null,
          ORDERED_NODE_SNAPSHOT_TYPE,
        )
        for (let index = 0; index < found.snapshotLength; index++) {
          const node = found.snapshotItem(index) as Element
          const { x, y, width, height } = node.getBoundingClientRect()
          const onTop = document.elementFromPoint(x + width / 2, y + height / 2)
          if (onTop && (node.contains(onTop) || onTop.contains(node))) return true
        }
        return false
      }
      const time = new Promise<number>((resolve, reject) => {
        setTimeout(() => reject(new Error(`"${text}" did not show within a minute.`)), 60_000)
        const watchFrom = (start: number) => {
          const look = () => {
            // A timeout set in an animation frame runs after that frame is painted.
            if (!text || isShown()) setTimeout(() => resolve(performance.now() - start))
            else requestAnimationFrame(look)
          }
          requestAnimationFrame(look)
        }
        if (since) addEventListener(since, ({ timeStamp }) => watchFrom(timeStamp), { capture: true, once: true })
        else watchFrom(0)
      })
      return { time }
    },
    { since, text },
  )
  if (since) await act()
  return watch.evaluate(({ time }) => time)
}

const SPEED = 4000

export const scroll = ({ devtools }: Side, distance: number) =>
  devtools.send('Input.synthesizeScrollGesture', {
    x: 200,
    y: 600,
    yDistance: -distance,
    speed: SPEED,
    gestureSourceType: 'mouse',
  })

/** Scrolls, and counts the frames that were late and those in which a part of the list was blank. */
export async function watchScroll(side: Side, distance: number) {
  const counts = side.page.evaluate(
    (duration) =>
      new Promise<{ late: number; blank: number }>((resolve) => {
        let [late, blank] = [0, 0]
        const start = performance.now()
        let last = start
        const look = (now: number) => {
          if (now - last > 25) late++
          last = now
          // Where no row is rendered, the element is the list itself, which contains the text of all rows.
          const isEmpty = (y: number) => (document.elementFromPoint(200, y)?.textContent ?? '').length > 1000
          if ([200, 350, 500, 650].some(isEmpty)) blank++
          if (now - start < duration) requestAnimationFrame(look)
          else resolve({ late, blank })
        }
        requestAnimationFrame(look)
      }),
    (distance / SPEED) * 1000,
  )
  await scroll(side, distance)
  return counts
}

/** The processor time of the page's main thread so far, in milliseconds */
export async function workOf({ devtools }: Side) {
  const { metrics } = await devtools.send('Performance.getMetrics')
  return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1000
}

/** The main thread's processor time for an action, including the replies that it waits for and later renders */
export async function workFor(side: Side, act: () => Promise<unknown>) {
  await becomesQuiet(side)
  const before = await workOf(side)
  await act()
  await becomesQuiet(side)
  return (await workOf(side)) - before
}

/** Waits until the page has no pending requests and its main thread is idle. */
export async function becomesQuiet(side: Side) {
  let [before, now] = [-Infinity, await workOf(side)]
  while (side.requests.size > 0 || now - before > 10) {
    await side.page.waitForTimeout(250)
    before = now
    now = await workOf(side)
  }
}

export async function memoryOf(side: Side) {
  const { devtools } = side
  // Otherwise the screen that was just left may still be in memory.
  await becomesQuiet(side)
  await devtools.send('HeapProfiler.collectGarbage')
  return (await devtools.send('Runtime.getHeapUsage')).usedSize
}

import { useEffect, useRef } from 'react'
import { signal } from '@/app/signal'

const FIRST_PAUSE_MS = 1000
const LONGEST_PAUSE_MS = 30_000

/** Counts how often the live connection has opened. Each time shows that the server can be reached again. */
export const liveOpenings = signal(0)

/**
 * Resolves to false if the attempt failed, as `runCall` does. Only then is it repeated. `isWanted` is false once the
 * attempts have been stopped.
 */
type Attempt = (isWanted: () => boolean) => Promise<boolean | undefined>

/**
 * Repeats background work until it succeeds, with growing pauses, which end when the live connection opens. The user
 * isn't asked to retry, since they didn't start it. Returns a function that stops the attempts.
 */
export function keepTrying(attempt: Attempt) {
  let isActive = true
  let endPause = () => {}
  const stopListening = liveOpenings.subscribe(() => endPause())
  const stop = () => {
    isActive = false
    stopListening()
    endPause()
  }
  const run = async () => {
    for (let pauseMs = FIRST_PAUSE_MS; isActive; pauseMs = Math.min(pauseMs * 2, LONGEST_PAUSE_MS)) {
      // Created before the attempt, which may fail late: if the connection opens meanwhile, there is no pause.
      const paused = new Promise<void>((resolve) => (endPause = resolve))
      if ((await attempt(() => isActive)) !== false) return stop()
      const pause = setTimeout(endPause, pauseMs)
      await paused
      clearTimeout(pause)
    }
  }
  void run()
  return stop
}

/** `keepTrying` for components: a new call replaces the attempts of the last one, and unmounting stops them. */
export function useKeepTrying() {
  const stop = useRef<() => void>(undefined)
  useEffect(() => () => stop.current?.(), [])
  return (attempt: Attempt) => {
    stop.current?.()
    stop.current = keepTrying(attempt)
  }
}

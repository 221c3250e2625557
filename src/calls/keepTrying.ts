import { useEffect, useRef } from 'react'

const FIRST_PAUSE_MS = 1000
const LONGEST_PAUSE_MS = 30_000

/** Resolves to false if the attempt failed, as `runCall` does. Only then is it repeated. */
type Attempt = () => Promise<boolean | undefined>

/**
 * Repeats background work until it succeeds, with growing pauses. The user isn't asked to retry, since they didn't
 * start it. Returns a function that stops the attempts.
 */
export function keepTrying(attempt: Attempt) {
  let isActive = true
  let pause: ReturnType<typeof setTimeout>
  const run = async (pauseMs: number) => {
    if ((await attempt()) !== false || !isActive) return
    pause = setTimeout(() => void run(Math.min(pauseMs * 2, LONGEST_PAUSE_MS)), pauseMs)
  }
  void run(FIRST_PAUSE_MS)
  return () => {
    isActive = false
    clearTimeout(pause)
  }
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

import { useEffect, useRef } from 'react'

const FIRST_PAUSE_MS = 1000
const LONGEST_PAUSE_MS = 30_000

/** Completes as `runCall` does: false after a failure, and only that is tried again. */
type Attempt = () => Promise<boolean | undefined>

/** Repeats what nobody asked for and must get done all the same, with growing pauses. Returns what gives it up. */
export function keepTrying(attempt: Attempt) {
  let isWanted = true
  let pause: ReturnType<typeof setTimeout>
  const run = async (pauseMs: number) => {
    if ((await attempt()) !== false || !isWanted) return
    pause = setTimeout(() => void run(Math.min(pauseMs * 2, LONGEST_PAUSE_MS)), pauseMs)
  }
  void run(FIRST_PAUSE_MS)
  return () => {
    isWanted = false
    clearTimeout(pause)
  }
}

/** `keepTrying` for a screen: a new start takes the place of the last one, and all ends with the screen. */
export function useKeepTrying() {
  const giveUp = useRef<() => void>(undefined)
  useEffect(() => () => giveUp.current?.(), [])
  return (attempt: Attempt) => {
    giveUp.current?.()
    giveUp.current = keepTrying(attempt)
  }
}

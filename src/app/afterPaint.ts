import { useEffect, useEffectEvent, useState } from 'react'

/** Runs something once the next picture stands, so that it doesn't hold that one up. Returns what calls it off. */
export function afterPaint(run: () => void) {
  let task: ReturnType<typeof setTimeout> | undefined
  // What is queued while a picture is being made runs when it is painted.
  const frame = requestAnimationFrame(() => (task = setTimeout(run)))
  return () => {
    cancelAnimationFrame(frame)
    clearTimeout(task)
  }
}

/** The same value, one picture later. One that keeps changing doesn't put that off. */
export function usePaintedLater<T>(value: T) {
  const [painted, setPainted] = useState(value)
  const isBehind = value !== painted
  const catchUp = useEffectEvent(() => setPainted(value))
  useEffect(() => (isBehind ? afterPaint(() => catchUp()) : undefined), [isBehind, painted])
  return painted
}

/** Whether what a person waits for has been painted. From then on it stays so, and the less urgent may begin. */
export function useOncePainted(isThere: boolean) {
  const [wasPainted, setPainted] = useState(false)
  useEffect(() => (isThere && !wasPainted ? afterPaint(() => setPainted(true)) : undefined), [isThere, wasPainted])
  return wasPainted
}

import { useEffect, useEffectEvent, useState } from 'react'

/**
 * Runs a callback after the next frame has been painted, so that it doesn't delay that frame. Returns a function that
 * cancels it.
 */
export function afterPaint(run: () => void) {
  let task: ReturnType<typeof setTimeout> | undefined
  // A timeout that is set in an animation frame's callback runs after that frame has been painted.
  const frame = requestAnimationFrame(() => (task = setTimeout(run)))
  return () => {
    cancelAnimationFrame(frame)
    clearTimeout(task)
  }
}

/**
 * Returns `value`, one frame late, so that slow content can render after the urgent part. A value that changes in every
 * frame still gets through.
 */
export function useAfterPaint<T>(value: T) {
  const [painted, setPainted] = useState(value)
  const isBehind = value !== painted
  const catchUp = useEffectEvent(() => setPainted(value))
  useEffect(() => (isBehind ? afterPaint(() => catchUp()) : undefined), [isBehind, painted])
  return painted
}

/**
 * Returns true once the content that the user is waiting for (`isThere`) has been painted, and stays true. Less urgent
 * work can start then.
 */
export function useIsPainted(isThere: boolean) {
  const [wasPainted, setPainted] = useState(false)
  useEffect(() => (isThere && !wasPainted ? afterPaint(() => setPainted(true)) : undefined), [isThere, wasPainted])
  return wasPainted
}

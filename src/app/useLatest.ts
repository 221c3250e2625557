import { useCallback, useLayoutEffect, useRef } from 'react'

/** A function that never changes and always runs the newest handler: for what ends long after it began. */
export function useLatest<Args extends unknown[]>(handler: (...args: Args) => void) {
  const latest = useRef(handler)
  useLayoutEffect(() => {
    latest.current = handler
  })
  return useCallback((...args: Args) => latest.current(...args), [])
}

import { useCallback, useLayoutEffect, useRef } from 'react'

/**
 * Returns a function that stays the same across renders and always calls the newest `handler`. For callbacks of long
 * operations.
 */
export function useLatest<Args extends unknown[], Result>(handler: (...args: Args) => Result) {
  const latest = useRef(handler)
  useLayoutEffect(() => {
    latest.current = handler
  })
  return useCallback((...args: Args) => latest.current(...args), [])
}

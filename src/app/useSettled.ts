import { useEffect, useState } from 'react'

const PAUSE_MS = 500

/**
 * Debounces a text that the user types: returns its value after a pause of `PAUSE_MS`. The returned setter changes the
 * value without a delay.
 */
export function useSettled(text: string) {
  const [settled, setSettled] = useState(text)
  useEffect(() => {
    const pause = setTimeout(() => setSettled(text), PAUSE_MS)
    return () => clearTimeout(pause)
  }, [text])
  return [settled, setSettled] as const
}

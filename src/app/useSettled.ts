import { useEffect, useState } from 'react'

const PAUSE_MS = 500

/** What is being typed, as it stood at the last pause. The setter doesn't wait for one. */
export function useSettled(text: string) {
  const [settled, setSettled] = useState(text)
  useEffect(() => {
    const pause = setTimeout(() => setSettled(text), PAUSE_MS)
    return () => clearTimeout(pause)
  }, [text])
  return [settled, setSettled] as const
}

import { useState } from 'react'
import { useSettled } from '@/app/useSettled'

/** A list's search line. `text` is what stands in it; `sought` follows when the typing pauses, for the server. */
export function useSearch(placeholder: string, initial = '') {
  const [text, onChange] = useState(initial)
  const [sought, setSought] = useSettled(text)
  return { placeholder, text, sought, onChange, onSubmit: () => setSought(text) }
}

export type Search = ReturnType<typeof useSearch>

export type Texts = readonly (string | null | undefined)[]

/** The search on the device: from the second character on, anywhere in a text, whatever the case. */
export function found<T>(records: readonly T[], text: string, textsOf: (record: T) => Texts) {
  const sought = text.trim().toLowerCase()
  if (sought.length < 2) return records
  return records.filter((record) => textsOf(record).some((each) => each?.toLowerCase().includes(sought)))
}

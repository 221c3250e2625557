import { useState } from 'react'
import { useSettled } from '@/app/useSettled'

/**
 * The state of a list's search field. `text` is its current text. `settledText` is the same text after the user has
 * paused typing, for searches on the server.
 */
export function useSearch(placeholder: string, initial = '') {
  const [text, onChange] = useState(initial)
  const [settledText, setSettledText] = useSettled(text)
  return { placeholder, text, settledText, onChange, onSubmit: () => setSettledText(text) }
}

export type Search = ReturnType<typeof useSearch>

export type Texts = readonly (string | null | undefined)[]

/**
 * Searches on the device: returns the records with a text that contains `text`, ignoring case. A single character
 * doesn't filter yet.
 */
export function filterByText<T>(records: readonly T[], text: string, textsOf: (record: T) => Texts) {
  const searchText = text.trim().toLowerCase()
  if (searchText.length < 2) return records
  return records.filter((record) => textsOf(record).some((each) => each?.toLowerCase().includes(searchText)))
}

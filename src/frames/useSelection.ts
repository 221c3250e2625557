import { useState } from 'react'
import { useStore } from '@/app/store'

/**
 * The selection mode of a list. It stores the records, not only their ids, so that they stay selected while a search
 * hides their rows. `rows` are the list's current records. The mode ends when a support user selects other clients.
 */
export function useSelection<T>(idOf: (record: T) => string | number, rows: readonly T[] = []) {
  const [selected, setSelected] = useState<ReadonlyMap<string, T>>()
  const { selClient } = useStore('selClient')
  const [selectedFor, setSelectedFor] = useState(selClient)
  if (selectedFor !== selClient) {
    setSelectedFor(selClient)
    setSelected(undefined)
  }
  const keyOf = (record: T) => String(idOf(record))
  // A record may have changed since it was selected. Use the current one: a group text must go to its new number.
  const current = new Map(selected?.size ? rows.map((row) => [keyOf(row), row]) : [])
  return {
    isOn: selected !== undefined,
    records: [...(selected ?? [])].map(([key, record]) => current.get(key) ?? record),
    has: (record: T) => selected?.has(keyOf(record)) ?? false,
    /** Selects exactly these records, and turns the selection mode on. */
    select: (records: readonly T[] = []) => setSelected(new Map(records.map((record) => [keyOf(record), record]))),
    toggle: (record: T) =>
      setSelected((before) => {
        const next = new Map(before)
        if (!next.delete(keyOf(record))) next.set(keyOf(record), record)
        return next
      }),
    end: () => setSelected(undefined),
  }
}

export type Selection<T> = ReturnType<typeof useSelection<T>>

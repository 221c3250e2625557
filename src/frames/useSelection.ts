import { useState } from 'react'
import { useStore } from '@/app/store'

/** What the selection needs to know of a list that is loaded in pages: see `usePagedList`. */
type List<T> = { data?: readonly T[]; isError?: boolean; isPending?: boolean; isSearching?: boolean; more?: object }

/**
 * The selection mode of a list. It stores the records, not only their ids, so that they stay selected while a search
 * hides their rows. `list` has the current records. The mode ends when a support user selects other clients.
 */
export function useSelection<T>(
  idOf: (record: T) => string | number,
  { data, isError, isPending, isSearching, more }: List<T> = {},
) {
  const [selected, setSelected] = useState<ReadonlyMap<string, T>>()
  const { selClient } = useStore('selClient')
  const [selectedFor, setSelectedFor] = useState(selClient)
  if (selectedFor !== selClient) {
    setSelectedFor(selClient)
    setSelected(undefined)
  }
  const keyOf = (record: T) => String(idOf(record))
  const rows = data ?? []
  // A record may have changed since it was selected. Use the current one: a group text must go to its new number.
  const current = new Map(selected?.size ? rows.map((row) => [keyOf(row), row]) : [])

  /** The keys of all rows when a delete failed, until the list has been refetched */
  const [before, setBefore] = useState<readonly string[]>()
  const isOtherList = !data || isSearching
  if (before && (isOtherList || !isError)) {
    setBefore(undefined)
    // Who is hidden by a search now, or is on a page that is no longer loaded, may still exist.
    const expected = isOtherList ? [] : before.slice(0, more ? rows.length : undefined)
    const gone = new Set(expected.filter((key) => !current.has(key)))
    setSelected(selected && new Map([...selected].filter(([key]) => !gone.has(key))))
  }

  return {
    isOn: selected !== undefined,
    /** Whether the rows lack the user's last change. The selection can't be used then: it may have deleted records. */
    isPending,
    records: [...(selected ?? [])].map(([key, record]) => current.get(key) ?? record),
    has: (record: T) => selected?.has(keyOf(record)) ?? false,
    /** Selects exactly these records, and turns the selection mode on. */
    select: (records: readonly T[] = []) => setSelected(new Map(records.map((record) => [keyOf(record), record]))),
    toggle: (record: T) =>
      setSelected((old) => {
        const next = new Map(old)
        if (!next.delete(keyOf(record))) next.set(keyOf(record), record)
        return next
      }),
    end: () => setSelected(undefined),
    /**
     * Call this when the selected records couldn't be deleted. The server may have done it and only its reply was lost,
     * so records that are missing after the next refetch are deselected.
     */
    deleteFailed: () => setBefore(rows.map(keyOf)),
  }
}

export type Selection<T> = ReturnType<typeof useSelection<T>>

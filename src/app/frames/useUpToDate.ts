import type { InfiniteData, Query } from '@tanstack/react-query'
import { useEffect } from 'react'
import { queryOf, refetchQuery } from '@/app/calls/queries'
import { covering } from '@/app/calls/runCall'
import { rootRef } from '@/app/navigation/go'
import { rememberList, updateViews } from '@/app/navigation/listedRecords'
import { useOnReturn } from '@/app/navigation/useOnReturn'

/** How long a reply counts as new */
const FRESH_MS = 60_000

type Options<T> = {
  /** What the list shows. A change of it is passed on to the views that are open. */
  data: unknown
  /** The query that the records come from, if not the one that has brought `data` */
  query?: () => Query | undefined
  /** The records in that query's data: all of a list, and of its pages, unless told */
  recordsIn?: (data: unknown) => readonly T[]
  /** Fetches less than the whole list, where one record is enough */
  refreshOne?: (record: T) => Promise<unknown>
  idOf: (record: T) => string | number
}

const rowsIn = (data: unknown) =>
  Array.isArray(data)
    ? data
    : ((data as InfiniteData<{ rows: [] }> | undefined)?.pages ?? []).flatMap(({ rows }) => rows)

/** Resolves when the query's data is new. Returns nothing when it already is. */
function refresh(query?: Query, refetch?: () => Promise<unknown>) {
  if (!query) return undefined
  const { data, dataUpdatedAt, fetchStatus, fetchMeta } = query.state
  const arriving = fetchStatus === 'fetching' ? query.promise?.catch(() => undefined) : undefined
  // A next page that is being loaded makes the earlier ones no newer.
  if (arriving && !fetchMeta?.fetchMore) return arriving
  if (data === undefined || Date.now() - dataUpdatedAt < FRESH_MS) return undefined
  const read = () => refetch?.() ?? refetchQuery(query)
  return arriving ? arriving.then(read) : read()
}

/**
 * Keeps a list up to date: it is fetched again when it comes back into view or when one of its editors opens, unless
 * its last reply is new. Returns a function that is called with a record before a screen is opened with it.
 */
export function useUpToDate<T>({ data, query, recordsIn = rowsIn, refreshOne, idOf }: Options<T>) {
  const findSource = () => (query ? query() : queryOf(data))
  useOnReturn(() => refresh(findSource()))
  useEffect(() => updateViews(rootRef), [data])

  return function remember(record: T, source = findSource()) {
    if (!source || typeof record !== 'object' || record === null) return
    const id = String(idOf(record))
    rememberList(record, {
      now() {
        // A change has been saved that the list doesn't have yet.
        if (source.state.isInvalidated) return undefined
        const found = recordsIn(source.state.data).find((other) => String(idOf(other)) === id)
        if (found) remember(found, source)
        return found as object | undefined
      },
      refresh({ covers }) {
        const refreshing = refresh(source, refreshOne && (() => refreshOne(record)))
        return covers && refreshing ? covering(refreshing) : refreshing
      },
    })
  }
}

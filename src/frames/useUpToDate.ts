import { useRoute } from '@react-navigation/native'
import type { InfiniteData, Query } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef } from 'react'
import { rootRef } from '@/app/navigation/go'
import { rememberList, updateViews } from '@/app/navigation/listedRecords'
import { useOnReturn } from '@/app/navigation/useOnReturn'
import { useLatest } from '@/app/useLatest'
import { FRESH_MS, fetchStartOf, queryOf, refetchQuery } from '@/calls/queries'
import { withBusyOverlay } from '@/calls/runCall'

type Options<T> = {
  /** What the list shows. When it changes, open views get the current record. */
  data: unknown
  /** The query with the records. Default: the one whose result is `data`. */
  query?: () => Query | undefined
  /** Finds the records in that query's data. Default: the data is a list, or the pages of `usePagedList`. */
  recordsIn?: (data: unknown) => readonly T[]
  /** Refetches only the part with this record. Default: the whole query. */
  refreshOne?: (record: T) => Promise<unknown>
  idOf: (record: T) => string | number
  /** Whether the list offers to edit a record. If a refetch shows that it no longer does, the editor doesn't open. */
  offersEdit?: (record: T) => boolean
  /** Refetches the list before every edit, however fresh it is. Default: only if it is over a minute old. */
  refetchesBeforeEdit?: boolean
}

const rowsIn = (data: unknown) =>
  Array.isArray(data)
    ? data
    : ((data as InfiniteData<{ rows: [] }> | undefined)?.pages ?? []).flatMap(({ rows }) => rows)

/** Refetches the query, or returns undefined if it is up to date. Waits for a refetch that is already running. */
function refresh(
  query: Query,
  refetch: () => Promise<unknown> = () => refetchQuery(query),
  freshMs = FRESH_MS,
): Promise<unknown> | undefined {
  const { dataUpdatedAt, isInvalidated, fetchStatus, fetchMeta } = query.state
  const isFresh = (time: number) => Date.now() - time < freshMs
  const arriving = fetchStatus === 'fetching' ? query.promise?.catch(() => undefined) : undefined
  // A running request for the next page doesn't count: it doesn't refetch the earlier pages.
  const isRefetching = arriving !== undefined && !fetchMeta?.fetchMore
  const startedAt = fetchStartOf(query)
  if (isRefetching && isFresh(startedAt)) return arriving
  // Data stays invalidated if its last refetch has failed.
  if (!isRefetching && !isInvalidated && isFresh(Math.min(startedAt, dataUpdatedAt))) return undefined
  // The running request loads only the next page, or it was sent before the app went to the background.
  if (arriving) return arriving.then(() => refresh(query, refetch, freshMs))
  return refetch()
}

/**
 * Keeps a list up to date: refetches it when it comes back into view and before one of its editors opens, unless the
 * last fetch was less than a minute ago. Returns a function that must be called with a record before it is passed to
 * another screen.
 */
export function useUpToDate<T>({
  data,
  query,
  recordsIn = rowsIn,
  refreshOne,
  idOf,
  offersEdit = () => true,
  refetchesBeforeEdit,
}: Options<T>) {
  const { name: route } = useRoute()
  // `useLatest`, because the list can go on to another query while a record is open: a saved appointment takes the
  // calendar to its new day.
  const findQuery = useLatest(() => (query ? query() : queryOf(data)))
  const refetchFor = useLatest((record: T, source: Query) => (refreshOne ? refreshOne(record) : refetchQuery(source)))
  const lastFound = useRef<Query>(undefined)
  /** Between a refetch and the next render, the query can't be found by its old data. */
  const findSource = () => (lastFound.current = findQuery() ?? lastFound.current)

  useOnReturn(() => {
    const source = findSource()
    if (source?.state.data !== undefined) void refresh(source)
  })
  const onData = useEffectEvent(() => {
    // Its rows can stay on the screen while the next search runs, when no screen uses their query any more.
    findSource()
    updateViews(rootRef)
  })
  useEffect(() => onData(), [data])

  return function remember(record: T) {
    if (typeof record !== 'object' || record === null) return
    if (!findSource()) {
      if (__DEV__)
        throw new Error('No query has returned the rows of this list. Rows that are converted need `withRows`.')
      return
    }
    const id = String(idOf(record))
    rememberList(record, {
      route,
      id,
      now() {
        const { data: loaded, isInvalidated } = findSource()?.state ?? {}
        if (loaded === undefined || isInvalidated) return undefined
        const found = recordsIn(loaded).find((other) => String(idOf(other)) === id)
        if (found) remember(found)
        return found as object | undefined
      },
      // If the list didn't offer it before either, the user has pressed "Edit" in the record's view.
      isEditable: (now) => offersEdit(now as T) || !offersEdit(record),
      refresh({ forEditor }) {
        const source = findSource()
        const freshMs = forEditor && refetchesBeforeEdit ? 0 : FRESH_MS
        const refreshing = source && refresh(source, () => refetchFor(record, source), freshMs)
        if (!refreshing || !forEditor) return refreshing
        return withBusyOverlay(refreshing).then(() => {
          if (source.state.isInvalidated) throw new Error('The list couldn’t be refetched')
        })
      },
    })
  }
}

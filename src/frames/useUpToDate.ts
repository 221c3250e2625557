import { useRoute } from '@react-navigation/native'
import type { Query } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef } from 'react'
import { rootRef } from '@/app/navigation/go'
import { rememberList, updateViews } from '@/app/navigation/listedRecords'
import { useOnReturn } from '@/app/navigation/useOnReturn'
import { useLatest } from '@/app/useLatest'
import { FRESH_MS, fetchStartOf, queryOf, refetchEach, refetchQuery } from '@/calls/queries'
import { runRead } from '@/calls/runCall'
import type { ServiceResult } from '@/services/send'
import { watchSession } from '@/services/tokens'

type Options<T> = {
  /** What the list shows. When it changes, open views get the current record. */
  data: unknown
  /** The queries with the records, such as one for each page. Default: the one whose result is `data`. */
  queries?: () => Query[]
  /** Finds the records in the data of a query. Default: the data is a list. */
  recordsIn?: (data: unknown) => readonly T[]
  /** Refetches only what is needed for this record. Default: its whole query. */
  refreshOne?: (record: T) => Promise<unknown>
  idOf: (record: T) => string | number
  /** Whether the list offers to edit a record. If a refetch shows that it no longer does, the editor doesn't open. */
  offersEdit?: (record: T) => boolean
  /** Refetches the list before every edit, however fresh it is. Default: only if it is over a minute old. */
  refetchesBeforeEdit?: boolean
}

/** A time in the future isn't fresh: the device's clock has been set back since. */
const isFresh = (time: number, freshMs = FRESH_MS) => Math.abs(Date.now() - time) < freshMs

const asList = <T>(data: unknown) => data as readonly T[]

/**
 * Refetches a query, or returns undefined if it is up to date. If a fetch is already running, waits for that, and then
 * checks again if it was sent too long ago: before the app went to the background.
 */
function refresh(
  query: Query,
  refetch: () => Promise<unknown> = () => refetchQuery(query),
  freshMs = FRESH_MS,
): Promise<unknown> | undefined {
  const { dataUpdatedAt, isInvalidated, fetchStatus } = query.state
  const startedAt = fetchStartOf(query)
  if (fetchStatus === 'fetching') {
    const arriving = refetchQuery(query)
    return isFresh(startedAt, freshMs) ? arriving : arriving.then(() => refresh(query, refetch, freshMs))
  }
  // Data stays invalidated if its last refetch has failed.
  return isInvalidated || !isFresh(Math.min(startedAt, dataUpdatedAt), freshMs) ? refetch() : undefined
}

/**
 * Keeps a list up to date: refetches it when it comes back into view and before one of its editors opens, unless the
 * last fetch was less than a minute ago. Returns a function that must be called with a record before it is passed to
 * another screen.
 */
export function useUpToDate<T>({
  data,
  queries,
  recordsIn = asList<T>,
  refreshOne,
  idOf,
  offersEdit = () => true,
  refetchesBeforeEdit,
}: Options<T>) {
  const { name: route } = useRoute()
  // `useLatest`, because the list can go on to another query while a record is open: a saved appointment takes the
  // calendar to its new day.
  const findQueries = useLatest(() => (queries ? queries() : queryOf(data)))
  const refetchFor = useLatest((record: T, source: Query) => (refreshOne ? refreshOne(record) : refetchQuery(source)))
  const lastFound = useRef<Query[]>([])
  /** Between a refetch and the next render, the queries can't be found by their old data. */
  const findSources = () => {
    const found = findQueries()
    if (found.length > 0) lastFound.current = found
    return lastFound.current
  }

  useOnReturn(() => {
    // Those that are pending are being refetched after a write.
    const loaded = findSources().filter(({ state }) => state.data !== undefined && state.status !== 'pending')
    // If some pages of a list are old, refetch all: a new record on one page moves the last one to the next page.
    const isAnyOld = loaded.some(({ state }) => !isFresh(state.dataUpdatedAt))
    void refetchEach(loaded, (source) => refresh(source) ?? (isAnyOld && refetchQuery(source)))
  })
  const onData = useEffectEvent(() => {
    // Its rows can stay on the screen while the next search runs, when no screen uses their query any more.
    findSources()
    updateViews(rootRef)
  })
  useEffect(() => onData(), [data])

  return function remember(record: T) {
    if (typeof record !== 'object' || record === null) return
    if (findSources().length === 0) {
      if (__DEV__)
        throw new Error('No query has returned the rows of this list. Rows that are converted need `withRows`.')
      return
    }
    const id = String(idOf(record))
    const findIn = ({ state }: Query) =>
      state.data === undefined ? undefined : recordsIn(state.data).find((other) => String(idOf(other)) === id)
    const findNow = () =>
      findSources()
        .filter(({ state }) => !state.isInvalidated)
        .map(findIn)
        .find((found) => found !== undefined)

    rememberList(record, {
      route,
      id,
      now() {
        const found = findNow()
        if (found) remember(found)
        return found as object | undefined
      },
      // If the list didn't offer it before either, the user has pressed "Edit" in the record's view.
      isEditable: (now) => offersEdit(now as T) || !offersEdit(record),
      refresh({ forEditor }) {
        const sources = findSources()
        const source = sources.find(findIn) ?? sources[0]
        const freshMs = forEditor && refetchesBeforeEdit ? 0 : FRESH_MS
        const refreshing = source && refresh(source, () => refetchFor(record, source), freshMs)
        if (!refreshing || !forEditor) return refreshing

        const assertSameSession = watchSession()
        const findRecord = async (): Promise<ServiceResult> => {
          await refreshing
          // The record may have moved to another page.
          if (!source.state.isInvalidated && !findNow()) await refetchEach(sources, refresh)
          assertSameSession()
          if (!findNow() && sources.some(({ state }) => state.isInvalidated))
            throw new Error('The list couldn’t be refetched')
          return { status: true, data: undefined, message: '', expire: false }
        }
        return runRead(findRecord())
      },
    })
  }
}

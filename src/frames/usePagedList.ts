import {
  hashKey,
  useQueries,
  // oxlint-disable-next-line no-restricted-imports -- `useKeptCurrent` is called once for all pages
  useQuery,
  type QueryKey,
  type UseQueryResult,
} from '@tanstack/react-query'
import { useState } from 'react'
import { FRESH_MS, findQueries, needsRefetch, queryClient, refetchWith } from '@/calls/queries'
import type { Policy } from '@/calls/runCall'
import { useKeptCurrent } from '@/calls/useQuery'

export type Page<T> = { rows: readonly T[]; hasMore: boolean; total?: number }

type Options<T> = {
  /** The cache key without the search text and the page number, which are added to it */
  queryKey: QueryKey
  searchText?: string
  /** Fetches one page of the rows that match the search text. The first one has the number 1. */
  page: (pageNumber: number, searchText: string) => Promise<Page<T>>
  idOf: (record: T) => string | number
}

/** The number of pages that a list shows is cached too, so that it is forgotten together with them. */
const countKey = (listKey: QueryKey) => ['pageCount', ...listKey]

/** Keeps only the first page of each list whose key starts with `queryKey`. */
export function dropLaterPages(queryKey: QueryKey) {
  queryClient.setQueriesData({ queryKey: countKey(queryKey) }, 1)
  queryClient.removeQueries({ queryKey, predicate: (query) => Number(query.queryKey.at(-1)) > 1 })
}

/**
 * All rows of the pages, each only once: when another user adds a record, a row can move to the next page and would
 * come twice.
 */
const uniqueRows = <T>(pages: readonly Page<T>[], idOf: Options<T>['idOf']) => [
  ...new Map(pages.flatMap(({ rows }) => rows.map((row) => [String(idOf(row)), row] as const))).values(),
]

function summaryOf<T>(pages: UseQueryResult<Page<T>>[]) {
  const last = pages.at(-1)
  const hasNext = last?.data?.hasMore === true && last.data.rows.length > 0
  return {
    loaded: pages.flatMap(({ data }) => data ?? []),
    hasAnyFailed: pages.some(needsRefetch),
    isPending: pages.some((page) => page.isPending && page.data),
    // A page that lacks a change stays pending when its refetch fails, and keeps that error during the next attempts. A
    // next page that has never loaded doesn't count: the user can ask for it again with "Show More".
    isError: pages.some((page, index) => (page.isError || page.error !== null) && (index === 0 || page.data)),
    hasNext,
    hasMore: hasNext || (pages.length > 1 && !last?.data),
    isLoadingMore: last?.isLoading === true,
  }
}

/**
 * A list for `ListScreen` that the server sends page by page. Each page is a query of its own, so a page that was lost
 * is refetched alone. Each search text has pages of its own too.
 */
export function usePagedList<T>({ queryKey, searchText = '', page, idOf }: Options<T>) {
  const pageQuery = (text: string, number: number) => ({
    queryKey: [...queryKey, text, number],
    queryFn: () => page(number, text),
    staleTime: FRESH_MS,
    gcTime: 0,
    meta: {
      // Without an old page, the rows behind it would look like the beginning of the list.
      keepsOldData: true,
      // The other pages load by themselves. If one fails, "Show More" appears.
      policy: number > 1 ? 'backgroundInSession' : undefined,
    } as const,
    // Both hooks below use the first page. Without this, the second one would repeat a request that has just failed.
    retryOnMount: false,
  })

  // Until the first page of a new search has loaded, the rows of the last one stay visible, but never those of another
  // list.
  const first = useQuery(pageQuery(searchText, 1))
  const list = hashKey(queryKey)
  const [shown, setShown] = useState({ list, text: searchText })
  const isSearching = first.isPending && shown.list === list && shown.text !== searchText
  const text = isSearching ? shown.text : searchText
  if (shown.list !== list || shown.text !== text) setShown({ list, text })

  const ownCountKey = countKey([...queryKey, text])
  const { data: count } = useQuery({
    queryKey: ownCountKey,
    queryFn: () => 1,
    initialData: 1,
    staleTime: 'static',
    gcTime: 0,
  })
  const setCount = (pageCount: number) => queryClient.setQueryData(ownCountKey, pageCount)

  const queries = Array.from({ length: count }, (_, index) => pageQuery(text, index + 1))
  const pages = useQueries({ queries, combine: summaryOf<T> })
  const pageKeys = queries.map((query) => query.queryKey)
  useKeptCurrent(pages.hasAnyFailed, pageKeys)

  const loadMore = (policy?: Policy) => {
    if (pages.hasNext) return setCount(count + 1)
    const options = { ...refetchWith(policy), cancelRefetch: false }
    void queryClient.refetchQueries({ queryKey: pageKeys.at(-1), exact: true }, options)
  }

  return {
    data: pages.loaded.length > 0 ? uniqueRows(pages.loaded, idOf) : undefined,
    total: pages.loaded.at(-1)?.total,
    isError: pages.isError,
    isPending: pages.isPending,
    isFetching: first.isFetching,
    isSearching,
    queries: () => findQueries(pageKeys),
    recordsIn: (data: unknown) => (data as Page<T>).rows,
    /** Drops all pages but the first, and refetches that. */
    refetch() {
      dropLaterPages([...queryKey, searchText])
      return first.refetch()
    },
    more: pages.hasMore && !isSearching ? { isLoading: pages.isLoadingMore, load: loadMore } : undefined,
  }
}

import {
  hashKey,
  useInfiniteQuery,
  useQueryClient,
  type InfiniteData,
  type Query,
  type QueryKey,
} from '@tanstack/react-query'
import { changeData, refetchQuery } from '@/calls/queries'
import { isOutdated, useKeptCurrent } from '@/calls/useQuery'

export type Page<T> = { rows: readonly T[]; hasMore: boolean; total?: number }

type Options<T> = {
  /** The cache key without the search text, which is added to it */
  queryKey: QueryKey
  /** The search text */
  searchText?: string
  /** Fetches one page. The first one has the number 1. */
  page: (pageNumber: number) => Promise<Page<T>>
  idOf: (record: T) => string | number
}

/**
 * All rows of the pages, each only once: when another user adds a record, a row can move to the next page and would
 * come twice.
 */
const uniqueRows = <T>(pages: readonly Page<T>[], idOf: Options<T>['idOf']) => [
  ...new Map(pages.flatMap(({ rows }) => rows.map((row) => [String(idOf(row)), row] as const))).values(),
]

/** The requests for later pages that `readPage` has started, by query and page number */
const prefetched = new WeakMap<object, Map<number, Promise<unknown>>>()

/**
 * When React Query refetches a list, it fetches the pages one after the other. To save time, the request for the first
 * page also starts those for all others, and each is used when React Query asks for that page.
 */
function readPage<T>(query: Query | undefined, number: number, page: Options<T>['page']) {
  if (!query) return page(number)
  if (number > 1) {
    const request = prefetched.get(query)?.get(number) as Promise<Page<T>> | undefined
    prefetched.get(query)?.delete(number)
    return request ?? page(number)
  }
  const first = page(1)
  const loaded = (query.state.data as InfiniteData<Page<T>, number> | undefined)?.pageParams ?? []
  const later = new Map(loaded.slice(1).map((each) => [each, page(each)]))
  // React Query handles a failure when it asks for that page. Until then this avoids an unhandled rejection.
  for (const request of later.values()) request.catch(() => undefined)
  prefetched.set(query, later)
  return first
}

/**
 * A list for `ListScreen` that the server sends page by page. Each search text has pages of its own. After
 * `changed(queryKey)` all loaded pages are refetched: a delete moves rows to earlier pages, and a refetch of only some
 * pages would skip rows.
 */
export function usePagedList<T>({ queryKey, searchText = '', page, idOf }: Options<T>) {
  const client = useQueryClient()
  const key: QueryKey = [...queryKey, searchText]
  const query = useInfiniteQuery({
    queryKey: key,
    queryFn: ({ pageParam }) => readPage(client.getQueryCache().find({ queryKey: key }), pageParam, page),
    initialPageParam: 1,
    getNextPageParam: (last, _pages, number) => (last.hasMore && last.rows.length > 0 ? number + 1 : undefined),
    // Until a new search has results, the rows of the last one stay visible, but never those of another list.
    placeholderData: (_rows, before) =>
      before && hashKey(before.queryKey.slice(0, -1)) === hashKey(queryKey)
        ? (before.state.data as InfiniteData<Page<T>, number> | undefined)
        : undefined,
    gcTime: 0,
  })
  useKeptCurrent(query, key)
  const {
    isError,
    isFetching,
    isRefetching,
    isPlaceholderData,
    hasNextPage,
    isFetchingNextPage,
    fetchNextPage,
    refetch,
  } = query
  const pages = query.data?.pages

  async function loadMore() {
    // A running refetch comes first, because `fetchNextPage` would only wait for it and load no page. Outdated pages
    // are refetched first too: otherwise the next page would make them count as current.
    const isOld = isRefetching || isOutdated(query)
    if (isOld && (await query.refetch({ cancelRefetch: false })).isError) return
    const updatedAt = client.getQueryState(key)?.dataUpdatedAt
    const { isError: hasFailed } = await fetchNextPage({ cancelRefetch: false })
    // Keep the time of the last full fetch: the earlier pages are still as old as before.
    if (!hasFailed) client.setQueryData<InfiniteData<Page<T>>>(key, (all) => all, { updatedAt })
  }

  return {
    data: pages && uniqueRows(pages, idOf),
    total: pages?.at(-1)?.total,
    isError,
    isFetching,
    isSearching: isPlaceholderData,
    query: () => client.getQueryCache().find({ queryKey: key }),
    /** Refetches only the page with this record, or all pages if they are outdated or the record has moved. */
    async refreshOne(record: T) {
      const source = client.getQueryCache().find({ queryKey: key })
      if (!source) return
      const has = ({ rows }: Page<T>) => rows.some((row) => String(idOf(row)) === String(idOf(record)))
      const before = source.state.data
      const loaded = (before as InfiniteData<Page<T>> | undefined)?.pages ?? []
      const place = loaded.findIndex(has)
      if (place < 0 || source.state.isInvalidated) return refetchQuery(source)
      const fresh = await page(place + 1).catch(() => undefined)
      // Newer data may have arrived during the request, for example a record that an editor has saved.
      if (source.state.data !== before) return
      if (!fresh || !has(fresh)) return refetchQuery(source)
      const pages = loaded.map((each, index) => (index === place ? fresh : each))
      // The other pages are still as old as before.
      changeData<InfiniteData<Page<T>>>({ queryKey: key, exact: true }, (all) => ({ ...all, pages }))
    },
    /** Drops all pages but the first, and refetches that. */
    refetch() {
      changeData<InfiniteData<Page<T>>>({ queryKey: key, exact: true }, ({ pages, pageParams }) => ({
        pages: pages.slice(0, 1),
        pageParams: pageParams.slice(0, 1),
      }))
      return refetch()
    },
    more:
      hasNextPage && !isPlaceholderData ? { isLoading: isFetchingNextPage, load: () => void loadMore() } : undefined,
  }
}

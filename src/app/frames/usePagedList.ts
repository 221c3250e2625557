import {
  hashKey,
  useInfiniteQuery,
  useQueryClient,
  type InfiniteData,
  type Query,
  type QueryKey,
} from '@tanstack/react-query'
import { changeData, refetchQuery } from '@/app/calls/queries'
import { fail } from '@/app/calls/runCall'

export type Page<T> = { rows: readonly T[]; hasMore: boolean; total?: number }

type Options<T> = {
  /** Names all that the list depends on, but for the search. */
  queryKey: QueryKey
  sought?: string
  /** Reads one page; they count from 1. */
  page: (pageNumber: number) => Promise<Page<T>>
  idOf: (record: T) => string | number
}

/** Rows move from page to page while somebody adds or deletes: each is shown once, in its first place. */
const merged = <T>(pages: readonly Page<T>[], idOf: Options<T>['idOf']) => [
  ...new Map(pages.flatMap(({ rows }) => rows.map((row) => [String(idOf(row)), row] as const))).values(),
]

/** For each query that is being read again, its later pages, which are on their way already */
const askedAhead = new WeakMap<object, Map<number, Promise<unknown>>>()

/** A query reads its pages again one after the other. Here they are all asked for with the first. */
function readPage<T>(query: Query | undefined, number: number, page: Options<T>['page']) {
  if (!query) return page(number)
  if (number > 1) {
    const asked = askedAhead.get(query)?.get(number) as Promise<Page<T>> | undefined
    askedAhead.get(query)?.delete(number)
    return asked ?? page(number)
  }
  const first = page(1)
  const loaded = (query.state.data as InfiniteData<Page<T>, number> | undefined)?.pageParams ?? []
  const later = new Map(loaded.slice(1).map((each) => [each, page(each)]))
  // A failure is told when its page has its turn, which may never come.
  for (const asked of later.values()) asked.catch(() => undefined)
  askedAhead.set(query, later)
  return first
}

/**
 * A list that the server gives in pages, for `ListScreen`. A page counts once it has arrived, and each search has pages
 * of its own. After `changed(queryKey)` all loaded pages are read again, so that a delete skips no row.
 */
export function usePagedList<T>({ queryKey, sought = '', page, idOf }: Options<T>) {
  const client = useQueryClient()
  const key: QueryKey = [...queryKey, sought]
  const query = useInfiniteQuery({
    queryKey: key,
    queryFn: ({ pageParam }) => readPage(client.getQueryCache().find({ queryKey: key }), pageParam, page),
    initialPageParam: 1,
    getNextPageParam: (last, _pages, number) => (last.hasMore && last.rows.length > 0 ? number + 1 : undefined),
    // The rows of the last search stay until the new ones are there; those of another list or client never do.
    placeholderData: (_rows, before) =>
      before && hashKey(before.queryKey.slice(0, -1)) === hashKey(queryKey)
        ? (before.state.data as InfiniteData<Page<T>, number> | undefined)
        : undefined,
    gcTime: 0,
  })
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

  async function loadNext() {
    const { dataUpdatedAt: updatedAt } = query
    const { isError: hasFailed } = await fetchNextPage({ cancelRefetch: false })
    // The earlier pages are as old as they were.
    if (!hasFailed && !isRefetching) client.setQueryData<InfiniteData<Page<T>>>(key, (all) => all, { updatedAt })
    return hasFailed
  }

  /** While the list is read again, a request for the next page only joins that: it is made once more afterwards. */
  async function loadMore() {
    const hasFailed = await loadNext()
    if (isRefetching && !hasFailed) await fetchNextPage({ cancelRefetch: false })
  }

  return {
    data: pages && merged(pages, idOf),
    total: pages?.at(-1)?.total,
    isError,
    isFetching,
    isSearching: isPlaceholderData,
    query: () => client.getQueryCache().find({ queryKey: key }),
    /** Fetches the one page that holds a record. When the record has moved to another page, it fetches them all. */
    async refreshOne(record: T) {
      const source = client.getQueryCache().find({ queryKey: key })
      if (!source) return
      const has = ({ rows }: Page<T>) => rows.some((row) => String(idOf(row)) === String(idOf(record)))
      const before = source.state.data
      const loaded = (before as InfiniteData<Page<T>> | undefined)?.pages ?? []
      const place = loaded.findIndex(has)
      if (place < 0) return refetchQuery(source)
      const fresh = await page(place + 1).catch((error: unknown) => fail(error, 'backgroundInSession'))
      // Something newer may have come meanwhile, for instance what an editor has saved.
      if (!fresh || source.state.data !== before) return
      if (!has(fresh)) return refetchQuery(source)
      const pages = loaded.map((each, index) => (index === place ? fresh : each))
      // The other pages stay as old as they are.
      const { dataUpdatedAt: updatedAt } = source.state
      client.setQueryData<InfiniteData<Page<T>>>(key, (all) => all && { ...all, pages }, { updatedAt })
    },
    /** Starts over with the first page. */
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

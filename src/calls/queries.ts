import { hashKey, QueryCache, QueryClient, type Query, type QueryFilters, type QueryKey } from '@tanstack/react-query'
import { store } from '@/app/store'
import { fail, type Policy } from './runCall'

declare module '@tanstack/react-query' {
  interface Register {
    queryMeta: { policy?: Policy }
  }
}

/** How long fetched data counts as up to date, where it needn't be the very latest */
export const FRESH_MS = 60_000

/** Marks the fetches that `refetchQuery` makes, whose failure shows no message. */
const background = {}

/** The cache of the server's data. Its defaults leave retries and refetches to the app. */
export const queryClient = new QueryClient({
  queryCache: new QueryCache({
    onError(error, query) {
      if (lastFetches.get(query)?.isAfterChange) query.setState({ data: undefined })
      fail(error, query.state.fetchMeta === background ? 'backgroundInSession' : query.meta?.policy)
    },
  }),
  defaultOptions: {
    queries: { retry: false, networkMode: 'always', refetchOnWindowFocus: false, refetchOnReconnect: false },
  },
})

/** Options for a query's `refetch` that the user didn't ask for. React Query passes `meta` on, but has no type for it. */
export const silently = { cancelRefetch: true, meta: background }

/** `isAfterChange`: the data at that time lacked the user's own change, so it is dropped if the fetch fails. */
const lastFetches = new WeakMap<object, { startedAt: number; isAfterChange: boolean }>()

queryClient.getQueryCache().subscribe((event) => {
  if (event.type !== 'updated' || event.action.type !== 'fetch') return
  const { status, data } = event.query.state
  lastFetches.set(event.query, { startedAt: Date.now(), isAfterChange: status === 'pending' && data !== undefined })
})

/**
 * When the last fetch of a query began. If the app was in the background meanwhile, the reply can be hours younger than
 * its content.
 */
export const fetchStartOf = (query: Query) => lastFetches.get(query)?.startedAt ?? 0

/** The cached queries with exactly these keys */
export const findQueries = (keys: readonly QueryKey[]) =>
  keys.flatMap((key) => queryClient.getQueryCache().get(hashKey(key)) ?? [])

export type Timestamps = { dataUpdatedAt: number; errorUpdatedAt: number }

/**
 * Whether this has been loaded before, but a refetch or a write has failed since. React Query rerenders a component for
 * the members that it has read, so `dataUpdatedAt` is only read when needed.
 */
export const isOutdated = (query: Timestamps) =>
  query.errorUpdatedAt > 0 && query.dataUpdatedAt > 0 && query.errorUpdatedAt > query.dataUpdatedAt

/**
 * Refetches a query in the background, or waits for a fetch that is already running. A failure shows no message: the
 * cached data then stays, with `isError` set.
 */
export const refetchQuery = (query: Query) =>
  query.fetch(undefined, { cancelRefetch: false, meta: background }).catch(() => undefined)

/**
 * Calls `refetch` for many queries, such as the pages of a long list. Only three are fetched at a time, so that the
 * connection stays free for what the user does meanwhile. Skips queries that no screen uses any more.
 */
export async function refetchEach(queries: readonly Query[], refetch: (query: Query) => unknown) {
  const waiting = queries.values()
  const isInUse = (query: Query) => query.isActive() && queryClient.getQueryCache().get(query.queryHash) === query
  const work = async () => {
    for (const query of waiting) if (isInUse(query)) await refetch(query)
  }
  await Promise.all([work(), work(), work()])
}

/** `refetchQuery` for all matching queries that a mounted screen uses. All at the same time, as the user may be waiting. */
export const refetchQuietly = (filters: QueryFilters) =>
  Promise.all(
    queryClient
      .getQueryCache()
      .findAll({ ...filters, type: 'active' })
      .map(refetchQuery),
  )

/**
 * Changes cached data without a request. The rest of it is as old as before, so it keeps its age, and `isError` if it may
 * be out of date.
 */
export function changeData<T>(filters: QueryFilters, change: (data: T) => T) {
  for (const query of queryClient.getQueryCache().findAll(filters)) {
    if (query.state.data === undefined) continue
    // The reply to a running request could lack the change.
    void query.cancel({ revert: true })
    query.setState({ data: change(query.state.data as T) })
  }
}

/**
 * Finds the query that returned this data to a mounted screen. Compares by identity, and skips queries that no screen
 * uses, because their cache can contain the same object.
 */
export const queryOf = (data: unknown) =>
  queryClient
    .getQueryCache()
    .findAll({ type: 'active', predicate: ({ state }) => data !== undefined && state.data === data })

const currentOwner = () => {
  const { user, selClient } = store.getState().user
  return `${user.userDetail?.userId ?? ''}:${selClient}`
}

const wasReset = ({ state }: Query) => state.status === 'pending'

let cacheOwner = currentOwner()

/** Empties the cache when another user signs in or other clients are selected: neither may see the other's data. */
store.subscribe(() => {
  if (currentOwner() === cacheOwner) return
  cacheOwner = currentOwner()
  queryClient.removeQueries({ type: 'inactive' })
  // Mounted screens still observe their queries. Removing these would leave the old data on the screen, so reset them.
  for (const query of queryClient.getQueryCache().getAll()) query.reset()
  // Wait for the next render, which unmounts some screens. Only the queries of those that remain are fetched again.
  setTimeout(() => {
    if (!store.getState().user.user.tokenId) return
    void queryClient.refetchQueries({ type: 'active', predicate: wasReset }, { cancelRefetch: false })
  })
})

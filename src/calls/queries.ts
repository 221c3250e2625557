import { QueryCache, QueryClient, type Query, type QueryFilters } from '@tanstack/react-query'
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
    onError: (error, query) =>
      fail(error, query.state.fetchMeta === background ? 'backgroundInSession' : query.meta?.policy),
  }),
  defaultOptions: {
    queries: { retry: false, networkMode: 'always', refetchOnWindowFocus: false, refetchOnReconnect: false },
  },
})

/** Options for a query's `refetch` that the user didn't ask for. React Query passes `meta` on, but has no type for it. */
export const silently = { cancelRefetch: true, meta: background }

const fetchStarts = new WeakMap<Query, number>()

queryClient.getQueryCache().subscribe((event) => {
  if (event.type !== 'updated' || event.action.type !== 'fetch' || event.action.meta?.fetchMore) return
  fetchStarts.set(event.query, Date.now())
})

/**
 * When the last fetch of a query began. If the app was in the background meanwhile, the reply can be hours younger than
 * its content. Requests for a next page don't count, because they leave the earlier pages alone.
 */
export const fetchStartOf = (query: Query) => fetchStarts.get(query) ?? 0

/** Refetches a query in the background: a failure shows no message. The cached data then stays, with `isError` set. */
export const refetchQuery = (query: Query) =>
  query.fetch(undefined, { cancelRefetch: true, meta: background }).catch(() => undefined)

/** `refetchQuery` for all matching queries that a mounted screen uses */
export const refetchQuietly = (filters: QueryFilters) =>
  Promise.all(
    queryClient
      .getQueryCache()
      .findAll({ ...filters, type: 'active' })
      .filter((query) => !query.isDisabled())
      .map(refetchQuery),
  )

/**
 * Changes cached data without a request. The rest of it is as old as before, so it keeps its age, and `isError` if it may
 * be out of date.
 */
export function changeData<T>(filters: QueryFilters, change: (data: T) => T) {
  for (const query of queryClient.getQueryCache().findAll(filters)) {
    const { dataUpdatedAt: updatedAt, status, error, isInvalidated } = query.state
    queryClient.setQueryData<T>(query.queryKey, (data) => data && change(data), { updatedAt })
    query.setState({ status, error, isInvalidated })
  }
}

/**
 * Finds the query that returned this data to a mounted screen. Compares by identity, and skips queries that no screen
 * uses, because their cache can contain the same object.
 */
export const queryOf = (data: unknown) =>
  queryClient
    .getQueryCache()
    .findAll({ type: 'active' })
    .find(({ state }) => data !== undefined && state.data === data)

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

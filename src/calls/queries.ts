import {
  hashKey,
  QueryCache,
  QueryClient,
  type Query,
  type QueryFilters,
  type QueryKey,
  type QueryMeta,
  type QueryState,
} from '@tanstack/react-query'
import { store } from '@/app/store'
import { fail, loadPolicy, type Policy } from './runCall'

declare module '@tanstack/react-query' {
  interface Register {
    queryMeta: {
      policy?: Policy
      /** Keeps data that lacks the user's own change, even if its refetch fails: for lists that lock such rows. */
      keepsOldData?: boolean
    }
  }
}

/** How long fetched data counts as up to date, where it needn't be the very latest */
export const FRESH_MS = 60_000

/** The cache of the server's data. Its defaults leave retries and refetches to the app. */
export const queryClient = new QueryClient({
  queryCache: new QueryCache({
    onSuccess: (_data, query) => query.setState({ errorUpdatedAt: 0 }),
    onError(error, query) {
      const { isAfterChange, policy } = lastFetches.get(query) ?? {}
      if (isAfterChange) query.setState(query.meta?.keepsOldData ? { status: 'pending' } : { data: undefined })
      // The user may have saved something since the fetch began.
      fail(error, loadPolicy(policy))
    },
  }),
  defaultOptions: {
    queries: { retry: false, networkMode: 'always', refetchOnWindowFocus: false, refetchOnReconnect: false },
  },
})

/**
 * Options for a refetch with this policy instead of the query's own. React Query passes `meta` on, but has no type for it.
 */
export const refetchWith = (policy?: Policy) => ({ cancelRefetch: true, meta: { policy } as object })

/** Options for a refetch that the user didn't ask for */
export const silently = refetchWith('backgroundInSession')

type Fetch = {
  startedAt: number
  /** The data at that time lacked the user's own change, so it must not count as current if this fetch fails. */
  isAfterChange: boolean
  /** How to handle a failure */
  policy: Policy
}

const lastFetches = new WeakMap<object, Fetch>()

queryClient.getQueryCache().subscribe((event) => {
  if (event.type !== 'updated' || event.action.type !== 'fetch') return
  const { meta, state } = event.query
  lastFetches.set(event.query, {
    startedAt: Date.now(),
    isAfterChange: state.status === 'pending' && state.data !== undefined,
    policy: loadPolicy((event.action.meta as QueryMeta | undefined)?.policy ?? meta?.policy),
  })
})

/**
 * When the last fetch of a query began. If the app was in the background meanwhile, the reply can be hours younger than
 * its content.
 */
export const fetchStartOf = (query: Query) => lastFetches.get(query)?.startedAt ?? 0

/** The cached queries with exactly these keys */
export const findQueries = (keys: readonly QueryKey[]) =>
  keys.flatMap((key) => queryClient.getQueryCache().get(hashKey(key)) ?? [])

/** The members of a query, and of its result, that tell whether its data is up to date */
export type DataState = Pick<QueryState, 'status' | 'dataUpdatedAt' | 'errorUpdatedAt'>

/**
 * Whether this has been loaded before, but a refetch or a write has failed since. The next success sets `errorUpdatedAt`
 * back to 0, so that no times are compared: the device's clock can be set back. React Query rerenders a component for the
 * members that it has read, so `dataUpdatedAt` is only read when needed.
 */
export const needsRefetch = (query: DataState) => query.errorUpdatedAt > 0 && query.dataUpdatedAt > 0

/** Whether this has been loaded before, but lacks the user's own change or may be out of date for another reason */
export const isOutdated = (query: DataState) =>
  needsRefetch(query) || (query.status === 'pending' && query.dataUpdatedAt > 0)

/**
 * Refetches a query in the background, or waits for a fetch that is already running. A failure shows no message: the
 * cached data then stays, with `isError` set.
 */
export const refetchQuery = (query: Query) =>
  query.fetch(undefined, { ...silently, cancelRefetch: false }).catch(() => undefined)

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
export const refetchQuietly = (filters: QueryFilters, refetch = refetchQuery) =>
  Promise.all(
    queryClient
      .getQueryCache()
      .findAll({ ...filters, type: 'active' })
      .map((query) => refetch(query)),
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
    query.setState({
      data: change(query.state.data as T),
      // Pending data was waiting for that request, so it is sent again: see `needsRefetch`.
      ...(query.state.status === 'pending' && { errorUpdatedAt: Date.now() }),
    })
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

import { QueryCache, QueryClient, type Query, type QueryFilters } from '@tanstack/react-query'
import { store } from '@/app/store'
import { fail, type Policy } from './runCall'

declare module '@tanstack/react-query' {
  interface Register {
    queryMeta: { policy?: Policy }
  }
}

/** Marks the fetches of `refetchQuietly`. */
const quiet = {}

/** What the server holds and screens show. */
export const queryClient = new QueryClient({
  queryCache: new QueryCache({
    onError: (error, query) =>
      fail(error, query.state.fetchMeta === quiet ? 'backgroundInSession' : query.meta?.policy),
  }),
  defaultOptions: {
    queries: { retry: false, networkMode: 'always', refetchOnWindowFocus: false, refetchOnReconnect: false },
  },
})

/**
 * Fetches a query again without the user having asked for it: a failure shows no message. The data that was there
 * stays, or is dropped where it is known to be out of date; then the screen offers another try.
 */
export async function refetchQuery(query: Query, ifFailed: 'keepData' | 'dropData' = 'keepData') {
  const { data, status, error } = query.state
  await query.fetch(undefined, { cancelRefetch: true, meta: quiet }).catch(() => undefined)
  if (query.state.status !== 'error') return
  if (ifFailed === 'dropData') query.setState({ data: undefined })
  else if (data !== undefined) query.setState({ status, error })
}

/** The same for all of these queries that are on the screen. */
export const refetchQuietly = (filters: QueryFilters, ifFailed?: 'keepData' | 'dropData') =>
  Promise.all(
    queryClient
      .getQueryCache()
      .findAll({ ...filters, type: 'active' })
      .filter((query) => !query.isDisabled())
      .map((query) => refetchQuery(query, ifFailed)),
  )

/** The query that has brought this data */
export const queryOf = (data: unknown) =>
  queryClient
    .getQueryCache()
    .getAll()
    .find(({ state }) => data !== undefined && state.data === data)

const owner = () => {
  const { user, selClient } = store.getState().user
  return `${user.userDetail?.userId ?? ''}:${selClient}`
}

const isEmptied = ({ state }: Query) => state.status === 'pending'

let shownTo = owner()

/** Nothing of one user, or of one client, is ever shown to the next. */
store.subscribe(() => {
  if (owner() === shownTo) return
  shownTo = owner()
  queryClient.removeQueries({ type: 'inactive' })
  // A screen that is still mounted holds on to its query: that one is emptied in place.
  for (const query of queryClient.getQueryCache().getAll()) query.reset()
  // Once the screens have been drawn again, only those that have stayed ask anew.
  setTimeout(() => {
    if (!store.getState().user.user.tokenId) return
    void queryClient.refetchQueries({ type: 'active', predicate: isEmptied }, { cancelRefetch: false })
  })
})

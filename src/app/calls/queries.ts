import { QueryCache, QueryClient, type Query } from '@tanstack/react-query'
import { store } from '@/app/store'
import { fail, type Policy } from './runCall'

declare module '@tanstack/react-query' {
  interface Register {
    queryMeta: { policy?: Policy }
  }
}

/** What the server holds and screens show. */
export const queryClient = new QueryClient({
  queryCache: new QueryCache({ onError: (error, query) => fail(error, query.meta?.policy) }),
  defaultOptions: {
    queries: { retry: false, networkMode: 'always', refetchOnWindowFocus: false, refetchOnReconnect: false },
  },
})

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

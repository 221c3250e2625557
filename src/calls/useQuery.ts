import {
  // oxlint-disable-next-line no-restricted-imports -- extended here
  useQuery as useReactQuery,
  type DefaultError,
  type QueryKey,
  type UseQueryOptions,
  type UseQueryResult,
} from '@tanstack/react-query'
import { useWhileInView } from '@/app/navigation/useOnReturn'
import { useLatest } from '@/app/useLatest'
import { keepTrying } from './keepTrying'
import { findQueries, isOutdated, needsRefetch, refetchEach, refetchQuery, type DataState } from './queries'

/** React Query's `useQuery`, with data that doesn't stay out of date: see `useKeptCurrent`. */
export function useQuery<Fetched, E = DefaultError, Data = Fetched, Key extends QueryKey = QueryKey>(
  options: UseQueryOptions<Fetched, E, Data, Key>,
): UseQueryResult<NoInfer<Data>, E> {
  const query = useReactQuery(options)
  useKeptCurrent(needsRefetch(query), [options.queryKey])
  return query
}

/**
 * Repeats the failed refetches of these queries until they succeed, as long as the calling screen is in view. A first
 * load isn't repeated: the user sees its failure and can try again.
 */
export function useKeptCurrent(hasAnyFailed: boolean, queryKeys: readonly QueryKey[]) {
  // `useLatest`, because a list can load more pages during the attempts.
  const findFailed = useLatest(() =>
    findQueries(queryKeys).filter((query) => query.isActive() && needsRefetch(query.state)),
  )
  useWhileInView(hasAnyFailed, () =>
    keepTrying(async () => {
      await refetchEach(findFailed(), (query) => needsRefetch(query.state) && refetchQuery(query))
      // `useWhileInView` stops the attempts when a render finds none that has failed. One can fail again before that.
      return false
    }),
  )
}

/** For what must never be shown or used when it may be out of date, such as an amount of money: undefined until then. */
export const currentData = <T>(query: DataState & { data: T | undefined }) =>
  isOutdated(query) ? undefined : query.data

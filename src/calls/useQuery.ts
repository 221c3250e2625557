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
import { findQueries, isOutdated, refetchEach, refetchQuery, type Timestamps } from './queries'

/** React Query's `useQuery`, with data that doesn't stay out of date: see `useKeptCurrent`. */
export function useQuery<Fetched, E = DefaultError, Data = Fetched, Key extends QueryKey = QueryKey>(
  options: UseQueryOptions<Fetched, E, Data, Key>,
): UseQueryResult<NoInfer<Data>, E> {
  const query = useReactQuery(options)
  useKeptCurrent(isOutdated(query), [options.queryKey])
  return query
}

/**
 * Refetches the outdated ones of these queries until that succeeds, as long as the calling screen is in view. A first
 * load isn't repeated: the user sees its failure and can try again.
 */
export function useKeptCurrent(isAnyOutdated: boolean, queryKeys: readonly QueryKey[]) {
  // `useLatest`, because a list can load more pages during the attempts.
  const findOutdated = useLatest(() =>
    findQueries(queryKeys).filter((query) => query.isActive() && isOutdated(query.state)),
  )
  useWhileInView(isAnyOutdated, () =>
    keepTrying(async () => {
      await refetchEach(findOutdated(), (query) => isOutdated(query.state) && refetchQuery(query))
      return findOutdated().length === 0
    }),
  )
}

/** For what must never be shown or used when it may be out of date, such as an amount of money: undefined until then. */
export const currentData = <T>(query: Timestamps & { data: T | undefined }) =>
  isOutdated(query) ? undefined : query.data

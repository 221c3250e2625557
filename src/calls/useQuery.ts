import {
  // oxlint-disable-next-line no-restricted-imports -- extended here
  useQuery as useReactQuery,
  type DefaultError,
  type QueryKey,
  type UseQueryOptions,
  type UseQueryResult,
} from '@tanstack/react-query'
import { useWhileInView } from '@/app/navigation/useOnReturn'
import { keepTrying } from './keepTrying'
import { queryClient, silently } from './queries'

/** React Query's `useQuery`, with data that doesn't stay out of date: see `useKeptCurrent`. */
export function useQuery<Fetched, E = DefaultError, Data = Fetched, Key extends QueryKey = QueryKey>(
  options: UseQueryOptions<Fetched, E, Data, Key>,
): UseQueryResult<NoInfer<Data>, E> {
  const query = useReactQuery(options)
  useKeptCurrent(query, options.queryKey)
  return query
}

type Query = {
  isSuccess: boolean
  dataUpdatedAt: number
  refetch: (options: typeof silently) => Promise<{ isSuccess: boolean }>
}

/**
 * Whether this has been loaded before, but may be out of date until a refetch succeeds. React Query rerenders a component
 * for the members that it has read, so `dataUpdatedAt` is only read when needed.
 */
export const isOutdated = (query: Pick<Query, 'isSuccess' | 'dataUpdatedAt'>) =>
  !query.isSuccess && query.dataUpdatedAt > 0

/**
 * If loaded data may be out of date, because a refetch or a write has failed, this refetches it until that succeeds, as
 * long as the calling screen is in view. `isError` is true until then. A first load isn't repeated: the user sees its
 * failure and can try again.
 */
export function useKeptCurrent(query: Query, queryKey: QueryKey) {
  // When a screen comes back into view, it hasn't rendered yet what was refetched while it was covered.
  const isCurrent = () => queryClient.getQueryState(queryKey)?.status === 'success'
  useWhileInView(isOutdated(query), () =>
    keepTrying(async () => isCurrent() || (await query.refetch({ ...silently, cancelRefetch: false })).isSuccess),
  )
}

/** For what must never be shown or used when it may be out of date, such as an amount of money: undefined until then. */
export const currentData = <T>({ data, isError }: { data: T | undefined; isError: boolean }) =>
  isError ? undefined : data

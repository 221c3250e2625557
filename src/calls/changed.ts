import type { QueryKey } from '@tanstack/react-query'
import { signal } from '@/app/signal'
import { queryClient, refetchQuietly } from './queries'
import { failedWrites } from './runCall'

/**
 * Call this after a write: invalidates every query whose key starts with `queryKey`. Resolves when the open screens
 * have refetched theirs. If a refetch fails, the cached data is dropped: the user would see their own change undone.
 * `refetch` can fetch only what has changed.
 */
export async function changed(
  queryKey: QueryKey,
  refetch: () => Promise<unknown> = () => refetchQuietly({ queryKey }),
) {
  await queryClient.cancelQueries({ queryKey })
  void queryClient.resetQueries({ queryKey, type: 'inactive' })
  await queryClient.invalidateQueries({ queryKey, refetchType: 'none' })
  await refetch()
  for (const query of queryClient.getQueryCache().findAll({ queryKey })) {
    const { status, error } = query.state
    // A write that has failed meanwhile doesn't count: the data is then being refetched once more.
    if (status === 'error' && error !== unconfirmed) query.setState({ data: undefined })
  }
}

/** For data that may have changed elsewhere: refetches it in the background. If that fails, the old data stays. */
export async function mayHaveChanged(queryKey: QueryKey) {
  // The reply to a running request may be older than the change. A first load goes on, so that its failure is shown.
  await queryClient.cancelQueries({ queryKey, predicate: ({ state }) => state.data !== undefined })
  await queryClient.invalidateQueries({ queryKey, refetchType: 'none' })
  await refetchQuietly({ queryKey })
}

const unconfirmed = new Error('A write may have changed this data')

/**
 * After a failed write, all cached data counts as outdated: the server may have done the write, or refused it because a
 * colleague has changed the record. Screens in view refetch their data at once, and others when they are shown again:
 * see `useKeptCurrent`.
 */
function markOutdated() {
  for (const query of queryClient.getQueryCache().getAll()) {
    if (query.state.data === undefined || query.isDisabled() || query.isStatic()) continue
    // The reply to a running request may be older than the write.
    void query.cancel({ revert: true })
    query.setState({
      isInvalidated: true,
      // The same as after a failed refetch: see `isOutdated`.
      errorUpdatedAt: query.state.dataUpdatedAt + 1,
      // Tells the user that the data may be out of date, until it is refetched.
      ...(failedWrites.get() === 'unconfirmed' && { status: 'error', error: unconfirmed }),
    })
  }
}

/**
 * Notifies the conversation list, which isn't a query that `changed` could refetch. It then refetches its newest rows.
 */
export const customerChanges = signal(0)

/** Call this after a change to contacts, tags or blocked numbers that the conversation list shows too. */
export const customersChanged = () => customerChanges.set(customerChanges.get() + 1)

failedWrites.subscribe(() => {
  markOutdated()
  customersChanged()
})

import type { Query, QueryKey } from '@tanstack/react-query'
import { signal } from '@/app/signal'
import { needsRefetch, queryClient, refetchQuery, refetchQuietly } from './queries'
import { failedWrites } from './runCall'

/** A weak line loses single requests, so a failed one is repeated at once. `useKeptCurrent` makes all later attempts. */
async function refetchTwice(query: Query) {
  await refetchQuery(query)
  if (needsRefetch(query.state)) await refetchQuery(query)
}

/**
 * Call this after a write: refetches every query whose key starts with `queryKey`. Until then, those in view keep their
 * data, but count as pending, and lists dim their rows. If a refetch fails, the data is dropped, or stays pending in lists
 * that load page by page: the user would see their own change undone. `refetch` can fetch only what has changed.
 */
export async function changed(
  queryKey: QueryKey,
  refetch: () => Promise<unknown> = () => refetchQuietly({ queryKey }, refetchTwice),
) {
  // The reply to a running request may be older than the write.
  void queryClient.cancelQueries({ queryKey })
  void queryClient.resetQueries({ queryKey, type: 'inactive' })
  for (const query of queryClient.getQueryCache().findAll({ queryKey })) {
    // If earlier refetches have failed, their retries end here. A new failure is then retried at once.
    query.setState({ status: 'pending', isInvalidated: true, errorUpdatedAt: 0 })
  }
  await refetch()
}

/** For data that may have changed elsewhere: refetches it in the background. If that fails, the old data stays. */
export async function mayHaveChanged(queryKey: QueryKey) {
  // The reply to a running request may be older than the change. A first load goes on, so that its failure is shown.
  await queryClient.cancelQueries({ queryKey, predicate: ({ state }) => state.data !== undefined })
  await queryClient.invalidateQueries({ queryKey, refetchType: 'none' })
  await refetchQuietly({ queryKey })
}

/**
 * Notifies the conversation list, which isn't a query that `changed` could refetch. It then refetches its newest rows.
 */
export const customerChanges = signal(0)

/** Call this after a change to contacts, tags or blocked numbers that the conversation list shows too. */
export const customersChanged = () => customerChanges.set(customerChanges.get() + 1)

// The server may have done the write, or refused it because a colleague has changed the record. Screens in view refetch
// their data at once, and others when they are shown again: see `useKeptCurrent`.
failedWrites.subscribe(() => {
  for (const query of queryClient.getQueryCache().getAll()) {
    if (query.state.data === undefined || query.isDisabled() || query.isStatic()) continue
    // The reply to a running request may be older than the write.
    void query.cancel({ revert: true })
    query.setState({
      isInvalidated: true,
      // The same as after a failed refetch: see `needsRefetch`.
      errorUpdatedAt: Date.now(),
      // Tells the user that the data may be out of date. Pending data stays so, because it also lacks an earlier change.
      ...(failedWrites.get() === 'unconfirmed' && query.state.status !== 'pending' && { status: 'error' }),
    })
  }
  customersChanged()
})

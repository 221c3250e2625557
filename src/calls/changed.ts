import type { QueryKey } from '@tanstack/react-query'
import { signal } from '@/app/signal'
import { queryClient, refetchQuietly } from './queries'
import { unknownOutcomes } from './runCall'

/**
 * Call this after a write: invalidates every query whose key starts with `queryKey`. Resolves when the open screens
 * have refetched theirs. If a refetch fails, the cached data is dropped, because an edit that started from it would
 * save old values.
 */
export async function changed(queryKey: QueryKey) {
  await queryClient.cancelQueries({ queryKey })
  void queryClient.resetQueries({ queryKey, type: 'inactive' })
  await queryClient.invalidateQueries({ queryKey, refetchType: 'none' })
  await refetchQuietly({ queryKey }, 'dropData')
}

/** For data that may have changed elsewhere: refetches it in the background. If that fails, the old data stays. */
export async function mayHaveChanged(queryKey: QueryKey) {
  await queryClient.invalidateQueries({ queryKey, refetchType: 'none' })
  await refetchQuietly({ queryKey })
}

/**
 * Notifies the conversation list, which isn't a query that `changed` could refetch. It then refetches its newest rows.
 */
export const customerChanges = signal(0)

/** Call this after a change to contacts, tags or blocked numbers that the conversation list shows too. */
export const customersChanged = () => customerChanges.set(customerChanges.get() + 1)

// The reply to a once-only write was lost. Refetch all open screens, so that the user sees whether the server did it.
unknownOutcomes.subscribe(() => {
  void refetchQuietly({})
  customersChanged()
})

import type { QueryKey } from '@tanstack/react-query'
import { signal } from '@/app/signal'
import { queryClient, refetchQuietly } from './queries'
import { unknownOutcomes } from './runCall'

/**
 * The server's records under this key have changed. Completes when every open screen has read them again. What can't be
 * read again is forgotten: an edit must never start from the values before the last one.
 */
export async function changed(queryKey: QueryKey) {
  await queryClient.cancelQueries({ queryKey })
  void queryClient.resetQueries({ queryKey, type: 'inactive' })
  await queryClient.invalidateQueries({ queryKey, refetchType: 'none' })
  await refetchQuietly({ queryKey }, 'dropData')
}

/** The conversation list is no query: it listens to this, and reads its newest rows again. */
export const customerChanges = signal(0)

/** Names, tags or the states of numbers, which conversations show, have changed elsewhere. */
export const customersChanged = () => customerChanges.set(customerChanges.get() + 1)

// A write that may have been done shows in what is fetched now, if it was.
unknownOutcomes.subscribe(() => {
  void refetchQuietly({})
  customersChanged()
})

import { type QueryKey, type RefetchOptions } from '@tanstack/react-query'
import { queryClient } from '@/calls/queries'
import { dataOf, withBusyOverlay } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
import { useFilter, type Form } from '@/frames/form'
import type { ServiceResult } from '@/services/send'

/**
 * Loads data for a filter. What the user chooses in `form` takes effect only with `apply`, which copies it to `applied`.
 * The filter isn't part of the query key, but is returned with the data: if a load fails, the screen still shows the old
 * data with the filter that it belongs to.
 */
export function useFiltered<F extends object, T>(
  queryKey: QueryKey,
  form: Form<F>,
  load: (filter: F) => Promise<ServiceResult<T>>,
) {
  const applied = useFilter(form.get)
  const query = useQuery({
    queryKey,
    async queryFn() {
      const filter = applied.get()
      return { filter, result: await dataOf(load(filter)) }
    },
    // Not cached, because the screen starts with a new filter each time it opens.
    gcTime: 0,
  })

  /** Cancels a running request first, since it has the old filter. */
  async function reload(options?: RefetchOptions) {
    await queryClient.cancelQueries({ queryKey })
    await query.refetch(options)
  }

  function apply() {
    applied.set(form.get())
    void withBusyOverlay(reload())
  }

  return { query, applied, reload, apply }
}

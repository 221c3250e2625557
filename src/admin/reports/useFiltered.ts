import { useQuery, type QueryKey } from '@tanstack/react-query'
import { queryClient } from '@/app/calls/queries'
import { covering, dataOf } from '@/app/calls/runCall'
import type { Form } from '@/app/frames/form'
import type { ServiceResult } from '@/services/send'

/**
 * Figures that follow a filter only when they are loaded again. The filter is no part of the key but of the data: what
 * a failed load leaves on the screen still says what it was asked for.
 */
export function useFiltered<F extends object, T>(
  queryKey: QueryKey,
  form: Form<F>,
  load: (filter: F) => Promise<ServiceResult<T>>,
) {
  const query = useQuery({
    queryKey,
    async queryFn() {
      const filter = form.get()
      return { filter, result: await dataOf(load(filter)) }
    },
    // The next opening starts with a new filter.
    gcTime: 0,
  })

  /** A load that is still under way was made for an older filter. */
  async function reload() {
    await queryClient.cancelQueries({ queryKey })
    await query.refetch()
  }

  return { query, reload, apply: () => void covering(reload()) }
}

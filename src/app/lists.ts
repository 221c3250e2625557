import { useQuery } from '@tanstack/react-query'
import { getAllOffice } from '../services/offices'
import { getTagsForClient } from '../services/tags'
import { dataOf } from './calls'
import { useStore } from './store'

/** The account's lists that screens all over the app choose from. A cache key names all that the list depends on. */

/** The tags of a client, or of all selected ones. */
export function useTags() {
  const { selClient } = useStore('selClient')
  return useQuery({ queryKey: ['tags', selClient], queryFn: () => dataOf(getTagsForClient()), meta: { policy: 'background' } })
}

export function useOffices() {
  const { selClient } = useStore('selClient')
  return useQuery({ queryKey: ['offices', selClient], queryFn: () => dataOf(getAllOffice()) })
}

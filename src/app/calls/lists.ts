import { queryOptions, useQuery } from '@tanstack/react-query'
import { useStore } from '@/app/store'
import { getAllOffice } from '@/services/offices'
import type { ConversationId } from '@/services/records'
import { getTagsForClient } from '@/services/tags'
import { getSupportedTimezones } from '@/services/timezones'
import { dataOf } from './runCall'

/** The account's lists that screens all over the app choose from. A cache key names all that the list depends on. */

/** The tags of all selected clients, or of the one that a conversation belongs to. */
export function useTags(chat?: Pick<ConversationId, 'clientId'>) {
  const { isSupport, selClient } = useStore('isSupport', 'selClient')
  const fields = isSupport ? { clientIds: String(chat?.clientId ?? selClient) } : undefined
  const queryFn = () => dataOf(getTagsForClient(fields))
  return useQuery({ queryKey: ['tags', fields?.clientIds], queryFn, meta: { policy: 'background' } })
}

/** Offices hardly ever change. */
const OFFICES_HOLD_MS = 5 * 60_000

export const officesQuery = (clientIds?: string) =>
  queryOptions({
    queryKey: ['offices', clientIds],
    queryFn: () => dataOf(getAllOffice({ clientIds })),
    staleTime: OFFICES_HOLD_MS,
  })

/** The offices of all selected clients, or of the one that a conversation belongs to. */
export function useOffices({ clientId }: Pick<ConversationId, 'clientId'>) {
  const { isSupport, selClient } = useStore('isSupport', 'selClient')
  return useQuery(officesQuery(isSupport ? String(clientId || selClient) : undefined))
}

export const useTimezones = ({ enabled = true } = {}) =>
  useQuery({ queryKey: ['timezones'], queryFn: () => dataOf(getSupportedTimezones()), staleTime: Infinity, enabled })

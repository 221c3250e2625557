import { queryOptions, useQuery } from '@tanstack/react-query'
import { useStore } from '@/app/store'
import { getAllOffice, getAllOfficeDetails } from '@/services/offices'
import type { ConversationId } from '@/services/records'
import { ofClients } from '@/services/send'
import { getAllTags, getTagsForClient } from '@/services/tags'
import { getSupportedTimezones } from '@/services/timezones'
import { changed } from './changed'
import { keys } from './keys'
import { dataOf } from './runCall'

/** The account's lists that screens all over the app choose from. A cache key names all that the list depends on. */

/**
 * The tags of all selected clients, or of the one that a conversation belongs to. A failure is shown where the tags are
 * chosen, and nowhere else; an expired session ends all the same.
 */
export function useTags(chat?: Pick<ConversationId, 'clientId'>) {
  const { isSupport, selClient } = useStore('isSupport', 'selClient')
  const fields = isSupport ? { clientIds: String(chat?.clientId ?? selClient) } : undefined
  const queryFn = () => dataOf(getTagsForClient(fields))
  return useQuery({ queryKey: [...keys.tags, fields?.clientIds], queryFn, meta: { policy: 'backgroundInSession' } })
}

/** The same list for a screen that stands on it, and tells its failure. With `{}` of the account behind the session. */
export const useClientTags = (fields: Parameters<typeof getTagsForClient>[0] = ofClients()) =>
  useQuery({ queryKey: [...keys.tags, 'ofClient', fields], queryFn: () => dataOf(getTagsForClient(fields)) })

/** The tags that blasts and bulk changes choose from, likewise. */
export const useAllTags = (fields = ofClients()) =>
  useQuery({ queryKey: [...keys.tags, 'all', fields], queryFn: () => dataOf(getAllTags(fields)) })

/** Offices hardly ever change. */
const OFFICES_HOLD_MS = 5 * 60_000

export const officesQuery = (clientIds?: string) =>
  queryOptions({
    queryKey: ['offices', clientIds],
    queryFn: () => dataOf(getAllOffice({ clientIds })),
    staleTime: OFFICES_HOLD_MS,
  })

/** The offices of all selected clients, or of the one that a conversation belongs to. */
export function useOffices(
  { clientId }: Pick<ConversationId, 'clientId'>,
  options?: { enabled: boolean; staleTime: number },
) {
  const { isSupport, selClient } = useStore('isSupport', 'selClient')
  return useQuery({ ...officesQuery(isSupport ? String(clientId || selClient) : undefined), ...options })
}

/** Offices with their addresses and managers; with `{}` those of the account behind the session. */
export const useOfficeDetails = (fields: Parameters<typeof getAllOfficeDetails>[0], { enabled = true } = {}) =>
  useQuery({ queryKey: ['offices', 'details', fields], queryFn: () => dataOf(getAllOfficeDetails(fields)), enabled })

export const officesChanged = () => changed(['offices'])

export const officeDetailsChanged = () => changed(['offices', 'details'])

export const useTimezones = ({ enabled = true } = {}) =>
  useQuery({ queryKey: ['timezones'], queryFn: () => dataOf(getSupportedTimezones()), staleTime: Infinity, enabled })

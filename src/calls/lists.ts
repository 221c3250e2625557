import { queryOptions } from '@tanstack/react-query'
import { useStore } from '@/app/store'
import { getAllOffice, getAllOfficeDetails } from '@/services/offices'
import type { ConversationId } from '@/services/records'
import { ofClients } from '@/services/send'
import { getAllTags, getTagsForClient } from '@/services/tags'
import { getSupportedTimezones } from '@/services/timezones'
import { changed } from './changed'
import { keys } from './keys'
import { dataOf } from './runCall'
import { useQuery } from './useQuery'

/**
 * Tags, offices and time zones, which screens all over the app choose from. A support user works for the clients that
 * they have selected. For them a list exists in three scopes, which are the same for all other users:
 *
 * - all selected clients, the default: `useOffices()`, `useTags()`, `useClientTags()`, `useAllTags()`
 * - the client of one conversation or contact: `useOfficesOf(conversation)`, `useTagsOf(conversation)`
 * - the session's own account: `useClientTags(ownAccount)`, `useAllTags(ownAccount)`
 */

/** The request fields for the session's own account: none, because the server knows it by the token. */
export const ownAccount = {}

type HasClient = Pick<ConversationId, 'clientId'>

/** The tags of all selected clients. Like `useTagsOf`, it shows no message when the request fails. */
export const useTags = () => useTagsOf({})

/**
 * The tags of the client that a conversation or contact belongs to. A failure shows no message: the tag chooser offers
 * another try. An expired session still signs the user out.
 */
export function useTagsOf({ clientId }: HasClient) {
  const { isSupport, selClient } = useStore('isSupport', 'selClient')
  const fields = isSupport ? { clientIds: String(clientId ?? selClient) } : undefined
  const queryFn = () => dataOf(getTagsForClient(fields))
  return useQuery({ queryKey: [...keys.tags, fields?.clientIds], queryFn, meta: { policy: 'backgroundInSession' } })
}

/** Like `useTags`, but shows a message when the request fails: for screens that are useless without the tags. */
export const useClientTags = (fields: Parameters<typeof getTagsForClient>[0] = ofClients()) =>
  useQuery({ queryKey: [...keys.tags, 'ofClient', fields], queryFn: () => dataOf(getTagsForClient(fields)) })

/** The tags that text blasts and bulk changes of contacts choose from. They come from an endpoint of their own. */
export const useAllTags = (fields = ofClients()) =>
  useQuery({ queryKey: [...keys.tags, 'all', fields], queryFn: () => dataOf(getAllTags(fields)) })

/** Offices hardly ever change, so a cached list is used for this long without a refetch. */
const OFFICES_STALE_MS = 5 * 60_000

export const officesQuery = (clientIds?: string) =>
  queryOptions({
    queryKey: ['offices', clientIds],
    queryFn: () => dataOf(getAllOffice({ clientIds })),
    staleTime: OFFICES_STALE_MS,
  })

type OfficesOptions = { enabled: boolean; staleTime: number }

/** The offices of all selected clients */
export const useOffices = (options?: OfficesOptions) => useOfficesOf({}, options)

/** The offices of the client that a conversation or contact belongs to */
export function useOfficesOf({ clientId }: HasClient, options?: OfficesOptions) {
  const { isSupport, selClient } = useStore('isSupport', 'selClient')
  return useQuery({ ...officesQuery(isSupport ? String(clientId || selClient) : undefined), ...options })
}

/** Offices with their addresses and managers, which `useOffices` leaves out */
export const useOfficeDetails = (fields: Parameters<typeof getAllOfficeDetails>[0], { enabled = true } = {}) =>
  useQuery({ queryKey: ['offices', 'details', fields], queryFn: () => dataOf(getAllOfficeDetails(fields)), enabled })

export const officesChanged = () => changed(['offices'])

export const officeDetailsChanged = () => changed(['offices', 'details'])

export const useTimezones = ({ enabled = true } = {}) =>
  useQuery({ queryKey: ['timezones'], queryFn: () => dataOf(getSupportedTimezones()), staleTime: Infinity, enabled })

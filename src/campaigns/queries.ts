import { useId } from 'react'
import { choicesOf, derived, wordChoices } from '@/app/widgets/choices'
import { changed, mayHaveChanged } from '@/calls/changed'
import { mediaLibraryMayHaveChanged } from '@/calls/content'
import { queryClient } from '@/calls/queries'
import { dataOf, Refused } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
import {
  getAllCampaign,
  getAllServiceList,
  getAllStatuses,
  getCampaignDetailsForSelectedClients,
  getEngagement,
  isDefaultPublished,
  isMissingDefault,
  type CampaignInfo,
  type CampaignListItem,
  type CampaignQuery,
} from '@/services/campaigns'
import type { Id } from '@/services/records'
import type { CampaignKind } from './kind'
import type { PreviewLayout } from './preview/pages'

/** Drops the data when the screen closes, so that the next visit never starts with old values. */
const dropOnClose = { gcTime: 0 }

const listKey = ['campaigns', 'list']

export const useCampaigns = () =>
  useQuery({
    queryKey: listKey,
    async queryFn() {
      const result = await getAllCampaign()
      if (result.status) return result.data
      if (!Array.isArray(result.data)) throw new Refused(result)
      // An empty list counts as a refusal too. If campaigns are cached, they stay, since the editor of one is open.
      return queryClient.getQueryData<CampaignListItem[]>(listKey) ?? []
    },
  })

/** Refetches the campaign list. If that fails, the old list stays, because the open editor depends on it. */
export const statusChanged = () => mayHaveChanged(listKey)

export const useCampaignClients = (campaignId: Id) =>
  useQuery({
    queryKey: ['campaigns', 'choices', 'clients', campaignId],
    queryFn: () => dataOf(getCampaignDetailsForSelectedClients(campaignId)),
    ...dropOnClose,
  })

/**
 * Requests a campaign that has been loaded before. An empty reply counts as a failure: it must not replace the record, of
 * which a form may be open.
 */
export async function readAgain({ read }: CampaignKind, query: CampaignQuery) {
  const record = await dataOf(read(query))
  if (!record.campaignId) throw new Error('The campaign came back empty')
  return record
}

const recordKey = (query: CampaignQuery) => ['campaigns', 'record', query]

/**
 * `useId` gives each editor a query of its own. A shared one could still be waiting for a request of the last visit,
 * whose reply lacks what the user saved afterwards.
 */
export function useCampaignRecord(kind: CampaignKind, query: CampaignQuery, { enabled }: { enabled: boolean }) {
  const queryKey = [...recordKey(query), useId()]
  return useQuery({
    queryKey,
    queryFn: () =>
      queryClient.getQueryData<CampaignInfo>(queryKey)?.campaignId ? readAgain(kind, query) : dataOf(kind.read(query)),
    enabled,
    ...dropOnClose,
  })
}

/** Call this after a write to a campaign: the replies to running requests may be older than the write. */
export const dropRunningReads = (query: CampaignQuery) => void queryClient.cancelQueries({ queryKey: recordKey(query) })

/** Refetches the record. Its form closes, and opens again with the new values. */
export const recordChanged = (query: CampaignQuery) => changed(recordKey(query))

/** Shows partners an error message if the defaults can't be loaded. That none is published yet isn't an error. */
export const usePartnerDefault = (campaignId: Id, { enabled }: { enabled: boolean }) =>
  useQuery({
    queryKey: ['campaigns', 'default', campaignId],
    async queryFn() {
      const result = await isDefaultPublished({ campaignId })
      if (!result.status && (result.expire || !isMissingDefault(result.message))) throw new Refused(result)
      return result.status
    },
    enabled,
  })

export const useServices = (clientIds?: Id) =>
  choicesOf(
    useQuery({
      queryKey: ['campaigns', 'choices', 'services', clientIds],
      queryFn: () => dataOf(getAllServiceList({ clientIds })),
    }),
    (service) => service,
  )

/** For editors that don't show the services, but have always requested them: the server may rely on this request. */
export function useUnshownServices(clientIds?: Id) {
  useServices(clientIds)
}

export const useAppointmentStatuses = () =>
  derived(
    useQuery({ queryKey: ['campaigns', 'choices', 'statuses'], queryFn: () => dataOf(getAllStatuses()) }),
    wordChoices,
  )

/** Each entry of a form uses this query. `staleTime` prevents a request for every entry. */
export const useEngagementTypes = () =>
  useQuery({
    queryKey: ['campaigns', 'choices', 'engagements'],
    queryFn: () => dataOf(getEngagement()),
    staleTime: Infinity,
    ...dropOnClose,
  })

/** Refetches the services, statuses and library files, which the user may have edited on other screens. */
export function choicesMayHaveChanged() {
  void mayHaveChanged(['campaigns', 'choices'])
  void mediaLibraryMayHaveChanged()
}

export const usePreviewPages = ({ load }: PreviewLayout, campaignId: Id) =>
  useQuery({
    queryKey: ['campaigns', 'preview', campaignId, useId()],
    queryFn: () => dataOf(load(campaignId)),
    ...dropOnClose,
  })

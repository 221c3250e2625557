import { useQuery } from '@tanstack/react-query'
import { useId } from 'react'
import { choicesOf, derived, wordChoices } from '@/app/widgets/choices'
import { changed, mayHaveChanged } from '@/calls/changed'
import { mediaLibraryMayHaveChanged } from '@/calls/content'
import { queryClient } from '@/calls/queries'
import { dataOf, Refused } from '@/calls/runCall'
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

/** What is edited or previewed is never taken from an earlier visit. */
const fresh = { gcTime: 0 }

const listKey = ['campaigns', 'list']

export const useCampaigns = () =>
  useQuery({
    queryKey: listKey,
    async queryFn() {
      const result = await getAllCampaign()
      if (result.status) return result.data
      if (!Array.isArray(result.data)) throw new Refused(result)
      // An account without campaigns gets an empty list. One that has had some keeps them: an editor is open for one.
      return queryClient.getQueryData<CampaignListItem[]>(listKey) ?? []
    },
  })

/** Where the list can't be read again it stays as it was: the open editor stands on it. */
export const statusChanged = () => queryClient.invalidateQueries({ queryKey: listKey })

export const useCampaignClients = (campaignId: Id) =>
  useQuery({
    queryKey: ['campaigns', 'choices', 'clients', campaignId],
    queryFn: () => dataOf(getCampaignDetailsForSelectedClients(campaignId)),
    ...fresh,
  })

const recordKey = (query: CampaignQuery) => ['campaigns', 'record', query]

/**
 * Each editor and each preview has a query of its own, named by `useId`. A shared one could still be fetching for the
 * last visit, and would show what that has changed since as it was before.
 */
export function useCampaignRecord({ read }: CampaignKind, query: CampaignQuery, { enabled }: { enabled: boolean }) {
  const queryKey = [...recordKey(query), useId()]
  return useQuery({
    queryKey,
    async queryFn() {
      const record = await dataOf(read(query))
      // A form may be open for the record that was there: an empty reply in its place counts as a failure.
      const hadRecord = queryClient.getQueryData<CampaignInfo>(queryKey)?.campaignId
      if (hadRecord && !record.campaignId) throw new Error('The campaign came back empty')
      return record
    },
    enabled,
    ...fresh,
  })
}

/** Gives the record as it is now. One that can't be read is forgotten, and its form goes with it. */
export async function recordChanged(query: CampaignQuery) {
  await changed(recordKey(query))
  return queryClient.getQueriesData<CampaignInfo>({ queryKey: recordKey(query), type: 'active' })[0]?.[1]
}

/** Tells a partner at once when defaults can't be reached. That there is none yet is no news. */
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

/** Some editors show no services, but the server has always heard them ask, and may count on it. */
export function useUnshownServices(clientIds?: Id) {
  useServices(clientIds)
}

export const useAppointmentStatuses = () =>
  derived(
    useQuery({ queryKey: ['campaigns', 'choices', 'statuses'], queryFn: () => dataOf(getAllStatuses()) }),
    wordChoices,
  )

/** Every entry asks for them; one answer serves all. */
export const useEngagementTypes = () =>
  useQuery({
    queryKey: ['campaigns', 'choices', 'engagements'],
    queryFn: () => dataOf(getEngagement()),
    staleTime: Infinity,
    ...fresh,
  })

/** Services, statuses and library files are kept on other screens, and may have changed there. */
export function choicesMayHaveChanged() {
  void mayHaveChanged(['campaigns', 'choices'])
  void mediaLibraryMayHaveChanged()
}

export const usePreviewPages = ({ load }: PreviewLayout, campaignId: Id) =>
  useQuery({
    queryKey: ['campaigns', 'preview', campaignId, useId()],
    queryFn: () => dataOf(load(campaignId)),
    ...fresh,
  })

import { keepPreviousData, type QueryKey } from '@tanstack/react-query'
import { showProblem } from '@/app/toast'
import { changed } from '@/calls/changed'
import { keys } from '@/calls/keys'
import { FRESH_MS, queryClient } from '@/calls/queries'
import { dataOf, Refused } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
import { usePagedList } from '@/frames/usePagedList'
import {
  getAllCustomer,
  getAllProvider,
  getCompanySetting,
  type AppointmentStatus,
  type BookingSiteSettings,
  type ListQuery,
} from '@/services/appointments'
import { getAllLink, getAllSecretory, getApptSetting } from '@/services/bookingSite'
import { HttpError } from '@/services/http'
import type { Id } from '@/services/records'
import type { ServiceResult } from '@/services/send'
import { getAllService, getAllServiceCategory } from '@/services/serviceCatalog'
import { recordsIn } from './settings/setting'

const PAGE_SIZE = 10

const noMoreRows: ServiceResult<never[]> = { status: true, data: [], message: '', expire: false }

/**
 * Loads a list of the appointment server page by page. The server never says whether there are more pages, so a page
 * that isn't full counts as the last one. If the last page is full, the server replies to the request for the next one
 * with an empty page, a refusal or an HTTP 404: each ends the list.
 */
function usePages<Row extends { id: Id }>(
  topic: QueryKey,
  call: (fields: ListQuery) => Promise<ServiceResult<Row[]>>,
  searchText: string,
  { showsRefusal = false } = {},
) {
  const queryKey = [...topic, 'pages']
  return usePagedList({
    queryKey,
    searchText,
    idOf: ({ id }: Row) => id,
    async page(page, search) {
      const result = await call({ search, page, limit: PAGE_SIZE }).catch((error: unknown) => {
        if (page > 1 && error instanceof HttpError && error.status === 404) return noMoreRows
        throw error
      })
      if (!result.status) {
        if (page === 1) throw new Refused(result)
        // Pages that were loaded before are refetched after every change. The user didn't ask for that, so a refusal
        // is shown only for a new page.
        const isNew = queryClient.getQueryData([...queryKey, search, page]) === undefined
        if (showsRefusal && isNew) showProblem(result.message)
        return { rows: [], hasMore: false }
      }
      return { rows: result.data, hasMore: result.data.length >= PAGE_SIZE }
    },
  })
}

export const useProviders = () =>
  useQuery({ queryKey: keys.providers, queryFn: () => dataOf(getAllProvider()), staleTime: FRESH_MS })

export const useProviderPages = (search: string) => usePages(keys.providers, getAllProvider, search)

export const providersChanged = () => changed(keys.providers)

export const useSecretaryPages = (search: string) =>
  usePages(['secretaries'], getAllSecretory, search, { showsRefusal: true })

export const secretariesChanged = () => changed(['secretaries'])

export const useLinks = (search: string) =>
  useQuery({
    queryKey: ['bookingLinks', search],
    queryFn: () => dataOf(getAllLink(search)),
    // The links of the last search stay until the new ones have loaded, unless they lack the user's last change.
    placeholderData: (earlier, query) => (query?.state.status === 'pending' ? undefined : earlier),
    gcTime: 0,
  })

export const linksChanged = () => changed(['bookingLinks'])

/** All services, including those that no provider offers yet */
export const useAllServices = () =>
  useQuery({ queryKey: ['services', 'all'], queryFn: () => dataOf(getAllService({})) })

/** The services that can be booked */
export const useServices = () =>
  useQuery({
    queryKey: ['services'],
    queryFn: () => dataOf(getAllService({ available: true, search: '' })),
    staleTime: FRESH_MS,
  })

export const useCategories = () =>
  useQuery({
    queryKey: ['serviceCategories'],
    queryFn: () => dataOf(getAllServiceCategory({ search: '', page: 1, limit: 100 })),
  })

export const useServicePages = (search: string) => usePages(['services'], getAllService, search)

export const useCategoryPages = (search: string) =>
  usePages(['serviceCategories'], getAllServiceCategory, search, { showsRefusal: true })

export const servicesChanged = () => changed(['services'])

/** Also refetches the services, because deleting a category removes it from them. */
export const categoriesChanged = () => Promise.all([changed(['serviceCategories']), servicesChanged()])

export const useCustomers = (search: string) =>
  useQuery({
    queryKey: ['appointmentCustomers', search],
    queryFn: () => dataOf(getAllCustomer(search)),
    placeholderData: keepPreviousData,
    // An appointment is saved with its customer's details. If they came from the cache, they could undo newer changes.
    gcTime: 0,
  })

function statusNames({ system_settings }: BookingSiteSettings) {
  const value = system_settings?.find(({ name }) => name === 'appointment_statuses')?.value
  return recordsIn<AppointmentStatus>(value).flatMap(({ name }) => (name ? [name] : []))
}

export const useStatuses = () =>
  useQuery({
    queryKey: ['bookingSiteSettings'],
    queryFn: () => dataOf(getCompanySetting()),
    select: statusNames,
    staleTime: FRESH_MS,
  })

/** The settings for the screens that edit them. Not cached, so each screen starts from the server's current values. */
export const useSettingsToEdit = () =>
  useQuery({ queryKey: ['bookingSiteSettingsToEdit'], queryFn: () => dataOf(getApptSetting()), gcTime: 0 })

export const settingsChanged = () => changed(['bookingSiteSettings'])

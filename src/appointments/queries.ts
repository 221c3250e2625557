import { keepPreviousData, useQuery, type InfiniteData, type QueryKey } from '@tanstack/react-query'
import { useId } from 'react'
import { showProblem } from '@/app/toast'
import { changed } from '@/calls/changed'
import { keys } from '@/calls/keys'
import { queryClient, refetchQuietly } from '@/calls/queries'
import { dataOf, fail, Refused } from '@/calls/runCall'
import { usePagedList } from '@/frames/usePagedList'
import {
  getAllAppointment,
  getAllCustomer,
  getAllProvider,
  getCompanySetting,
  getUserConfig,
  type AppointmentStatus,
  type BookingSiteSettings,
  type CalendarView,
  type ListQuery,
} from '@/services/appointments'
import { getAllLink, getAllSecretory, getApptSetting } from '@/services/bookingSite'
import type { Id } from '@/services/records'
import type { ServiceResult } from '@/services/send'
import { getAllService, getAllServiceCategory } from '@/services/serviceCatalog'
import { allProviders, entriesOf, knownPart, type Days, type Schedule } from './calendar/schedule'
import { recordsIn } from './settings/setting'

const PAGE_SIZE = 10

/**
 * A list of the appointment server, which never says whether more follows. A page that isn't full is the last. When the
 * last one is full, the server answers the request for the next one with an empty page or refuses it: both end the list.
 */
function usePages<Row extends { id: Id }>(
  topic: QueryKey,
  call: (fields: ListQuery) => Promise<ServiceResult<Row[]>>,
  search: string,
  { showsRefusal = false } = {},
) {
  const queryKey = [...topic, 'pages']
  return usePagedList({
    queryKey,
    sought: search,
    idOf: ({ id }: Row) => id,
    async page(page) {
      const result = await call({ search, page, limit: PAGE_SIZE })
      if (!result.status) {
        if (page === 1) throw new Refused(result)
        // The pages that were loaded before are refetched after every change, which is no time for messages.
        const loaded = queryClient.getQueryData<InfiniteData<unknown>>([...queryKey, search])?.pages.length ?? 0
        if (showsRefusal && page > loaded) showProblem(result.message)
        return { rows: [], hasMore: false }
      }
      return { rows: result.data, hasMore: result.data.length >= PAGE_SIZE }
    },
  })
}

export const useProviders = () => useQuery({ queryKey: keys.providers, queryFn: () => dataOf(getAllProvider()) })

export const useProviderPages = (search: string) => usePages(keys.providers, getAllProvider, search)

export const providersChanged = () => changed(keys.providers)

export const useSecretaryPages = (search: string) =>
  usePages(['secretaries'], getAllSecretory, search, { showsRefusal: true })

export const secretariesChanged = () => changed(['secretaries'])

export const useLinks = (search: string) =>
  useQuery({
    queryKey: ['bookingLinks', search],
    queryFn: () => dataOf(getAllLink(search)),
    placeholderData: keepPreviousData,
    gcTime: 0,
  })

export const linksChanged = () => changed(['bookingLinks'])

/** Also those that nobody offers yet */
export const useAllServices = () =>
  useQuery({ queryKey: ['services', 'all'], queryFn: () => dataOf(getAllService({})) })

/** The services that can be booked */
export const useServices = () =>
  useQuery({ queryKey: ['services'], queryFn: () => dataOf(getAllService({ available: true, search: '' })) })

export const useCategories = () =>
  useQuery({
    queryKey: ['serviceCategories'],
    queryFn: () => dataOf(getAllServiceCategory({ search: '', page: 1, limit: 100 })),
  })

export const useServicePages = (search: string) => usePages(['services'], getAllService, search)

export const useCategoryPages = (search: string) =>
  usePages(['serviceCategories'], getAllServiceCategory, search, { showsRefusal: true })

export const servicesChanged = () => changed(['services'])

/** A deleted category leaves its services, so these follow too. */
export const categoriesChanged = () => Promise.all([changed(['serviceCategories']), servicesChanged()])

export const useCustomers = (search: string) =>
  useQuery({
    queryKey: ['appointmentCustomers', search],
    queryFn: () => dataOf(getAllCustomer(search)),
    placeholderData: keepPreviousData,
    // A chosen customer's details are saved again: old ones would undo what was changed since.
    gcTime: 0,
  })

function statusNames({ system_settings }: BookingSiteSettings) {
  const value = system_settings?.find(({ name }) => name === 'appointment_statuses')?.value
  return recordsIn<AppointmentStatus>(value).flatMap(({ name }) => (name ? [name] : []))
}

export const useStatuses = () =>
  useQuery({ queryKey: ['bookingSiteSettings'], queryFn: () => dataOf(getCompanySetting()), select: statusNames })

/** Read afresh for each settings screen, and not again while it is open. */
export const useSettingsToEdit = () =>
  useQuery({ queryKey: ['bookingSiteSettingsToEdit'], queryFn: () => dataOf(getApptSetting()), gcTime: 0 })

export const settingsChanged = () => changed(['bookingSiteSettings'])

const viewKey = ['calendarView']

/** What the user last chose to see, on this device or another. */
export const useSavedView = () =>
  useQuery({
    queryKey: viewKey,
    async queryFn(): Promise<CalendarView> {
      const { filterType, filterItem } = (await dataOf(getUserConfig())) ?? {}
      return filterType === 'provider' || filterType === 'service' ? { filterType, filterItem } : allProviders
    },
    staleTime: Infinity,
  })

/** A choice holds at once, also against a saved one that is still on its way. */
export function viewChosen(view: CalendarView) {
  void queryClient.cancelQueries({ queryKey: viewKey }, { revert: false })
  queryClient.setQueryData(viewKey, view)
}

/** Nothing is asked for without a view. */
export function useSchedule(view: CalendarView | undefined, days: Days) {
  const { filterType: filter_type, filterItem } = view ?? allProviders
  const record_id = filterItem ?? 'all'
  const whose = view && `${filter_type}:${record_id}`
  const key = [...keys.schedule, whose, days]
  const lastShownKey = [...keys.schedule, 'lastShown', useId(), whose]
  return useQuery<Schedule>({
    queryKey: key,
    async queryFn() {
      const fields = { record_id, start_date: days.start, end_date: days.end, filter_type }
      // What is on the screen: these days, or others from which the user has just come. It is kept in case the user goes
      // on to further days before the server has answered.
      const [shown = queryClient.getQueryData<Schedule>(lastShownKey)] = queryClient
        .getQueriesData<Schedule>({ queryKey: [...keys.schedule, whose] })
        .flatMap(([, data]) => data ?? [])
      queryClient.setQueryData(lastShownKey, shown)
      try {
        const calendar = await dataOf(getAllAppointment(fields))
        const before = queryClient.getQueryData<Schedule>(key)
        return { ...days, entries: calendar ? entriesOf(calendar) : (before?.entries ?? {}) }
      } catch (error) {
        if (!shown || queryClient.getQueryData(key)) throw error
        fail(error)
        return knownPart(shown, days) ?? shown
      }
    },
    enabled: view !== undefined,
    placeholderData: (earlier, query) =>
      earlier && query?.queryKey[1] === whose ? knownPart(earlier, days) : undefined,
    // Comparing thousands of appointments with the earlier ones takes longer than rendering the few in view.
    structuralSharing: false,
    // A schedule that was left would come back with what has been moved or deleted since.
    gcTime: 0,
  })
}

export const scheduleChanged = () => changed(keys.schedule)

export const refreshSchedule = () => refetchQuietly({ queryKey: keys.schedule })

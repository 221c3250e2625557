import { keepPreviousData, type InfiniteData, type QueryKey } from '@tanstack/react-query'
import { useId } from 'react'
import { serverTime } from '@/app/dateUtils'
import { showProblem } from '@/app/toast'
import { changed } from '@/calls/changed'
import { keys } from '@/calls/keys'
import { FRESH_MS, queryClient, refetchQuery, refetchQuietly } from '@/calls/queries'
import { dataOf, Refused } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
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
import { HttpError } from '@/services/http'
import type { Id } from '@/services/records'
import type { ServiceResult } from '@/services/send'
import { getAllService, getAllServiceCategory } from '@/services/serviceCatalog'
import {
  allProviders,
  dayOf,
  entriesOf,
  knownPart,
  type CalendarEntry,
  type Day,
  type Days,
  type Schedule,
} from './calendar/schedule'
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
  search: string,
  { showsRefusal = false } = {},
) {
  const queryKey = [...topic, 'pages']
  return usePagedList({
    queryKey,
    searchText: search,
    idOf: ({ id }: Row) => id,
    async page(page) {
      const result = await call({ search, page, limit: PAGE_SIZE }).catch((error: unknown) => {
        if (page > 1 && error instanceof HttpError && error.status === 404) return noMoreRows
        throw error
      })
      if (!result.status) {
        if (page === 1) throw new Refused(result)
        // Pages that were loaded before are refetched after every change. The user didn't ask for that, so a refusal
        // is shown only for a new page.
        const loaded = queryClient.getQueryData<InfiniteData<unknown>>([...queryKey, search])?.pages.length ?? 0
        if (showsRefusal && page > loaded) showProblem(result.message)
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
    placeholderData: keepPreviousData,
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

const viewKey = ['calendarView']

/** The calendar view that the user last chose, on this device or another. It stays, even if it couldn't be saved. */
export const useSavedView = () =>
  useQuery({
    queryKey: viewKey,
    async queryFn(): Promise<CalendarView> {
      const { filterType, filterItem } = (await dataOf(getUserConfig())) ?? {}
      return filterType === 'provider' || filterType === 'service' ? { filterType, filterItem } : allProviders
    },
    staleTime: 'static',
  })

/** Shows the chosen view at once. A pending request for the saved view is cancelled, because it would overwrite it. */
export function viewChosen(view: CalendarView) {
  void queryClient.cancelQueries({ queryKey: viewKey }, { revert: false })
  queryClient.setQueryData(viewKey, view)
}

// Comparing thousands of appointments with the earlier ones takes longer than rendering the few in view. This is a
// default so that it also holds for the "last shown" schedule, which `useSchedule` puts into the cache itself.
queryClient.setQueryDefaults(keys.schedule, { structuralSharing: false })

const viewIdOf = ({ filterType, filterItem }: CalendarView) => `${filterType}:${filterItem ?? 'all'}`

/** Loads the entries of these days. Undefined if the reply has none, which leaves the present ones in place. */
async function loadEntries(viewId: string, { start, end }: Days) {
  const [filter_type, record_id = ''] = viewId.split(':') as [CalendarView['filterType'], string]
  const calendar = await dataOf(getAllAppointment({ record_id, start_date: start, end_date: end, filter_type }))
  return calendar && entriesOf(calendar)
}

/** The appointments and busy times of a view, for a range of days. Sends no request while `view` is undefined. */
export function useSchedule(view: CalendarView | undefined, days: Days) {
  const viewId = viewIdOf(view ?? allProviders)
  const key = [...keys.schedule, viewId, days]
  const lastShownKey = [...keys.schedule, 'lastShown', useId(), viewId]
  return useQuery<Schedule>({
    queryKey: key,
    async queryFn() {
      // The schedule on the screen: of these days, or of the days that the user has just left. It stays there if this
      // request fails. It is also cached as "last shown", in case the user moves on before the server has replied. An
      // outdated schedule isn't used: after a save, it would show the user's own change undone.
      const current = (queryKey: QueryKey) =>
        queryClient
          .getQueryCache()
          .findAll({ queryKey, predicate: ({ state }) => !state.isInvalidated })
          .flatMap(({ state }) => (state.data as Schedule | undefined) ?? [])
      const [shown] = [...current([...keys.schedule, viewId]), ...current(lastShownKey)]
      if (shown) queryClient.setQueryData(lastShownKey, shown)
      try {
        const entries = await loadEntries(viewId, days)
        return { ...days, entries: entries ?? queryClient.getQueryData<Schedule>(key)?.entries ?? {} }
      } catch (error) {
        // The query gets the error too, so this data counts as outdated.
        if (shown && !queryClient.getQueryData(key)) queryClient.setQueryData(key, knownPart(shown, days) ?? shown)
        throw error
      }
    },
    enabled: view !== undefined,
    placeholderData: (earlier, query) =>
      earlier && query?.queryKey[1] === viewId ? knownPart(earlier, days) : undefined,
    // A cached schedule would show appointments that have been moved or deleted in the meantime.
    gcTime: 0,
  })
}

const dayOfEntry = ({ start_datetime }: Partial<CalendarEntry>) => dayOf(serverTime(start_datetime))

/**
 * Refetches only these days of the visible schedule, because half a year takes long on a slow line. If that fails, or
 * the schedule has changed in the meantime, refetches all of it.
 */
const refetchDays = (days: readonly Day[]) =>
  Promise.all(
    queryClient
      .getQueryCache()
      .findAll({ queryKey: keys.schedule, type: 'active' })
      .map(async (query) => {
        const { data: before, dataUpdatedAt: updatedAt } = query.state
        const shown = before as Schedule | undefined
        const load = (day: Day) => loadEntries(String(query.queryKey[1]), { start: day, end: day })
        const loaded = await Promise.all(days.map(load)).catch(() => undefined)
        if (!loaded?.every(Boolean) || !shown || query.state.data !== before) return refetchQuery(query)
        const fresh = days.map((day, place) => [day, loaded[place]?.[day] ?? []])
        const entries = { ...shown.entries, ...Object.fromEntries(fresh) }
        queryClient.setQueryData<Schedule>(query.queryKey, { ...shown, entries }, { updatedAt })
      }),
  )

/** Whether all of the visible schedule may be out of date, so that refetching some days isn't enough */
const isScheduleOutdated = () =>
  queryClient
    .getQueryCache()
    .findAll({ queryKey: keys.schedule, type: 'active' })
    .some(({ state }) => state.isInvalidated)

/** Refetches the day of an entry, or the whole schedule if the entry has left that day. */
export async function refreshEntry(entry: CalendarEntry) {
  const refetchAll = () => refetchQuietly({ queryKey: keys.schedule })
  if (isScheduleOutdated()) return refetchAll()
  const day = dayOfEntry(entry)
  await refetchDays([day])
  const isThere = queryClient
    .getQueriesData<Schedule>({ queryKey: keys.schedule, type: 'active' })
    .some(([, data]) => data?.entries[day]?.some(({ id, type }) => id === entry.id && type === entry.type))
  // If the schedule is outdated now, all of it has just been refetched, and that has failed.
  if (!isThere && !isScheduleOutdated()) return refetchAll()
}

/**
 * Call this after a write to the calendar. For an entry that was saved on another screen, pass its states before and
 * after: then only their days are refetched.
 */
export function scheduleChanged(...states: Partial<CalendarEntry>[]) {
  const days = [...new Set(states.map(dayOfEntry))]
  return changed(keys.schedule, days.length > 0 && !isScheduleOutdated() ? () => refetchDays(days) : undefined)
}

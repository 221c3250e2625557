import type { QueryKey } from '@tanstack/react-query'
import { useId } from 'react'
import { serverTime } from '@/app/dateUtils'
import { isSameId } from '@/app/values'
import { changed } from '@/calls/changed'
import { keys } from '@/calls/keys'
import { queryClient, refetchQuery, refetchQuietly } from '@/calls/queries'
import { dataOf } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
import { getAllAppointment, getUserConfig, type CalendarView } from '@/services/appointments'
import {
  allProviders,
  dayOf,
  entriesOf,
  knownPart,
  type CalendarEntry,
  type Day,
  type Days,
  type Schedule,
} from './schedule'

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
      earlier && query?.queryKey[1] === viewId && query.state.status !== 'pending'
        ? knownPart(earlier, days)
        : undefined,
    // A cached schedule would show appointments that have been moved or deleted in the meantime.
    gcTime: 0,
  })
}

const dayOfEntry = ({ start_datetime }: Partial<CalendarEntry>) => dayOf(serverTime(start_datetime))

const isSame = (one: CalendarEntry, other: CalendarEntry) => one.type === other.type && isSameId(one.id, other.id)

/** The queries of the visible schedule, also while its days are loading */
export const shownSchedules = () => queryClient.getQueryCache().findAll({ queryKey: keys.schedule, type: 'active' })

/** Whether all of the visible schedule may be out of date, so that refetching some days isn't enough */
const isScheduleOutdated = () => shownSchedules().some(({ state }) => state.isInvalidated)

/**
 * Refetches only these days of the visible schedule, because half a year takes long on a slow line. Refetches all of it
 * if that fails, if the schedule has changed in the meantime, or if an entry is missing: the server may leave out what
 * doesn't end on the requested day. `added` is the number of entries that must be new.
 */
const refetchDays = (days: readonly Day[], added = 0) =>
  Promise.all(
    shownSchedules().map(async (query) => {
      const { data: before, dataUpdatedAt: updatedAt } = query.state
      const shown = before as Schedule | undefined
      const load = (day: Day) => loadEntries(String(query.queryKey[1]), { start: day, end: day })
      const loaded = await Promise.all(days.map(load)).catch(() => undefined)
      // The user has gone on to other days, which are loaded anyway.
      if (!query.isActive()) return
      // After another write, a refetch of everything is running. These days may lack that write.
      const isReplaced = query.state.data !== before || query.state.fetchStatus !== 'idle'
      if (!loaded?.every(Boolean) || !shown || isReplaced) return refetchQuery(query)
      const fresh = days.map((day, place) => [day, loaded[place]?.[day] ?? []] as const)
      const found = fresh.flatMap(([, entries]) => entries)
      const known = days.flatMap((day) => shown.entries[day] ?? [])
      const isComplete = known.every((entry) => found.some((other) => isSame(entry, other)))
      if (!isComplete || found.length < known.length + added) return refetchQuery(query)
      const entries = { ...shown.entries, ...Object.fromEntries(fresh) }
      queryClient.setQueryData<Schedule>(query.queryKey, { ...shown, entries }, { updatedAt })
    }),
  )

/** The refetch after a save, while it is running */
let refetching: Promise<unknown> | undefined

/** Refetches the day of an entry, or the whole schedule if that is needed. Right after a save, waits for its refetch. */
export const refreshEntry = (entry: CalendarEntry) =>
  refetching ?? (isScheduleOutdated() ? refetchQuietly({ queryKey: keys.schedule }) : refetchDays([dayOfEntry(entry)]))

/**
 * Call this after a write to the calendar. For an entry that was saved on another screen, pass its states before and
 * after: then only their days are refetched. A new entry has only one state.
 */
export function scheduleChanged(...states: Partial<CalendarEntry>[]) {
  const days = [...new Set(states.map(dayOfEntry))]
  const added = states.length === 1 ? 1 : 0
  const refetchPart = async () => {
    refetching = refetchDays(days, added)
    await refetching
    refetching = undefined
  }
  return changed(keys.schedule, days.length > 0 && !isScheduleOutdated() ? refetchPart : undefined)
}

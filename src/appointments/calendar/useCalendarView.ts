import type { RefetchOptions } from '@tanstack/react-query'
import { useState } from 'react'
import { queue } from '@/app/queue'
import { useStore } from '@/app/store'
import { useProviders, useServices } from '@/appointments/queries'
import { runCall } from '@/calls/runCall'
import { setUserConfig, type CalendarView } from '@/services/appointments'
import { useSavedView, viewChosen } from './queries'
import { allProviders, validView } from './schedule'

/** Users with these roles can't change the view. */
const lockedRoles = ['Manager', 'Provider']

/** Whose appointments the calendar shows, and the available choices. `view` is undefined while the saved view loads. */
export function useCalendarView() {
  const { user } = useStore('user')
  const saved = useSavedView()
  const lists = { provider: useProviders(), service: useServices() }
  const [enqueue] = useState(queue)

  const isLocked = lockedRoles.includes(user.role?.roleName ?? '')
  // If the saved view can't be loaded, the calendar shows all providers. Users with a locked view get an error instead,
  // because they aren't meant to see everybody's appointments.
  const wanted = saved.data ?? (saved.isError && !isLocked ? allProviders : undefined)

  return {
    view: wanted && validView(wanted, lists[wanted.filterType].data),
    providers: lists.provider.data,
    services: lists.service.data,
    isLocked,
    hasFailed: !wanted && saved.isError,
    retry(options?: RefetchOptions) {
      for (const query of [saved, lists.provider, lists.service]) if (query.isError) void query.refetch(options)
    },
    choose(view: CalendarView) {
      viewChosen(view)
      // The requests are sent one after the other, so that the server ends up with the last choice.
      void enqueue(() => runCall(setUserConfig(view), undefined, { covers: false }))
    },
  }
}

import { useState } from 'react'
import { queue } from '@/app/queue'
import { useStore } from '@/app/store'
import { useProviders, useSavedView, useServices, viewChosen } from '@/appointments/queries'
import { runCall } from '@/calls/runCall'
import { setUserConfig, type CalendarView } from '@/services/appointments'
import { allProviders, validView } from './schedule'

const heldRoles = ['Manager', 'Provider']

/** Whose appointments the calendar shows. `view` is absent until that is known. */
export function useCalendarView() {
  const { user } = useStore('user')
  const saved = useSavedView()
  const lists = { provider: useProviders(), service: useServices() }
  const [enqueue] = useState(queue)

  const isHeld = heldRoles.includes(user.role?.roleName ?? '')
  // Who is held to a view isn't shown everybody's appointments because it couldn't be read.
  const wanted = saved.data ?? (saved.isError && !isHeld ? allProviders : undefined)

  return {
    view: wanted && validView(wanted, lists[wanted.filterType].data),
    providers: lists.provider.data,
    services: lists.service.data,
    isHeld,
    hasFailed: !wanted && saved.isError,
    retry() {
      for (const query of [saved, lists.provider, lists.service]) if (query.isError) void query.refetch()
    },
    choose(view: CalendarView) {
      viewChosen(view)
      // One after the other, so that the server too is left with the newest.
      void enqueue(() => runCall(setUserConfig(view), undefined, { covers: false }))
    },
  }
}

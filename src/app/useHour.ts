import dayjs from 'dayjs'
import { useSyncExternalStore } from 'react'
import { AppState } from 'react-native'

/** Checks often, because a timer for the next hour would be late after the device has slept. */
function watchClock(onChange: () => void) {
  const timer = setInterval(onChange, 60_000)
  const appState = AppState.addEventListener('change', onChange)
  return () => {
    clearInterval(timer)
    appState.remove()
  }
}

/**
 * The current day and hour, such as "2026-03-05 15". Rerenders the component when it changes: a tablet at the front desk
 * may show the same screen for days.
 */
export const useHour = () => useSyncExternalStore(watchClock, () => dayjs().format('YYYY-MM-DD HH'))

import { NavigationRouteContext, type NavigationState } from '@react-navigation/native'
import { useContext, useEffect, useEffectEvent } from 'react'

const holders = new Set<{ key?: string; isUnsaved: () => boolean }>()

/** For a screen that holds what a person has typed: nothing from elsewhere closes it unasked while `isUnsaved`. */
export function useUnsaved(isUnsaved: () => boolean) {
  const key = useContext(NavigationRouteContext)?.key
  const ask = useEffectEvent(isUnsaved)
  useEffect(() => {
    const holder = { key, isUnsaved: () => ask() }
    holders.add(holder)
    return () => void holders.delete(holder)
  }, [key])
}

/** Whether closing these screens, and the panes inside them, would lose something. */
export const holdUnsaved = (routes: NavigationState['routes'] = []): boolean =>
  routes.some(
    ({ key, state }) =>
      [...holders].some((holder) => holder.key === key && holder.isUnsaved()) ||
      holdUnsaved((state as NavigationState | undefined)?.routes),
  )

import { NavigationRouteContext, type NavigationState } from '@react-navigation/native'
import { useContext, useEffect, useEffectEvent } from 'react'
import { confirm } from '@/app/ask'
import { strings } from '@/app/strings'

type Screens = readonly { key?: string; state?: object }[]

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
export const holdUnsaved = (screens: Screens = []): boolean =>
  screens.some(
    ({ key, state }) =>
      [...holders].some((holder) => holder.key === key && holder.isUnsaved()) ||
      holdUnsaved((state as NavigationState | undefined)?.routes),
  )

const LEAVING = { title: 'Leave this screen?', message: 'What you have entered here isn’t saved yet.' }

/** Does what closes or empties these screens. Where that would lose something typed, the person decides. */
export function closing(screens: Screens | undefined, run: () => void, { title, message } = LEAVING) {
  if (!holdUnsaved(screens)) return run()
  confirm(message, { title: strings.Discard, kind: 'destroys', run }, { cancel: 'Keep Editing', title })
}

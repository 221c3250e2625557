import { NavigationRouteContext, type NavigationState } from '@react-navigation/native'
import { useContext, useEffect, useEffectEvent } from 'react'
import { confirm } from '@/app/ask'
import { strings } from '@/app/strings'

type Screens = readonly { key?: string; state?: object }[]

/** The mounted screens that call `useUnsaved`, by the key of their route */
const holders = new Set<{ key?: string; isUnsaved: () => boolean }>()

/**
 * For screens with user input. While `isUnsaved` returns true, the app asks the user before anything else, such as a
 * notification, closes the screen.
 */
export function useUnsaved(isUnsaved: () => boolean) {
  const key = useContext(NavigationRouteContext)?.key
  const check = useEffectEvent(isUnsaved)
  useEffect(() => {
    const holder = { key, isUnsaved: () => check() }
    holders.add(holder)
    return () => void holders.delete(holder)
  }, [key])
}

/** Whether any of these screens, or of the screens nested in them, has unsaved input */
export const haveUnsavedInput = (screens: Screens = []): boolean =>
  screens.some(
    ({ key, state }) =>
      [...holders].some((holder) => holder.key === key && holder.isUnsaved()) ||
      haveUnsavedInput((state as NavigationState | undefined)?.routes),
  )

const LEAVING = { title: 'Leave this screen?', message: 'What you have entered here isn’t saved yet.' }

export const EDITED_ELSEWHERE = {
  title: 'Discard unsaved changes?',
  message: 'You are editing the same record on another screen, and haven’t saved it yet.',
}

/** Runs `run`, which closes or resets these screens. If one of them has unsaved input, the user is asked first. */
export function confirmClosing(screens: Screens | undefined, run: () => void, { title, message } = LEAVING) {
  if (!haveUnsavedInput(screens)) return run()
  confirm(message, { title: strings.Discard, kind: 'destroys', run }, { cancel: 'Keep Editing', title })
}

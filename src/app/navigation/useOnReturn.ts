import { NavigationContext, type NavigationProp, type ParamListBase } from '@react-navigation/native'
import { createContext, useContext, useEffect, useEffectEvent, useMemo } from 'react'
import { AppState } from 'react-native'

/**
 * For screens in the master pane of a split: the navigation object of the split's own screen. The pane is a separate
 * navigation container, whose screens get no `blur` event when the user leaves the split.
 */
export const PaneHost = createContext<NavigationProp<ParamListBase> | undefined>(undefined)

/** Whether the calling screen is in view, and a subscription to changes of that. Doesn't rerender the caller. */
function useView() {
  const screen = useContext(NavigationContext)
  const host = useContext(PaneHost)
  return useMemo(() => {
    const screens = [screen, host].filter((each) => each !== undefined)
    const isInView = () => AppState.currentState !== 'background' && screens.every((each) => each.isFocused())

    const watch = (onChange: (isInView: boolean) => void) => {
      let wasInView = isInView()
      const update = () => {
        if (wasInView === isInView()) return
        wasInView = !wasInView
        onChange(wasInView)
      }
      const appState = AppState.addEventListener('change', update)
      const stops = screens.flatMap((each) => [each.addListener('blur', update), each.addListener('focus', update)])
      return () => {
        appState.remove()
        stops.forEach((stop) => stop())
      }
    }
    return { isInView, watch }
  }, [screen, host])
}

/**
 * Runs whenever the calling screen comes back into view: from a screen above it, from another tab, or when the app
 * returns from the background.
 */
export function useOnReturn(run: () => unknown) {
  const view = useView()
  const onReturn = useEffectEvent(run)
  useEffect(() => view.watch((isInView) => void (isInView && onReturn())), [view])
}

/**
 * Starts something each time the calling screen is in view, while `isOn` is true. `start` returns the function that
 * stops it, which is called when the screen leaves the view.
 */
export function useWhileInView(isOn: boolean, start: () => () => void) {
  const view = useView()
  const onStart = useEffectEvent(start)
  useEffect(() => {
    if (!isOn) return
    let stop = view.isInView() ? onStart() : undefined
    const stopWatching = view.watch((isInView) => {
      stop?.()
      stop = isInView ? onStart() : undefined
    })
    return () => {
      stopWatching()
      stop?.()
    }
  }, [view, isOn])
}

import { useNavigation, type NavigationProp, type ParamListBase } from '@react-navigation/native'
import { createContext, useContext, useEffect, useEffectEvent } from 'react'
import { AppState } from 'react-native'

/**
 * For screens in the master pane of a split: the navigation object of the split's own screen. The pane is a separate
 * navigation container, whose screens get no `blur` event when the user leaves the split.
 */
export const PaneHost = createContext<NavigationProp<ParamListBase> | undefined>(undefined)

/**
 * Runs whenever the calling screen comes back into view: from a screen above it, from another tab, or when the app
 * returns from the background.
 */
export function useOnReturn(run: () => unknown) {
  const navigation = useNavigation<NavigationProp<ParamListBase>>()
  const host = useContext(PaneHost)
  const onReturn = useEffectEvent(run)
  useEffect(() => {
    const screens = host ? [navigation, host] : [navigation]
    const isInView = () => AppState.currentState !== 'background' && screens.every((screen) => screen.isFocused())
    let wasInView = isInView()
    const update = () => {
      const hasReturned = !wasInView && isInView()
      wasInView = isInView()
      if (hasReturned) void onReturn()
    }
    const appState = AppState.addEventListener('change', update)
    const stops = screens.flatMap((screen) => [screen.addListener('blur', update), screen.addListener('focus', update)])
    return () => {
      appState.remove()
      stops.forEach((stop) => stop())
    }
  }, [navigation, host])
}

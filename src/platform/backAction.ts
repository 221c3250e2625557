import { BackHandler } from 'react-native'

/** Calls `listener` on the system's back action, until the returned function is called. A newer listener takes over. */
export function onBackAction(listener: () => void) {
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
    listener()
    return true
  })
  return () => subscription.remove()
}

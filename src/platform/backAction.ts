import { BackHandler } from 'react-native'

/** Calls `listener` on the system's back action until the returned function is called. The newest listener wins. */
export function onBackAction(listener: () => void) {
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
    listener()
    return true
  })
  return () => subscription.remove()
}

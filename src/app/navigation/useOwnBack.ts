import { useIsFocused, useNavigation } from '@react-navigation/native'
import { useEffect, useEffectEvent } from 'react'
import { onBackAction } from '@/platform/backAction'

/**
 * For a screen that can't simply be closed, because it asks first or leads elsewhere: the system's back action calls
 * `onBack` instead. The swipe back of iOS can't be asked that way, so it is off while the calling component is mounted.
 */
export function useOwnBack(onBack: () => void) {
  const navigation = useNavigation()
  const isFocused = useIsFocused()
  const run = useEffectEvent(onBack)
  useEffect(() => (isFocused ? onBackAction(() => run()) : undefined), [isFocused])
  useEffect(() => {
    navigation.setOptions({ gestureEnabled: false })
    return () => navigation.setOptions({ gestureEnabled: true })
  }, [navigation])
}

import { useIsFocused, useNavigation } from '@react-navigation/native'
import { useEffect, useEffectEvent } from 'react'
import { onBackAction } from '@/platform/backAction'

/**
 * For screens that ask before they close, or that lead elsewhere than back: the system's back action calls `onBack`
 * instead. The swipe back of iOS can't be intercepted, so it is turned off while the calling component is mounted.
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

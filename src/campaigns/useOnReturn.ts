import { useNavigation } from '@react-navigation/native'
import { useEffect, useEffectEvent } from 'react'

/** Runs whenever the calling screen comes back into view: from a screen above it, or from another tab. */
export function useOnReturn(run: () => unknown) {
  const navigation = useNavigation()
  const onReturn = useEffectEvent(run)
  useEffect(() => navigation.addListener('focus', () => void onReturn()), [navigation])
}

import { useNavigation } from '@react-navigation/native'
import { useEffect, useEffectEvent } from 'react'

/** Runs whenever the calling screen comes back into view: from a screen above it, or from another tab. */
export function useOnReturn(run: () => unknown) {
  const navigation = useNavigation()
  const onReturn = useEffectEvent(run)
  useEffect(() => {
    // The first showing is announced as a focus too, but is no return.
    let hasLeft = !navigation.isFocused()
    const stops = [
      navigation.addListener('blur', () => (hasLeft = true)),
      navigation.addListener('focus', () => hasLeft && void onReturn()),
    ]
    return () => stops.forEach((stop) => stop())
  }, [navigation])
}

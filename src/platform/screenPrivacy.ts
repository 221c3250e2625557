import { allowScreenCaptureAsync, disableAppSwitcherProtectionAsync, enableAppSwitcherProtectionAsync,
  preventScreenCaptureAsync } from 'expo-screen-capture'
import { useEffect } from 'react'
import { Platform } from 'react-native'

const [hide, show] =
  Platform.OS === 'ios'
    ? [enableAppSwitcherProtectionAsync, disableAppSwitcherProtectionAsync]
    : [preventScreenCaptureAsync, allowScreenCaptureAsync]

/** While the calling screen is mounted, its passwords and codes don't show in the app switcher's picture. */
export function useScreenPrivacy() {
  useEffect(() => {
    void hide().catch(() => undefined)
    return () => void show().catch(() => undefined)
  }, [])
}

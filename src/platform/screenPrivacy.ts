import {
  allowScreenCaptureAsync,
  disableAppSwitcherProtectionAsync,
  enableAppSwitcherProtectionAsync,
  preventScreenCaptureAsync,
} from 'expo-screen-capture'
import { useEffect } from 'react'
import { Platform } from 'react-native'

const [hide, show] =
  Platform.OS === 'ios'
    ? [enableAppSwitcherProtectionAsync, disableAppSwitcherProtectionAsync]
    : [preventScreenCaptureAsync, allowScreenCaptureAsync]

/** How many screens use `useScreenPrivacy` now. One of them can be open above another. */
let mounted = 0

/** While the calling screen is mounted, its passwords and codes aren't visible in the app switcher. */
export function useScreenPrivacy() {
  useEffect(() => {
    mounted += 1
    void hide().catch(() => undefined)
    return () => {
      mounted -= 1
      if (mounted === 0) void show().catch(() => undefined)
    }
  }, [])
}

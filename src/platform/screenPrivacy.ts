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

/** One such screen can stand on another. */
let mounted = 0

/** While the calling screen is mounted, its passwords and codes don't show in the app switcher's picture. */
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

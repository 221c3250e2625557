import { hideAsync, preventAutoHideAsync } from 'expo-splash-screen'

/** The system's own picture stays until the app has something to show. */
export const keepSplash = () => void preventAutoHideAsync().catch(() => undefined)
export const hideSplash = () => void hideAsync().catch(() => undefined)

import Constants from 'expo-constants'
import { randomUUID } from 'expo-crypto'

const { innerWidth: width, innerHeight: height } = window

/** In the browser a large window counts as a tablet. */
export const isTablet = Math.min(width, height) >= 600 || width >= 900

/** Text and spacing scale with the width, but not beyond that of the largest tablet. */
export const layoutWindow = { width: isTablet ? Math.min(width, 1180) : width, height }

export const appVersion = Constants.expoConfig?.version ?? '0'
export const buildNumber = '0'

export async function uniqueId() {
  const known = localStorage.getItem('device-id')
  if (known) return known
  const fresh = randomUUID()
  localStorage.setItem('device-id', fresh)
  return fresh
}

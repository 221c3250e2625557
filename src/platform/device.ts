import { nativeApplicationVersion, nativeBuildVersion, getAndroidId, getIosIdForVendorAsync } from 'expo-application'
import { DeviceType, deviceType } from 'expo-device'
import { Dimensions, Platform } from 'react-native'

export const isTablet = deviceType === DeviceType.TABLET

const window = Dimensions.get('window')

/** The window that sizes are computed from, as it was when the app started. */
export const layoutWindow = { width: window.width, height: window.height }

export const appVersion = nativeApplicationVersion ?? '0'
export const buildNumber = nativeBuildVersion ?? '0'

export const uniqueId = async () =>
  (Platform.OS === 'android' ? getAndroidId() : await getIosIdForVendorAsync()) ?? 'unknown'

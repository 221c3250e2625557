import { nativeApplicationVersion, nativeBuildVersion, getAndroidId, getIosIdForVendorAsync } from 'expo-application'
import { DeviceType, deviceType } from 'expo-device'
import { Dimensions, Platform } from 'react-native'

export const isTablet = deviceType === DeviceType.TABLET

const { width, height } = Dimensions.get('screen')

/** What sizes are computed from: the screen, since a window shared with another app may grow again. */
export const layoutWindow = { width, height }

export const appVersion = nativeApplicationVersion ?? '0'
export const buildNumber = nativeBuildVersion ?? '0'

export const uniqueId = async () =>
  (Platform.OS === 'android' ? getAndroidId() : await getIosIdForVendorAsync()) ?? 'unknown'

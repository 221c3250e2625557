import { nativeApplicationVersion, nativeBuildVersion, getAndroidId, getIosIdForVendorAsync } from 'expo-application'
import { DeviceType, deviceType } from 'expo-device'
import { Dimensions, Platform } from 'react-native'

export const isTablet = deviceType === DeviceType.TABLET

const { width, height } = Dimensions.get('screen')

/** The size from which the layout is computed: that of the screen, because a window in split view may grow again. */
export const layoutWindow = { width, height }

export const appVersion = nativeApplicationVersion ?? '0'
export const buildNumber = nativeBuildVersion ?? '0'

export const uniqueId = async () =>
  (Platform.OS === 'android' ? getAndroidId() : await getIosIdForVendorAsync()) ?? 'unknown'

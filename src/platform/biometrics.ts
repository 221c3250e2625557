import {
  AuthenticationType,
  authenticateAsync,
  hasHardwareAsync,
  isEnrolledAsync,
  supportedAuthenticationTypesAsync,
} from 'expo-local-authentication'
import { Platform } from 'react-native'

/** Whether the device can recognise its owner: Face ID or Touch ID on iOS, anything on Android. */
export async function offersBiometrics() {
  const kinds = await supportedAuthenticationTypesAsync()
  const { FACIAL_RECOGNITION, FINGERPRINT } = AuthenticationType
  return Platform.OS === 'ios' ? kinds.includes(FACIAL_RECOGNITION) || kinds.includes(FINGERPRINT) : kinds.length > 0
}

/** "impossible" only when there is no sensor or nobody enrolled; everything else but a match is "failed". */
export type Unlock = 'recognised' | 'failed' | 'impossible'

export async function unlock(texts: { title: string; reason: string; cancel: string }): Promise<Unlock> {
  if (!(await hasHardwareAsync()) || !(await isEnrolledAsync())) return 'impossible'
  const answer = await authenticateAsync({
    promptMessage: texts.title,
    promptSubtitle: texts.reason,
    cancelLabel: texts.cancel,
    fallbackLabel: '',
    disableDeviceFallback: true,
  })
  return answer.success ? 'recognised' : 'failed'
}

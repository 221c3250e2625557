import { AuthenticationType, authenticateAsync, supportedAuthenticationTypesAsync } from 'expo-local-authentication'
import { Platform } from 'react-native'

/** Whether the device can recognise its owner: Face ID or Touch ID on iOS, anything on Android. */
export async function offersBiometrics() {
  const kinds = await supportedAuthenticationTypesAsync()
  const { FACIAL_RECOGNITION, FINGERPRINT } = AuthenticationType
  return Platform.OS === 'ios' ? kinds.includes(FACIAL_RECOGNITION) || kinds.includes(FINGERPRINT) : kinds.length > 0
}

/** "impossible" only when there is no sensor or nobody enrolled; everything else but a match is "failed". */
export type Unlock = 'recognised' | 'failed' | 'impossible'

const nobodyEnrolled = ['not_enrolled', 'passcode_not_set']
const notRecognised = ['authentication_failed', 'user_cancel', 'system_cancel', 'app_cancel', 'timeout']

/**
 * Only the prompt tells a sensor with nobody enrolled from one that is denied, locked or out of order. For those the
 * device's passcode stands in.
 */
export async function unlock(texts: { title: string; reason: string; cancel: string }): Promise<Unlock> {
  const kinds = await supportedAuthenticationTypesAsync()
  if (kinds.length === 0) return 'impossible'
  const prompt = { promptMessage: texts.title, promptSubtitle: texts.reason, cancelLabel: texts.cancel }
  let answer = await authenticateAsync({
    ...prompt,
    promptDescription: kinds.includes(AuthenticationType.FINGERPRINT) ? 'Touch sensor' : undefined,
    fallbackLabel: '',
    disableDeviceFallback: true,
  })
  if (!answer.success && ![...nobodyEnrolled, ...notRecognised].includes(answer.error)) {
    answer = await authenticateAsync(prompt)
  }
  if (answer.success) return 'recognised'
  return nobodyEnrolled.includes(answer.error) ? 'impossible' : 'failed'
}

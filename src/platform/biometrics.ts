import { AuthenticationType, authenticateAsync, supportedAuthenticationTypesAsync } from 'expo-local-authentication'
import { Platform } from 'react-native'

/** Whether the device can recognise its owner: Face ID or Touch ID on iOS, any sensor on Android. */
export async function offersBiometrics() {
  const kinds = await supportedAuthenticationTypesAsync()
  const { FACIAL_RECOGNITION, FINGERPRINT } = AuthenticationType
  return Platform.OS === 'ios' ? kinds.includes(FACIAL_RECOGNITION) || kinds.includes(FINGERPRINT) : kinds.length > 0
}

/** "impossible" if there is no sensor, or no face or fingerprint is enrolled. Any other failure is "failed". */
export type Unlock = 'recognised' | 'failed' | 'impossible'

const nobodyEnrolled = ['not_enrolled', 'passcode_not_set']
const notRecognised = ['authentication_failed', 'user_cancel', 'system_cancel', 'app_cancel', 'timeout']

/**
 * Asks the user to unlock with a face or fingerprint. If the sensor is denied, locked or broken, asks for the device's
 * passcode instead. Only the prompt's error distinguishes such a sensor from one without an enrolled face or finger.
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

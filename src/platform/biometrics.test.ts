import {
  authenticateAsync,
  supportedAuthenticationTypesAsync,
  type LocalAuthenticationResult,
} from 'expo-local-authentication'
import { unlock } from './biometrics'

jest.mock('expo-local-authentication', () => ({
  AuthenticationType: { FINGERPRINT: 1, FACIAL_RECOGNITION: 2 },
  authenticateAsync: jest.fn(),
  supportedAuthenticationTypesAsync: jest.fn(),
}))

it.each([
  ['no sensor', [], [], 'impossible'],
  ['nobody enrolled', [2], ['not_enrolled'], 'impossible'],
  ['the owner’s face', [2], ['yes'], 'recognised'],
  ['another face', [2], ['authentication_failed'], 'failed'],
  ['a denied sensor and the passcode', [2], ['not_available', 'yes'], 'recognised'],
  ['a denied sensor and no passcode given', [2], ['not_available', 'user_cancel'], 'failed'],
  ['a locked sensor and a wrong passcode', [2], ['lockout', 'authentication_failed'], 'failed'],
])('unlocking with %s', async (_, sensors, answers, outcome) => {
  jest.mocked(supportedAuthenticationTypesAsync).mockResolvedValue(sensors)
  const prompt = jest.mocked(authenticateAsync).mockReset()
  for (const error of answers)
    prompt.mockResolvedValueOnce({ success: error === 'yes', error } as LocalAuthenticationResult)
  expect(await unlock({ title: '', reason: '', cancel: '' })).toBe(outcome)
  const takesPasscode = prompt.mock.calls.map(([options]) => !options?.disableDeviceFallback)
  expect(takesPasscode).toEqual([false, true].slice(0, answers.length))
})

it.each([
  ['a fingerprint sensor', [1], 'Touch sensor'],
  ['a camera', [2], undefined],
])('names the sensor in the prompt, with %s', async (_, sensors, promptDescription) => {
  jest.mocked(supportedAuthenticationTypesAsync).mockResolvedValue(sensors)
  const prompt = jest.mocked(authenticateAsync).mockReset().mockResolvedValue({ success: true })
  await unlock({ title: '', reason: '', cancel: '' })
  expect(prompt.mock.lastCall?.[0]).toMatchObject({ promptDescription })
})

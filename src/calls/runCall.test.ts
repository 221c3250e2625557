import { ask, questions } from '@/app/ask'
import { restart } from '@/app/navigation/go'
import { settings } from '@/app/settings'
import { asyncKeys, Storage } from '@/app/storage'
import { store } from '@/app/store'
import { toast } from '@/app/toast'
import { authenticateUser, logoutUser, startSession } from '@/services/auth'
import { getAllOffice } from '@/services/offices'
import { getTagsForClient } from '@/services/tags'
import { startService } from '../../local-service/testing'
import { dataOf, runCall } from './runCall'

jest.mock('@/app/navigation/go', () => ({ restart: jest.fn(), currentRoute: () => 'Messages' }))
jest.mock('@/platform/crashReporter', () => ({ reportCrash: jest.fn() }))
jest.mock('@/platform/device', () => ({
  uniqueId: async () => 'device',
  isTablet: false,
  layoutWindow: { width: 390, height: 844 },
}))
jest.mock('@/platform/protectedStore', () => {
  const values = new Map<string, string>()
  return {
    protectedStore: {
      get: async (key: string) => values.get(key) ?? null,
      set: async (key: string, text: string) => void values.set(key, text),
      remove: async (key: string) => void values.delete(key),
    },
  }
})

let service: Awaited<ReturnType<typeof startService>>
const calls = async (path: string) =>
  (await service.dev('/dev/requests')).filter((request) => request.path.includes(path))

beforeAll(async () => {
  service = await startService()
  Object.assign(settings, { serverUrl: `${service.url}/` })
})
afterAll(() => service.stop())

beforeEach(async () => {
  jest.mocked(restart).mockClear()
  toast.set(undefined)
  const signIn = await authenticateUser({ j_username: 'owner', j_password: 'quillory' })
  if (signIn.is !== 'welcomed') throw new Error(signIn.is)
  await startSession(signIn.authData, signIn.tokenData, [], '')
  await service.dev('/dev/reset')
})

it('renews an expired token once for all waiting calls, and sends them again', async () => {
  const before = store.getState().user.user.tokenId
  await service.dev('/dev/expire')
  const [tags, offices] = await Promise.all([dataOf(getTagsForClient()), dataOf(getAllOffice())])
  expect([tags.length, offices.length].every((count) => count > 0)).toBe(true)
  expect(await calls('oauth/token')).toHaveLength(1)
  expect(store.getState().user.user.tokenId).not.toBe(before)
  expect(await Storage.getAsyncValues('USER_DATA')).toContain(store.getState().user.user.tokenId)
})

it('signs the user out once, with one message, when the server refuses to renew the token', async () => {
  await service.dev('/dev/expire', { refresh: true })
  await Promise.all([runCall(getTagsForClient()), runCall(getAllOffice())])
  expect(jest.mocked(restart).mock.calls).toEqual([['Splash']])
  expect(toast.get()?.text).toBe('Session Expired')
})

it('signs the user out and closes open dialogs when the renewal fails with HTTP 403', async () => {
  ask('Delete this conversation?')
  await service.dev('/dev/expire')
  await service.dev('/dev/fault', { path: 'oauth/token', status: 403 })
  await runCall(getTagsForClient())
  expect(toast.get()?.text).toBe('Session Expired')
  expect(questions.get()).toEqual([])
  expect(await Storage.getAsyncValues('USER_TOKEN')).toBeNull()
})

it.each([
  ['can’t reach the server', { drop: 'before' as const }],
  ['gets a maintenance page', { body: '<html>Back soon</html>' }],
  ['gets a notice of plain text', { body: 'Back soon' }],
  ['gets a server error', { status: 503 }],
])('keeps the session when the renewal %s', async (_, fault) => {
  await service.dev('/dev/expire')
  await service.dev('/dev/fault', { path: 'oauth/token', ...fault })
  await runCall(getTagsForClient())
  expect(restart).not.toHaveBeenCalled()
  expect(toast.get()?.text).toBe('Something went wrong, Please try again')
  expect(await runCall(getTagsForClient())).toBe(true)
})

it('shows an error when the reply is a web page, even if the caller handles refusals', async () => {
  await service.dev('/dev/fault', { path: 'mossgate/getOffices.json', body: '\n<!DOCTYPE html><p>Hotel Wi-Fi' })
  expect(await runCall(getAllOffice(), undefined, { onRefused: jest.fn() })).toBe(false)
  expect(toast.get()?.text).toBe('Something went wrong, Please try again')
})

it('shows the sign-in screen and deletes the session’s data when a reply says that the session has expired', async () => {
  const path = 'mossgate/getOffices.json'
  await service.dev('/dev/fault', {
    path,
    body: { status: 'error', sessionExpired: 'true', message: 'Please sign in again.' },
  })
  await runCall(getAllOffice())
  expect(jest.mocked(restart).mock.calls).toEqual([['Login']])
  expect(toast.get()).toMatchObject({ text: 'Please sign in again.', isProblem: true })
  const left = await Promise.all(asyncKeys.map(async (key) => ((await Storage.getAsyncValues(key)) ? key : '')))
  expect(left.filter(Boolean)).toEqual(['MFA_DEVICE_TOKEN'])
})

it('ignores a reply that arrives after the user has signed out', async () => {
  await service.dev('/dev/fault', { path: 'mossgate/getOffices.json', delayMs: 150 })
  const onOk = jest.fn()
  const call = runCall(getAllOffice(), onOk)
  await logoutUser()
  expect(await call).toBeUndefined()
  expect(onOk).not.toHaveBeenCalled()
  expect(toast.get()).toBeUndefined()
})

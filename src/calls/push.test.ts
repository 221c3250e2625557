import { waitFor } from '@testing-library/react-native'
import * as Notifications from 'expo-notifications'
import { questions } from '@/app/ask'
import { Storage } from '@/app/storage'
import { store } from '@/app/store'
import { logoutUser } from '@/services/auth'
import { signInAs, withService } from '@/testing/service'
import { renewPush, switchPush } from './push'

const service = withService()

const isPush = () => store.getState().notification.isPush
const pushCalls = async () =>
  (await service.dev('/dev/requests')).flatMap(({ path }) => /push\/(\w+)/.exec(path)?.[1] ?? [])
const allow = (granted: boolean) =>
  jest
    .mocked(Notifications.getPermissionsAsync)
    .mockResolvedValue({ granted } as Notifications.NotificationPermissionsStatus)
const returnToApp = () => renewPush({ mayAsk: false })

beforeEach(async () => {
  allow(true)
  questions.set([])
  await signInAs('solo')
})

it('turns the switch back off without asking anything if the device has no push token', async () => {
  await switchPush(true)
  expect([isPush(), questions.get(), await pushCalls()]).toEqual([false, [], []])
})

it('unsubscribes while the permission is missing, and keeps the user’s own setting', async () => {
  await returnToApp()
  allow(false)
  expect([await returnToApp(), await returnToApp()]).toEqual([true, false])
  await waitFor(() => expect(isPush()).toBe(false))
  expect(await Storage.getAsyncValues('IS_PUSH')).toBe('true')
  allow(true)
  await returnToApp()
  expect(isPush()).toBe(true)
})

it('doesn’t offer to turn off forwarding while the system blocks notifications', async () => {
  await returnToApp()
  allow(false)
  await switchPush(true)
  expect(questions.get()).toEqual([])
})

it('stays off when the user turns it off during a renewal', async () => {
  await returnToApp()
  await Promise.all([returnToApp(), switchPush(false), returnToApp()])
  expect([isPush(), (await pushCalls()).at(-1)]).toEqual([false, 'unsubscribe'])
})

it('unsubscribes at sign-out even if the access token has expired', async () => {
  await returnToApp()
  await service.dev('/dev/expire')
  await logoutUser()
  const expected = ['subscribe', 'unsubscribe', 'unsubscribe']
  await waitFor(async () => expect(await pushCalls()).toEqual(expected))
})

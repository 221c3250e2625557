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

it('sets the switch back, and asks nothing, without a device token', async () => {
  await switchPush(true)
  expect([isPush(), questions.get(), await pushCalls()]).toEqual([false, [], []])
})

it('pauses while the permission is missing, and leaves the user’s choice alone', async () => {
  await returnToApp()
  allow(false)
  expect([await returnToApp(), await returnToApp()]).toEqual([true, false])
  await waitFor(() => expect(isPush()).toBe(false))
  expect(await Storage.getAsyncValues('IS_PUSH')).toBe('true')
  allow(true)
  await returnToApp()
  expect(isPush()).toBe(true)
})

it('doesn’t offer to end the forwarding while no notification can ring', async () => {
  await returnToApp()
  allow(false)
  await switchPush(true)
  expect(questions.get()).toEqual([])
})

it('stays off when a renewal runs beside the switch', async () => {
  await returnToApp()
  await Promise.all([returnToApp(), switchPush(false), returnToApp()])
  expect([isPush(), (await pushCalls()).at(-1)]).toEqual([false, 'unsubscribe'])
})

it('unsubscribes at a sign-out whose token has ended', async () => {
  await returnToApp()
  await service.dev('/dev/expire')
  await logoutUser()
  const expected = ['subscribe', 'unsubscribe', 'unsubscribe']
  await waitFor(async () => expect(await pushCalls()).toEqual(expected))
})

import * as Notifications from 'expo-notifications'
import { Platform } from 'react-native'
import { getPushToken, giveUpPushToken, onNotificationTap } from './push'

it('reports the tap that launched the app only once, though the library delivers it twice', () => {
  const data = { customerNumber: '5550102213' }
  const carrier = Platform.OS === 'ios' ? { payload: { aps: {}, data } } : { remoteMessage: { data } }
  const trigger = { type: 'push', ...carrier }
  const request = { identifier: '1', content: {} as Notifications.NotificationContent, trigger }
  const tap = { actionIdentifier: 'tap', notification: { date: 1, request } } as Notifications.NotificationResponse
  jest.mocked(Notifications.getLastNotificationResponse).mockReturnValue(tap)
  const listener = jest.fn()
  onNotificationTap(listener)
  jest.mocked(Notifications.addNotificationResponseReceivedListener).mock.lastCall?.[0](tap)
  expect(listener.mock.calls).toEqual([[data]])
})

it('requests the next user’s token only after the last one was given up, even if that takes a second attempt', async () => {
  let fail = (_error: Error) => {}
  const slowly = new Promise<void>((_resolve, reject) => (fail = reject))
  const giveUp = jest.mocked(Notifications.unregisterForNotificationsAsync).mockReturnValueOnce(slowly)
  giveUpPushToken().catch(() => undefined)
  const token = getPushToken()
  await Promise.resolve()
  expect(Notifications.getDevicePushTokenAsync).not.toHaveBeenCalled()

  giveUp.mockRejectedValueOnce(new Error('Still no connection'))
  fail(new Error('No connection'))
  await expect(token).rejects.toThrow('Still no connection')
  expect(Notifications.getDevicePushTokenAsync).not.toHaveBeenCalled()
  expect(await getPushToken()).toBe('device-token')
})

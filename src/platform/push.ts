import { requireOptionalNativeModule } from 'expo'
import { applicationId } from 'expo-application'
import { modelName } from 'expo-device'
import * as Notifications from 'expo-notifications'
import { Linking, Platform } from 'react-native'
import { isGranted } from './permissions'

const isIos = Platform.OS === 'ios'

/** How the server knows this kind of device */
export const pushDevice = { deviceModel: modelName ?? '', deviceOS: isIos ? 'ios' : 'android' }

export const hasPushPermission = async () => (await Notifications.getPermissionsAsync()).granted

/** The system asks the person as long as it may, and else answers as they did. */
export const requestPushPermission = () =>
  isGranted(Notifications.getPermissionsAsync, Notifications.requestPermissionsAsync)

let givingUp: Promise<unknown> = Promise.resolve()

const unregister = () => Notifications.unregisterForNotificationsAsync()

/**
 * Nothing reaches this device any more, whatever the server still believes, until a token is asked for again. Android
 * needs a connection for it, so a failed attempt is to be repeated.
 */
export const giveUpPushToken = () => (givingUp = givingUp.then(unregister, unregister))

export async function getPushToken() {
  // The last user's token must be gone first: it would go on bringing what customers write to them.
  await givingUp.catch(giveUpPushToken)
  return String((await Notifications.getDevicePushTokenAsync()).data)
}

/** On Android a sound belongs to a channel. Each is named as its file is, without the ending. */
const channelOf = (tone: string) => tone.replace('.mp3', '')

export async function createToneChannels(tones: readonly { key: string; title: string }[]) {
  if (isIos) return
  for (const { key, title } of tones) {
    await Notifications.setNotificationChannelAsync(channelOf(key), {
      name: title,
      importance: Notifications.AndroidImportance.HIGH,
      sound: key === 'none' ? null : key,
      enableVibrate: true,
    })
  }
}

/** Our own, in `modules/tone-channel`. On iOS the server names the tone in each notification. */
const toneChannel = requireOptionalNativeModule<{ choose: (channel: string | null) => void }>('ToneChannel')

/** From now on notifications ring with this tone, also while the app is closed. */
export function ringWith(tone: string) {
  toneChannel?.choose(channelOf(tone))
}

/** From now on Android drops every push, also while the app is closed, until a tone is chosen again. */
export function dropPushes() {
  toneChannel?.choose(null)
}

/** Android counts the notifications by itself. */
export async function updateNotificationBadge(count: number) {
  if (isIos) await Notifications.setBadgeCountAsync(count)
}

export const dismissNotifications = () => Notifications.dismissAllNotificationsAsync()

export const openNotificationSettings = () =>
  isIos
    ? Linking.openURL(`App-Prefs:NOTIFICATIONS_ID&path=${applicationId}`).catch(() => Linking.openSettings())
    : Linking.openSettings()

type Payload = Record<string, unknown>

function payloadOf({ trigger, content }: Notifications.NotificationRequest) {
  const { payload, remoteMessage } = (trigger ?? {}) as Partial<Notifications.PushNotificationTrigger>
  return ((isIos ? (payload ?? content.data)?.data : (remoteMessage?.data ?? content.data)) ?? {}) as Payload
}

/** Tells the tap that has launched the app, and every later one. */
export function onNotificationTap(listener: (payload: Payload) => void) {
  let last: string | undefined
  const hear = (response: Notifications.NotificationResponse | null) => {
    if (response?.actionIdentifier !== Notifications.DEFAULT_ACTION_IDENTIFIER) return
    const { request, date } = response.notification
    // The launching tap may come both ways.
    const tap = `${request.identifier} ${date}`
    if (tap === last) return
    last = tap
    Notifications.clearLastNotificationResponse()
    listener(payloadOf(request))
  }
  Notifications.addNotificationResponseReceivedListener(hear)
  hear(Notifications.getLastNotificationResponse())
}

import { requireOptionalNativeModule } from 'expo'
import { applicationId } from 'expo-application'
import { modelName } from 'expo-device'
import * as Notifications from 'expo-notifications'
import { Linking, Platform } from 'react-native'
import { isGranted } from './permissions'

const isIos = Platform.OS === 'ios'

/** Describes this device to the server */
export const pushDevice = { deviceModel: modelName ?? '', deviceOS: isIos ? 'ios' : 'android' }

export const hasPushPermission = async () => (await Notifications.getPermissionsAsync()).granted

/** The system shows its question only until the user has decided. Afterwards this resolves to that decision. */
export const requestPushPermission = () =>
  isGranted(Notifications.getPermissionsAsync, Notifications.requestPermissionsAsync)

let givingUp: Promise<unknown> = Promise.resolve()

const unregister = () => Notifications.unregisterForNotificationsAsync()

/**
 * Invalidates this device's push token, so that no push arrives until `getPushToken` is called again, even if the
 * server still has the old token. On Android this needs a connection, so callers have to repeat a failed attempt.
 */
export const giveUpPushToken = () => (givingUp = givingUp.then(unregister, unregister))

export async function getPushToken() {
  // The last user's token must be invalid first. Otherwise messages from that user's customers would still arrive.
  await givingUp.catch(giveUpPushToken)
  return String((await Notifications.getDevicePushTokenAsync()).data)
}

/** On Android a sound belongs to a notification channel. Its id is the sound's file name without the extension. */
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

/**
 * The app's own native module, in `modules/tone-channel`. Null on iOS, where the server chooses the tone of each push.
 */
const toneChannel = requireOptionalNativeModule<{ choose: (channel: string | null) => void }>('ToneChannel')

/** Sets the tone of all later notifications, also while the app is closed. Only needed on Android. */
export function ringWith(tone: string) {
  toneChannel?.choose(channelOf(tone))
}

/** Makes Android drop every later push, also while the app is closed, until `ringWith` is called again. */
export function dropPushes() {
  toneChannel?.choose(null)
}

/** Sets the number on the app's icon. Android counts the notifications by itself. */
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

/** Calls `listener` with the data of the notification that launched the app, and of every one that is tapped later. */
export function onNotificationTap(listener: (payload: Payload) => void) {
  let last: string | undefined
  const onResponse = (response: Notifications.NotificationResponse | null) => {
    if (response?.actionIdentifier !== Notifications.DEFAULT_ACTION_IDENTIFIER) return
    const { request, date } = response.notification
    // The tap that launched the app may be reported twice: to the listener, and as the last response.
    const tap = `${request.identifier} ${date}`
    if (tap === last) return
    last = tap
    Notifications.clearLastNotificationResponse()
    listener(payloadOf(request))
  }
  Notifications.addNotificationResponseReceivedListener(onResponse)
  onResponse(Notifications.getLastNotificationResponse())
}

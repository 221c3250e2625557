import { uniqueId } from './device'
import { system } from './toSystem.web'

/** The server accepts only iOS and Android, so a browser signs in as an Android device. */
export const pushDevice = { deviceModel: 'Browser', deviceOS: 'android' }

const canNotify = 'Notification' in window

/** Uses the Permissions API, because in a headless browser `Notification.permission` is always "denied". */
export const hasPushPermission = async () =>
  canNotify && (await navigator.permissions.query({ name: 'notifications' })).state === 'granted'

export const requestPushPermission = async () =>
  (await hasPushPermission()) || (canNotify && (await Notification.requestPermission()) === 'granted')

export const getPushToken = async () => `browser-${await uniqueId()}`

export async function giveUpPushToken() {}

export async function createToneChannels() {}

export function ringWith() {}

export function dropPushes() {}

export async function updateNotificationBadge(count: number) {
  system.badge = count
}

export async function dismissNotifications() {}

/** A page can't open the browser's settings, so this requests the permission again. */
export async function openNotificationSettings() {
  system.settingsOpened += 1
  await requestPushPermission()
}

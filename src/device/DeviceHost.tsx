import { lazy, Suspense, useEffect, useEffectEvent, useState } from 'react'
import { AppState } from 'react-native'
import { isAskedFor } from '@/app/isAskedFor'
import { log } from '@/app/log'
import { useFirstRoute } from '@/app/navigation/go'
import { signal, useSignal } from '@/app/signal'
import { Storage } from '@/app/storage'
import { useStore } from '@/app/store'
import { renewPush } from '@/calls/push'
import { fail, inBackground, isCovered, runCall } from '@/calls/runCall'
import { usePickClient } from '@/calls/usePickClient'
import { forgetShares, listenToSystem } from '@/platform/fromSystem'
import {
  createToneChannels,
  dismissNotifications,
  dropPushes,
  giveUpPushToken,
  ringWith,
  updateNotificationBadge,
} from '@/platform/push'
import { setQuickActions } from '@/platform/quickActions'
import type { SystemEvent } from '@/platform/systemEvent'
import { donateShortcuts } from '@/platform/voiceShortcuts'
import { syncNotificationSoundForUser } from '@/services/account'
import { canReach, handleSystemEvent, shared } from './handleSystemEvent'
import { NotificationModal } from './NotificationModal'
import { getShortcutList, quickActions } from './shortcuts'
import { DEFAULT_TONE, keepTone, notificationTones } from './tones'

const ShareToContact = lazy(async () => ({ default: (await import('./ShareToContact')).ShareToContact }))

/**
 * The last event from the system, until it is handled. Replaces earlier ones, whose screens would be covered anyway.
 */
const waiting = signal<SystemEvent | undefined>(undefined)

listenToSystem(waiting.set)

/** Only logs a failure, because the app also works without these features of the device. */
const tryTo = (work: Promise<unknown>) => void work.catch((error) => log('Device', error))

/**
 * Updates the device's notifications, badge and shortcuts when a user signs in or out. Handles events from the system
 * as soon as the tabs are shown.
 */
export function DeviceHost() {
  const route = useFirstRoute()
  if (route === 'MessagesTab') return <SignedIn />
  return route === 'Login' ? <SignedOut /> : null
}

function SignedOut() {
  const event = useSignal(waiting)
  // A tapped notification was meant for the last user, so it is dropped. A shortcut or a share waits for the next
  // sign-in.
  useEffect(() => void (event && 'push' in event && waiting.set(undefined)), [event])

  useEffect(() => {
    dropPushes()
    tryTo(setQuickActions([]))
    tryTo(updateNotificationBadge(0))
    tryTo(dismissNotifications())
    // If the session expired, or the user signed out without a connection, the server still sends pushes to this
    // device. Giving up the token stops them. On Android that needs a connection, so it is repeated when the app
    // becomes active.
    const giveUp = () => tryTo(giveUpPushToken())
    giveUp()
    const appState = AppState.addEventListener('change', (state) => state === 'active' && giveUp())
    return () => appState.remove()
  }, [])
  return null
}

function SignedIn() {
  const event = useSignal(waiting)
  const share = useSignal(shared)
  const { unreadCount } = useStore('unreadCount')
  const reminder = usePush()
  const isBlocked = useSignal(isCovered)
  const { pickClient, clientSheet } = usePickClient()
  const onPickClient = useEffectEvent(pickClient)

  useEffect(() => {
    tryTo(setQuickActions(quickActions.filter(({ to }) => canReach(to))))
    tryTo(donateShortcuts(getShortcutList()))
    tryTo(startTone())
    return () => {
      shared.set(undefined)
      if (!waiting.get()) tryTo(forgetShares())
    }
  }, [])

  useEffect(() => tryTo(updateNotificationBadge(unreadCount)), [unreadCount])

  useEffect(() => {
    // If the event opened another screen before this one has reacted to the reply, an editor would stay open below it,
    // and its record could be saved a second time.
    if (isBlocked || !event || event !== waiting.get()) return
    waiting.set(undefined)
    isAskedFor.set(true)
    handleSystemEvent(event, onPickClient).catch(fail)
  }, [event, isBlocked])

  if (!share)
    return (
      <>
        <NotificationModal {...reminder} />
        {clientSheet}
      </>
    )
  return (
    <Suspense>
      <ShareToContact key={'text' in share ? share.text : share.file.path} share={share} />
    </Suspense>
  )
}

/** Applies the stored tone. A user who has just signed in has none, and gets the default instead of the last user's. */
async function startTone() {
  const stored = await Storage.getAsyncValues('NOTIFICATION_TONE')
  if (stored) return ringWith(stored)
  await keepTone(DEFAULT_TONE)
  await runCall(syncNotificationSoundForUser({ soundName: DEFAULT_TONE }), undefined, inBackground)
}

/** Renews the push token whenever the app becomes active. `open` is true when the user should allow notifications. */
function usePush() {
  const [open, setOpen] = useState(false)

  useEffect(() => {
    let isChecking = false
    const check = (work: () => Promise<boolean>) => {
      // The app also becomes active when the system's permission dialog closes. That mustn't start a second check.
      if (isChecking) return
      isChecking = true
      const checked = work().then((isDue) => isDue && setOpen(true))
      tryTo(checked.finally(() => (isChecking = false)))
    }
    // Android only asks for the permission once a notification channel exists.
    check(() => createToneChannels(notificationTones).then(() => renewPush({ mayAsk: true })))
    const appState = AppState.addEventListener('change', (state) => {
      if (state === 'active') check(() => renewPush({ mayAsk: false }))
    })
    return () => appState.remove()
  }, [])

  return { open, onClosed: () => setOpen(false) }
}

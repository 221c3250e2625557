import { lazy, Suspense, useDeferredValue, useEffect, useEffectEvent, useState } from 'react'
import { AppState } from 'react-native'
import { renewPush } from '@/app/calls/push'
import { busy, fail, quietly, runCall } from '@/app/calls/runCall'
import { usePickClient } from '@/app/calls/usePickClient'
import { log } from '@/app/log'
import { useFirstRoute } from '@/app/navigation/go'
import { signal, useSignal } from '@/app/signal'
import { Storage } from '@/app/storage'
import { useStore } from '@/app/store'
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
import { canReach, follow, shared } from './follow'
import { NotificationModal } from './NotificationModal'
import { getShortcutList, quickActions } from './shortcuts'
import { DEFAULT_TONE, keepTone, notificationTones } from './tones'

const ShareToContact = lazy(async () => ({ default: (await import('./ShareToContact')).ShareToContact }))

/** What has come from outside and isn't dealt with yet. Of several the last one counts: it would cover the others. */
const waiting = signal<SystemEvent | undefined>(undefined)

listenToSystem(waiting.set)

/** The app does without what a device refuses. */
const tryTo = (work: Promise<unknown>) => void work.catch((error) => log('Device', error))

/** Keeps the device in step with who is signed in, and follows what comes from it once the tabs stand. */
export function DeviceHost() {
  const route = useFirstRoute()
  if (route === 'MessagesTab') return <SignedIn />
  return route === 'Login' ? <SignedOut /> : null
}

function SignedOut() {
  const event = useSignal(waiting)
  // It was meant for the last user. A shortcut or a share waits for the next one.
  useEffect(() => void (event && 'push' in event && waiting.set(undefined)), [event])

  useEffect(() => {
    dropPushes()
    tryTo(setQuickActions([]))
    tryTo(updateNotificationBadge(0))
    tryTo(dismissNotifications())
    // A session that has expired, or was left without a connection, couldn't tell the server. Android needs a
    // connection for this, too, so it is tried again at every return to the app.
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
  const isCovered = useIsCovered()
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
    if (isCovered || !event || event !== waiting.get()) return
    waiting.set(undefined)
    follow(event, onPickClient).catch(fail)
  }, [event, isCovered])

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

/**
 * Whether a person waits for a call, or its screen has yet to act on the answer. An editor that was covered by
 * something else meanwhile would stay open, and could be saved a second time.
 */
function useIsCovered() {
  const isBusy = useSignal(busy) > 0
  return useDeferredValue(isBusy) || isBusy
}

/** A user who has just signed in gets the default, not the tone of the one before. */
async function startTone() {
  const stored = await Storage.getAsyncValues('NOTIFICATION_TONE')
  if (stored) return ringWith(stored)
  await keepTone(DEFAULT_TONE)
  await runCall(syncNotificationSoundForUser({ soundName: DEFAULT_TONE }), undefined, quietly)
}

/** Looks after push at the start and at every return, and says when the user is to be reminded of the permission. */
function usePush() {
  const [open, setOpen] = useState(false)

  useEffect(() => {
    let isChecking = false
    const check = (work: () => Promise<boolean>) => {
      // The system's own question ends in a return to the app.
      if (isChecking) return
      isChecking = true
      const checked = work().then((isDue) => isDue && setOpen(true))
      tryTo(checked.finally(() => (isChecking = false)))
    }
    // Android asks for the permission only once there is a channel.
    check(() => createToneChannels(notificationTones).then(() => renewPush({ mayAsk: true })))
    const appState = AppState.addEventListener('change', (state) => {
      if (state === 'active') check(() => renewPush({ mayAsk: false }))
    })
    return () => appState.remove()
  }, [])

  return { open, onClosed: () => setOpen(false) }
}

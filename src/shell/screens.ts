import { createElement, useEffect, useState, type ComponentType } from 'react'
import { adminScreens } from '@/admin/routes'
import type { Loaders, RouteName } from '@/app/navigation/routes'
import { appointmentScreens } from '@/appointments/routes'
import { blastEditorScreens } from '@/blast_editors/routes'
import { blastScreens } from '@/blasts/routes'
import { campaignScreens } from '@/campaigns/routes'
import { contactScreens } from '@/contacts/routes'
import { contentScreens } from '@/content/routes'
import { Messages } from '@/conversations/list/Messages'
import { conversationScreens } from '@/conversations/routes'
import { deviceScreens } from '@/device/routes'
import { fetchSharedScriptLater } from '@/platform/laterScripts'
import { sessionScreens } from '@/session/routes'
import { Splash } from '@/session/Splash'
import { guarded, LoadingScreen } from './Boundary'
import { EmptyDialog } from './EmptyDialog'

/** The screens whose code is part of the first script, because the app needs them at the start */
const firstScreens = { Splash, Messages, EmptyDialog }

/**
 * The screens of all other routes. A missing one is a type error. `MessagesTab` is the tab navigator in Navigator.tsx.
 */
const laterScreens: Required<Omit<Loaders, 'MessagesTab' | keyof typeof firstScreens>> = {
  ...conversationScreens,
  ...contactScreens,
  ...campaignScreens,
  ...appointmentScreens,
  ...blastEditorScreens,
  ...blastScreens,
  ...contentScreens,
  ...adminScreens,
  ...deviceScreens,
  ...sessionScreens,
}

fetchSharedScriptLater()

const loaders: (() => Promise<unknown>)[] = []

/**
 * A screen whose code loads when the screen is first opened, or earlier by `loadOtherScreens`. This doesn't use React's
 * `lazy`, because React 19.2 keeps the loading state for 300 ms at the first opening, even if the code is already
 * there.
 */
function later(load: () => Promise<ComponentType>): ComponentType {
  let loaded: ComponentType | undefined
  const fetch = async () => (loaded ??= await load())
  loaders.push(fetch)

  return function LaterScreen() {
    const [screen, setScreen] = useState(() => loaded)
    const [failure, setFailure] = useState<Error>()
    useEffect(() => {
      if (!screen) fetch().then((fetched) => setScreen(() => fetched), setFailure)
    }, [screen])
    if (failure) throw failure
    return createElement(screen ?? LoadingScreen)
  }
}

export const screens = Object.fromEntries([
  ...Object.entries(firstScreens).map(([route, screen]) => [route, guarded(route, screen)]),
  ...Object.entries(laterScreens).map(([route, load]) => [route, guarded(route, later(load))]),
]) as Record<Exclude<RouteName, 'MessagesTab'>, ComponentType>

/** Resolves when the app is idle. Safari has no `requestIdleCallback`, so there it resolves after a short pause. */
const idle = () => new Promise((resolve) => globalThis.requestIdleCallback?.(resolve) ?? setTimeout(resolve, 100))

/**
 * Loads the code of all other screens while the app is idle, one after the other, so that they open without a delay.
 */
export async function loadOtherScreens() {
  for (const load of loaders) {
    await idle()
    await load().catch(() => undefined)
  }
}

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

/** What the start needs */
const firstScreens = { Splash, Messages, EmptyDialog }

/** Every other route's screen: one that is missing is a type error. `MessagesTab` is the tabs themselves. */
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
 * A screen that loads when it is first shown, or when the first screen has become idle. Not with React's `lazy`: it
 * shows nothing for 300 ms at the first opening, even of a screen that has long been fetched.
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

/** Safari has no idle times; there a short pause will do. */
const idle = () => new Promise((resolve) => globalThis.requestIdleCallback?.(resolve) ?? setTimeout(resolve, 100))

/**
 * Fetches the other screens, so that a tap never waits for one: one at a time, and only while nothing else is to do.
 */
export async function loadOtherScreens() {
  for (const load of loaders) {
    await idle()
    await load().catch(() => undefined)
  }
}

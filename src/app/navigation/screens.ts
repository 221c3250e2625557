import { createElement, useEffect, useState, type ComponentType } from 'react'
import { Messages } from '../../conversations/Messages'
import { Splash } from '../../session/Splash'
import { fail } from '../calls'
import { EmptyDialog } from './EmptyDialog'
import { existingRoutes, type RouteName } from './routes'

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
    useEffect(() => {
      if (!screen) fetch().then((fetched) => setScreen(() => fetched), fail)
    }, [screen])
    return screen ? createElement(screen) : null
  }
}

/** Every route's screen. The start needs the first three; `MessagesTab` is the tabs themselves. */
export const screens: Record<Exclude<RouteName, 'MessagesTab'>, ComponentType> = {
  Splash,
  Messages,
  EmptyDialog,
  Chat: later(async () => (await import('../../conversations/Chat')).Chat),
  Filter: later(async () => (await import('../../conversations/Filter')).Filter),
  Login: later(async () => (await import('../../session/Login')).Login),
  ForgotPassword: later(async () => (await import('../../session/ForgotPassword')).ForgotPassword),
  ChangePassword: later(async () => (await import('../../session/ChangePassword')).ChangePassword),
  DLCStatus: later(async () => (await import('../../session/DLCStatus')).DLCStatus),
  Signup: later(async () => (await import('../../session/Signup')).Signup),
  Signup2: later(async () => (await import('../../session/Signup')).Signup2),
  Signup3: later(async () => (await import('../../session/Signup')).Signup3),
  Signup4: later(async () => (await import('../../session/Signup')).Signup4),
}

export const screenOf = (route: string): ComponentType | undefined => screens[route as keyof typeof screens]

Object.keys(screens).forEach((route) => existingRoutes.add(route))

/** Fetches the other screens, so that a tap never waits for one. */
export const loadOtherScreens = () => loaders.forEach((load) => void load().catch(() => undefined))

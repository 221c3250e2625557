import {
  CommonActions,
  createNavigationContainerRef,
  NavigationRouteContext,
  StackActions,
  useNavigation,
  type NavigationState,
  type ParamListBase,
} from '@react-navigation/native'
import { createContext, useContext, useSyncExternalStore } from 'react'
import { isTablet } from '@/platform/device'
import { isEditor, rememberSaved, withCurrentRecord } from './listedRecords'
import type { RouteArgs, RouteName, Routes } from './routes'
import { phoneTree, routesOf, tabletTree, type Branch, type Split, type TabName } from './trees'
import { closing, holdUnsaved } from './unsaved'

export const tree = isTablet ? tabletTree : phoneTree

/** The container that holds all but the master panes of tablets. */
export const rootRef = createNavigationContainerRef<ParamListBase>()

export const currentRoute = () => (rootRef.isReady() && rootRef.getCurrentRoute()?.name) || 'Splash'

/** Starts over with one screen. Nothing of what was open before stays underneath. */
export function restart(route: 'Splash' | 'Login' | 'MessagesTab') {
  if (rootRef.isReady()) rootRef.resetRoot({ index: 0, routes: [{ name: route }] })
}

/** The navigators that lead to the shown screen, from the outermost to the innermost. */
function shownPath(state: NavigationState | undefined = rootRef.getRootState()): NavigationState[] {
  if (!state) return []
  const inner = state.routes[state.index]?.state as NavigationState | undefined
  return [state, ...(inner ? shownPath(inner) : [])]
}

const shownStackWith = (route: string) =>
  shownPath()
    .reverse()
    .find(({ type, routeNames }) => type === 'stack' && routeNames.includes(route))

/** The main tabs, also while a full-screen route covers them. */
const mainTabs = () => {
  const tabs = rootRef.getRootState()?.routes[0]?.state as NavigationState | undefined
  return tabs?.type === 'tab' ? tabs : undefined
}

/** Whether the signed-in user has this tab. */
export const hasTab = (tab: TabName) => mainTabs()?.routeNames.includes(tab) ?? false

const tabWhere = (fits: (branch: Branch) => boolean) =>
  (Object.keys(tree.tabs) as TabName[]).find((tab) => hasTab(tab) && fits(tree.tabs[tab]))

const firstOf = (branch: Branch) => (Array.isArray(branch) ? branch : branch.master)[0]

/** Whether `openRoute` can open this route on this kind of device, for a user who has all tabs */
const isReachable = (route: RouteName) =>
  tree.root.includes(route) ||
  Object.values(tree.tabs).some((branch) => firstOf(branch) === route || routesOf(branch).includes(route))

const stackIn = (tab: string) =>
  mainTabs()?.routes.find(({ name }) => name === tab)?.state as NavigationState | undefined

function backToFirstOf(stack?: NavigationState) {
  if (stack?.index) rootRef.dispatch({ ...StackActions.popToTop(), target: stack.key })
}

/** `closing` for all but the first screen of these stacks */
const closingAllIn = (stacks: (NavigationState | undefined)[], run: () => void) =>
  closing(
    stacks.flatMap((stack) => stack?.routes.slice(1) ?? []),
    run,
  )

/** Uncovers the tabs and selects one. They are addressed by their key: a screen may have its tab's name. */
function selectTab(tab: string, params?: object) {
  backToFirstOf(rootRef.getRootState())
  rootRef.dispatch({ ...CommonActions.navigate(tab, params), target: mainTabs()?.key })
}

/**
 * Opens a route from anywhere: in the innermost stack on the screen that has it, else in the tab that does, which is
 * selected first. The screen that a tab starts with is there already, and is only brought into view.
 */
export const openRoute = <R extends RouteName>(route: R, ...args: RouteArgs<R>) => openInPlaceOf([], route, ...args)

/** The same, while these routes leave the stack that it opens in, unless something in them is unsaved. */
export function openInPlaceOf<R extends RouteName>(leaving: RouteName[], route: R, ...[params]: RouteArgs<R>) {
  const home = !params && tabWhere((branch) => firstOf(branch) === route)
  if (home) {
    // What is open beside a list stays.
    const own = Array.isArray(tree.tabs[home]) ? stackIn(home) : undefined
    return closingAllIn([rootRef.getRootState(), own], () => {
      selectTab(home)
      backToFirstOf(own)
    })
  }

  const shown = shownStackWith(route)
  if (shown) return openIn(shown, leaving, route, params)

  const tab = tabWhere((branch) => routesOf(branch).includes(route))
  if (!tab) {
    // The server may not grant the user the tab that has this route. A route that no tab has is a mistake in trees.ts.
    if (__DEV__ && !isReachable(route)) throw new Error(`No navigator of trees.ts has the route ${route}`)
    return
  }
  closingAllIn([rootRef.getRootState()], () => {
    const stack = stackIn(tab)
    if (!stack?.key) return selectTab(tab, { screen: route, params, initial: false })
    selectTab(tab)
    openIn(stack, leaving, route, params)
  })
}

function openIn(stack: NavigationState, leaving: RouteName[], route: RouteName, params?: object) {
  const staying = stack.routes.filter((each) => !leaving.some((gone) => gone === each.name) || holdUnsaved([each]))
  const action =
    staying.length === stack.routes.length
      ? StackActions.push(route, params)
      : CommonActions.reset({ ...stack, index: staying.length, routes: [...staying, { name: route, params }] })
  rootRef.dispatch({ ...action, target: stack.key })
}

/** The split in whose master pane a screen stands. */
export const MasterPane = createContext<Split | undefined>(undefined)

/** What is open in the detail pane gives way to the new screen. */
function replaceDetail<R extends RouteName>(route: R, ...[params]: RouteArgs<R>) {
  const stack = shownStackWith(route)
  if (!stack) return
  const routes = [...stack.routes.slice(0, 1), { name: route, params }]
  closingAllIn([stack], () =>
    rootRef.dispatch({ ...CommonActions.reset({ ...stack, index: 1, routes }), target: stack.key }),
  )
}

const onNavigation = (listener: () => void) => rootRef.addListener('state', listener)
const detailStack = () => (rootRef.isReady() ? shownStackWith('EmptyDialog') : undefined)

/** Empties the detail pane on the screen, if it begins with this route and what that shows is gone. */
export function closeDetail<R extends RouteName>(route: R, isGone: (params: Routes[R]) => boolean) {
  const stack = detailStack()
  const first = stack?.routes[1]
  if (first?.name === route && isGone(first.params as Routes[R])) closingAllIn([stack], () => backToFirstOf(stack))
}

/** What the app has last started over with: `Splash`, `Login` or `MessagesTab`. */
export const useFirstRoute = () =>
  useSyncExternalStore(onNavigation, () => (rootRef.isReady() ? rootRef.getRootState()?.routes[0]?.name : undefined))

/** For a list in a master pane: the parameters of what is open beside it, and a way to close that. */
export function useDetailPane() {
  const pane = useContext(MasterPane)
  const params = useSyncExternalStore(onNavigation, () => pane && detailStack()?.routes[1]?.params)
  return {
    params: params as Record<string, unknown> | undefined,
    clear() {
      const stack = pane && detailStack()
      closingAllIn([stack], () => backToFirstOf(stack))
    },
    /**
     * Runs what changes the record that is open there. Its editor closes first, with all that was opened from that: it
     * would save the old record back. The user is asked where something in it is unsaved.
     */
    closeEditorAnd(run: () => void) {
      const stack = pane && detailStack()
      const place = stack?.routes.findIndex(({ params }) => isEditor(params)) ?? -1
      if (!stack || place < 0) return run()
      closing(stack.routes.slice(place), () => {
        rootRef.dispatch({ ...StackActions.pop(stack.routes.length - place), target: stack.key })
        run()
      })
    },
    /** Gives what is open there other parameters, if it is this route. */
    update<R extends RouteName>(route: R, params: Partial<Routes[R]>) {
      const shown = pane && detailStack()?.routes[1]
      if (shown?.name === route) rootRef.dispatch({ ...CommonActions.setParams(params), source: shown.key })
    },
  }
}

/**
 * How screens move on and back. From a list beside its detail pane `open` shows the route in that pane, elsewhere on
 * top of the calling screen.
 */
export function useGo() {
  const navigation = useNavigation()
  const caller = useContext(NavigationRouteContext)
  const pane = useContext(MasterPane)

  return {
    open<R extends RouteName>(route: R, ...args: RouteArgs<R>) {
      // A screen that slides away can still be tapped, and would open the next one twice.
      if (!navigation.isFocused()) return
      withCurrentRecord(args[0], (params) => {
        const current = [params] as RouteArgs<R>
        if (pane?.master.includes(route)) navigation.dispatch(StackActions.push(route, params))
        else if (pane?.detail.includes(route)) replaceDetail(route, ...current)
        else openRoute(route, ...current)
      })
    },
    /** To a sister list, in place of the calling one. Only the list that the stack began with stays underneath. */
    switchTo(route: RouteName) {
      const state = navigation.getState()
      if (!state) return
      const sister = state.routes.find(({ name }) => name === route) ?? { name: route }
      const routes = [...new Set([...state.routes.slice(0, 1), sister])]
      navigation.dispatch({ ...CommonActions.reset({ ...state, index: routes.length - 1, routes }), target: state.key })
    },
    back() {
      if (navigation.canGoBack()) navigation.goBack()
      // A list that fills the screen with its detail pane: what is open there closes first, then both.
      else if (pane && rootRef.canGoBack()) closing(detailStack()?.routes.slice(-1), () => rootRef.goBack())
    },
    /** Closes the calling screen with those of its own route right below it: an editor, and the view of its record. */
    close({ keepsView = false } = {}) {
      const routes = navigation.getState()?.routes ?? []
      const own = routes.at(-1)
      if (!own || own.key !== caller?.key) return
      const below = keepsView ? routes.length - 2 : routes.findLastIndex(({ name }) => name !== own.name)
      if (navigation.canGoBack()) navigation.dispatch(StackActions.pop(routes.length - 1 - below))
    },
    /** Hands what an editor has saved to the view that it was opened from, if it was. */
    tellView(params: object) {
      const state = navigation.getState()
      const below = state?.routes[state.routes.findIndex(({ key }) => key === caller?.key) - 1]
      if (!below || below.name !== caller?.name) return
      rememberSaved(below.params, params)
      navigation.dispatch({ ...CommonActions.setParams(params), source: below.key, target: state?.key })
    },
    /** Back to where the calling screen's stack began. */
    backToFirst() {
      navigation.dispatch(StackActions.popToTop())
    },
    /** The same for a screen that a notification or a shortcut may have laid over an editor: that one stays. */
    leave() {
      const below = navigation.getState()?.routes.slice(1, -1)
      navigation.dispatch(holdUnsaved(below) ? StackActions.pop() : StackActions.popToTop())
    },
  }
}

export type Go = ReturnType<typeof useGo>

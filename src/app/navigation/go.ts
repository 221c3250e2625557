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
import { closeOverlays } from '@/app/overlays'
import { isTablet } from '@/platform/device'
import { haveSameRecord, isEditor, rememberSaved, withCurrentRecord } from './listedRecords'
import type { RouteArgs, RouteName, Routes } from './routes'
import { phoneTree, routesOf, tabletTree, type TabContent, type Split, type TabName } from './trees'
import { confirmClosing, EDITED_ELSEWHERE, haveUnsavedInput } from './unsaved'

/** The navigators and their routes, as this kind of device has them */
export const tree = isTablet ? tabletTree : phoneTree

/** The main navigation container. The master panes of tablets are in containers of their own (`SplitView`). */
export const rootRef = createNavigationContainerRef<ParamListBase>()

export const currentRoute = () => (rootRef.isReady() && rootRef.getCurrentRoute()?.name) || 'Splash'

/** Replaces the whole navigation state with one screen, for example after signing in or out. */
export function restart(route: 'Splash' | 'Login' | 'MessagesTab') {
  if (rootRef.isReady()) rootRef.resetRoot({ index: 0, routes: [{ name: route }] })
}

/** The states of the nested navigators that contain the visible screen, outermost first */
function shownPath(state: NavigationState | undefined = rootRef.getRootState()): NavigationState[] {
  if (!state) return []
  const inner = state.routes[state.index]?.state as NavigationState | undefined
  return [state, ...(inner ? shownPath(inner) : [])]
}

/** The innermost stack around the visible screen that has this route */
const shownStackWith = (route: string) =>
  shownPath()
    .reverse()
    .find(({ type, routeNames }) => type === 'stack' && routeNames.includes(route))

/** The state of the tab navigator, also while a full-screen screen covers it */
const mainTabs = () => {
  const tabs = rootRef.getRootState()?.routes[0]?.state as NavigationState | undefined
  return tabs?.type === 'tab' ? tabs : undefined
}

/** Whether the server grants the signed-in user this tab */
export const hasTab = (tab: TabName) => mainTabs()?.routeNames.includes(tab) ?? false

const tabWhere = (fits: (branch: TabContent) => boolean) =>
  (Object.keys(tree.tabs) as TabName[]).find((tab) => hasTab(tab) && fits(tree.tabs[tab]))

const firstOf = (branch: TabContent) => (Array.isArray(branch) ? branch : branch.master)[0]

/** Whether `openRoute` can open this route on this kind of device, for a user who has all tabs */
const isReachable = (route: RouteName) =>
  tree.root.includes(route) ||
  Object.values(tree.tabs).some((branch) => firstOf(branch) === route || routesOf(branch).includes(route))

const stackIn = (tab: string) =>
  mainTabs()?.routes.find(({ name }) => name === tab)?.state as NavigationState | undefined

function backToFirstOf(stack?: NavigationState) {
  if (stack?.index) rootRef.dispatch({ ...StackActions.popToTop(), target: stack.key })
}

/** Runs `run`, which closes all but the first screen of these stacks. The user confirms it if anything is unsaved. */
const closingAllIn = (stacks: (NavigationState | undefined)[], run: () => void) =>
  confirmClosing(
    stacks.flatMap((stack) => stack?.routes.slice(1) ?? []),
    run,
  )

/**
 * Closes the full-screen screens above the tabs and selects a tab. Addresses the tab navigator by its key, because some
 * screens have the same name as their tab.
 */
function selectTab(tab: string, params?: object) {
  backToFirstOf(rootRef.getRootState())
  rootRef.dispatch({ ...CommonActions.navigate(tab, params), target: mainTabs()?.key })
}

/**
 * Opens a route from anywhere, also from outside React, after closing the sheets and dialogs of the present screen.
 * Screens use `useGo().open` instead. Pushes the route onto the innermost visible stack that has it. If there is none,
 * selects the tab that has it first. The first screen of a tab isn't pushed again: the tab is selected and the screens
 * above it are closed.
 */
export const openRoute = <R extends RouteName>(route: R, ...args: RouteArgs<R>) => openReplacing([], route, ...args)

/** Like `openRoute`, but removes these routes from the stack that it pushes onto, except screens with unsaved input. */
export function openReplacing<R extends RouteName>(leaving: RouteName[], route: R, ...args: RouteArgs<R>) {
  closeOverlays()
  show(leaving, route, ...args)
}

function show<R extends RouteName>(leaving: RouteName[], route: R, ...[params]: RouteArgs<R>) {
  const home = !params && tabWhere((branch) => firstOf(branch) === route)
  if (home) {
    // In a split, the screen in the detail pane stays open.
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
  const staying = stack.routes.filter((each) => !leaving.some((gone) => gone === each.name) || haveUnsavedInput([each]))
  const action =
    staying.length === stack.routes.length
      ? StackActions.push(route, params)
      : CommonActions.reset({ ...stack, index: staying.length, routes: [...staying, { name: route, params }] })
  rootRef.dispatch({ ...action, target: stack.key })
}

/** For screens in the master pane of a split: that split. Elsewhere undefined. */
export const MasterPane = createContext<Split | undefined>(undefined)

/** Replaces all screens in the detail pane with this one. */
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

/** Empties the visible detail pane if its first screen has this route and shows a record that is gone. */
export function closeDetail<R extends RouteName>(route: R, isGone: (params: Routes[R]) => boolean) {
  const stack = detailStack()
  const first = stack?.routes[1]
  if (first?.name === route && isGone(first.params as Routes[R])) closingAllIn([stack], () => backToFirstOf(stack))
}

const stacksIn = (state?: NavigationState): NavigationState[] =>
  (state?.routes ?? []).reduce<NavigationState[]>(
    (stacks, route) => [...stacks, ...stacksIn(route.state as NavigationState | undefined)],
    state?.type === 'stack' ? [state] : [],
  )

/**
 * Closes the editors in these stacks for which `isAffected` returns true, with the screens above them, and then runs
 * `run`. The user confirms it if anything is unsaved.
 */
function closeEditorsIn(
  stacks: NavigationState[],
  isAffected: (editor: NavigationState['routes'][number]) => boolean,
  run: () => void,
) {
  const closed = stacks.flatMap((stack) => {
    const index = stack.routes.findIndex((screen) => isEditor(screen.params) && isAffected(screen))
    return index < 0 ? [] : [{ stack, screens: stack.routes.slice(index) }]
  })
  const visible = shownPath()
  const isHidden = closed.every(({ stack, screens }) => screens.length > 1 || !visible.includes(stack))
  confirmClosing(
    closed.flatMap(({ screens }) => screens),
    () => {
      for (const { stack, screens } of closed)
        rootRef.dispatch({ ...StackActions.pop(screens.length), target: stack.key })
      run()
    },
    isHidden ? EDITED_ELSEWHERE : undefined,
  )
}

/**
 * Runs `run`, which changes records that can be open in several tabs. Closes their editors first, because these would
 * save the old values back.
 */
export const closeEditorsAnd = <R extends RouteName>(
  editor: R,
  isChanged: (params: Routes[R]) => boolean,
  run: () => void,
) =>
  closeEditorsIn(
    stacksIn(rootRef.getRootState()),
    ({ name, params }) => name === editor && isChanged(params as Routes[R]),
    run,
  )

/** The argument of the last `restart`: `Splash`, `Login` or `MessagesTab` */
export const useFirstRoute = () =>
  useSyncExternalStore(onNavigation, () => (rootRef.isReady() ? rootRef.getRootState()?.routes[0]?.name : undefined))

/**
 * For a list in a master pane: reads and changes what the detail pane beside it shows. Has no effect in other lists.
 */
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
     * Runs `run`, which changes the record that the detail pane shows. An open editor is closed first, with the screens
     * above it, because it would save the old record back. If it has unsaved input, the user is asked.
     */
    closeEditorAnd(run: () => void) {
      const stack = pane && detailStack()
      closeEditorsIn(stack ? [stack] : [], () => true, run)
    },
    /** Changes the parameters of the first screen in the detail pane, if it has this route. */
    update<R extends RouteName>(route: R, params: Partial<Routes[R]>) {
      const shown = pane && detailStack()?.routes[1]
      if (shown?.name === route) rootRef.dispatch({ ...CommonActions.setParams(params), source: shown.key })
    },
  }
}

/**
 * How a screen opens others and closes itself. Screens don't need to know the device: from a list with a detail pane,
 * `open` shows the route in that pane, and everywhere else above the calling screen.
 */
export function useGo() {
  const navigation = useNavigation()
  const caller = useContext(NavigationRouteContext)
  const pane = useContext(MasterPane)

  return {
    open<R extends RouteName>(route: R, ...args: RouteArgs<R>) {
      // During the transition to the next screen this one still receives taps: a double tap would open two screens.
      if (!navigation.isFocused()) return
      const first = rootRef.getRootState()?.routes[0]
      withCurrentRecord(args[0], (params) => {
        // While the record was refetched, the user may have left this screen, or the session may have ended.
        if (!navigation.isFocused() || rootRef.getRootState()?.routes[0]?.key !== first?.key) return
        const current = [params] as RouteArgs<R>
        const openNow = () => {
          if (pane?.master.includes(route)) navigation.dispatch(StackActions.push(route, params))
          else if (pane?.detail.includes(route)) replaceDetail(route, ...current)
          else show([], route, ...current)
        }
        // A second editor of the same record would save its old values over those of the first.
        if (isEditor(params)) closeEditorsAnd(route, (other) => haveSameRecord(other as object, params), openNow)
        else openNow()
      })
    },
    /** Replaces the calling list with another one of the same tab. Back then leads to the tab's first list. */
    switchTo(route: RouteName) {
      const state = navigation.getState()
      if (!state) return
      const existing = state.routes.find(({ name }) => name === route) ?? { name: route }
      const routes = [...new Set([...state.routes.slice(0, 1), existing])]
      navigation.dispatch({ ...CommonActions.reset({ ...state, index: routes.length - 1, routes }), target: state.key })
    },
    back() {
      if (navigation.canGoBack()) navigation.goBack()
      // The first list of a full-screen split: Back closes the screens in the detail pane one by one, then the split.
      else if (pane && rootRef.canGoBack()) confirmClosing(detailStack()?.routes.slice(-1), () => rootRef.goBack())
    },
    /**
     * Closes the calling screen, and the screens right below it that have the same route. An editor closes together
     * with the view that it was opened from, unless `keepsView`.
     */
    close({ keepsView = false } = {}) {
      const routes = navigation.getState()?.routes ?? []
      const own = routes.at(-1)
      if (!own || own.key !== caller?.key) return
      const below = keepsView ? routes.length - 2 : routes.findLastIndex(({ name }) => name !== own.name)
      if (navigation.canGoBack()) navigation.dispatch(StackActions.pop(routes.length - 1 - below))
    },
    /**
     * For editors: after a save, passes the new record to the view that the editor was opened from, if that is `view`.
     */
    updateView<R extends RouteName>(view: R, params: Partial<Routes[R]> & object) {
      const state = navigation.getState()
      const below = state?.routes[state.routes.findIndex(({ key }) => key === caller?.key) - 1]
      if (below?.name !== view) return
      rememberSaved(below.params, params)
      navigation.dispatch({ ...CommonActions.setParams(params), source: below.key, target: state?.key })
    },
    /** Closes all screens of the calling screen's stack except the first. */
    backToFirst() {
      navigation.dispatch(StackActions.popToTop())
    },
    /**
     * Closes the calling screen and those below it, down to the first of the stack or to one with unsaved input: a
     * notification or a shortcut may have opened the calling screen above an editor. With `withEditor`, the screen right
     * below closes too, because the calling screen has saved what was entered there.
     */
    leave({ withEditor = false } = {}) {
      const routes = navigation.getState()?.routes ?? []
      const below = routes.slice(0, withEditor ? -2 : -1)
      const staying = below.findLastIndex((screen, index) => index === 0 || haveUnsavedInput([screen]))
      navigation.dispatch(StackActions.pop(routes.length - 1 - staying))
    },
  }
}

export type Go = ReturnType<typeof useGo>

import { createBottomTabNavigator } from '@react-navigation/bottom-tabs'
import {
  BaseNavigationContainer,
  DefaultTheme,
  NavigationContainer,
  NavigationIndependentTree,
  useIsFocused,
  useNavigation,
  useNavigationContainerRef,
  useNavigationState,
  useRoute,
  type NavigationProp,
  type ParamListBase,
} from '@react-navigation/native'
import { createNativeStackNavigator } from '@react-navigation/native-stack'
import {
  createContext,
  Fragment,
  useContext,
  useEffect,
  useEffectEvent,
  useState,
  type ComponentType,
  type ReactElement,
} from 'react'
import { AppState, BackHandler, Platform, StyleSheet, useWindowDimensions, View } from 'react-native'
import { MasterPane, rootRef, tree } from '@/app/navigation/go'
import { isView, refreshOpenRecords } from '@/app/navigation/listedRecords'
import type { RouteName } from '@/app/navigation/routes'
import type { Split, TabContent } from '@/app/navigation/trees'
import { PaneHost } from '@/app/navigation/useOnReturn'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { color } from '@/app/theme'
import { ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { hiddenFromScreenReaders } from '@/app/widgets/Portal'
import { failedWrites } from '@/calls/runCall'
import { HeaderMenu } from '@/frames/HeaderMenu'
import { loadOtherScreens, screens } from './screens'
import { TabBar, tabBarPosition, tabsFor } from './TabBar'

/**
 * A workaround for browsers. @react-navigation/native-stack 7.22 and bottom-tabs 7.24 hide covered screens with
 * `display: none`. FlashList 2.0.2 then measures its rows as 0 high and renders all of them. So this file turns the
 * hiding off (`transparentModal`, `detachInactiveScreens`), and `BrowserScreen` makes these screens invisible while they
 * keep their size. Remove it when FlashList ignores the sizes of a hidden list.
 */
const inBrowser = Platform.OS === 'web'

/** True inside the page's `main` landmark. That is a whole screen with both panes of a split, but not the tab bar. */
const InMain = createContext(false)

function BrowserScreen({ children, route }: LayoutProps) {
  const isFocused = useIsFocused()
  const isInMain = useContext(InMain)
  const isMain = !isInMain && route.name !== 'MessagesTab'
  return (
    <InMain value={isInMain || isMain}>
      <View role={isMain ? 'main' : undefined} style={[styles.fill, !isFocused && styles.covered]}>
        {children}
      </View>
    </InMain>
  )
}

type LayoutProps = { children: ReactElement; route: { name: string; params?: object } }

/** Wraps every screen. If the record in a view's parameters changes, the new `key` mounts the view again. */
function screenLayout({ children, route }: LayoutProps) {
  const screen = <Fragment key={isView(route.params) ? JSON.stringify(route.params) : ''}>{children}</Fragment>
  return inBrowser ? <BrowserScreen route={route}>{screen}</BrowserScreen> : screen
}

const screenOptions = {
  headerShown: false,
  // Since iOS 26, a swipe anywhere on the screen goes back by default, which conflicts with swiping a list row.
  fullScreenGestureEnabled: false,
  contentStyle: { backgroundColor: color.white },
  ...(inBrowser && ({ presentation: 'transparentModal' } as const)),
}

const screenOf = (route: RouteName): ComponentType => (route === 'MessagesTab' ? MessagesTab : screens[route])

type StackProps = {
  routes: RouteName[]
  /** Components that replace the screens of these routes */
  overrides?: Record<string, ComponentType>
  /** The parameters of the first screen */
  params?: object
  isAnimated?: boolean
}

/** A stack that starts with the first of its routes */
function StackOf({ routes, overrides = {}, params, isAnimated = true }: StackProps) {
  const [Stack] = useState(() => createNativeStackNavigator())
  return (
    <Stack.Navigator
      screenLayout={screenLayout}
      screenOptions={{ ...screenOptions, animation: isAnimated ? 'default' : 'none' }}
    >
      {routes.map((route, index) => (
        <Stack.Screen
          key={route}
          name={route}
          component={overrides[route] ?? screenOf(route)}
          initialParams={index === 0 ? params : undefined}
        />
      ))}
    </Stack.Navigator>
  )
}

/** The master pane is at least `width` wide. In windows narrower than `inWindow` this minimum shrinks in proportion. */
const MASTER = { width: 320, inWindow: 700 }
/** In a narrower window, for example in split-screen mode, only one of the two panes is visible. */
const BOTH_PANES = 600

/**
 * Returns the ref for the container of a master pane, and lets Android's back action close screens in that pane while
 * it is visible. React Navigation does this only for the main container.
 */
function usePaneBack(isHidden: boolean) {
  const split = useNavigation()
  const pane = useNavigationContainerRef()
  const goBack = useEffectEvent(() => {
    if (isHidden || !split.isFocused() || !pane.isReady() || !pane.canGoBack()) return false
    pane.goBack()
    return true
  })
  useEffect(() => {
    if (Platform.OS !== 'android') return
    const listening = BackHandler.addEventListener('hardwareBackPress', () => goBack())
    return () => listening.remove()
  }, [])
  return pane
}

/** Whether the detail pane of the calling split shows more than its empty first screen */
function useIsDetailOpen() {
  const { key } = useRoute()
  return useNavigationState(({ routes }) => Boolean(routes.find((route) => route.key === key)?.state?.index))
}

/**
 * The two panes of a split. The master pane is a navigation container of its own, so that the list and the open record
 * navigate independently. In a narrow window an open record hides the list. Both panes stay mounted, so that no input
 * is lost when the window is resized.
 */
function SplitView({ split }: { split: Split }) {
  const { width } = useWindowDimensions()
  const isDetailOpen = useIsDetailOpen()
  const isNarrow = width < BOTH_PANES
  const isMasterHidden = isNarrow && isDetailOpen
  const isDetailHidden = isNarrow && !isDetailOpen
  const pane = usePaneBack(isMasterHidden)
  const navigation = useNavigation<NavigationProp<ParamListBase>>()
  const minWidth = MASTER.width * Math.min(1, width / MASTER.inWindow)
  const beside = [styles.master, { width: `${split.ratio * 100}%`, minWidth } as const]
  return (
    <View style={styles.row}>
      <View
        collapsable={false}
        style={isMasterHidden ? styles.hidden : isNarrow ? styles.fill : beside}
        {...hiddenFromScreenReaders(isMasterHidden)}
      >
        <PaneHost value={navigation}>
          <MasterPane value={split}>
            <NavigationIndependentTree>
              <BaseNavigationContainer ref={pane} theme={DefaultTheme}>
                <StackOf routes={split.master} />
              </BaseNavigationContainer>
            </NavigationIndependentTree>
          </MasterPane>
        </PaneHost>
      </View>
      <View
        collapsable={false}
        style={isDetailHidden ? styles.hidden : styles.fill}
        {...hiddenFromScreenReaders(isDetailHidden)}
      >
        <StackOf routes={split.detail} params={{ message: split.message }} />
      </View>
    </View>
  )
}

/** The component of a tab or a split. Created once for each, because a new component would mount its screens again. */
function branchOf(branch: TabContent): ComponentType {
  if (!Array.isArray(branch)) return () => <SplitView split={branch} />
  const [first, ...others] = branch
  return first && others.length === 0 ? screenOf(first) : () => <StackOf routes={branch} isAnimated={false} />
}

const tabs = Object.fromEntries(Object.entries(tree.tabs).map(([name, branch]) => [name, branchOf(branch)]))
const splits = Object.fromEntries(Object.entries(tree.splits).map(([route, split]) => [route, branchOf(split)]))

const Tab = createBottomTabNavigator()

/**
 * The main tabs: those that the server grants the user. The app opens with the conversations, if they are among them.
 */
function MessagesTab() {
  const { user } = useStore('user')
  const [granted] = useState(() => tabsFor(user.tabList))
  useEffect(() => void loadOtherScreens(), [])
  const first = granted.find(({ route }) => route === 'Messages') ?? granted[0]
  if (!first) return <NoTabs />
  return (
    <Tab.Navigator
      detachInactiveScreens={!inBrowser}
      screenLayout={screenLayout}
      initialRouteName={first.route}
      // Android's back action leads from other tabs to the conversations, and from there out of the app.
      backBehavior="initialRoute"
      screenOptions={{ headerShown: false, tabBarPosition }}
      tabBar={(bar) => <TabBar {...bar} />}
    >
      {granted.map(({ route }) => (
        <Tab.Screen key={route} name={route} component={tabs[route] ?? NoTabs} />
      ))}
    </Tab.Navigator>
  )
}

/** For a user to whom the server grants no tab: a header with the menu, so that they can sign out */
const NoTabs = () => (
  <ContainerComponent>
    <TopNavigationBar title={strings.AppName} left={<HeaderMenu />} />
  </ContainerComponent>
)

export function Navigator() {
  useEffect(() => {
    // The visible lists listen too. Let them start their refetch first, so that it isn't sent twice.
    const refresh = () => queueMicrotask(() => refreshOpenRecords(rootRef))
    const returning = AppState.addEventListener('change', (state) => state === 'active' && refresh())
    const stopListening = failedWrites.subscribe(refresh)
    return () => {
      returning.remove()
      stopListening()
    }
  }, [])
  return (
    <NavigationContainer ref={rootRef} theme={DefaultTheme} documentTitle={{ formatter: () => strings.AppName }}>
      <StackOf routes={tree.root} overrides={splits} />
    </NavigationContainer>
  )
}

// A style that only browsers support
const covered = { visibility: 'hidden' } as object

const styles = StyleSheet.create({
  fill: { flex: 1 },
  covered,
  row: { flex: 1, flexDirection: 'row', backgroundColor: color.white, overflow: 'hidden' },
  // Moved out of the window instead of removed: without a size, FlashList 2.0.2 would render all rows of a list.
  hidden: { position: 'absolute', top: 0, bottom: 0, left: '100%', width: '100%', ...(inBrowser && covered) },
  master: { borderRightWidth: 1, borderRightColor: color.themeDarkGray },
})

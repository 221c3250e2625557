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
import { Fragment, useEffect, useEffectEvent, useState, type ComponentType, type ReactElement } from 'react'
import { AppState, BackHandler, Platform, StyleSheet, useWindowDimensions, View } from 'react-native'
import { MasterPane, rootRef, tree } from '@/app/navigation/go'
import { isView, refreshOpenRecords } from '@/app/navigation/listedRecords'
import type { RouteName } from '@/app/navigation/routes'
import type { Branch, Split } from '@/app/navigation/trees'
import { PaneHost } from '@/app/navigation/useOnReturn'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { color } from '@/app/theme'
import { ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { unread } from '@/app/widgets/Portal'
import { HeaderMenu } from '@/frames/HeaderMenu'
import { loadOtherScreens, screens } from './screens'
import { TabBar, tabsFor } from './TabBar'

/**
 * In the browser a covered screen keeps its place and only becomes invisible. Taken out of the page, as the library
 * would, a list measures its rows as 0 high and draws all of them.
 */
const inBrowser = Platform.OS === 'web'

function Covered({ children }: { children: ReactElement }) {
  const isFocused = useIsFocused()
  return <View style={[styles.fill, !isFocused && styles.covered]}>{children}</View>
}

type LayoutProps = { children: ReactElement; route: { params?: object } }

/** A view whose record has changed in its list begins again with the new one. */
function screenLayout({ children, route: { params } }: LayoutProps) {
  const screen = <Fragment key={isView(params) ? JSON.stringify(params) : ''}>{children}</Fragment>
  return inBrowser ? <Covered>{screen}</Covered> : screen
}

const screenOptions = {
  headerShown: false,
  // Newer iPhones go back by a swipe anywhere, which is how a row's buttons come out.
  fullScreenGestureEnabled: false,
  contentStyle: { backgroundColor: color.white },
  ...(inBrowser && ({ presentation: 'transparentModal' } as const)),
}

const screenOf = (route: RouteName): ComponentType => (route === 'MessagesTab' ? MessagesTab : screens[route])

type StackProps = { routes: RouteName[]; also?: Record<string, ComponentType>; params?: object; isStill?: boolean }

/** A stack that starts with the first of its routes. */
function StackOf({ routes, also = {}, params, isStill }: StackProps) {
  const [Stack] = useState(() => createNativeStackNavigator())
  return (
    <Stack.Navigator
      screenLayout={screenLayout}
      screenOptions={{ ...screenOptions, animation: isStill ? 'none' : 'default' }}
    >
      {routes.map((route, index) => (
        <Stack.Screen
          key={route}
          name={route}
          component={also[route] ?? screenOf(route)}
          initialParams={index === 0 ? params : undefined}
        />
      ))}
    </Stack.Navigator>
  )
}

/** A list needs this width, and gets it in a window that leaves its detail a little more. */
const MASTER = { width: 320, inWindow: 700 }
/** In a narrower window, such as an app beside another one, a split shows one pane at a time. */
const BOTH_PANES = 600

/** A ref for a list's pane, which takes Android's back action only while it can be seen. */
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

/** Whether something is open in the detail pane of the split that calls this. */
function useIsDetailOpen() {
  const { key } = useRoute()
  return useNavigationState(({ routes }) => Boolean(routes.find((route) => route.key === key)?.state?.index))
}

/**
 * A list and what is open from it, side by side. The list's pane is a container of its own. In a narrow window what is
 * open hides the list until it is closed. Both stay mounted, so a change of the width loses nothing that was typed.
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
        {...unread(isMasterHidden)}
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
      <View collapsable={false} style={isDetailHidden ? styles.hidden : styles.fill} {...unread(isDetailHidden)}>
        <StackOf routes={split.detail} params={{ message: split.message }} />
      </View>
    </View>
  )
}

/** One component for each tab and each split of the tree, made once. A single screen needs no stack. */
function branchOf(branch: Branch): ComponentType {
  if (!Array.isArray(branch)) return () => <SplitView split={branch} />
  const [first, ...others] = branch
  return first && others.length === 0 ? screenOf(first) : () => <StackOf routes={branch} isStill />
}

const tabs = Object.fromEntries(Object.entries(tree.tabs).map(([name, branch]) => [name, branchOf(branch)]))
const splits = Object.fromEntries(Object.entries(tree.splits).map(([route, split]) => [route, branchOf(split)]))

const Tab = createBottomTabNavigator()

/** The main tabs: those that the server grants the user. The conversations come first to the eye. */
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
      // Android's Back leaves the app from the conversations, and leads there from the other tabs.
      backBehavior="initialRoute"
      screenOptions={{ headerShown: false }}
      tabBar={(bar) => <TabBar {...bar} />}
    >
      {granted.map(({ route }) => (
        <Tab.Screen key={route} name={route} component={tabs[route] ?? NoTabs} />
      ))}
    </Tab.Navigator>
  )
}

/** A user to whom the server grants none of the sections can at least leave again. */
const NoTabs = () => (
  <ContainerComponent>
    <TopNavigationBar title={strings.AppName} left={<HeaderMenu />} />
  </ContainerComponent>
)

export function Navigator() {
  useEffect(() => {
    const returning = AppState.addEventListener('change', (state) => state === 'active' && refreshOpenRecords(rootRef))
    return () => returning.remove()
  }, [])
  return (
    <NavigationContainer ref={rootRef} theme={DefaultTheme} documentTitle={{ formatter: () => strings.AppName }}>
      <StackOf routes={tree.root} also={splits} />
    </NavigationContainer>
  )
}

// Only browsers know it.
const covered = { visibility: 'hidden' } as object

const styles = StyleSheet.create({
  fill: { flex: 1 },
  covered,
  row: { flex: 1, flexDirection: 'row', backgroundColor: color.white, overflow: 'hidden' },
  // Beside the window and as large as the shown pane: a list that has no size would draw all its rows.
  hidden: { position: 'absolute', top: 0, bottom: 0, left: '100%', width: '100%', ...(inBrowser && covered) },
  master: { borderRightWidth: 1, borderRightColor: color.themeDarkGray },
})

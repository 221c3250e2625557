import type { BottomTabBarProps } from '@react-navigation/bottom-tabs'
import { useEffect, useRef, useState } from 'react'
import {
  Platform,
  ScrollView,
  StyleSheet,
  View,
  type LayoutChangeEvent,
  type LayoutRectangle,
  type ScrollViewProps,
} from 'react-native'
import { useKeyboardState } from 'react-native-keyboard-controller'
import { useSelector } from 'react-redux'
import { tree } from '@/app/navigation/go'
import type { TabName } from '@/app/navigation/trees'
import type { StoreState } from '@/app/store'
import { strings } from '@/app/strings'
import { color, shadow } from '@/app/theme'
import { useLatest } from '@/app/useLatest'
import { AppIcon } from '@/app/widgets/AppIcon'
import { Badge } from '@/app/widgets/Badge'
import { KeepClear } from '@/app/widgets/KeepClear'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import type { SessionUser } from '@/services/records'

/** All tabs in their order. `name` is the tab's name in the list of tabs that the server grants the user. */
const tabItems = [
  { name: 'Dashboard', label: strings.Dashboard, route: 'Dashboard', icon: 'chart-bar', size: 20 },
  { name: 'Dialog', label: strings.Dialog, route: 'Messages', icon: { material: 'forum' }, size: 24 },
  { name: 'Text Blasts', label: strings.MyCampaigns, route: 'Blast', icon: 'bullhorn', size: 20 },
  { name: 'Contacts', label: strings.Contacts, route: 'Contacts', icon: 'address-book', size: 20 },
  {
    name: 'Appointments',
    label: strings.Appointments,
    route: 'Appointment',
    icon: { material: 'event-available' },
    size: 24,
  },
  { name: 'Campaigns', label: strings.Campaigns, route: 'Campaign', icon: 'sync-alt', size: 20 },
  { name: 'Data Files', label: strings.DataFiles, route: 'Data', icon: 'database', size: 20 },
] as const satisfies { route: TabName; [more: string]: unknown }[]

export const tabsFor = (tabList: SessionUser['tabList']) =>
  tabItems.filter(({ name }) => tabList?.some((granted) => granted.name === name))

const inBrowser = Platform.OS === 'web'

/**
 * In browsers the bar comes before the screens in the document, so that the Tab key doesn't reach it only after all rows
 * of a list. It is still shown below them.
 */
export const tabBarPosition = inBrowser ? 'top' : 'bottom'

/** The space before the first tab and after the last one */
const MARGIN = 8

/** The width of a faded end of the bar: see `MoreTabs` */
const FADED = 34

/** Scrolls the bar just as far as the selected tab needs to be whole, so that the tabs stay where the user knows them. */
function useSelectedInView(current: string | undefined) {
  const scroller = useRef<ScrollView>(null)
  const [barWidth, setBarWidth] = useState(0)
  const [contentWidth, setContentWidth] = useState(0)
  const [offset, setOffset] = useState(0)
  const layouts = useRef(new Map<string, LayoutRectangle>())

  const show = useLatest(() => {
    const tab = current && layouts.current.get(current)
    if (!tab || !barWidth) return
    const x = Math.max(tab.x + tab.width + FADED - barWidth, Math.min(offset, tab.x - FADED))
    // Also if it is whole already, because the bar can still be scrolling to the last selected tab.
    scroller.current?.scrollTo({ x: Math.max(0, Math.min(x, contentWidth - barWidth)) })
  })
  useEffect(show, [show, current, barWidth, contentWidth])

  const onTabLayout = useLatest((route: TabName, { nativeEvent }: LayoutChangeEvent) => {
    layouts.current.set(route, nativeEvent.layout)
    if (route === current) show()
  })
  const scrolling: ScrollViewProps = {
    onLayout: ({ nativeEvent }) => setBarWidth(nativeEvent.layout.width),
    onContentSizeChange: setContentWidth,
    onScroll: ({ nativeEvent }) => setOffset(nativeEvent.contentOffset.x),
    scrollEventThrottle: 16,
  }
  const hasMore = { left: offset > MARGIN, right: barWidth > 0 && contentWidth - barWidth - offset > MARGIN }
  return { scroller, scrolling, onTabLayout, hasMore }
}

/** An arrow at a faded end of the bar, which shows that there are more tabs on this side */
const MoreTabs = ({ side }: { side: 'left' | 'right' }) => (
  <View style={[styles.more, { [side]: 0 }]}>
    <AppIcon name={`chevron-${side}`} size={10} color={color.hint} />
  </View>
)

/** The tabs share the width of the bar. If they don't fit, the bar scrolls. */
export function TabBar({ state, navigation, insets }: BottomTabBarProps) {
  const shown = tabItems.filter(({ route }) => state.routeNames.includes(route))
  const current = state.routeNames[state.index]
  const { scroller, scrolling, onTabLayout, hasMore } = useSelectedInView(current)
  const select = useLatest((route: TabName) => navigation.navigate(route))
  const isTyping = useKeyboardState(({ isVisible }) => isVisible)
  if (tree.hidesTabBarForKeyboard && isTyping) return null

  return (
    <KeepClear
      role="navigation"
      style={[styles.bar, { paddingBottom: insets.bottom, paddingLeft: insets.left, paddingRight: insets.right }]}
    >
      <View role="tablist" style={styles.window}>
        <ScrollView
          ref={scroller}
          {...scrolling}
          horizontal
          alwaysBounceHorizontal={false}
          showsHorizontalScrollIndicator={false}
          contentContainerStyle={styles.row}
        >
          {shown.map((item) => (
            <Tab
              key={item.route}
              item={item}
              isCurrent={current === item.route}
              onPress={select}
              onLayout={onTabLayout}
            />
          ))}
        </ScrollView>
        {hasMore.left && <MoreTabs side="left" />}
        {hasMore.right && <MoreTabs side="right" />}
      </View>
    </KeepClear>
  )
}

type TabProps = {
  item: (typeof tabItems)[number]
  isCurrent: boolean
  onPress: (route: TabName) => void
  onLayout: (route: TabName, event: LayoutChangeEvent) => void
}

function Tab({ item: { label, route, icon, size }, isCurrent, onPress, onLayout }: TabProps) {
  const unread = useSelector(({ notification }: StoreState) => (route === 'Messages' ? notification.unreadCount : 0))
  const tone = isCurrent ? color.blueText : color.themeIconGray
  return (
    <Touchable
      role="tab"
      accessibilityLabel={unread > 0 ? `${label}, ${unread} unread` : label}
      aria-selected={isCurrent}
      onPress={() => onPress(route)}
      // The Tab key stops at the current tab only. The arrow keys move to the others: see `platform/focus.web.ts`.
      tabIndex={inBrowser && !isCurrent ? -1 : 0}
      onLayout={(event) => onLayout(route, event)}
      style={[styles.tab, isCurrent && styles.current]}
    >
      <View style={styles.icon}>
        <AppIcon name={icon} size={size} color={tone} />
        {unread > 0 && <Badge badge={unread} backgroundColor={color.redStrong} style={styles.badge} />}
      </View>
      <Text as="smallStrong" numberOfLines={1} style={[styles.label, { color: tone }]}>
        {label}
      </Text>
    </Touchable>
  )
}

const styles = StyleSheet.create({
  bar: {
    backgroundColor: color.white,
    borderTopWidth: 1,
    borderTopColor: color.hairline,
    ...shadow.raised,
    ...(inBrowser && ({ order: 1 } as object)),
  },
  window: { overflow: 'hidden' },
  more: {
    position: 'absolute',
    top: -12,
    bottom: -12,
    width: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.white,
    boxShadow: `0px 0px 12px 10px ${color.white}`,
    pointerEvents: 'none',
  },
  row: { flexGrow: 1, height: 60, alignItems: 'center', justifyContent: 'center', paddingHorizontal: MARGIN, gap: 4 },
  tab: {
    flexGrow: 1,
    minWidth: 72,
    maxWidth: 120,
    paddingHorizontal: 6,
    height: 54,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
  },
  current: { backgroundColor: color.themeLightBlue2 },
  icon: { height: 26, justifyContent: 'center' },
  badge: { position: 'absolute', top: -5, left: 14 },
  label: { fontSize: 11, lineHeight: 15, marginTop: 2 },
})

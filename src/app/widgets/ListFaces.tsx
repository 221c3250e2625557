import { useEffect, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import Animated, {
  useAnimatedStyle,
  useReducedMotion,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { strings } from '@/app/strings'
import { color, listColumn, motion, radius, space, type as texts } from '@/app/theme'
import { AppIcon, type IconName } from './AppIcon'
import { BottomFlatButton, ImageTextButton } from './Buttons'
import type { QueryState } from './choices'
import { fadeAnimation } from './Overlay'
import { Spinner } from './Spinner'
import { Text } from './Text'

type FaceProps = {
  icon: IconName
  color?: string
  title: string
  text?: string
  button?: { title: string; onPress: () => void }
}

/** Shown in place of a list's rows, when the list is empty or has failed to load. */
export const ListFace = ({ icon, color: tone = color.themeBlue, title, text, button }: FaceProps) => (
  <View style={styles.face}>
    <View style={styles.circle}>
      <AppIcon name={icon} size={40} color={tone} />
    </View>
    <Text as="title" style={styles.title}>
      {title}
    </Text>
    {text && <Text style={styles.text}>{text}</Text>}
    {button && <BottomFlatButton {...button} style={styles.button} />}
  </View>
)

/** The error state of something that has failed to load. `what` is its name in the title, such as "The calendar". */
export const FailedFace = ({ what, onRetry }: { what: string; onRetry: () => unknown }) => (
  <ListFace
    icon="exclamation-triangle"
    title={`${what} couldn’t be loaded`}
    button={{ title: strings.TryAgain, onPress: () => void onRetry() }}
  />
)

type NotLoadedProps = {
  what: string
  query: Omit<QueryState<unknown>, 'data'>
  /** Shown while loading. Default: a spinner. */
  children?: ReactNode
}

/** Shown in place of content that is still loading or has failed to load. */
export const NotLoaded = ({ what, query, children }: NotLoadedProps) =>
  query.isError && !query.isFetching ? (
    <FailedFace what={what} onRetry={query.refetch} />
  ) : (
    (children ?? <Spinner size="large" style={styles.spinner} />)
  )

/**
 * Tells the user that what they see may be out of date, because a write or the refetch after it has failed. It lies over
 * the lower edge of the content, so that nothing moves. It appears only after a moment, because most refetches are quick.
 */
export function MayBeOutdated({ query: { data, isError } }: { query: Pick<QueryState<unknown>, 'data' | 'isError'> }) {
  const { bottom } = useSafeAreaInsets()
  if (data === undefined || !isError) return null
  return (
    <Animated.View
      role="status"
      style={[styles.outdated, { paddingBottom: Math.max(space.s, bottom) }, fadeAnimation.inLate]}
    >
      <Text as="preview">This may be out of date</Text>
    </Animated.View>
  )
}

type MoreProps = {
  isLoading: boolean
  /** Loads the next page. Only with the policy "standard" does a failure show a message. */
  load: (policy?: 'standard') => void
}

/**
 * The end of a list whose next page is loading. Pages load before the user reaches the end, so the button appears only
 * if that has failed.
 */
export const More = ({ isLoading, load }: MoreProps) => (
  <View style={styles.more}>
    {isLoading ? <Spinner /> : <ImageTextButton title="Show More" onPress={() => load('standard')} />}
  </View>
)

const widths = [
  [120, '82%', '59%'],
  [164, '69%'],
  [104, '86%', '72%'],
  [140, '77%'],
  [128, '69%'],
  [148, '84%', '39%'],
  [110, '65%'],
  [132, '79%'],
] as const

/** Placeholder rows, shown while a list loads for the first time. */
export function LoadingRows() {
  const shade = useSharedValue(1)
  const isStill = useReducedMotion()
  useEffect(() => {
    if (!isStill) shade.value = withRepeat(withTiming(0.5, { duration: motion.pulse / 2 }), -1, true)
  }, [isStill, shade])
  const pulse = useAnimatedStyle(() => ({ opacity: shade.value }))

  return (
    <Animated.View style={[styles.loading, pulse]} accessibilityRole="progressbar" accessibilityLabel="Loading">
      {widths.map(([name, ...lines], row) => (
        <View key={row} style={[styles.row, { opacity: 1 - row / (widths.length + 1) }]}>
          <View style={styles.head} />
          <View style={styles.lines}>
            <View style={styles.first}>
              <View style={[styles.bar, { width: name }]} />
              <View style={[styles.bar, styles.thin, styles.time]} />
            </View>
            {lines.map((width, line) => (
              <View key={line} style={[styles.bar, styles.thin, { width }]} />
            ))}
          </View>
        </View>
      ))}
    </Animated.View>
  )
}

const styles = StyleSheet.create({
  face: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: space.xxl, gap: space.s },
  circle: {
    width: 88,
    height: 88,
    marginBottom: space.l,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: color.themeLightBlue2,
  },
  title: { fontFamily: texts.button.fontFamily, textAlign: 'center' },
  text: { maxWidth: 320, textAlign: 'center', color: color.gray },
  button: { marginTop: space.l },
  more: { height: 60, alignItems: 'center', justifyContent: 'center' },
  spinner: { flex: 1 },
  outdated: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    alignItems: 'center',
    paddingTop: space.s,
    backgroundColor: color.themeLightBlue2,
    pointerEvents: 'none',
  },
  loading: { ...listColumn, flex: 1, overflow: 'hidden' },
  row: { flexDirection: 'row', paddingLeft: space.l, paddingTop: space.m, gap: space.m },
  head: { width: 40, height: 40, borderRadius: radius.pill, backgroundColor: color.hairline },
  lines: {
    flex: 1,
    gap: space.s,
    paddingTop: space.xs,
    paddingBottom: space.l,
    borderBottomWidth: 1,
    borderBottomColor: color.hairline,
  },
  first: { flexDirection: 'row', justifyContent: 'space-between', paddingRight: space.l },
  time: { width: 56 },
  bar: { height: 12, borderRadius: radius.s, backgroundColor: color.hairline },
  thin: { height: 10 },
})

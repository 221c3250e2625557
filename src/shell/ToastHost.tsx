import { useEffect, useState } from 'react'
import { Platform, StyleSheet, View, type LayoutRectangle } from 'react-native'
import Animated from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { rootRef } from '@/app/navigation/go'
import { useSignal } from '@/app/signal'
import { color, layer, motion, radius, shadow, size, space } from '@/app/theme'
import { toast, type Toast } from '@/app/toast'
import { AboveKeyboard } from '@/app/widgets/AboveKeyboard'
import { AppIcon } from '@/app/widgets/AppIcon'
import { keptClear, placeOf } from '@/app/widgets/KeepClear'
import { fadeAnimation } from '@/app/widgets/Overlay'
import { Text } from '@/app/widgets/Text'
import { announce } from '@/platform/focus'
import { toastOffset } from './toastPlace'

/** Shows the current toast above everything else, including the keyboard. Touches pass through it. */
export function ToastHost() {
  const shown = useSignal(toast)
  return shown && <ShownToast key={shown.id} {...shown} />
}

function ShownToast({ text, position, isProblem }: Toast) {
  const insets = useSafeAreaInsets()
  const mustStayVisible = useSignal(keptClear)
  const [room, setRoom] = useState<LayoutRectangle>()
  const [box, setBox] = useState<LayoutRectangle>()
  const [lift, setLift] = useState(0)

  useEffect(() => {
    // iOS has no live regions.
    if (Platform.OS === 'ios') announce(text)
  }, [text])
  useEffect(() => (isProblem ? endWithScreen() : undefined), [isProblem])

  useEffect(() => {
    if (!room || !box || position !== 'BOTTOM') return
    let isLatest = true
    const views = mustStayVisible.flatMap((reachable) => reachable() ?? [])
    void Promise.all(views.map(placeOf)).then((places) => isLatest && setLift(toastOffset(box, room, places)))
    return () => {
      isLatest = false
    }
  }, [mustStayVisible, room, box, position])

  return (
    <AboveKeyboard style={styles.layer}>
      <View
        onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout)}
        style={[
          styles.room,
          styles[position],
          { marginTop: insets.top + space.s, marginBottom: insets.bottom + space.l },
        ]}
      >
        <Animated.View
          onLayout={({ nativeEvent }) => setBox(nativeEvent.layout)}
          exiting={fadeAnimation.out}
          style={[styles.toast, fadeAnimation.in, { transform: [{ translateY: -lift }] }]}
          accessibilityLiveRegion="assertive"
          role="alert"
        >
          <AppIcon
            name={isProblem ? 'exclamation-circle' : 'check-circle'}
            size={16}
            color={isProblem ? '#F3A6B5' : '#8FDDAA'}
          />
          <Text style={styles.text}>{text}</Text>
        </Animated.View>
      </View>
    </AboveKeyboard>
  )
}

/**
 * Hides an error message when the user leaves the screen that it belongs to. That is the screen which is open once the
 * toast has faded in: an action can show an error and close its screen at the same time. The splash screen doesn't
 * count, because it closes by itself.
 */
function endWithScreen() {
  let stop: (() => void) | undefined
  const arriving = setTimeout(() => {
    const screen = rootRef.isReady() ? rootRef.getCurrentRoute() : undefined
    if (!screen || screen.name === 'Splash') return
    stop = rootRef.addListener('state', () => {
      if (rootRef.getCurrentRoute()?.key !== screen.key && toast.get() === shown) toast.set(undefined)
    })
  }, motion.fade)
  const shown = toast.get()
  return () => {
    clearTimeout(arriving)
    stop?.()
  }
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, zIndex: layer.toast, pointerEvents: 'none' },
  room: { flex: 1, marginHorizontal: space.l, alignItems: 'center' },
  TOP: { justifyContent: 'flex-start' },
  CENTER: { justifyContent: 'center' },
  BOTTOM: { justifyContent: 'flex-end' },
  toast: {
    width: '100%',
    maxWidth: size.sheetWidth,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.l,
    borderRadius: radius.m,
    backgroundColor: color.themeDarkText,
    ...shadow.floating,
  },
  text: { flex: 1, color: color.white },
})

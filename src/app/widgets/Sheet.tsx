import { useEffect, useEffectEvent, useState, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { scheduleOnRN } from 'react-native-worklets'
import { motion, space } from '@/app/theme'
import { ScrollBody } from './Form'
import { IconButton } from './IconButton'
import { KeepClear } from './KeepClear'
import { Overlay, sheetStyles, useSheetArrival } from './Overlay'
import { Text } from './Text'

type Props = {
  open: boolean
  /** What the sheet is about, such as the customer's name */
  title?: string
  /** Called once the sheet has gone, however that came about. */
  onClosed: () => void
  /** Given a function that closes the sheet */
  children: (close: () => void) => ReactNode
}

/**
 * Slides up from the bottom, as high as its content. It closes by its cross, by dragging it down and by the back
 * action, but not by a tap beside it.
 */
export function Sheet({ open, onClosed, ...rest }: Props) {
  // What was chosen in a sheet may open the same one again at once.
  const [openings, setOpenings] = useState(0)
  const closed = () => {
    setOpenings(openings + 1)
    onClosed()
  }
  return open ? <OpenSheet key={openings} {...rest} onClosed={closed} /> : null
}

/** So far a sheet must be dragged to close. */
const CLOSES_AT = 80

function OpenSheet({ title, onClosed, children }: Omit<Props, 'open'>) {
  const { bottom } = useSafeAreaInsets()
  const arrival = useSheetArrival()
  const [phase, setPhase] = useState<'open' | 'leaving' | 'gone'>('open')
  const y = useSharedValue(0)
  const height = useSharedValue(0)

  const close = () => setPhase((now) => (now === 'open' ? 'leaving' : now))
  const tellClosed = useEffectEvent(onClosed)

  useEffect(() => {
    if (phase === 'gone') tellClosed()
    if (phase !== 'leaving') return
    y.set(withTiming(height.get(), { duration: motion.sheetOut }, () => scheduleOnRN(setPhase, 'gone')))
  }, [phase, y, height])

  const drag = Gesture.Pan()
    .enabled(phase === 'open')
    .activeOffsetY(10)
    .onUpdate(({ translationY }) => y.set(Math.max(0, translationY)))
    .onEnd(({ translationY, velocityY }) => {
      if (translationY + velocityY * 0.1 > CLOSES_AT) scheduleOnRN(close)
      else y.set(withTiming(0, { duration: motion.fade }))
    })

  const moved = useAnimatedStyle(() => ({ transform: [{ translateY: y.get() }] }))

  if (phase === 'gone') return null
  return (
    <Overlay title={title} onClose={close} align="bottom" isLeaving={phase === 'leaving'}>
      <KeepClear style={sheetStyles.low} onLayout={({ nativeEvent }) => height.set(nativeEvent.layout.height)}>
        <Animated.View style={[styles.moving, moved, phase === 'leaving' && styles.leaving]}>
          <Animated.View style={[sheetStyles.paper, arrival]}>
            <GestureDetector gesture={drag}>
              <View style={styles.header}>
                {title ? (
                  <Text as="strongName" numberOfLines={1} accessibilityRole="header" style={styles.title}>
                    {title}
                  </Text>
                ) : null}
                <IconButton icon="close" type="material" size={26} label="Close" onPress={close} style={styles.close} />
              </View>
            </GestureDetector>
            <ScrollBody style={{ paddingBottom: bottom + space.l }}>{children(close)}</ScrollBody>
          </Animated.View>
        </Animated.View>
      </KeepClear>
    </Overlay>
  )
}

const styles = StyleSheet.create({
  moving: { flexShrink: 1 },
  leaving: { pointerEvents: 'none' },
  header: { height: 56, justifyContent: 'center', paddingHorizontal: 56 },
  title: { textAlign: 'center' },
  close: { position: 'absolute', right: space.s, top: 6 },
})

import { useEffect, useEffectEvent, useState, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { scheduleOnRN } from 'react-native-worklets'
import { motion, space } from '@/app/theme'
import type { Glyph } from './AppIcon'
import { ScrollBody } from './Form'
import { IconButton } from './IconButton'
import { KeepClear } from './KeepClear'
import { Overlay, sheetStyles, useSheetArrival } from './Overlay'
import { Text } from './Text'
import { useFling } from './useFling'

type Props = {
  open: boolean
  /** What the sheet is about, such as the customer's name */
  title?: string
  /** Called once the sheet has gone, however that came about. */
  onClosed: () => void
  /** A button at the header's left end, which leads on from the sheet unless that `stays` */
  action?: Glyph & { label: string; run: () => void; stays?: boolean }
  /** Stands below the header and doesn't scroll, such as a search line. */
  above?: ReactNode
  /** Nothing in it scrolls or slides by itself, so it can be dragged by more than its header. */
  isPlain?: boolean
  /** Its content is a list that scrolls by itself, and keeps clear of the screen's lower edge. */
  hasList?: boolean
  /** Given a function that closes the sheet, and one that also runs what was chosen once the sheet has gone. */
  children: (close: () => void, choose: (run: () => void) => void) => ReactNode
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

const closers = new Set<() => void>()

/** For when something from outside opens a screen: a sheet about the last one would cover it. */
export const closeSheets = () => closers.forEach((close) => close())

const HEADER_HEIGHT = 56

/** So far a sheet must be dragged to close. */
const CLOSES_AT = 80

function OpenSheet({ title, onClosed, action, above, isPlain, hasList, children }: Omit<Props, 'open'>) {
  const { bottom } = useSafeAreaInsets()
  const arrival = useSheetArrival()
  const [phase, setPhase] = useState<'open' | 'leaving' | 'gone'>('open')
  const [chosen, setChosen] = useState<{ run: () => void }>()
  const y = useSharedValue(0)
  const { follow, speedOf } = useFling()
  const [height, setHeight] = useState(0)
  const [contentHeight, setContentHeight] = useState(Infinity)

  const close = () => setPhase((now) => (now === 'open' ? 'leaving' : now))
  const choose = (run: () => void) => {
    // A mouse that lets go of a row after dragging the sheet has clicked it, too.
    if (phase !== 'open' || y.get() !== 0) return
    setChosen((first) => first ?? { run })
    close()
  }
  const slideOut = useEffectEvent(() =>
    y.set(withTiming(height, { duration: motion.sheetOut }, () => scheduleOnRN(setPhase, 'gone'))),
  )
  const tellClosed = useEffectEvent(() => {
    onClosed()
    chosen?.run()
  })

  useEffect(() => {
    closers.add(close)
    return () => void closers.delete(close)
  })

  useEffect(() => {
    if (phase === 'gone') tellClosed()
    if (phase === 'leaving') slideOut()
  }, [phase])

  const drag = (isEnabled = true) =>
    Gesture.Pan()
      .enabled(isEnabled && phase === 'open')
      .activeOffsetY(10)
      .onChange(({ translationY, changeY }) => {
        follow(changeY)
        y.set(Math.max(0, translationY))
      })
      .onEnd(({ translationY, velocityY }) => {
        if (translationY + speedOf(velocityY) * 0.1 > CLOSES_AT) scheduleOnRN(close)
        else y.set(withTiming(0, { duration: motion.fade }))
      })

  const moved = useAnimatedStyle(() => ({ transform: [{ translateY: y.get() }] }))

  if (phase === 'gone') return null
  return (
    <Overlay title={title} onClose={close} align="bottom" isLeaving={phase === 'leaving'}>
      <KeepClear style={sheetStyles.low} onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
        <Animated.View style={[styles.moving, moved, phase === 'leaving' && styles.leaving]}>
          <Animated.View style={[sheetStyles.paper, arrival]}>
            <GestureDetector gesture={drag()}>
              <View collapsable={false} style={styles.header}>
                {action && (
                  <IconButton
                    {...action}
                    size={action.type ? 26 : 20}
                    onPress={() => (action.stays ? action.run() : choose(action.run))}
                    style={styles.action}
                  />
                )}
                {title ? (
                  <Text as="strongName" numberOfLines={1} accessibilityRole="header" style={styles.title}>
                    {title}
                  </Text>
                ) : null}
                <IconButton icon="close" type="material" size={26} label="Close" onPress={close} style={styles.close} />
              </View>
            </GestureDetector>
            {above}
            <GestureDetector gesture={drag(isPlain === true && HEADER_HEIGHT + contentHeight < height + 1)}>
              <View collapsable={false} style={styles.moving}>
                {hasList ? (
                  children(close, choose)
                ) : (
                  <ScrollBody
                    style={{ paddingBottom: bottom + space.l }}
                    onContentSizeChange={(_width, whole) => setContentHeight(whole)}
                  >
                    {children(close, choose)}
                  </ScrollBody>
                )}
              </View>
            </GestureDetector>
          </Animated.View>
        </Animated.View>
      </KeepClear>
    </Overlay>
  )
}

const styles = StyleSheet.create({
  moving: { flexShrink: 1 },
  leaving: { pointerEvents: 'none' },
  header: { height: HEADER_HEIGHT, justifyContent: 'center', paddingHorizontal: 56 },
  title: { textAlign: 'center' },
  action: { position: 'absolute', left: space.s, top: 6 },
  close: { position: 'absolute', right: space.s, top: 6 },
})

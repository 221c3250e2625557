import { useEffect, useEffectEvent, useState, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { scheduleOnRN } from 'react-native-worklets'
import { motion, space } from '@/app/theme'
import type { IconName } from './AppIcon'
import { ScrollBody } from './Form'
import { IconButton } from './IconButton'
import { KeepClear } from './KeepClear'
import { Overlay, sheetStyles, useSheetArrival } from './Overlay'
import { Text } from './Text'
import { useFling } from './useFling'

type Props = {
  open: boolean
  /** The sheet's heading, for example the customer's name */
  title?: string
  /** Called after the sheet has closed, for whatever reason */
  onClosed: () => void
  /** A button at the left of the header. It closes the sheet before `run`, unless `stays` is true. */
  action?: { icon: IconName; size?: number; label: string; run: () => void; stays?: boolean }
  /** Shown below the header. Doesn't scroll, for example a search field. */
  above?: ReactNode
  /** The content has no scrolling or sliding parts of its own, so the user can drag the sheet by its content too. */
  isPlain?: boolean
  /** The content is a list that scrolls by itself and leaves space for the screen's lower safe area. */
  hasList?: boolean
  /** `close` closes the sheet. `choose` closes it and then calls `run`. */
  children: (close: () => void, choose: (run: () => void) => void) => ReactNode
}

/**
 * A sheet that slides up from the bottom and is as high as its content. It closes with its close button, by dragging it
 * down, or with the back action, but not with a tap outside.
 */
export function Sheet({ open, onClosed, ...rest }: Props) {
  // A new key for each opening, because an action of the sheet may open the same sheet again at once.
  const [openings, setOpenings] = useState(0)
  const closed = () => {
    setOpenings(openings + 1)
    onClosed()
  }
  return open ? <OpenSheet key={openings} {...rest} onClosed={closed} /> : null
}

const HEADER_HEIGHT = 56

/** How far the user must drag a sheet down to close it */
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
    // In browsers, releasing the mouse after a drag also clicks the row under it.
    if (phase !== 'open' || y.get() !== 0) return
    setChosen((first) => first ?? { run })
    close()
  }
  /** The back action, or a notification that opens another screen, also cancels what was chosen a moment before. */
  const cancel = () => {
    setChosen(undefined)
    close()
  }
  const slideOut = useEffectEvent(() =>
    y.set(withTiming(height, { duration: motion.sheetOut }, () => scheduleOnRN(setPhase, 'gone'))),
  )
  const reportClosed = useEffectEvent(() => {
    onClosed()
    chosen?.run()
  })

  useEffect(() => {
    if (phase === 'gone') reportClosed()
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
    <Overlay title={title} onClose={cancel} align="bottom" isLeaving={phase === 'leaving'}>
      <KeepClear style={sheetStyles.low} onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
        <Animated.View style={[styles.moving, moved, phase === 'leaving' && styles.leaving]}>
          <Animated.View style={[sheetStyles.paper, arrival]}>
            <GestureDetector gesture={drag()}>
              <View collapsable={false} style={styles.header}>
                {action && (
                  <IconButton
                    {...action}
                    onPress={() => (action.stays ? action.run() : choose(action.run))}
                    style={styles.action}
                  />
                )}
                {title ? (
                  <Text as="strongName" numberOfLines={1} accessibilityRole="header" style={styles.title}>
                    {title}
                  </Text>
                ) : null}
                <IconButton icon={{ material: 'close' }} size={26} label="Close" onPress={close} style={styles.close} />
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

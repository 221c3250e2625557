import { createContext, useContext, useEffect, useRef, useState, type ComponentProps, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, {
  clamp,
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { color, listColumn, motion, space } from '@/app/theme'
import { useLatest } from '@/app/useLatest'
import { AppIcon } from './AppIcon'
import { Touchable } from './Touchable'
import { useFling } from './useFling'

export type SwipeAction = {
  title: string
  icon: string
  unSolid?: boolean
  /** Blue helps, slate limits, red destroys. */
  does: 'help' | 'limit' | 'destroy'
  run: () => void
}

type Props = ComponentProps<typeof Touchable> & {
  /** Lists draw a row again with other records: it starts closed with each. */
  id: string
  left: SwipeAction[]
  right: SwipeAction[]
  /** What stays visible beside the right buttons and tells whose they are */
  rest: ReactNode
}

const widthOf = (actions: SwipeAction[]) => (actions.length === 1 ? 65 : actions.length * 55)

/** The most of a row that its buttons take: the rest tells whose they are. */
const MOST = 0.75

/** So far a row must be dragged to open, or to close again. */
const OPENS_AT = 48

let open: { x: SharedValue<number>; close: () => void } | undefined

/** One row is open at a time. */
function takeTurn(row: typeof open) {
  if (open?.x !== row?.x) open?.close()
  open = row
}

/** A row that a list fills with another record gets a new face. Handed past the gesture, it leaves that as it is. */
const FaceOfRow = createContext<ReactNode>(null)
const Face = () => useContext(FaceOfRow)

/**
 * A row to press, with buttons at both sides, which come out when it is swiped. They exist only while they can be
 * seen: screen readers get them as the row's actions, and the arrow keys bring them out.
 */
export function SwipeRow({ id, left, right, rest, onPress, onLongPress, ...row }: Props) {
  const x = useSharedValue(0)
  /** Where the row rests or is heading; under a finger, where that took it. */
  const start = useSharedValue(0)
  const [swiped, setSwiped] = useState<{ id: string; side: 'left' | 'right' }>()
  // Scrolled back into view, its first record comes closed as well.
  if (swiped && swiped.id !== id) setSwiped(undefined)
  const side = swiped?.side
  const [leftWidth, rightWidth] = [widthOf(left), widthOf(right)]
  const frame = useRef<View>(null)
  /** Measured only when the row opens: most never do. */
  const room = useSharedValue(Infinity)
  const { follow, speedOf } = useFling()
  const actions = [...left, ...right]

  useEffect(() => x.set(0), [id, x])

  const slideTo = (end: number) => {
    'worklet'
    start.set(end)
    x.set(
      withTiming(end, { duration: motion.sheetOut }, (isDone) => {
        if (isDone && end === 0) scheduleOnRN(setSwiped, undefined)
      }),
    )
  }
  const close = () => slideTo(0)
  const begin = useLatest((opening: 'left' | 'right') => {
    room.set((frame.current?.offsetWidth || Infinity) * MOST)
    setSwiped({ id, side: opening })
    takeTurn({ x, close })
  })

  const endOf = (of: 'left' | 'right') => {
    'worklet'
    return of === 'left' ? Math.min(leftWidth, room.get()) : -Math.min(rightWidth, room.get())
  }
  const bringOut = (opening: 'left' | 'right') => {
    // A row that is still closing counts as closed.
    const isOut = side && start.get() !== 0
    if (isOut || endOf(opening) === 0) return close()
    begin(opening)
    slideTo(endOf(opening))
  }

  const pan = Gesture.Pan()
    .activeOffsetX([-10, 10])
    .failOffsetY([-10, 10])
    .onStart(() => start.set(x.get()))
    .onChange(({ translationX, changeX }) => {
      follow(changeX)
      const next = Math.min(endOf('left'), Math.max(endOf('right'), start.get() + translationX))
      if (next !== 0 && Math.sign(next) !== Math.sign(x.get())) scheduleOnRN(begin, next > 0 ? 'left' : 'right')
      x.set(next)
    })
    .onEnd(({ velocityX }) => {
      const end = endOf(x.get() > 0 ? 'left' : 'right')
      const reached = (x.get() + speedOf(velocityX) * 0.05) * Math.sign(x.get())
      // A row that was still closing counts as closed.
      const wasOpen = start.get() / end >= 1
      slideTo(reached > (wasOpen ? Math.abs(end) - OPENS_AT : OPENS_AT) ? end : 0)
    })

  // On a busy phone a flick can be over before the room is measured.
  const moved = useAnimatedStyle(() => ({ transform: [{ translateX: clamp(x.get(), -room.get(), room.get()) }] }))

  const face = (
    <Touchable
      // It leads to another screen, and a button could hold no buttons of its own.
      accessibilityRole="link"
      {...row}
      accessibilityActions={[
        ...actions.map(({ title }) => ({ name: title, label: title })),
        ...(row.accessibilityActions ?? []),
      ]}
      onAccessibilityAction={(event) => {
        const action = actions.find(({ title }) => title === event.nativeEvent.actionName)
        if (action) action.run()
        else row.onAccessibilityAction?.(event)
      }}
      keys={{ ArrowLeft: () => bringOut('right'), ArrowRight: () => bringOut('left') }}
      // A mouse that lets go of a row after dragging it has clicked it, too.
      onPress={(event) => x.get() === 0 && onPress?.(event)}
      onLongPress={(event) => x.get() === 0 && onLongPress?.(event)}
    />
  )

  return (
    <FaceOfRow value={face}>
      <GestureDetector gesture={pan} touchAction="pan-y">
        <View ref={frame} style={styles.frame}>
          <Animated.View style={[styles.above, moved]}>
            <Face />
            {side && (
              <Touchable
                accessibilityLabel="Close"
                onPress={close}
                style={StyleSheet.absoluteFill}
                pressed={styles.still}
              >
                {side === 'right' && rest !== undefined && (
                  <Rest x={x} room={room} wanted={rightWidth}>
                    {rest}
                  </Rest>
                )}
              </Touchable>
            )}
          </Animated.View>
          {side && (
            <View
              style={[
                styles.buttons,
                side === 'left' ? { left: 0, width: leftWidth } : { right: 0, width: rightWidth },
              ]}
            >
              {(side === 'left' ? left : right).map(({ title, icon, unSolid, does, run }) => (
                <Touchable
                  key={title}
                  accessibilityLabel={title}
                  onPress={() => {
                    close()
                    run()
                  }}
                  style={[styles.button, styles[does]]}
                  pressed={styles.pressed}
                >
                  <AppIcon name={icon} outline={unSolid} color={color.white} />
                </Touchable>
              ))}
            </View>
          )}
        </View>
      </GestureDetector>
    </FaceOfRow>
  )
}

type RestProps = { x: SharedValue<number>; room: SharedValue<number>; wanted: number; children: ReactNode }

/** Takes the place of the row's own content as the buttons come out. */
function Rest({ x, room, wanted, children }: RestProps) {
  const fade = useAnimatedStyle(() => {
    const left = Math.min(wanted, room.get())
    return { left, opacity: interpolate(-x.get(), [left / 3, left], [0, 1], 'clamp') }
  })
  return (
    <Animated.View aria-hidden style={[styles.rest, fade]}>
      {children}
    </Animated.View>
  )
}

const styles = StyleSheet.create({
  frame: { ...listColumn, overflow: 'hidden' },
  above: { zIndex: 1 },
  buttons: { position: 'absolute', top: 0, bottom: 0, maxWidth: `${MOST * 100}%`, flexDirection: 'row' },
  button: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderLeftWidth: 1,
    borderLeftColor: 'rgba(255,255,255,0.2)',
  },
  pressed: { opacity: 0.8 },
  still: {},
  help: { backgroundColor: color.blueFill },
  limit: { backgroundColor: color.darkBlue },
  destroy: { backgroundColor: color.redStrong },
  rest: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    right: 0,
    gap: space.xs,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.xs,
    borderBottomWidth: 1,
    borderBottomColor: color.hairline,
    backgroundColor: color.white,
  },
})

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
import { AppIcon, type IconName } from './AppIcon'
import { Touchable } from './Touchable'
import { useFling } from './useFling'

export type SwipeAction = {
  title: string
  icon: IconName
  unSolid?: boolean
  /** Sets the button's colour: blue for "help", slate for "limit", red for "destroy". */
  does: 'help' | 'limit' | 'destroy'
  run: () => void
}

type Props = ComponentProps<typeof Touchable> & {
  /** The record's id. Lists reuse rows for other records, and the row closes when this id changes. */
  id: string
  left: SwipeAction[]
  right: SwipeAction[]
  /** Shown next to the buttons on the right, so that the user still sees whose row it is */
  rest: ReactNode
}

const widthOf = (actions: SwipeAction[]) => (actions.length === 1 ? 65 : actions.length * 55)

/** The maximum share of the row's width for the buttons. The remaining part shows whose row it is. */
const MAX_BUTTONS_SHARE = 0.75

/** How far the user must drag a row to open or close it */
const OPENS_AT = 48

let open: { x: SharedValue<number>; close: () => void } | undefined

/** Closes the row that is open, because only one may be open at a time. */
function setOpenRow(row: typeof open) {
  if (open?.x !== row?.x) open?.close()
  open = row
}

/**
 * The row's visible content, passed by context. When a list reuses the row for another record, the content can then
 * rerender without the gesture detector around it.
 */
const RowContentContext = createContext<ReactNode>(null)
const RowContent = () => useContext(RowContentContext)

/**
 * A row that can be pressed, with buttons on both sides that appear when the user swipes. The buttons are rendered only
 * while they are visible. Screen readers offer them as actions of the row, and the arrow keys show them.
 *
 * Not gesture-handler's `ReanimatedSwipeable`, because that renders the buttons of every closed row too, which slows
 * scrolling down, and offers them neither to screen readers nor to keys.
 */
export function SwipeRow({ id, left, right, rest, onPress, onLongPress, ...row }: Props) {
  const x = useSharedValue(0)
  /** The position that the row has or is moving to. During a drag, the position at which the drag began. */
  const start = useSharedValue(0)
  const [swiped, setSwiped] = useState<{ id: string; side: 'left' | 'right' }>()
  // Otherwise the row would be open again when the list reuses it for its first record.
  if (swiped && swiped.id !== id) setSwiped(undefined)
  const side = swiped?.side
  const [leftWidth, rightWidth] = [widthOf(left), widthOf(right)]
  const frame = useRef<View>(null)
  /** The buttons' maximum width. It is measured only when the row opens, because most rows never do. */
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
    room.set((frame.current?.offsetWidth || Infinity) * MAX_BUTTONS_SHARE)
    setSwiped({ id, side: opening })
    setOpenRow({ x, close })
  })

  const endOf = (of: 'left' | 'right') => {
    'worklet'
    return of === 'left' ? Math.min(leftWidth, room.get()) : -Math.min(rightWidth, room.get())
  }
  const showButtons = (opening: 'left' | 'right') => {
    // While the row is closing, it counts as closed.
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
      // A row that was still closing when the drag began counts as closed.
      const wasOpen = start.get() / end >= 1
      slideTo(reached > (wasOpen ? Math.abs(end) - OPENS_AT : OPENS_AT) ? end : 0)
    })

  // On a slow phone, a quick swipe can end before `room` is measured.
  const moved = useAnimatedStyle(() => ({ transform: [{ translateX: clamp(x.get(), -room.get(), room.get()) }] }))

  const content = (
    <Touchable
      // Role "link": the row opens another screen, and a button can't contain other buttons.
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
      keys={{ ArrowLeft: () => showButtons('right'), ArrowRight: () => showButtons('left') }}
      // In browsers, releasing the mouse after a drag also triggers a click.
      onPress={(event) => x.get() === 0 && onPress?.(event)}
      onLongPress={(event) => x.get() === 0 && onLongPress?.(event)}
    />
  )

  return (
    <RowContentContext value={content}>
      <GestureDetector gesture={pan} touchAction="pan-y">
        <View ref={frame} style={styles.frame}>
          <Animated.View style={[styles.above, moved]}>
            <RowContent />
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
    </RowContentContext>
  )
}

type RestProps = { x: SharedValue<number>; room: SharedValue<number>; wanted: number; children: ReactNode }

/** Fades in over the row's content while the buttons appear. */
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
  buttons: { position: 'absolute', top: 0, bottom: 0, maxWidth: `${MAX_BUTTONS_SHARE * 100}%`, flexDirection: 'row' },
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

import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState, type ReactNode } from 'react'
import { Keyboard, Platform, StyleSheet, View } from 'react-native'
import Animated, { FadeOut, useReducedMotion } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { registerOverlay } from '@/app/overlays'
import { color, motion, radius, shadow, size, space } from '@/app/theme'
import { onBackAction } from '@/platform/backAction'
import { focusHolder } from '@/platform/focus'
import { AboveKeyboard } from './AboveKeyboard'
import { BottomFlatButton } from './Buttons'
import { ScrollBody } from './Form'
import { KeepClear } from './KeepClear'
import { Portal } from './Portal'
import { Text } from './Text'

/** Calls `onBack` on the system's back action while the component is mounted. */
export function useBackAction(onBack: () => void) {
  const run = useEffectEvent(onBack)
  useEffect(() => onBackAction(() => run()), [])
}

/**
 * A CSS animation, because browsers hide an element at the start of an `entering` animation, and a hidden field can't
 * take the focus.
 */
const fadeIn = { animationName: { from: { opacity: 0 }, to: { opacity: 1 } }, animationDuration: motion.fade } as const

export const fadeAnimation = {
  in: fadeIn,
  /**
   * For what the user needn't see if it is over quickly. It is transparent by its own style and not by the animation,
   * because on phones Reanimated 4.5 starts animations one frame after the view has appeared.
   */
  inLate: { ...fadeIn, opacity: 0, animationDelay: 400, animationFillMode: 'forwards' },
  /** Not in browsers: the closing dialog would stay for the duration of the animation, with buttons that do nothing. */
  out: Platform.OS === 'web' ? undefined : FadeOut.duration(motion.fade),
} as const

type OverlayProps = {
  /** Label for screen readers */
  title?: string
  onClose: () => void
  children: ReactNode
  align?: 'center' | 'bottom'
  /** The closing animation is running, and the focus is already back on the screen. */
  isLeaving?: boolean
  /** The content is a `FormBody`, which leaves space for the keyboard by itself. */
  hasForm?: boolean
}

/**
 * Covers the screen and holds the focus while it is rendered. The back action closes it, but a tap outside doesn't.
 *
 * Sheets, dialogs, questions and the date picker are all built on this instead of on libraries, so that focus, keyboard,
 * back action and screen readers work in the same way in all of them, on phones and in browsers.
 */
export function Overlay(props: OverlayProps) {
  const [holdFocus] = useState(focusHolder)
  useLayoutEffect(() => Keyboard.dismiss(), [])
  return (
    <Portal>
      <Layer {...props} holdFocus={holdFocus} />
    </Portal>
  )
}

type LayerProps = OverlayProps & { holdFocus: ReturnType<typeof focusHolder> }

function Layer({ title, onClose, children, align = 'center', isLeaving, hasForm, holdFocus }: LayerProps) {
  const dialog = useRef<View>(null)
  const { top, bottom, left, right } = useSafeAreaInsets()
  useBackAction(onClose)
  const close = useEffectEvent(onClose)
  useEffect(() => registerOverlay(() => close()), [])
  // In an effect, because React restores the previous focus during its commit.
  useEffect(() => (dialog.current && !isLeaving ? holdFocus(dialog.current) : undefined), [holdFocus, isLeaving])

  return (
    <Animated.View exiting={fadeAnimation.out} style={styles.fill}>
      <Animated.View style={[styles.dim, fadeAnimation.in, dims, isLeaving && styles.undimmed]} />
      <AboveKeyboard style={styles.fill} covers={bottom} enabled={!hasForm}>
        <View
          ref={dialog}
          role="dialog"
          aria-label={title}
          aria-modal
          tabIndex={-1}
          onAccessibilityEscape={onClose}
          style={[
            styles.place,
            { paddingTop: top + space.s },
            align === 'bottom'
              ? [styles.atBottom, { marginLeft: left, marginRight: right }]
              : { paddingBottom: bottom + space.s },
          ]}
        >
          {children}
        </View>
      </AboveKeyboard>
    </Animated.View>
  )
}

const dims = { transitionProperty: 'opacity', transitionDuration: motion.sheetOut } as const

const SheetTitle = ({ children }: { children: string }) => (
  <Text as="strongName" style={[styles.title, styles.sheetTitle]} accessibilityRole="header">
    {children}
  </Text>
)

type DialogProps = {
  title?: string
  onClose: () => void
  children: ReactNode
  buttons?: ReactNode
  /** The content contains a list that scrolls by itself. */
  hasList?: boolean
}

/** A card in the middle of the screen. If there is little space, the content scrolls and the buttons stay visible. */
export function Dialog({ title, onClose, children, buttons, hasList }: DialogProps) {
  const Body = hasList ? View : ScrollBody
  return (
    <Overlay title={title} onClose={onClose}>
      <KeepClear style={styles.cardPlace}>
        <Animated.View style={[styles.card, fadeAnimation.in]}>
          <Body style={[styles.cardBody, hasList && styles.shrinks]}>
            {title ? (
              <Text as="title" style={styles.title} accessibilityRole="header">
                {title}
              </Text>
            ) : null}
            {children}
          </Body>
          <View style={buttons ? [styles.buttons, styles.cardButtons] : styles.cardEnd}>{buttons}</View>
        </Animated.View>
      </KeepClear>
    </Overlay>
  )
}

type TwoProps = {
  cancel: { title: string; onPress: () => void }
  submit: { title: string; onPress: () => void; disabled?: boolean; busy?: boolean; destroys?: boolean }
}

/** Two buttons side by side: cancel, then submit. */
export const TwoButtons = ({ cancel, submit: { destroys, ...submit } }: TwoProps) => (
  <>
    <BottomFlatButton kind="second" {...cancel} style={styles.half} />
    <BottomFlatButton kind={destroys ? 'destroys' : 'main'} {...submit} style={styles.half} />
  </>
)

/** The opening animation of a sheet: it slides up, or fades in if the user prefers reduced motion. */
export const useSheetArrival = () => (useReducedMotion() ? fadeAnimation.in : slidesIn)

const slidesIn = {
  animationName: { from: { transform: [{ translateY: '100%' }] }, to: { transform: [{ translateY: '0%' }] } },
  animationDuration: motion.sheetIn,
  animationTimingFunction: 'ease-out',
} as const

type SheetProps = Pick<OverlayProps, 'onClose' | 'children' | 'hasForm'> & { title: string; isLow?: boolean }

/**
 * A sheet that covers nearly the whole screen, for forms and long lists. With `isLow` it is only as high as its
 * content.
 */
export function FullSheet({ children, isLow, ...overlay }: SheetProps) {
  const { bottom } = useSafeAreaInsets()
  const arrival = useSheetArrival()
  const Place = isLow ? KeepClear : View
  return (
    <Overlay {...overlay} align="bottom">
      <Place style={isLow ? sheetStyles.low : styles.fullSheet}>
        <Animated.View style={[sheetStyles.paper, arrival, { paddingBottom: bottom }]}>{children}</Animated.View>
      </Place>
    </Overlay>
  )
}

type TwoButtonSheetProps = Omit<SheetProps, 'onClose'> &
  TwoProps & { /** Shown at the right of the title */ action?: ReactNode }

/**
 * A sheet with a title at the top, and a cancel and a submit button at the bottom. With `isLow` the sheet scrolls its
 * content; otherwise the content must scroll by itself.
 */
export function TwoButtonSheet({ title, action, children, cancel, submit, isLow }: TwoButtonSheetProps) {
  const content = (
    <>
      <SheetTitle>{title}</SheetTitle>
      {action && <View style={styles.sheetAction}>{action}</View>}
      {children}
    </>
  )
  return (
    <FullSheet title={title} onClose={cancel.onPress} isLow={isLow}>
      {isLow ? <ScrollBody>{content}</ScrollBody> : <View style={styles.highBody}>{content}</View>}
      <View style={[styles.buttons, styles.sheetButtons]}>
        <TwoButtons cancel={cancel} submit={submit} />
      </View>
    </FullSheet>
  )
}

export const sheetStyles = StyleSheet.create({
  low: { width: '100%', maxWidth: size.sheetWidth, flexShrink: 1 },
  paper: {
    flexGrow: 1,
    flexShrink: 1,
    borderTopLeftRadius: radius.l,
    borderTopRightRadius: radius.l,
    backgroundColor: color.white,
    overflow: 'hidden',
  },
})

const styles = StyleSheet.create({
  fill: { flex: 1 },
  shrinks: { flexShrink: 1 },
  dim: { ...StyleSheet.absoluteFill, opacity: 1, backgroundColor: color.modalBg },
  undimmed: { opacity: 0 },
  place: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: space.l, overflow: 'hidden' },
  atBottom: { justifyContent: 'flex-end', paddingHorizontal: 0 },
  cardPlace: { width: '100%', maxWidth: 400, flexShrink: 1 },
  card: { flexShrink: 1, borderRadius: radius.m, backgroundColor: color.white, ...shadow.floating },
  cardBody: { padding: space.l, paddingBottom: space.s, gap: space.m },
  cardButtons: { padding: space.l, paddingTop: space.s },
  cardEnd: { height: space.s },
  title: { textAlign: 'center' },
  buttons: { flexDirection: 'row', gap: space.m },
  half: { flex: 1, minWidth: 0, paddingHorizontal: space.s },
  sheetTitle: { marginTop: 18, marginHorizontal: space.xl },
  sheetAction: { position: 'absolute', right: space.s, top: 6 },
  sheetButtons: { marginHorizontal: space.xl, marginVertical: space.m },
  fullSheet: { width: '100%', maxWidth: size.fullSheetWidth, height: '97%' },
  highBody: { flex: 1, overflow: 'hidden' },
})

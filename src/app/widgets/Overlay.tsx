import { useEffect, useEffectEvent, type ReactNode } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import Animated, { FadeOut, SlideInDown } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { color, layer, motion, radius, screen, shadow, space } from '@/app/theme'
import { onBackAction } from '@/platform/backAction'
import { AboveKeyboard } from './AboveKeyboard'
import { BottomFlatButton } from './Buttons'
import { Portal } from './Portal'
import { Text } from './Text'

/** Runs `onBack` on the system's back action for as long as the calling component is shown. */
export function useBackAction(onBack: () => void) {
  const run = useEffectEvent(onBack)
  useEffect(() => onBackAction(() => run()), [])
}

type OverlayProps = { onClose: () => void; children: ReactNode; align?: 'center' | 'bottom' }

/** Not `entering`: browsers hide what enters that way at first, and a hidden field can't take the focus. */
const fadesIn = { animationName: { from: { opacity: 0 }, to: { opacity: 1 } }, animationDuration: motion.fade } as const

function Layer({ onClose, children, align = 'center' }: OverlayProps) {
  useBackAction(onClose)
  return (
    <Animated.View exiting={FadeOut.duration(motion.fade)} style={[styles.dim, fadesIn]}>
      <AboveKeyboard style={[styles.layer, align === 'bottom' && styles.atBottom]}>{children}</AboveKeyboard>
    </Animated.View>
  )
}

/** Covers the screen while it is rendered. The back action closes it, a tap beside it doesn't. */
export const Overlay = (props: OverlayProps) => (
  <Portal>
    <Layer {...props} />
  </Portal>
)

type DialogProps = {
  title?: string
  onClose: () => void
  children: ReactNode
  buttons?: ReactNode
  /** Its content holds a list, which scrolls by itself. */
  hasList?: boolean
}

/** A card in the middle of the screen. */
export const Dialog = ({ title, onClose, children, buttons, hasList }: DialogProps) => (
  <Overlay onClose={onClose}>
    <View style={styles.card} accessibilityViewIsModal role="dialog" aria-label={title}>
      {title && (
        <Text as="title" style={styles.title} accessibilityRole="header">
          {title}
        </Text>
      )}
      {hasList ? (
        children
      ) : (
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={{ gap: space.m }}>
          {children}
        </ScrollView>
      )}
      {buttons && <View style={styles.buttons}>{buttons}</View>}
    </View>
  </Overlay>
)

type TwoProps = {
  cancel: { title: string; onPress: () => void }
  submit: { title: string; onPress: () => void; disabled?: boolean; busy?: boolean; destroys?: boolean }
}

/** Two buttons side by side: the way out first, then the way on. */
export const TwoButtons = ({ cancel, submit: { destroys, ...submit } }: TwoProps) => (
  <>
    <BottomFlatButton kind="second" {...cancel} style={styles.half} />
    <BottomFlatButton kind={destroys ? 'destroys' : 'main'} {...submit} style={styles.half} />
  </>
)

type SheetProps = { title: string; onClose: () => void; children: ReactNode; isLow?: boolean }

/** A sheet that takes nearly the whole height, for forms and long lists above the screen; a low one is as high as its content. */
export const FullSheet = ({ onClose, ...body }: SheetProps) => (
  <Overlay onClose={onClose} align="bottom">
    <SheetBody {...body} />
  </Overlay>
)

function SheetBody({ title, children, isLow }: Omit<SheetProps, 'onClose'>) {
  const { bottom } = useSafeAreaInsets()
  return (
    <Animated.View
      entering={SlideInDown.duration(motion.sheetIn)}
      style={[styles.sheet, isLow ? styles.lowSheet : styles.fullSheet, { paddingBottom: bottom }]}
      accessibilityViewIsModal
      role="dialog"
      aria-label={title}
    >
      {children}
    </Animated.View>
  )
}

type TwoButtonSheetProps = Omit<SheetProps, 'onClose'> & TwoProps

/** A sheet with its title at the top, and at the bottom the way out and the way on. */
export const TwoButtonSheet = ({ title, children, cancel, submit, isLow }: TwoButtonSheetProps) => (
  <FullSheet title={title} onClose={cancel.onPress} isLow={isLow}>
    <Text as="title" style={styles.sheetTitle} accessibilityRole="header">
      {title}
    </Text>
    {children}
    <View style={[styles.buttons, styles.sheetButtons]}>
      <TwoButtons cancel={cancel} submit={submit} />
    </View>
  </FullSheet>
)

const styles = StyleSheet.create({
  dim: { ...StyleSheet.absoluteFill, zIndex: layer.dialog, backgroundColor: color.modalBg },
  layer: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: space.xl },
  atBottom: { justifyContent: 'flex-end', padding: 0 },
  card: {
    width: '100%',
    maxWidth: 400,
    maxHeight: '92%',
    padding: space.l,
    gap: space.m,
    borderRadius: radius.m,
    backgroundColor: color.white,
    ...shadow.floating,
  },
  title: { textAlign: 'center' },
  buttons: { flexDirection: 'row', gap: space.m, marginTop: space.xs },
  half: { flex: 1, minWidth: 0, paddingHorizontal: space.s },
  sheetTitle: { textAlign: 'center', marginTop: space.xl, marginHorizontal: space.xl },
  sheetButtons: { marginHorizontal: space.xl, marginVertical: space.l },
  fullSheet: { height: '93%', maxWidth: screen.isiPAD ? 560 : undefined },
  lowSheet: { maxHeight: '93%', maxWidth: screen.isiPAD ? 480 : undefined },
  sheet: {
    width: '100%',
    borderTopLeftRadius: radius.l,
    borderTopRightRadius: radius.l,
    backgroundColor: color.white,
    overflow: 'hidden',
  },
})

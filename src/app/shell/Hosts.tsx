import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { KeyboardAvoidingView } from 'react-native-keyboard-controller'
import Animated, { FadeIn, FadeInDown, FadeInUp, FadeOut } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { answer, questions } from '@/app/ask'
import { busy } from '@/app/calls/runCall'
import { useSignal } from '@/app/signal'
import { color, layer, motion, radius, screen, shadow, space } from '@/app/theme'
import { toast } from '@/app/toast'
import { AppIcon } from '@/app/widgets/AppIcon'
import { BottomFlatButton } from '@/app/widgets/Buttons'
import { Dialog } from '@/app/widgets/Overlay'
import { Text } from '@/app/widgets/Text'

/** Covers the screen while a call runs that a person waits for. */
export function Loader() {
  if (useSignal(busy) === 0) return null
  return (
    <Animated.View entering={FadeIn.duration(motion.fade)} style={styles.loader} accessibilityRole="progressbar">
      <ActivityIndicator size="large" color={color.white} />
    </Animated.View>
  )
}

/** Shows the questions of `ask`, one after the other. The back action answers with the way out, if there is one. */
export function QuestionHost() {
  const question = useSignal(questions)[0]
  if (!question) return null
  const { title, message, answers } = question
  const wayOut = answers.find(({ kind }) => kind === 'cancel')
  const isNarrow = answers.length > 2 || answers.some(({ title }) => title.length > 14)

  return (
    <Dialog title={title} onClose={() => wayOut && answer(question, wayOut)}>
      <Text style={styles.question}>{message}</Text>
      <View style={[styles.answers, isNarrow && styles.stacked]}>
        {answers.map((choice) => (
          <BottomFlatButton
            key={choice.title}
            title={choice.title}
            kind={choice.kind === 'cancel' ? 'second' : (choice.kind ?? 'main')}
            onPress={() => answer(question, choice)}
            style={[styles.answer, !isNarrow && styles.half]}
          />
        ))}
      </View>
    </Dialog>
  )
}

const arrivals = { TOP: FadeInUp, CENTER: FadeIn, BOTTOM: FadeInDown }

/** Above every screen, sheet and question, and above the keyboard. It takes no touches. */
export function ToastHost() {
  const shown = useSignal(toast)
  const { top, bottom } = useSafeAreaInsets()
  if (!shown) return null
  const { id, text, position, isProblem } = shown
  const edges = { paddingTop: top + space.l, paddingBottom: bottom + (screen.isiPAD ? space.xxl : space.xl) }

  return (
    <KeyboardAvoidingView behavior="padding" style={styles.toastLayer}>
      <View style={[styles.toastPlace, styles[position], edges]}>
        <Animated.View
          key={id}
          entering={arrivals[position].duration(motion.sheetIn)}
          exiting={FadeOut.duration(motion.fade)}
          style={styles.toast}
          accessibilityLiveRegion="assertive"
          role="alert"
        >
          <AppIcon
            name={isProblem ? 'exclamation-circle' : 'check-circle'}
            size={16}
            color={isProblem ? '#F3A6B5' : '#8FDDAA'}
          />
          <Text style={styles.toastText}>{text}</Text>
        </Animated.View>
      </View>
    </KeyboardAvoidingView>
  )
}

const styles = StyleSheet.create({
  loader: {
    ...StyleSheet.absoluteFill,
    zIndex: layer.busy,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.modalBg,
  },
  question: { textAlign: 'center', color: color.gray },
  answers: { flexDirection: 'row', gap: space.m, marginTop: space.xs },
  stacked: { flexDirection: 'column', gap: space.s },
  answer: { paddingHorizontal: space.s },
  half: { flex: 1, minWidth: 0 },
  toastLayer: { ...StyleSheet.absoluteFill, zIndex: layer.toast, pointerEvents: 'none' },
  toastPlace: { flex: 1, paddingHorizontal: space.l, alignItems: 'center' },
  TOP: { justifyContent: 'flex-start' },
  CENTER: { justifyContent: 'center' },
  BOTTOM: { justifyContent: 'flex-end' },
  toast: {
    width: '100%',
    maxWidth: 480,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.l,
    borderRadius: radius.m,
    backgroundColor: color.themeDarkText,
    ...shadow.floating,
  },
  toastText: { flex: 1, color: color.white },
})

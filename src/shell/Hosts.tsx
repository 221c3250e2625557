import { useEffect, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import Animated from 'react-native-reanimated'
import { answer, questions } from '@/app/ask'
import { useSignal } from '@/app/signal'
import { color, layer, motion, space } from '@/app/theme'
import { BottomFlatButton } from '@/app/widgets/Buttons'
import { noteRequest } from '@/app/widgets/doubleTap'
import { Dialog, fadeAnimation, useBackAction } from '@/app/widgets/Overlay'
import { hiddenFromScreenReaders } from '@/app/widgets/Portal'
import { Spinner } from '@/app/widgets/Spinner'
import { Text } from '@/app/widgets/Text'
import { busy, isCovered } from '@/calls/runCall'
import { lockKeys } from '@/platform/focus'

/** The busy overlay: covers the screen while the user waits for a call */
export const Loader = () => (useSignal(isCovered) ? <Cover /> : null)

/** Contains everything that `Loader` covers, and hides it from screen readers in the meantime. */
export const Coverable = ({ children }: { children: ReactNode }) => (
  <View collapsable={false} style={styles.fill} {...hiddenFromScreenReaders(useSignal(isCovered))}>
    {children}
  </View>
)

/**
 * Blocks touches, keys and the back action, so that the screen is unchanged when the call ends. Quick calls end before
 * it can be seen. Touches go through a transparent view, so the part that fades in lies in another one.
 */
function Cover() {
  const isBusy = useSignal(busy) > 0
  useBackAction(() => undefined)
  useEffect(() => {
    noteRequest()
    return lockKeys()
  }, [])
  return (
    <View accessible role="progressbar" aria-label="Please wait" accessibilityViewIsModal style={styles.cover}>
      <Animated.View aria-hidden style={[styles.fill, fadeAnimation.inLate]}>
        <Animated.View style={[styles.loader, fades, !isBusy && styles.faded]}>
          <Spinner size="large" color={color.white} />
        </Animated.View>
      </Animated.View>
    </View>
  )
}

/**
 * On a slow phone the screen needs a moment to react to the reply, in which the overlay stays. It already fades out then,
 * and back in if another call follows at once, so that a series of calls doesn't flash.
 */
const fades = { transitionProperty: 'opacity', transitionDuration: motion.fade } as const

/** Shows the dialogs of `ask`, one after the other. The back action chooses the `cancel` button, if there is one. */
export function QuestionHost() {
  const question = useSignal(questions)[0]
  if (!question) return null
  const { title, message, answers } = question
  const cancel = answers.find(({ kind }) => kind === 'cancel')
  const isNarrow = answers.length > 2 || answers.some(({ title }) => title.length > 14)

  return (
    <Dialog
      // Each question gets new buttons, so that a double tap doesn't answer the next one as well.
      key={message}
      title={title}
      onClose={() => cancel && answer(question, cancel)}
      buttons={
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
      }
    >
      <Text style={styles.question}>{message}</Text>
    </Dialog>
  )
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  cover: {
    ...StyleSheet.absoluteFill,
    zIndex: layer.busy,
    // Nearly transparent. On Android, Gesture Handler lets swipes through a view without a background.
    backgroundColor: '#00000001',
  },
  loader: { flex: 1, opacity: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: color.modalBg },
  faded: { opacity: 0 },
  question: { textAlign: 'center', color: color.gray },
  answers: { flex: 1, flexDirection: 'row', gap: space.m },
  stacked: { flexDirection: 'column', gap: space.s },
  answer: { paddingHorizontal: space.s },
  half: { flex: 1, minWidth: 0 },
})

import { useEffect, useRef, useState } from 'react'
import { StyleSheet, View, type GestureResponderEvent } from 'react-native'
import { fancyTimeFormat } from '@/app/dateUtils'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { pointerOf } from '@/app/widgets/doubleTap'
import { IconButton } from '@/app/widgets/IconButton'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { play } from '@/platform/audio'
import type { Recorder } from './useRecorder'
import type { VoiceNote } from './writing'

const TICK_MS = 100
/** How far the finger must move up to lock the recording */
const LOCKS_AT = 40
/** How far the finger may move away from the button before that counts as letting go */
const MAX_DISTANCE = 400

/**
 * Records while the user holds the button. A swipe up locks the recording, so that it goes on after letting go. With a
 * keyboard or a screen reader, which can't hold a button, a press starts a locked recording.
 */
export function Microphone({ recorder, disabled }: { recorder: Recorder; disabled: boolean }) {
  const touchedAt = useRef(0)
  const moves = {
    onPressMove: ({ nativeEvent }: GestureResponderEvent) =>
      touchedAt.current - nativeEvent.pageY > LOCKS_AT && recorder.lock(),
  }
  const isHeld = recorder.mode === 'held'
  return (
    <Touchable
      {...moves}
      accessibilityLabel="Record voice note"
      disabled={disabled}
      cancelable={false}
      pressRetentionOffset={MAX_DISTANCE}
      onPressIn={({ nativeEvent }) => (touchedAt.current = nativeEvent.pageY)}
      onLongPress={recorder.hold}
      onPress={(event) => !pointerOf(event) && recorder.lock()}
      onAccessibilityTap={recorder.lock}
      onPressOut={recorder.release}
      style={[styles.microphone, isHeld && styles.held]}
      pressed={{}}
    >
      <AppIcon name="microphone" size={20} color={isHeld ? color.white : color.themeBlue} />
    </Touchable>
  )
}

const Timer = ({ ms }: { ms: number }) => (
  <Text role="timer" style={styles.timer}>
    {ms > 0 ? fancyTimeFormat(ms / 1000) : '00:00'}
  </Text>
)

/** Shown instead of the text field during a recording */
export function RecordingLine({ recorder: { mode, startedAt } }: { recorder: Recorder }) {
  const [ms, setMs] = useState(0)
  useEffect(() => {
    if (!startedAt) return undefined
    const ticks = setInterval(() => setMs(Date.now() - startedAt), TICK_MS)
    return () => clearInterval(ticks)
  }, [startedAt])

  return (
    <View style={[styles.line, styles.recording]}>
      <View style={styles.dot} />
      <Timer ms={ms} />
      {mode === 'held' && (
        <>
          <AppIcon name="lock" size={12} color={color.hint} />
          <Text as="preview" numberOfLines={1} style={styles.hint}>
            {strings.SwipeUpToLock}
          </Text>
        </>
      )}
    </View>
  )
}

type NoteProps = { note: VoiceNote; isShown: boolean; onDiscard: () => void }

/** Shows a finished voice note. The user can play or discard it before sending. */
export function NoteLine({ note, isShown, onDiscard }: NoteProps) {
  const [positionMs, setPositionMs] = useState<number>()
  const isPlaying = positionMs !== undefined && isShown
  useEffect(() => {
    if (!isPlaying) return undefined
    const onEnd = () => setPositionMs(undefined)
    const stop = play(note.path, { onPosition: setPositionMs, onEnd })
    return () => {
      stop()
      onEnd()
    }
  }, [isPlaying, note])

  return (
    <View style={styles.line}>
      <IconButton icon="trash-alt" label="Discard voice note" size={16} color={color.redStrong} onPress={onDiscard} />
      <Timer ms={positionMs ?? note.lengthMs} />
      <IconButton
        icon={isPlaying ? 'pause' : 'play'}
        label={isPlaying ? 'Pause voice note' : 'Play voice note'}
        size={16}
        color={color.themeBlue}
        onPress={() => setPositionMs(isPlaying ? undefined : 0)}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  microphone: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    // Otherwise browsers treat the swipe as scrolling or as selecting text.
    ...({ touchAction: 'none', userSelect: 'none' } as object),
  },
  held: { backgroundColor: color.redStrong },
  line: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: radius.pill,
    borderWidth: 1,
    borderColor: color.themeDarkGray,
    backgroundColor: color.white,
  },
  recording: { gap: space.s, paddingHorizontal: space.l },
  dot: { width: 10, height: 10, borderRadius: radius.pill, backgroundColor: color.redStrong },
  timer: { flexGrow: 1, fontVariant: ['tabular-nums'] },
  hint: { flexShrink: 1, color: color.hint },
})

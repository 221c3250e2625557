import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useUnsaved } from '@/app/navigation/unsaved'
import { fail } from '@/calls/runCall'
import { startRecording, type Recording } from '@/platform/audio'
import { failOnDevice } from './fileOptions'
import type { VoiceNote } from './writing'

const SHORTEST_MS = 1000

/**
 * One recording. `recording` is undefined until the recorder has started, for example while the system asks for
 * permission.
 */
type Take = { isLocked: boolean; recording?: Recording; startedAt?: number }

/**
 * Records voice notes, either while the user holds the microphone button ("held"), or until they press stop ("locked").
 * Recording also stops when the composer is hidden. Notes shorter than a second are discarded, and so is the recording
 * when the user leaves the screen.
 */
export function useRecorder(isShown: boolean, onRecorded: (note: VoiceNote) => void) {
  const [mode, setMode] = useState<'idle' | 'held' | 'locked'>('idle')
  const [startedAt, setStartedAt] = useState<number>()
  const current = useRef<Take>(undefined)
  const isUnmounted = useRef(false)
  // The mode is only idle again when the recorder has stopped and `onRecorded` has the note.
  useUnsaved(() => mode !== 'idle')

  async function finish() {
    const take = current.current
    if (!take) return
    current.current = undefined
    const lengthMs = Date.now() - (take.startedAt ?? Infinity)
    const path = await take.recording?.stop().catch(fail)
    if (path && lengthMs >= SHORTEST_MS && !isUnmounted.current) onRecorded({ path, lengthMs })
    // The user may have started the next recording.
    if (current.current) return
    setMode('idle')
    setStartedAt(undefined)
  }

  function start(as: 'held' | 'locked') {
    if (current.current?.isLocked) return
    setMode(as)
    const isLocked = as === 'locked'
    if (current.current) return void Object.assign(current.current, { isLocked })
    const take: Take = { isLocked }
    current.current = take
    const giveUp = () => current.current === take && finish()
    const onStarted = (recording?: Recording) => {
      if (!recording) giveUp()
      else if (current.current === take) {
        Object.assign(take, { recording, startedAt: Date.now() })
        setStartedAt(take.startedAt)
      } else recording.stop().catch(() => undefined)
    }
    startRecording().then(onStarted, (error) => {
      giveUp()
      failOnDevice(error)
    })
  }

  useEffect(() => {
    isUnmounted.current = false
    return () => void (isUnmounted.current = true)
  }, [])
  const onHidden = useEffectEvent(finish)
  useEffect(() => (isShown ? () => void onHidden() : undefined), [isShown])

  /**
   * The user has let go of the microphone button. A locked recording goes on: locking replaces the microphone button by
   * the stop button, which also calls this.
   */
  const release = () => void (current.current?.isLocked === false && finish())

  return { mode, startedAt, hold: () => start('held'), lock: () => start('locked'), release, finish }
}

export type Recorder = ReturnType<typeof useRecorder>

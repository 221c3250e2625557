import {
  AudioModule,
  createAudioPlayer,
  getRecordingPermissionsAsync,
  RecordingPresets,
  requestRecordingPermissionsAsync,
  setAudioModeAsync,
} from 'expo-audio'
import { Platform } from 'react-native'
import { NotPermitted } from './permissions'

/** `stop` resolves to the address of a new file with this recording. */
export type Recording = { stop: () => Promise<string> }

export type Listener = { onPosition: (ms: number) => void; onEnd: () => void }

/**
 * Starts the recorder. Resolves to undefined if the system had to ask for the microphone first: to answer, the user has
 * let go of the record button, and has to press it again.
 */
export async function startRecording(): Promise<Recording | undefined> {
  // Only requests a missing permission: on Android 15 and older every request pauses the app, which stops the recorder.
  if (!(await getRecordingPermissionsAsync()).granted) {
    if ((await requestRecordingPermissionsAsync()).granted) return undefined
    throw new NotPermitted('microphone')
  }
  await setAudioModeAsync({ allowsRecording: true, playsInSilentMode: true })
  const preset = RecordingPresets.HIGH_QUALITY
  const recorder = new AudioModule.AudioRecorder({
    ...preset,
    ...(Platform.OS === 'ios' ? preset.ios : preset.android),
  })
  function release() {
    recorder.release()
    // While recording is allowed, iOS plays sound through the earpiece.
    return setAudioModeAsync({ allowsRecording: false, playsInSilentMode: true })
  }
  try {
    await recorder.prepareToRecordAsync(preset)
    recorder.record()
  } catch (error) {
    await release()
    throw error
  }
  return {
    async stop() {
      const uri = await recorder
        .stop()
        .then(() => recorder.uri)
        .finally(release)
      if (!uri) throw new Error('The recorder has left no file')
      return uri
    },
  }
}

/** Plays a file from its beginning. Returns a function that stops it. */
export function play(path: string, { onPosition, onEnd }: Listener): () => void {
  const player = createAudioPlayer(path, { updateInterval: 100 })
  const progress = player.addListener('playbackStatusUpdate', ({ currentTime, didJustFinish }) =>
    didJustFinish ? onEnd() : onPosition(currentTime * 1000),
  )
  player.play()
  return () => {
    progress.remove()
    player.pause()
    player.remove()
    player.release()
  }
}

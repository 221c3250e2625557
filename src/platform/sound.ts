import { createAudioPlayer, setAudioModeAsync } from 'expo-audio'
import { toneFiles } from './toneFiles'

/** Plays one of the app's sounds once, even if the phone is silenced. Does nothing if no file has this name. */
export async function playSound(name: string) {
  const file = toneFiles[name]
  if (!file) return
  await setAudioModeAsync({ playsInSilentMode: true })
  const player = createAudioPlayer(file)
  player.addListener('playbackStatusUpdate', ({ didJustFinish }) => didJustFinish && player.remove())
  player.play()
}

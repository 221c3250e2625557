import { createAudioPlayer, setAudioModeAsync } from 'expo-audio'
import { toneFiles } from './toneFiles'

/** Plays one of the app's own sounds once, also on a silenced phone. A name that has no file plays nothing. */
export async function playSound(name: string) {
  const file = toneFiles[name]
  if (!file) return
  await setAudioModeAsync({ playsInSilentMode: true })
  const player = createAudioPlayer(file)
  player.addListener('playbackStatusUpdate', ({ didJustFinish }) => didJustFinish && player.remove())
  player.play()
}

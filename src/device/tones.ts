import { Storage } from '@/app/storage'
import { ringWith } from '@/platform/push'

export const DEFAULT_TONE = 'note.mp3'
export const NO_TONE = 'none'

/** A key is the file name of the tone. The server uses the same names. */
export const notificationTones = [
  { key: NO_TONE, title: 'None' },
  { key: DEFAULT_TONE, title: 'Note (Default)' },
  ...['Aurora', 'Bamboo', 'Chord', 'Circles', 'Complete', 'Hello', 'Input', 'Keys', 'Popcorn', 'Pulse', 'Synth'].map(
    (title) => ({ key: `${title.toLowerCase()}.mp3`, title }),
  ),
]

export async function keepTone(key: string) {
  await Storage.setAsyncValues('NOTIFICATION_TONE', key)
  ringWith(key)
}

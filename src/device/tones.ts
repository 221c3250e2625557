import { Storage } from '@/app/storage'
import { ringWith } from '@/platform/push'

export const DEFAULT_TONE = 'note.mp3'
export const NO_TONE = 'none'

/** A key is the name of the tone's file, here and for the server. */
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

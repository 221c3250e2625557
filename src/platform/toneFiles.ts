/** The sounds that ship with the app, made by `scripts/make-tones.mjs`. */
export const toneFiles: Record<string, number | undefined> = {
  'note.mp3': require('@/assets/tones/note.mp3'),
  'aurora.mp3': require('@/assets/tones/aurora.mp3'),
  'bamboo.mp3': require('@/assets/tones/bamboo.mp3'),
  'chord.mp3': require('@/assets/tones/chord.mp3'),
  'circles.mp3': require('@/assets/tones/circles.mp3'),
  'complete.mp3': require('@/assets/tones/complete.mp3'),
  'hello.mp3': require('@/assets/tones/hello.mp3'),
  'input.mp3': require('@/assets/tones/input.mp3'),
  'keys.mp3': require('@/assets/tones/keys.mp3'),
  'popcorn.mp3': require('@/assets/tones/popcorn.mp3'),
  'pulse.mp3': require('@/assets/tones/pulse.mp3'),
  'synth.mp3': require('@/assets/tones/synth.mp3'),
}

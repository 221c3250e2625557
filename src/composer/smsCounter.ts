import { store } from '@/app/store'

/** How much a text costs: `messages` segments of `per_message` characters, `length` of which are used. */
export type SegmentCount = { messages: number; length: number; per_message: number }

/** The alphabet of phones, and the characters that it spells with two. One that it lacks makes a text more costly. */
const alphabet = new Set(
  '@£$¥èéùìòÇ\nØø\rÅåΔ_ΦΓΛΩΠΨΣΘΞÆæßÉ !"#¤%&\'()*+,-./0123456789:;<=>?¡ABCDEFGHIJKLMNOPQRSTUVWXYZÄÖÑÜ§¿abcdefghijklmnopqrstuvwxyzäöñüà',
)
const spelledWithTwo = new Set('^{}\\[~]|€\f')

/** How much fits into a text alone, and into each of several: they carry their number as well. */
const plain = { alone: 160, each: 153 }
const costly = { alone: 70, each: 67 }

/** Counts a text as it will be sent. With files it is an MMS, which has a price of its own. */
export function getCountSMS(text: string, attachments: readonly unknown[] = []): SegmentCount {
  const characters = [...text]
  const isPlain = characters.every((character) => alphabet.has(character) || spelledWithTwo.has(character))
  const { alone, each } = isPlain ? plain : costly
  const sizes = characters.map((character) => (isPlain ? (spelledWithTwo.has(character) ? 2 : 1) : character.length))
  const length = sizes.reduce((sum, size) => sum + size, 0)
  const messages = length <= alone ? 1 : segmentsOf(sizes, each)

  if (attachments.length === 0) return { messages, length, per_message: messages > 1 ? each : alone }
  const { mmsRateForCredit } = store.getState().user.fundDetail
  return { messages: mmsRateForCredit || messages, length, per_message: plain.alone }
}

/** No character is split between two segments. */
function segmentsOf(sizes: number[], each: number) {
  let [segments, used] = [1, 0]
  for (const size of sizes) {
    if (used + size > each) [segments, used] = [segments + 1, 0]
    used += size
  }
  return segments
}

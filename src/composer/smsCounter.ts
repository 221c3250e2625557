import { store } from '@/app/store'

/** A text's length in characters, and how many segments (`messages`) of `per_message` characters it takes */
export type SegmentCount = { messages: number; length: number; per_message: number }

/** The GSM 7-bit alphabet. Texts with other characters are sent as UTF-16, and fewer characters fit into a segment. */
const gsmAlphabet = new Set(
  '@£$¥èéùìòÇ\nØø\rÅåΔ_ΦΓΛΩΠΨΣΘΞÆæßÉ !"#¤%&\'()*+,-./0123456789:;<=>?¡ABCDEFGHIJKLMNOPQRSTUVWXYZÄÖÑÜ§¿abcdefghijklmnopqrstuvwxyzäöñüà',
)
/** GSM characters that count as two */
const gsmDoubles = new Set('^{}\\[~]|€\f')

/** How many characters fit into a single segment, and into each of several, which also contain their number */
const gsmLimits = { alone: 160, each: 153 }
const utf16Limits = { alone: 70, each: 67 }

/** Counts the segments of a text. A text with files is an MMS, which costs a fixed number of credits instead. */
export function getCountSMS(text: string, attachments: readonly unknown[] = []): SegmentCount {
  const characters = [...text]
  const isGsm = characters.every((character) => gsmAlphabet.has(character) || gsmDoubles.has(character))
  const { alone, each } = isGsm ? gsmLimits : utf16Limits
  const sizes = characters.map((character) => (isGsm ? (gsmDoubles.has(character) ? 2 : 1) : character.length))
  const length = sizes.reduce((sum, size) => sum + size, 0)
  const messages = length <= alone ? 1 : segmentsOf(sizes, each)

  if (attachments.length === 0) return { messages, length, per_message: messages > 1 ? each : alone }
  const { mmsRateForCredit } = store.getState().user.fundDetail
  return { messages: mmsRateForCredit || messages, length, per_message: gsmLimits.alone }
}

/** Counts the segments, without splitting a character between two of them. */
function segmentsOf(sizes: number[], each: number) {
  let [segments, used] = [1, 0]
  for (const size of sizes) {
    if (used + size > each) [segments, used] = [segments + 1, 0]
    used += size
  }
  return segments
}

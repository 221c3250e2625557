import { SegmentedMessage } from 'sms-segments-calculator'
import { store } from './store'

/** How much a text costs: `messages` segments of `per_message` characters, `length` of which are used. */
export type SegmentCount = { messages: number; length: number; per_message: number }

/** Bits of a character, and how many characters fit into a text alone or into each of several. */
const encodings = { 'GSM-7': { bits: 7, alone: 160, each: 153 }, 'UCS-2': { bits: 16, alone: 70, each: 67 } }

/** Counts a text as it will be sent. With files it is an MMS, which has a price of its own. */
export function getCountSMS(text: string, attachments: readonly unknown[] = []): SegmentCount {
  const counted = new SegmentedMessage(text)
  const { bits, alone, each } = encodings[counted.encodingName]
  const messages = Math.max(1, counted.segmentsCount)
  const length = counted.messageSize / bits
  if (attachments.length === 0) return { messages, length, per_message: messages > 1 ? each : alone }
  const { mmsRateForCredit } = store.getState().user.fundDetail
  return { messages: mmsRateForCredit || messages, length, per_message: 160 }
}

import { createContext } from 'react'
import type { GestureResponderEvent } from 'react-native'
import { afterPaint } from '@/app/afterPaint'

/**
 * Ignores the second tap of a double tap. Many people tap twice out of habit, and the second tap may hit something
 * else: a double tap on "Next" must not press the "Send" that has just appeared there.
 */

const NEAR = 32
const QUICK_MS = 500

type Pointer = { x: number; y: number; atMs: number; isMouse: boolean; clicks: number }

/** Returns the position and the time of a press. Undefined for presses by keyboard or screen reader. */
export function pointerOf(event?: GestureResponderEvent): Pointer | undefined {
  // Phones and browsers name these fields differently.
  const { pageX, pageY, timestamp, timeStamp, detail, pointerType } = (event?.nativeEvent ?? {}) as Partial<
    GestureResponderEvent['nativeEvent'] & PointerEvent
  >
  const atMs = timestamp ?? timeStamp
  if (pageX === undefined || pageY === undefined || atMs === undefined || detail === 0) return undefined
  return { x: pageX, y: pageY, atMs, isMouse: pointerType === 'mouse', clicks: detail ?? 1 }
}

export type Control = {
  /** As given by `performance.now()` */
  appearedAtMs: number
  /** How long the user needs to notice the control */
  unseenMs: number
}

/**
 * How long a new control counts as unseen. The header sets a longer time, because its buttons save or send, and appear
 * in the place of the one that opened the screen.
 */
export const UnseenMs = createContext(QUICK_MS)

export const UNSEEN_IN_HEADER_MS = 1000

type Press = {
  control: Control
  /** On the clock of `appearedAtMs` */
  pressedAtMs: number
  series?: string
  /** The tap that the next one is compared with: the press, or the first ignored tap on another control */
  pointer?: Pointer
  /** The control that this tap has hit */
  tapped: Control
  /** Whether a frame has been painted since the press */
  isAnswered: boolean
  /** Whether it has started a request that the user waits for */
  hasStartedRequest?: boolean
}

let last: Press | undefined

/** To be called when a request covers the screen: its reply may arrive between the two taps of a double tap. */
export function noteRequest() {
  if (last) last.hasStartedRequest = true
}

/**
 * To be called when the user types. The next tap is then meant, even on a control that has just appeared: the first
 * letter of a new text shows the "Send" button at the place of the last tap.
 */
export function noteTyping() {
  last = undefined
}

const isSecondTap = (first: Pointer, second: Pointer, { appearedAtMs, unseenMs }: Control) =>
  second.isMouse
    ? second.clicks > 1
    : Math.hypot(second.x - first.x, second.y - first.y) < NEAR &&
      (second.atMs - first.atMs < QUICK_MS || performance.now() - appearedAtMs < unseenMs)

/**
 * Whether a press was intended. Returns false for the second tap of a double tap. These quick presses are intended:
 * - the same control again, such as a stepper, unless its first press has started a request
 * - another control with the same `series`, such as the next check box, unless the first press has made it appear
 */
export function isDeliberate(event: GestureResponderEvent | undefined, control: Control, series?: string) {
  const pointer = pointerOf(event)
  if (last) {
    const isSame = last.control === control
    // The user can't have seen the effect of the first press yet.
    if (isSame && !last.isAnswered) return false
    const isNext = series !== undefined && series === last.series && control.appearedAtMs < last.pressedAtMs
    const mayBeQuick = isSame ? !last.hasStartedRequest : isNext
    if (!mayBeQuick && last.pointer && pointer && isSecondTap(last.pointer, pointer, control)) {
      // Taps on the same control are compared with the first of them, so that whoever keeps tapping gets through.
      if (last.tapped !== control) Object.assign(last, { pointer, tapped: control })
      return false
    }
  }
  const press: Press = { control, tapped: control, pressedAtMs: performance.now(), series, pointer, isAnswered: false }
  last = press
  afterPaint(() => (press.isAnswered = true))
  return true
}

/**
 * A React key for rows without an id. When a row is deleted, all others are mounted again. Otherwise the second tap of a
 * double tap would delete the next one.
 */
export const placeKey = (rows: readonly unknown[], place: number) => `${rows.length}:${place}`

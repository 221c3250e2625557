import type { GestureResponderEvent } from 'react-native'
import { afterPaint } from '@/app/afterPaint'

/**
 * Drops the second tap of a double tap. People tap twice out of habit, and by then something else may lie under their
 * finger: a double tap on "Next" must not press the "Send" that has just appeared there.
 */

const NEAR = 32
const QUICK_MS = 500

type Pointer = { x: number; y: number; atMs: number; isMouse: boolean; clicks: number }

/** What a press tells of the finger or the mouse. Keys and screen readers have neither. */
export function pointerOf(event?: GestureResponderEvent): Pointer | undefined {
  // Phones and browsers send different events.
  const { pageX, pageY, timestamp, timeStamp, detail, pointerType } = (event?.nativeEvent ?? {}) as Partial<
    GestureResponderEvent['nativeEvent'] & PointerEvent
  >
  const atMs = timestamp ?? timeStamp
  if (pageX === undefined || pageY === undefined || atMs === undefined || detail === 0) return undefined
  return { x: pageX, y: pageY, atMs, isMouse: pointerType === 'mouse', clicks: detail ?? 1 }
}

export type Control = {
  /** On the clock of `performance.now()` */
  appearedAtMs: number
}

type Press = {
  control: Control
  series?: string
  pointer?: Pointer
  /** The screen has been painted since. */
  isAnswered: boolean
}

let last: Press | undefined

const isSecondTap = (first: Pointer, second: Pointer, { appearedAtMs }: Control) =>
  second.isMouse
    ? second.clicks > 1
    : Math.hypot(second.x - first.x, second.y - first.y) < NEAR &&
      (second.atMs - first.atMs < QUICK_MS || performance.now() - appearedAtMs < QUICK_MS)

/**
 * Whether the user meant to press this control. Controls of one `series` may be pressed quickly one after the other, as
 * check boxes are.
 */
export function isMeant(event: GestureResponderEvent | undefined, control: Control, series?: string) {
  const pointer = pointerOf(event)
  if (last?.control === control) {
    // The user can't have seen yet what the first press has done.
    if (!last.isAnswered) return false
  } else if (last?.pointer && pointer && !(series && series === last.series)) {
    if (isSecondTap(last.pointer, pointer, control)) {
      // A third tap counts from this one.
      last.pointer = pointer
      return false
    }
  }
  const press: Press = { control, series, pointer, isAnswered: false }
  last = press
  afterPaint(() => (press.isAnswered = true))
  return true
}

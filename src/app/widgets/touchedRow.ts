import { createContext } from 'react'
import type { GestureResponderEvent } from 'react-native'
import { pointerOf, type Control } from './doubleTap'

/**
 * A press belongs to the record on which the finger went down. Lists move their rows and reuse them for other records,
 * so the finger may be on another record when it is lifted.
 *
 * In browsers it also belongs to the control. They press what is below the finger when it is lifted, for example a button
 * of the sheet that a long press has opened.
 */

/** The key of the record that a list's row shows. Undefined outside lists. */
export const RowKey = createContext<string | undefined>(undefined)

/** The key of a row. Outside lists: in browsers the control, and on phones undefined */
type Place = string | Control | undefined

let touched: Place

export function noteTouch(place: Place) {
  touched = place
}

/** Whether a press at this place also began there. Keys and screen readers press without touching first. */
export const beganIn = (place: Place, event: GestureResponderEvent) =>
  place === undefined || place === touched || !pointerOf(event)

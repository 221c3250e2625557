import { createContext } from 'react'
import type { GestureResponderEvent } from 'react-native'
import { pointerOf, type Control } from './doubleTap'

/**
 * A press belongs to the control on which the finger went down. In browsers it would otherwise press what is below the
 * finger when it is lifted: for example a button of the sheet that a long press has opened. In a list, the press belongs
 * to the record, because lists move their rows and reuse them for other records.
 */

/** The key of the record that a list's row shows. Undefined outside lists. */
export const RowKey = createContext<string | undefined>(undefined)

/** The key of a row, or a control outside lists */
type Place = string | Control

let touched: Place | undefined

export function noteTouch(place: Place) {
  touched = place
}

/** Whether a press at this place also began there. Keys and screen readers press without touching first. */
export const beganIn = (place: Place, event: GestureResponderEvent) => place === touched || !pointerOf(event)

import { createContext } from 'react'
import type { GestureResponderEvent } from 'react-native'
import { pointerOf } from './doubleTap'

/**
 * A press belongs to the record on which the finger went down. Lists move their rows and reuse them for other records,
 * so the finger may be on another record when it is lifted.
 */

/** The key of the record that a list's row shows. Undefined outside lists. */
export const RowKey = createContext<string | undefined>(undefined)

let touched: string | undefined

export function noteTouch(row: string | undefined) {
  touched = row
}

/** Whether a press on a control in this row also began in it. Keys and screen readers press without touching first. */
export const beganIn = (row: string | undefined, event: GestureResponderEvent) =>
  row === undefined || row === touched || !pointerOf(event)

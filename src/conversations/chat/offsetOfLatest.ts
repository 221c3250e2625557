type Heights = {
  /** Of the newest message */
  height: number
  /** From the beginning of the list to the end of the newest message */
  end: number
  /** Of everything in the list */
  content: number
  /** Of the list's visible part */
  visible: number
  /** Whether there is hardly enough space for the newest message itself */
  isTight: boolean
}

/**
 * Returns the scroll offset at which the newest message of a chat is in view. The list's end isn't always the right place:
 * scheduled texts come after the newest message, and there may be more of them than fit on the screen.
 */
export function offsetOfLatest({ height, end, content, visible, isTight }: Heights) {
  // Below a tall message there is less space for the scheduled texts, so that its beginning is visible.
  const spaceBelow = isTight ? 0 : Math.max(0, Math.min(0.4 * visible, visible - height))
  return Math.max(0, Math.floor(Math.min(end + spaceBelow, content) - visible))
}

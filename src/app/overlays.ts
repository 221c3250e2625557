/** The close functions of the open sheets, dialogs and questions, oldest first */
const closers: (() => void)[] = []

/** Registers an open overlay until the returned function is called. */
export function registerOverlay(close: () => void) {
  closers.push(close)
  return () => void closers.splice(closers.indexOf(close), 1)
}

/**
 * Closes all sheets, dialogs and questions as the back action would, the newest first. They belong to the screen below
 * them, so this is called before something else than that screen opens another one, such as a notification.
 */
export const closeOverlays = () => [...closers].reverse().forEach((close) => close())

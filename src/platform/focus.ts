import { AccessibilityInfo, Keyboard, TextInput, type View } from 'react-native'

/** The text field that has the focus */
export const focusedField = (): Pick<View, 'measureInWindow'> | null => TextInput.State.currentlyFocusedInput()

/** Moves the focus of the keyboard in browsers, and that of the screen reader on phones. */
export const moveFocusTo = (view: View) => AccessibilityInfo.sendAccessibilityEvent(view, 'focus')

/**
 * Remembers which element has the focus before a dialog opens. The returned function moves the focus into the dialog
 * and keeps it there. It returns another function, which gives the focus back when the dialog closes. On phones that
 * one does nothing, because screen readers restore their focus by themselves.
 */
export const focusHolder = () => (dialog: View) => {
  moveFocusTo(dialog)
  return () => {}
}

/** Whether the user last pressed a key, and not in a text field. Always false on phones, which don't report it. */
export const isMovingByKeys = () => false

/** Props of a view whose buttons leave the focus in the text field. On phones all buttons do. */
export const leavesFocus = {}

/**
 * Keeps Enter and Space from pressing buttons until the returned function is called. On phones it closes the keyboard
 * instead, whose Go key could submit a form a second time while the first request is running.
 */
export function lockKeys() {
  Keyboard.dismiss()
  return () => {}
}

/** Puts the rows of all long lists in the order in which screen readers read them. Only needed in browsers. */
export const sortRows = () => {}

/**
 * Makes a screen reader read a text, wherever its focus is. The returned function removes the text again, which browsers
 * keep in the document.
 */
export function announce(text: string) {
  AccessibilityInfo.announceForAccessibility(text)
  return () => {}
}

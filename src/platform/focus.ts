import { AccessibilityInfo, Keyboard, Platform, TextInput, type View } from 'react-native'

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

/**
 * Keeps Enter and Space from pressing buttons until the returned function is called. On phones it closes the keyboard
 * instead, whose Go key could submit a form a second time while the first request is running.
 */
export function lockKeys() {
  Keyboard.dismiss()
  return () => {}
}

/** Makes a screen reader read a text that has just appeared. Only needed on iOS, which has no live regions. */
export function announce(text: string) {
  if (Platform.OS === 'ios') AccessibilityInfo.announceForAccessibility(text)
}

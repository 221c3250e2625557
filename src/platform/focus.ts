import { AccessibilityInfo, Keyboard, Platform, TextInput, type View } from 'react-native'

/** The field that the keyboard writes into. */
export const focusedField = (): Pick<View, 'measureInWindow'> | null => TextInput.State.currentlyFocusedInput()

/**
 * Notes where the focus is. The result moves it into a dialog and keeps it there, until what it returns is called.
 * Screen readers find their way back by themselves.
 */
export const focusHolder = () => (dialog: View) => {
  AccessibilityInfo.sendAccessibilityEvent(dialog, 'focus')
  return () => {}
}

/** Whether the user's last act was a key, and no field has the focus. Only browsers tell. */
export const isMovingByKeys = () => false

/**
 * Until the returned function is called no key presses a button. On devices the keyboard goes away: its Go key would
 * send a form again from under a cover.
 */
export function lockKeys() {
  Keyboard.dismiss()
  return () => {}
}

/** Has a screen reader say what has just appeared. Elsewhere than on iOS a live region does that. */
export function announce(text: string) {
  if (Platform.OS === 'ios') AccessibilityInfo.announceForAccessibility(text)
}

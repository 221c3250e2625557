import { ImpactFeedbackStyle, impactAsync } from 'expo-haptics'

/** The short vibration of a long press. Does nothing on devices that can't vibrate. */
export const playLongPressHaptic = () => void impactAsync(ImpactFeedbackStyle.Medium).catch(() => undefined)

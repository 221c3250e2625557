import { ImpactFeedbackStyle, impactAsync } from 'expo-haptics'

/** The tick of a long press. A device that can't do it stays quiet. */
export const playLongPressHaptic = () => void impactAsync(ImpactFeedbackStyle.Medium).catch(() => undefined)

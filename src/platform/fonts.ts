import { loadAsync } from 'expo-font'
import { iconFonts, textFonts } from './fontFiles'

/** Completes when screens may be drawn: a phone doesn't set a text anew when its font comes late. */
export const loadFonts = () => loadAsync({ ...textFonts, ...iconFonts })

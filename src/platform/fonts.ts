import { loadAsync } from 'expo-font'
import { iconFonts, textFonts } from './fontFiles'

/** Screens may render when this has resolved: React Native doesn't update a text whose font is loaded later. */
export const loadFonts = () => loadAsync({ ...textFonts, ...iconFonts })

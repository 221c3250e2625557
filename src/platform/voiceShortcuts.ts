import { requireOptionalNativeModule } from 'expo'
import { Platform } from 'react-native'

export type SiriShortcut = {
  activityType: string
  persistentIdentifier: string
  title: string
  suggestedInvocationPhrase: string
  keywords: string[]
}

/** Our own, in `modules/voice-shortcuts`. Android has none. */
const siri = requireOptionalNativeModule<{
  suggest: (shortcuts: SiriShortcut[]) => Promise<void>
  donate: (shortcut: SiriShortcut) => Promise<void>
  present: (shortcut: SiriShortcut) => Promise<void>
  takeInvoked: () => Promise<string | null>
  addListener: (event: 'onInvoked', listener: () => void) => unknown
}>('VoiceShortcuts')

export const hasVoiceShortcuts = Platform.OS === 'ios'

export async function donateShortcuts(shortcuts: SiriShortcut[]) {
  await siri?.suggest(shortcuts)
  for (const shortcut of shortcuts) await siri?.donate(shortcut)
}

/** Opens the system's sheet in which a person adds the shortcut. */
export const presentShortcut = async (shortcut: SiriShortcut) => siri?.present(shortcut)

/** Tells the shortcut that has launched the app, and every later one. */
export function onVoiceShortcut(listener: (activityType: string) => void) {
  const take = () => void siri?.takeInvoked().then((activityType) => activityType && listener(activityType))
  siri?.addListener('onInvoked', take)
  take()
}

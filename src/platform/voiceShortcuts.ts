import { requireOptionalNativeModule } from 'expo'
import { Platform } from 'react-native'
import { onInvoked, type InvokedModule } from './invoked'

export type SiriShortcut = {
  activityType: string
  persistentIdentifier: string
  title: string
  suggestedInvocationPhrase: string
  keywords: string[]
}

/** The app's own native module, in `modules/voice-shortcuts`. Null on Android, which has no Siri. */
const siri = requireOptionalNativeModule<
  InvokedModule & {
    suggest: (shortcuts: SiriShortcut[]) => Promise<void>
    donate: (shortcut: SiriShortcut) => Promise<void>
    present: (shortcut: SiriShortcut) => Promise<void>
  }
>('VoiceShortcuts')

export const hasVoiceShortcuts = Platform.OS === 'ios'

export async function donateShortcuts(shortcuts: SiriShortcut[]) {
  await siri?.suggest(shortcuts)
  for (const shortcut of shortcuts) await siri?.donate(shortcut)
}

/** Opens the system's sheet in which the user adds the shortcut to Siri. */
export const presentShortcut = async (shortcut: SiriShortcut) => siri?.present(shortcut)

export const onVoiceShortcut = (listener: (activityType: string) => void) => onInvoked(siri, listener)

import { requireOptionalNativeModule } from 'expo'
import { Platform } from 'react-native'
import { onInvoked, type Keeper } from './invoked'

export type SiriShortcut = {
  activityType: string
  persistentIdentifier: string
  title: string
  suggestedInvocationPhrase: string
  keywords: string[]
}

/** Our own, in `modules/voice-shortcuts`. Android has none. */
const siri = requireOptionalNativeModule<
  Keeper & {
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

/** Opens the system's sheet in which a person adds the shortcut. */
export const presentShortcut = async (shortcut: SiriShortcut) => siri?.present(shortcut)

export const onVoiceShortcut = (listener: (activityType: string) => void) => onInvoked(siri, listener)

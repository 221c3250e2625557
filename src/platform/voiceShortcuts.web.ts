import { system } from './toSystem.web'
import type { SiriShortcut } from './voiceShortcuts'

export const hasVoiceShortcuts = true

export async function donateShortcuts(shortcuts: SiriShortcut[]) {
  system.donatedShortcuts = shortcuts.map(({ activityType }) => activityType)
}

export async function presentShortcut({ activityType, suggestedInvocationPhrase }: SiriShortcut) {
  system.presentedShortcuts.push(activityType)
  window.alert(`On an iPhone or iPad, Siri now learns “${suggestedInvocationPhrase}”.`)
}

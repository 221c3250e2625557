import { onShare } from './incomingShares'
import { onNotificationTap } from './push'
import { onQuickAction } from './quickActions'
import type { SystemEvent } from './systemEvent'
import { onVoiceShortcut } from './voiceShortcuts'

export { forgetShares } from './incomingShares'

/** Calls `listener` with the event that launched the app, and with every later one. Call this only once. */
export function listenToSystem(listener: (event: SystemEvent) => void) {
  onNotificationTap((push) => listener({ push }))
  onQuickAction((quickAction) => listener({ quickAction }))
  onVoiceShortcut((activity) => listener({ activity }))
  onShare((share) => listener({ share }))
}

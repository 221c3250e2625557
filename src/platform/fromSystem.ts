import { onShare } from './incomingShares'
import { onNotificationTap } from './push'
import { onQuickAction } from './quickActions'
import type { SystemEvent } from './systemEvent'
import { onVoiceShortcut } from './voiceShortcuts'

export { forgetShares } from './incomingShares'

/** Tells what has launched the app, and all that comes later. For one listener, as long as the app runs. */
export function listenToSystem(listener: (event: SystemEvent) => void) {
  onNotificationTap((push) => listener({ push }))
  onQuickAction((quickAction) => listener({ quickAction }))
  onVoiceShortcut((activity) => listener({ activity }))
  onShare((share) => listener({ share }))
}

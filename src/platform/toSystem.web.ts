/** Records what the app would pass to a phone's system. Tests read it as `window.quillorySystem`. */
export const system = {
  badge: 0,
  quickActions: [] as { type: string; title: string }[],
  /** The types of the voice shortcuts */
  donatedShortcuts: [] as string[],
  presentedShortcuts: [] as string[],
  reviewRequests: 0,
  settingsOpened: 0,
}

Object.assign(window, { quillorySystem: system })

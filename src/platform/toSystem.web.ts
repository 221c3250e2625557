/** What a phone would be handed. A browser has no place for it, so it is kept in `window.quillorySystem`. */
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

import type { LocalFile } from './localFile'

/** What another app has shared. The name of a file is empty where that app told none. */
export type Share = { text: string } | { file: LocalFile } | { problem: 'private' | 'unreadable' }

/** All that comes from outside: a tapped notification, a quick action, a voice shortcut, a share. */
export type SystemEvent =
  | { push: Record<string, unknown> }
  | { quickAction: string }
  | { activity: string }
  | { share: Share }

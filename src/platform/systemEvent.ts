import type { LocalFile } from './localFile'

/** What another app has shared. The name of a file is empty where that app told none. */
export type Share = { text: string } | { file: LocalFile } | { problem: 'private' | 'unreadable' }

/** A notification's data, as the server wrote it: nothing in it is checked yet. */
export type PushPayload = Record<string, unknown>

/** All that comes from outside: a tapped notification, a quick action, a voice shortcut, a share. */
export type SystemEvent = { push: PushPayload } | { quickAction: string } | { activity: string } | { share: Share }

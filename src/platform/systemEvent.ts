import type { LocalFile } from './localFile'

/** What another app has shared. A file's name is empty if that app gave none. */
export type Share = { text: string } | { file: LocalFile } | { problem: 'private' | 'unreadable' }

/** A notification's data as the server sent it, not validated yet */
export type PushPayload = Record<string, unknown>

/** What the system passes to the app: a tapped notification, a quick action, a voice shortcut or a share */
export type SystemEvent = { push: PushPayload } | { quickAction: string } | { activity: string } | { share: Share }

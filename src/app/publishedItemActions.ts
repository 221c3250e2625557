import { isOn } from './values'

/** `ROCKET` makes a new text blast from a template. */
export type PublishedAction = 'ROCKET' | 'EDIT' | 'COPY' | 'DELETE'

/** How each kind says "published" and "not published", and what it offers besides. */
const kinds = {
  cannedMessage: { yes: true, no: false, starts: [] },
  tag: { yes: true, no: false, starts: [] },
  template: { yes: 1, no: 0, starts: ['ROCKET'] },
} as const

/**
 * What can be done with an item that a partner may have published to all their clients: only partners change such a
 * one, and nobody deletes it. An item that doesn't say which it is offers nothing.
 */
export function publishedItemActions(
  { published }: { published?: unknown },
  { isPartner }: { isPartner?: boolean | string | number | null },
  kind: keyof typeof kinds,
): PublishedAction[] {
  const { yes, no, starts } = kinds[kind]
  if (published === no) return [...starts, 'EDIT', 'COPY', 'DELETE']
  if (published === yes) return isOn(isPartner) ? [...starts, 'EDIT', 'COPY'] : [...starts, 'COPY']
  return []
}

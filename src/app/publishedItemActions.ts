import { isOn } from './values'

/** `ROCKET` creates a text blast from a template. */
export type PublishedAction = 'ROCKET' | 'EDIT' | 'COPY' | 'DELETE'

/** For each kind of item: the server's values for "published" and "not published", and additional actions */
const kinds = {
  cannedMessage: { yes: true, no: false, extra: [] },
  tag: { yes: true, no: false, extra: [] },
  template: { yes: 1, no: 0, extra: ['ROCKET'] },
} as const

/**
 * Returns the actions for an item that a partner may have published to all their clients. Only partners can change a
 * published item, and nobody can delete it. If `published` has an unexpected value, there are no actions.
 */
export function publishedItemActions(
  { published }: { published?: unknown },
  { isPartner }: { isPartner?: boolean | string | number | null },
  kind: keyof typeof kinds,
): PublishedAction[] {
  const { yes, no, extra } = kinds[kind]
  if (published === no) return [...extra, 'EDIT', 'COPY', 'DELETE']
  if (published === yes) return isOn(isPartner) ? [...extra, 'EDIT', 'COPY'] : [...extra, 'COPY']
  return []
}

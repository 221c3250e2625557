import { Refusal } from '../core/refusals'
import type { Client, User } from '../core/state'

/** Refuses users whose role doesn't include this part of the app as a tab or a menu entry. */
export function assertMay({ role }: User, part: 'Users' | 'Offices' | 'Data Files') {
  if (![...role.tabs, ...role.menu].includes(part)) throw new Refusal('Your role doesn’t allow this.')
}

/** Splits the comma-separated ids, and refuses them if the account lacks one of the tags. */
export function tagIdsIn({ tags }: Client, tagIds?: string) {
  const named = tagIds?.split(',').map(Number) ?? []
  if (!named.every((id) => tags.some((tag) => tag.id === id))) throw new Refusal('One of these tags no longer exists.')
  return named
}

import { Refusal } from '../core/refusals'
import type { Client, User } from '../core/state'

/** A part of the administration is open to those whose role has it as a tab or in its menu. */
export function assertMay({ role }: User, part: 'Users' | 'Offices' | 'Data Files') {
  if (![...role.tabs, ...role.menu].includes(part)) throw new Refusal('Your role doesn’t allow this.')
}

/** The account's tags with these ids. None are named when the ids are absent. */
export function tagIdsIn({ tags }: Client, tagIds?: string) {
  const named = tagIds?.split(',').map(Number) ?? []
  if (!named.every((id) => tags.some((tag) => tag.id === id))) throw new Refusal('One of these tags no longer exists.')
  return named
}

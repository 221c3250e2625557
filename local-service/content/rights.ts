import { Refusal } from '../core/refusals'
import type { User } from '../core/state'

/** Checks of the user's rights to files, tags and messages that partners publish to their clients */

type Item = { isPublished?: boolean }

const isPartner = ({ role }: User) => role.roleName === 'Partner'
const publishes = ({ role }: User) => ['201', '202'].includes(role.roleId)

export function assertChanges(user: User, { isPublished }: Item) {
  if (isPublished && !isPartner(user)) throw new Refusal('Only a partner can change what is published.')
}

export function assertDeletes({ isPublished }: Item) {
  if (isPublished) throw new Refusal('What is published can’t be deleted.')
}

export function assertPublishes(user: User) {
  if (!publishes(user)) throw new Refusal('Your role can’t publish files.')
}

export function assertKeepsLibrary(user: User) {
  if (isPartner(user) && !publishes(user)) throw new Refusal('Your role can’t change the media library.')
}

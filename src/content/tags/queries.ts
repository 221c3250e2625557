import { changed } from '@/calls/changed'
import { keys } from '@/calls/keys'
import { officeDetailsChanged } from '@/calls/lists'

/** All that shows tags follows. An office knows its own only by their names. */
export function tagsChanged() {
  for (const key of [keys.contacts, keys.blasts, keys.keywords, keys.users]) void changed(key)
  void officeDetailsChanged()
  return changed(keys.tags)
}

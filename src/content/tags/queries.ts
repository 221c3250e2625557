import { changed } from '@/app/calls/changed'
import { keys } from '@/app/calls/keys'
import { officeDetailsChanged } from '@/app/calls/lists'

/** All that shows tags follows. An office knows its own only by their names. */
export function tagsChanged() {
  for (const key of [keys.contacts, keys.blasts, keys.keywords, keys.users]) void changed(key)
  void officeDetailsChanged()
  return changed(keys.tags)
}

import { changed } from '@/calls/changed'
import { keys } from '@/calls/keys'
import { officeDetailsChanged } from '@/calls/lists'

/** Invalidates everything that shows tags. This includes the offices, which contain the names of their tags. */
export function tagsChanged() {
  for (const key of [keys.contacts, keys.blasts, keys.keywords, keys.users]) void changed(key)
  void officeDetailsChanged()
  return changed(keys.tags)
}

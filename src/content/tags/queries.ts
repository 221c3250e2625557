import { changed } from '@/app/calls/changed'
import { officeDetailsChanged } from '@/app/calls/lists'

/** All that shows tags follows. An office knows its own only by their names. */
export function tagsChanged() {
  for (const key of [['contacts'], ['blasts'], ['keywords'], ['users']]) void changed(key)
  void officeDetailsChanged()
  return changed(['tags'])
}

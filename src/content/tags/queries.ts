import { changed } from '@/app/calls/changed'

/** All that shows tags follows. An office knows its own only by their names. */
export function tagsChanged() {
  for (const key of [['contacts'], ['blasts'], ['keywords'], ['users'], ['offices', 'account']]) void changed(key)
  return changed(['tags'])
}

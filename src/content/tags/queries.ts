import { keywordsChanged } from '@/app/calls/accountLists'
import { changed } from '@/app/calls/changed'

/** Contacts and keywords show their tags, so they follow. */
export function tagsChanged() {
  void changed(['contacts'])
  void keywordsChanged()
  return changed(['tags'])
}

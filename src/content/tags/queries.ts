import { useQuery } from '@tanstack/react-query'
import { keywordsChanged } from '@/app/calls/accountLists'
import { changed } from '@/app/calls/changed'
import { dataOf } from '@/app/calls/runCall'
import { useStore } from '@/app/store'
import { getTagsForClient } from '@/services/tags'

export function useTagList() {
  const { isSupport, selClient } = useStore('isSupport', 'selClient')
  const fields = isSupport ? { clientIds: selClient } : {}
  return useQuery({ queryKey: ['tags', 'list', fields], queryFn: () => dataOf(getTagsForClient(fields)) })
}

/** Contacts and keywords show their tags, so they follow. */
export function tagsChanged() {
  void changed(['contacts'])
  void keywordsChanged()
  return changed(['tags'])
}

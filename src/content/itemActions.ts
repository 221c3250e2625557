import type { PublishedAction } from '@/app/publishedItemActions'
import { strings } from '@/app/strings'
import { deleteAction, editAction, type RowAction } from '@/frames/rowActions'

type Handlers = { edit: () => void; copy: () => void; remove: Parameters<typeof deleteAction>[0] }

/** The row actions of a canned message or a tag, without those that the user may not use. */
export function itemActions(allowed: readonly PublishedAction[], { edit, copy, remove }: Handlers) {
  const actions: RowAction[] = [
    editAction(edit),
    { key: 'COPY', icon: 'copy', title: strings.Duplicate, run: copy },
    deleteAction(remove),
  ]
  return actions.filter(({ key }) => allowed.some((each) => each === key))
}

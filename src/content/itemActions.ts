import type { PublishedAction } from '@/app/publishedItemActions'
import { strings } from '@/app/strings'
import { deleteAction, editAction, type RowAction } from '@/frames/rowActions'

type Ways = { edit: () => void; copy: () => void; remove: Parameters<typeof deleteAction>[0] }

/** The row actions of a canned message or a tag, as far as they are granted. */
export const itemActions = (granted: readonly PublishedAction[], { edit, copy, remove }: Ways): RowAction[] =>
  [editAction(edit), { key: 'COPY', icon: 'copy', title: strings.Duplicate, run: copy }, deleteAction(remove)].filter(
    ({ key }) => granted.some((each) => each === key),
  )

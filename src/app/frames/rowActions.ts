import { strings } from '@/app/strings'
import type { SwipeAction } from '@/app/widgets/SwipeRow'
import { perform, type ServerAction } from './perform'

/** Something to do with one record: a button behind its row, and a line of its sheet. */
export type RowAction = {
  key: string
  icon: string
  title: string
  /** One that destroys completes with true once the record is gone. */
  run: () => unknown
  /** It helps unless told. */
  does?: SwipeAction['does']
  /** What helps stands on the left, all else on the right, unless told. */
  side?: 'left' | 'right'
  /** It only shows something, so an open editor of the record can stay beside the list. */
  isReadOnly?: boolean
  /** It has no line in the sheet. */
  isSwipeOnly?: boolean
}

export const editAction = (run: () => void): RowAction => ({ key: 'EDIT', icon: 'edit', title: strings.Edit, run })

/** Asks, deletes, and has the lists follow. */
export const deleteAction = (action: ServerAction): RowAction => ({
  key: 'DELETE',
  icon: 'trash-alt',
  title: strings.Delete,
  does: 'destroy',
  run: () =>
    perform({ question: strings.AreYouSureWantToDelete, ...action, answers: { kind: 'destroys', ...action.answers } }),
})

import { strings } from '@/app/strings'
import type { IconName } from '@/app/widgets/AppIcon'
import type { SwipeAction } from '@/app/widgets/SwipeRow'
import { perform, type ServerAction } from './perform'

/** An action for one record of a list: a button that a swipe of its row reveals, and an item in the row's sheet */
export type RowAction = {
  key: string
  icon: IconName
  title: string
  /** An action with `does: 'destroy'` resolves to true if the record was deleted. */
  run: () => unknown
  /** The kind of action, which sets the button's colour. Default: "help". */
  does?: SwipeAction['does']
  /** The side of the row on which the button appears. Default: left for "help", right for the others. */
  side?: 'left' | 'right'
  /** The action changes nothing, so an open editor of the record needn't be closed first. */
  isReadOnly?: boolean
  /** Leaves the action out of the sheet. */
  isSwipeOnly?: boolean
}

export const editAction = (run: () => void): RowAction => ({ key: 'EDIT', icon: 'pen', title: strings.Edit, run })

/** Asks the user, deletes the record and refetches the lists. */
export const deleteAction = (action: ServerAction & Required<Pick<ServerAction, 'changed'>>): RowAction => ({
  key: 'DELETE',
  icon: 'trash-alt',
  title: strings.Delete,
  does: 'destroy',
  run: () =>
    perform({ question: strings.AreYouSureWantToDelete, ...action, answers: { kind: 'destroys', ...action.answers } }),
})

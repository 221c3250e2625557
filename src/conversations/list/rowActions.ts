import { confirm } from '@/app/ask'
import { closeDetail } from '@/app/navigation/go'
import { isSameChat, plainNumber, store } from '@/app/store'
import { strings } from '@/app/strings'
import { showToast } from '@/app/toast'
import { textOf } from '@/app/values'
import type { IconName } from '@/app/widgets/AppIcon'
import type { OptionItem } from '@/app/widgets/Options'
import type { SwipeAction } from '@/app/widgets/SwipeRow'
import { changed } from '@/calls/changed'
import { keys } from '@/calls/keys'
import { runCall } from '@/calls/runCall'
import { deleteCustomerConversation, updateMarkAsRead, updateMarkAsUnread } from '@/services/messages'
import {
  addToBlockNumber,
  addToDoNotText,
  addToWrongNumber,
  clearToBlockNumber,
  clearToDNT,
  clearToWrongNumber,
  updatePauseToDNT,
  updateToWrongNumber,
  updateWrongToDNT,
} from '@/services/numberMoves'
import type { Conversation, NumberState } from '@/services/records'
import type { ServiceResult } from '@/services/send'

const nameOf = (row: Conversation) => row.customerFullName?.trim() || row.customerPhoneNumber

type Move = { title: string; send: (row: Conversation) => Promise<ServiceResult<unknown>> }

/** All actions that add a customer's number to a list, such as "Do Not Text", remove it, or move it to another list */
const moves = {
  doNotText: { title: strings.DoNotText, send: (row) => addToDoNotText(row, { numberOfDays: '' }) },
  clearDoNotText: { title: strings.ClearDoNotText, send: (row) => clearToDNT(row, {}) },
  doNotTextToWrong: {
    title: strings.ChangeToWrongNumber,
    send: (row) => updateToWrongNumber(row, { customerName: nameOf(row), dntId: textOf(row.systemDNT) }),
  },
  clearPause: { title: strings.ClearPause, send: (row) => clearToDNT(row, {}) },
  pauseToDoNotText: {
    title: strings.ChangeToDoNotText,
    send: (row) => updatePauseToDNT(row, { pauseId: textOf(row.systemPause) }),
  },
  pauseToWrong: {
    title: strings.ChangeToWrongNumber,
    send: (row) => updateToWrongNumber(row, { customerName: nameOf(row), dntId: textOf(row.systemPause) }),
  },
  wrongNumber: { title: strings.WrongNumber, send: (row) => addToWrongNumber(row, { customerName: nameOf(row) }) },
  clearWrongNumber: {
    title: strings.ClearWrongNumber,
    send: (row) => clearToWrongNumber(row, { customerName: nameOf(row) }),
  },
  wrongToDoNotText: {
    title: strings.ChangeToDoNotText,
    send: (row) => updateWrongToDNT(row, { name: nameOf(row), wrongNumberId: textOf(row.systemWrongNumber) }),
  },
  block: {
    title: strings.BlockThisNumber,
    send: (row) => addToBlockNumber(row, { name: nameOf(row), reason: 'block from mobile app' }),
  },
  clearBlock: {
    title: strings.ClearFromBlockedNumber,
    send: (row) => clearToBlockNumber(row, { name: nameOf(row), doNotReceiveId: textOf(row.systemDNR) }),
  },
} satisfies Record<string, Move>

function onMoved(_data: unknown, message: string) {
  showToast(message)
  void changed(keys.numberLists)
}

const move = (row: Conversation, key: keyof typeof moves) => ({
  title: moves[key].title,
  run: () => void runCall<unknown>(moves[key].send(row), onMoved),
})

/** The icons that show on which lists a row's number is, with the actions in their menus */
export const numberStates = [
  {
    field: 'systemWrongNumber',
    title: strings.WrongNumber,
    icon: 'phone-slash',
    moves: ['clearWrongNumber', 'wrongToDoNotText'],
  },
  {
    field: 'systemDNT',
    title: strings.DoNotText,
    icon: 'comment-slash',
    moves: ['clearDoNotText', 'doNotTextToWrong'],
  },
  {
    field: 'systemPause',
    title: strings.Pause,
    icon: 'pause',
    moves: ['clearPause', 'pauseToDoNotText', 'pauseToWrong'],
  },
  { field: 'systemDNR', title: strings.BlockThisNumber, icon: 'ban', moves: ['clearBlock'] },
] as const satisfies readonly {
  field: keyof NumberState
  title: string
  icon: IconName
  moves: (keyof typeof moves)[]
}[]

export const stateOptions = (row: Conversation, field: keyof NumberState): OptionItem[] =>
  (numberStates.find((state) => state.field === field)?.moves ?? []).map((key) => move(row, key))

const PAUSE_DAY_OPTIONS = [1, 3, 7, 10, 15, 30, 45, 60, 90, 180]

export const pauseOptions = (row: Conversation): OptionItem[] =>
  PAUSE_DAY_OPTIONS.map((days) => ({
    title: `${days} ${strings.Days}`,
    run: () => void runCall(addToDoNotText(row, { numberOfDays: String(days) }), onMoved),
  }))

function onDeleted(row: Conversation) {
  closeDetail('Chat', ({ data }) => isSameChat(data, row))
  showToast('Conversation deleted successfully.')
}

/**
 * Deletes a conversation after a confirmation. The request contains only the phone number, so the server may also
 * delete another client's conversation with it. The confirmation then warns about that.
 */
function askToDelete(row: Conversation, reload: () => void) {
  const isShared = store
    .getState()
    .conversation.conversation.some(
      (other) =>
        plainNumber(other.customerPhoneNumber) === plainNumber(row.customerPhoneNumber) && !isSameChat(other, row),
    )
  const warning = 'Another of your clients has a conversation with this number. Both may be deleted.'
  confirm([strings.WouldYouLikeToDeleteThisconversation, ...(isShared ? [warning] : [])].join('\n\n'), {
    title: strings.Delete,
    kind: 'destroys',
    run: () =>
      void runCall(deleteCustomerConversation(row), () => {
        onDeleted(row)
        if (isShared) reload()
      }),
  })
}

type RowAction = SwipeAction & Pick<OptionItem, 'startsGroup'>

/** Functions of the list's screen that the actions need */
type Screen = {
  chooseTags: (row: Conversation) => void
  choosePause: (row: Conversation) => void
  reload: () => void
}

/**
 * Returns a conversation's actions for the long-press sheet and for the swipe buttons at the left and right. They refer
 * to the row itself and not to its position, which changes when live texts arrive.
 */
export function rowActions(row: Conversation, { chooseTags, choosePause, reload }: Screen) {
  const mark: RowAction = row.unreadMessage
    ? {
        title: strings.MarkAsRead,
        icon: 'envelope-open',
        unSolid: true,
        does: 'help',
        run: () => void updateMarkAsRead(row),
      }
    : {
        title: strings.MarkAsUnread,
        icon: 'envelope',
        unSolid: true,
        does: 'help',
        run: () => void runCall(updateMarkAsUnread(row)),
      }

  const toggle = (isOn: unknown, on: keyof typeof moves, off: keyof typeof moves, icon: IconName): RowAction => ({
    ...move(row, isOn ? on : off),
    icon,
    does: 'limit',
  })

  const actions = {
    mark,
    tags: { title: strings.CustomerTags, icon: 'tag', does: 'help', run: () => chooseTags(row) },
    doNotText: { ...toggle(row.systemDNT, 'clearDoNotText', 'doNotText', 'comment-slash'), startsGroup: true },
    wrongNumber: toggle(row.systemWrongNumber, 'clearWrongNumber', 'wrongNumber', 'phone-slash'),
    block: toggle(row.systemDNR, 'clearBlock', 'block', 'ban'),
    pause: row.systemPause
      ? toggle(true, 'clearPause', 'clearPause', 'pause')
      : { title: strings.Pause, icon: 'pause', does: 'limit', run: () => choosePause(row) },
    delete: {
      title: strings.Delete,
      icon: 'trash-alt',
      does: 'destroy',
      startsGroup: true,
      run: () => askToDelete(row, reload),
    },
  } satisfies Record<string, RowAction>

  // "Wrong Number" needs a customer's name: an unknown number can't be the wrong one.
  const isNamed = Boolean(row.customerFullName?.trim())
  const { doNotText, wrongNumber, block, pause } = actions
  const limits = [doNotText, ...(isNamed ? [wrongNumber] : []), block, pause]
  return {
    sheet: [...(row.messageDirection === 'INCM' ? [mark] : []), actions.tags, ...limits, actions.delete],
    left: [...(row.unreadMessage ? [] : [mark]), actions.tags],
    right: [...(isNamed ? [doNotText, wrongNumber] : []), block, pause, actions.delete],
  }
}

import { confirm } from '@/app/ask'
import { useGo } from '@/app/navigation/go'
import { publishedItemActions, type PublishedAction } from '@/app/publishedItemActions'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import type { ForWhat } from '@/blast_editors/modes'
import type { PickClient } from '@/calls/usePickClient'
import { perform } from '@/frames/perform'
import { deleteAction, editAction, type RowAction } from '@/frames/rowActions'
import { deleteCampaignTemplate } from '@/services/blastTemplates'
import type { SessionUser } from '@/services/records'
import { stopTextBlast } from '@/services/textBlasts'
import { BLAST_FAMILIES } from './families'
import { blastsChanged } from './queries'
import type { Blast } from './readBlast'

type ActionKey = PublishedAction | 'STOP'

const BLAST_STATUS_ACTIONS: Record<string, ActionKey[]> = {
  PENDING: ['EDIT', 'COPY', 'DELETE'],
  DRAFT: ['EDIT', 'COPY', 'DELETE'],
  SCHEDULED: ['EDIT', 'COPY', 'DELETE', 'STOP'],
  WAITING_ON_FUNDS: ['EDIT'],
  SENDING: ['COPY', 'STOP'],
  COMPLETED: ['COPY', 'DELETE'],
  STOPPED: ['COPY', 'DELETE'],
}

function actionKeysOf(blast: Blast, user: Pick<SessionUser, 'isPartner'>): ActionKey[] {
  if (blast.from === 'TEMPLATE') return publishedItemActions(blast, user, 'template')
  return blast.family === 'oneTime' ? (BLAST_STATUS_ACTIONS[blast.status] ?? []) : ['EDIT', 'COPY', 'DELETE']
}

const confirmFirst = (question: string, run: () => void) =>
  confirm(question, { title: strings.Yes, run }, { cancel: strings.No })

/** Returns the actions of a blast or template for its row on the dashboard, or for its detail screen. */
export function useBlastActions(place: 'row' | 'detail', pickClient: PickClient) {
  const { open } = useGo()
  const { user, isSupport } = useStore('user', 'isSupport')

  return (blast: Blast): RowAction[] => {
    const { id, name, family, clientId } = blast
    const { routes, noun, remove, deleted } = BLAST_FAMILIES[family]
    const isTemplate = blast.from === 'TEMPLATE'
    const openEditor = (forWhat: ForWhat) => () => open(routes.editor, { forWhat, data: blast })
    const openAsNew = (forWhat: ForWhat) => () =>
      void pickClient((picked) => open(routes.editor, { forWhat, data: blast, clientId: picked }), blast)
    const changed = () => blastsChanged(family)
    // The id is enough for the server. Only the rows of one-time blasts also send the client, for support users.
    const client = isSupport && family === 'oneTime' && place === 'row' ? { clientId } : {}

    const actions: Record<ActionKey, RowAction> = {
      ROCKET: {
        key: 'ROCKET',
        icon: 'rocket',
        title: strings.CreateNewTextBlastUsingThisTemplate,
        run: () =>
          confirmFirst(
            `Are you sure you want to create ${place === 'row' ? strings.TextBlast : noun} using ${name}?`,
            openAsNew('NEW_TEMPLATE'),
          ),
      },
      EDIT: {
        ...editAction(openEditor(isTemplate ? 'EDIT_TEMPLATE' : 'EDIT')),
        isSwipeOnly: family === 'oneTime' && blast.status === 'WAITING_ON_FUNDS',
      },
      COPY: {
        key: 'COPY',
        icon: 'copy',
        title: strings.Duplicate,
        run: isTemplate
          ? () =>
              confirmFirst(`Are you sure you want to duplicate Text Blast using ${name}?`, openAsNew('COPY_TEMPLATE'))
          : openAsNew('COPY'),
      },
      DELETE: deleteAction(
        isTemplate
          ? {
              question: `Are you sure you want to delete ${name}?`,
              send: () => deleteCampaignTemplate({ myCampaignTemplateId: id, ...client }),
              changed,
              done: `${name} deleted successfully.`,
            }
          : {
              question: `Do you want to delete ${name}?`,
              send: () => remove(id, client),
              changed,
              done: deleted[place],
            },
      ),
      STOP: {
        key: 'STOP',
        icon: 'stop-circle',
        title: strings.Stop,
        does: 'limit',
        run: () =>
          perform({
            question: `Do you want to stop ${name}?`,
            send: () => stopTextBlast({ textBlastId: id, ...client }),
            changed,
            done: strings.TextBlastStopSuccessfully,
          }),
      },
    }
    return actionKeysOf(blast, user).map((key) => actions[key])
  }
}

import { officesQuery } from '@/app/calls/lists'
import { queryClient } from '@/app/calls/queries'
import { covering, dataOf } from '@/app/calls/runCall'
import type { PickClient } from '@/app/calls/usePickClient'
import { currentRoute, hasTab, openInPlaceOf, openRoute, rootRef } from '@/app/navigation/go'
import type { RouteName, Routes } from '@/app/navigation/routes'
import { signal } from '@/app/signal'
import { isSameChat, plainNumber, store } from '@/app/store'
import { showProblem } from '@/app/toast'
import { isSameId, listIn, splitIds } from '@/app/values'
import { closeSheets } from '@/app/widgets/Sheet'
import { soughtNumber } from '@/conversations'
import type { PushPayload, Share, SystemEvent } from '@/platform/systemEvent'
import { getNewestConversations } from '@/services/conversations'
import type { ContactTag } from '@/services/records'
import { quickActions, voiceShortcuts, type Destination } from './shortcuts'

export type Sendable = Exclude<Share, { problem: string }>

/** What waits for its recipient to be chosen */
export const shared = signal<Sendable | undefined>(undefined)

/** Does what something from outside asks for. The tabs must stand. */
export async function follow(event: SystemEvent, pickClient: PickClient) {
  if ('push' in event) return openNotification(event.push)
  if ('share' in event) return offer(event.share)
  const found =
    'quickAction' in event
      ? quickActions.find(({ type }) => type === event.quickAction)
      : voiceShortcuts.find(({ shortcut }) => shortcut.activityType === event.activity)
  if (found) goTo(found.to, pickClient)
}

export const canReach = ({ tab }: Destination) => !tab || hasTab(tab)

/** An open conversation, and what only shows more of it. Editors stay underneath, with what was typed into them. */
const CONVERSATION: RouteName[] = ['Chat', 'UserInfo', 'GroupInfo', 'Attachment']

function makeWay() {
  closeSheets()
  shared.set(undefined)
}

function goTo(destination: Destination, pickClient: PickClient) {
  if (!canReach(destination)) return
  const { route } = destination
  makeWay()
  if (route === 'NewBlast') pickClient((clientId) => openRoute(route, { clientId }))
  else if (route !== 'NewChat') openRoute(route)
  else if (currentRoute() !== route) openInPlaceOf(CONVERSATION, route)
}

export function openConversation(params: Routes['Chat']) {
  const shown = rootRef.getCurrentRoute()
  const isOpen = shown?.name === 'Chat' && isSameChat((shown.params as Routes['Chat']).data, params.data)
  if (!isOpen) openInPlaceOf(CONVERSATION, 'Chat', params)
}

const plainText = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

const tagsIn = (json: string) => listIn<ContactTag>(json).filter((tag) => typeof tag?.tagName === 'string')

/** The selected client that alone has a conversation with this number */
async function onlyClientWith(number: string) {
  const selected = splitIds(store.getState().user.selClient)
  if (selected.length === 1) return selected[0]
  const { customerConversations } = await covering(dataOf(getNewestConversations()))
  const owners = [...(customerConversations ?? []), ...store.getState().conversation.conversation]
    .filter(({ customerPhoneNumber }) => plainNumber(customerPhoneNumber) === plainNumber(number))
    .map(({ clientId }) => String(clientId ?? ''))
  return new Set(owners).size === 1 ? owners[0] : undefined
}

async function openNotification(payload: PushPayload) {
  const data: Routes['Chat']['data'] = {
    customerPhoneNumber: plainText(payload.customerNumber),
    customerFullName: plainText(payload.customerFullName),
    tags: tagsIn(plainText(payload.tags)),
    officeId: plainText(payload.officeId) || undefined,
  }
  if (!data.customerPhoneNumber) return

  // A notification names no client. For support it is that of its office, or else of the conversation with the number:
  // without a client, a chat would show the drafts and texts of all of them.
  const { isSupport, selClient } = store.getState().user
  if (isSupport && data.officeId) {
    // The query tells its own failure.
    const offices = await queryClient.fetchQuery(officesQuery(selClient)).catch(() => undefined)
    if (!offices) return
    const office = offices.find(({ officeId }) => isSameId(officeId, data.officeId))
    if (!office) return showProblem('This conversation belongs to a client that isn’t selected.')
    data.clientId = office.clientId
  }
  if (isSupport) data.clientId ??= await onlyClientWith(data.customerPhoneNumber)
  makeWay()
  if (isSupport && !data.clientId) {
    soughtNumber.set(plainNumber(data.customerPhoneNumber))
    return openRoute('Messages')
  }
  openConversation({ data, from: 'notification' })
}

const problems = {
  private: 'Files from Quillory’s own folders can’t be shared.',
  unreadable: 'The shared file couldn’t be read.',
}

const LONGEST_TEXT = 1600

function offer(share: Share) {
  if ('problem' in share) return showProblem(problems[share.problem])
  if ('text' in share && share.text.length > LONGEST_TEXT) {
    return showProblem(`The shared text has ${share.text.length} characters. A message can have ${LONGEST_TEXT}.`)
  }
  closeSheets()
  shared.set(share)
}

import { currentRoute, hasTab, openReplacing, openRoute, rootRef } from '@/app/navigation/go'
import type { RouteName, Routes } from '@/app/navigation/routes'
import { closeOverlays } from '@/app/overlays'
import { signal } from '@/app/signal'
import { isSameChat, plainNumber, store } from '@/app/store'
import { showProblem } from '@/app/toast'
import { isSameId, listIn, splitIds } from '@/app/values'
import { officesQuery } from '@/calls/lists'
import { queryClient } from '@/calls/queries'
import { withBusyOverlay, dataOf } from '@/calls/runCall'
import type { PickClient } from '@/calls/usePickClient'
import { numberToSearch } from '@/conversations'
import type { PushPayload, Share, SystemEvent } from '@/platform/systemEvent'
import { getNewestConversations } from '@/services/conversations'
import type { ContactTag } from '@/services/records'
import { quickActions, voiceShortcuts, type Destination } from './shortcuts'

export type Sendable = Exclude<Share, { problem: string }>

/** What another app has shared, until the user has chosen a recipient or cancelled */
export const shared = signal<Sendable | undefined>(undefined)

/** Handles an event from the system. The tabs must be open already. */
export async function handleSystemEvent(event: SystemEvent, pickClient: PickClient) {
  if ('push' in event) return openNotification(event.push)
  if ('share' in event) return chooseRecipient(event.share)
  const found =
    'quickAction' in event
      ? quickActions.find(({ type }) => type === event.quickAction)
      : voiceShortcuts.find(({ shortcut }) => shortcut.activityType === event.activity)
  if (found) goTo(found.to, pickClient)
}

export const canReach = ({ tab }: Destination) => !tab || hasTab(tab)

/**
 * The screens of an open conversation, which another conversation replaces. Other screens, such as editors, stay open
 * below the new one, with what was typed into them.
 */
const CONVERSATION: RouteName[] = ['Chat', 'UserInfo', 'GroupInfo', 'Attachment']

function goTo(destination: Destination, pickClient: PickClient) {
  if (!canReach(destination)) return
  const { route } = destination
  closeOverlays()
  if (route === 'NewBlast') pickClient((clientId) => openRoute(route, { clientId }))
  else if (route !== 'NewChat') openRoute(route)
  else if (currentRoute() !== route) openReplacing(CONVERSATION, route)
}

export function openConversation(params: Routes['Chat']) {
  const shown = rootRef.getCurrentRoute()
  const isOpen = shown?.name === 'Chat' && isSameChat((shown.params as Routes['Chat']).data, params.data)
  if (!isOpen) openReplacing(CONVERSATION, 'Chat', params)
}

const plainText = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

const tagsIn = (json: string) => listIn<ContactTag>(json).filter((tag) => typeof tag?.tagName === 'string')

/**
 * Finds the client of a notification that doesn't name it: the only selected client, or the only one that has a
 * conversation with the number. Returns undefined if several clients have one, or none.
 */
async function onlyClientWith(number: string) {
  const selected = splitIds(store.getState().user.selClient)
  if (selected.length === 1) return selected[0]
  // The text of the notification may not be in the list yet.
  const { customerConversations } = await withBusyOverlay(dataOf(getNewestConversations()))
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

  // A notification doesn't name its client. For support users, who work for several, the client is that of the office,
  // or else that of the conversation with the number. Without it the chat would show the messages and drafts of all
  // clients.
  const { isSupport, selClient } = store.getState().user
  if (isSupport && data.officeId) {
    // The query shows its own error message.
    const offices = await queryClient.fetchQuery(officesQuery(selClient)).catch(() => undefined)
    if (!offices) return
    const office = offices.find(({ officeId }) => isSameId(officeId, data.officeId))
    if (!office) return showProblem('This conversation belongs to a client that isn’t selected.')
    data.clientId = office.clientId
  }
  if (isSupport) data.clientId ??= await onlyClientWith(data.customerPhoneNumber)
  closeOverlays()
  if (isSupport && !data.clientId) {
    numberToSearch.set(plainNumber(data.customerPhoneNumber))
    return openRoute('Messages')
  }
  openConversation({ data, from: 'notification' })
}

const problems = {
  private: 'Files from Quillory’s own folders can’t be shared.',
  unreadable: 'The shared file couldn’t be read.',
}

const LONGEST_TEXT = 1600

function chooseRecipient(share: Share) {
  if ('problem' in share) return showProblem(problems[share.problem])
  if ('text' in share && share.text.length > LONGEST_TEXT) {
    return showProblem(`The shared text has ${share.text.length} characters. A message can have ${LONGEST_TEXT}.`)
  }
  closeOverlays()
  shared.set(share)
}

import { AppState } from 'react-native'
import { log } from '@/app/log'
import { settings } from '@/app/settings'
import { useOnSignal } from '@/app/signal'
import { pushNewMessage, store } from '@/app/store'
import { strings } from '@/app/strings'
import { showToast } from '@/app/toast'
import { isRecord, jsonIn, splitIds } from '@/app/values'
import { mayHaveChanged } from '@/calls/changed'
import { liveOpenings } from '@/calls/keepTrying'
import { keys } from '@/calls/keys'
import { openLiveSocket, type LiveSocket } from '@/platform/liveSocket'
import { dropNullElements } from '@/services/nullElements'
import type { Conversation, Sparse } from '@/services/records'
import { setUnreadMessageCount } from '@/services/unread'

type Frame = Sparse<
  Conversation & {
    unreadMessageCount?: unknown
    unReadMessageCount?: unknown
    readMessageIds?: string
    contactFileName?: string
    totalRecords?: number
    addedRecords?: number
    updatedRecords?: number
    skippedRecords?: number
    message?: unknown
    status?: unknown
  }
>

const IMPORT_SUMMARY_MS = 3000

/**
 * Handles a frame from the live socket. One frame can contain several things, such as a new text and the unread count.
 */
export function socketMessage(text: string) {
  const json = jsonIn(text)
  dropNullElements(json)
  const frame: Frame = isRecord(json) ? json : {}
  if ('unreadMessageCount' in frame) setUnreadMessageCount(frame.unreadMessageCount, frame)
  if ('unReadMessageCount' in frame) setUnreadMessageCount(frame.unReadMessageCount, frame)
  if (frame.messageId && frame.customerPhoneNumber) addText(frame as Conversation)
  if (frame.contactFileName) {
    const { totalRecords, addedRecords, updatedRecords, skippedRecords } = frame
    const counts = `Added: ${addedRecords ?? 0}\nUpdated: ${updatedRecords ?? 0}\nSkipped: ${skippedRecords ?? 0}`
    showToast(`${strings.TotalContacts}: ${totalRecords ?? 0}\n${counts}`, { durationMs: IMPORT_SUMMARY_MS })
    void mayHaveChanged(keys.contacts)
  }
  if (typeof frame.message === 'string' && !frame.status) showToast(frame.message)
}

/**
 * Adds a text to the list and to open chats. If a support user has selected several clients and the text doesn't name
 * its client, all texts are refetched instead: the number may belong to customers of more than one client.
 */
function addText(text: Conversation) {
  const { isSupport, selClient } = store.getState().user
  const selected = isSupport ? splitIds(selClient) : []
  if (!text.clientId && selected.length > 1) refetchTexts()
  else store.dispatch(pushNewMessage({ ...text, clientId: text.clientId || selected[0] }))
}

/** The token and the clients for which the socket is connected. Only support users choose clients. */
const currentSession = () => {
  const { user, isSupport, selClient } = store.getState().user
  return { token: user.tokenId, clients: isSupport ? selClient : 'null' }
}

/** The socket's URL. `http` becomes `ws`, and `https` becomes `wss`. */
const socketUrl = () =>
  `${settings.serverUrl.replace(/^http/, 'ws')}mossgate/websocket/null/${splitIds(currentSession().clients).map(encodeURIComponent).join(',')}`

/** Refetches the list and the open chats, as after a lost connection. */
export const refetchTexts = () => liveOpenings.set(liveOpenings.get() + 1)

/**
 * Calls `listener` whenever the socket connects, also for the first time. Data that was requested before lacks the texts
 * that arrived without a connection, even if its reply is still being downloaded. So request it again.
 */
export const useLiveOpen = (listener: () => void) => useOnSignal(liveOpenings, listener)

/**
 * Opens the live socket, of which there is one per session. It disconnects while the app is in the background, and
 * reconnects when the token or the selected clients change. Returns a function that closes it.
 */
export function openLiveChannel() {
  let connected = currentSession()

  const socket: LiveSocket = openLiveSocket(socketUrl)
  socket.addEventListener('open', () => {
    socket.send(`OAuth2:${currentSession().token}`)
    refetchTexts()
  })
  socket.addEventListener('message', ({ data }) => socketMessage(String(data)))
  socket.addEventListener('error', () => log('Live channel interrupted'))

  const appState = AppState.addEventListener('change', (state) => {
    if (state === 'active') socket.reconnect()
    else socket.close()
  })

  const unsubscribe = store.subscribe(() => {
    const next = currentSession()
    if (next.token === connected.token && next.clients === connected.clients) return
    connected = next
    if (next.token && AppState.currentState === 'active') socket.reconnect()
  })

  return () => {
    unsubscribe()
    appState.remove()
    socket.close()
  }
}

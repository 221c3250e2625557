import { useEffect, useEffectEvent } from 'react'
import { AppState } from 'react-native'
import { log } from '@/app/log'
import { settings } from '@/app/settings'
import { pushNewMessage, store } from '@/app/store'
import { strings } from '@/app/strings'
import { showToast } from '@/app/toast'
import { isRecord, jsonIn, splitIds } from '@/app/values'
import { changed } from '@/calls/changed'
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

/** Does what a frame tells. One frame can tell several things. */
export function socketMessage(text: string) {
  const json = jsonIn(text)
  dropNullElements(json)
  const frame: Frame = isRecord(json) ? json : {}
  if ('unreadMessageCount' in frame) setUnreadMessageCount(frame.unreadMessageCount, frame)
  if ('unReadMessageCount' in frame) setUnreadMessageCount(frame.unReadMessageCount, frame)
  if (frame.messageId && frame.customerPhoneNumber) store.dispatch(pushNewMessage(frame as Conversation))
  if (frame.contactFileName) {
    const { totalRecords, addedRecords, updatedRecords, skippedRecords } = frame
    const counts = `Added: ${addedRecords ?? 0}\nUpdated: ${updatedRecords ?? 0}\nSkipped: ${skippedRecords ?? 0}`
    showToast(`${strings.TotalContacts}: ${totalRecords ?? 0}\n${counts}`, { durationMs: IMPORT_SUMMARY_MS })
    void changed(keys.contacts)
  }
  if (typeof frame.message === 'string' && !frame.status) showToast(frame.message)
}

const present = () => {
  const { user, isSupport, selClient } = store.getState().user
  return { token: user.tokenId, clients: isSupport ? selClient : 'null' }
}

/** `wss` where the server speaks https. */
const address = () =>
  `${settings.serverUrl.replace(/^http/, 'ws')}mossgate/websocket/null/${splitIds(present().clients).map(encodeURIComponent).join(',')}`

type OpenListener = (opening: { isFirst: boolean }) => void

const listeners = new Set<OpenListener>()

/**
 * Calls `listener` whenever the connection opens. What was loaded before has missed the texts that came while there was
 * no connection. At the first opening a request may still be under way; its reply brings them.
 */
export function useLiveOpen(listener: OpenListener) {
  const run = useEffectEvent(listener)
  useEffect(() => {
    const onOpen: OpenListener = (opening) => run(opening)
    listeners.add(onOpen)
    return () => void listeners.delete(onOpen)
  }, [])
}

/**
 * The session's one live connection. It rests while the app is in the background, and starts anew when the token or
 * the choice of clients changes. Returns what closes it for good.
 */
export function openLiveChannel() {
  let shown = present()
  /** A first connection that took several attempts counts as a later one: it has missed texts as well. */
  let isFirst = true

  const socket: LiveSocket = openLiveSocket(address)
  socket.addEventListener('open', () => {
    socket.send(`OAuth2:${present().token}`)
    listeners.forEach((onOpen) => onOpen({ isFirst }))
    isFirst = false
  })
  socket.addEventListener('close', () => (isFirst = false))
  socket.addEventListener('message', ({ data }) => socketMessage(String(data)))
  socket.addEventListener('error', () => log('Live channel interrupted'))

  const appState = AppState.addEventListener('change', (state) => {
    if (state === 'active') socket.reconnect()
    else socket.close()
  })

  const unsubscribe = store.subscribe(() => {
    const next = present()
    if (next.token === shown.token && next.clients === shown.clients) return
    shown = next
    if (next.token && AppState.currentState === 'active') socket.reconnect()
  })

  return () => {
    unsubscribe()
    appState.remove()
    socket.close()
  }
}

import { useEffect, useEffectEvent } from 'react'
import { AppState } from 'react-native'
import { changed } from '@/app/calls/changed'
import { log } from '@/app/log'
import { settings } from '@/app/settings'
import { pushNewMessage, store } from '@/app/store'
import { strings } from '@/app/strings'
import { showToast } from '@/app/toast'
import { isRecord, jsonIn, splitIds } from '@/app/values'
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
    void changed(['contacts'])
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

const listeners = new Set<() => void>()

/** Calls `listener` whenever the connection stands again after a break: texts may have been missed. */
export function useLiveReturn(listener: () => void) {
  const run = useEffectEvent(listener)
  useEffect(() => {
    const onReturn = () => run()
    listeners.add(onReturn)
    return () => void listeners.delete(onReturn)
  }, [])
}

/**
 * The session's one live connection. It rests while the app is in the background, and starts anew when the token or
 * the choice of clients changes. Returns what closes it for good.
 */
export function openLiveChannel() {
  let shown = present()
  /** Also a first connection that took several attempts has missed texts. */
  let hadBreak = false

  const socket: LiveSocket = openLiveSocket(address)
  socket.addEventListener('open', () => {
    socket.send(`OAuth2:${present().token}`)
    if (hadBreak) listeners.forEach((onReturn) => onReturn())
    hadBreak = true
  })
  socket.addEventListener('close', () => (hadBreak = true))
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

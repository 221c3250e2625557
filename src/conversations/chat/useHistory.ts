import dayjs from 'dayjs'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useSelector } from 'react-redux'
import { afterPaint } from '@/app/afterPaint'
import { DAY_MS, dayFromToday, SERVER_DAY, serverMs, serverTime } from '@/app/dateUtils'
import { rootRef } from '@/app/navigation/go'
import {
  chatClosed,
  chatOpened,
  conversationChanged,
  conversationKey,
  findChat,
  historyFailed,
  isPending,
  store,
  type OpenChat,
  type StoreState,
} from '@/app/store'
import { keepTrying } from '@/calls/keepTrying'
import { failedWrites, inBackground, runCall } from '@/calls/runCall'
import { useLiveOpen } from '@/conversations/liveChannel'
import { conversationHistory, conversationMoreHistory } from '@/services/conversations'
import type { Conversation, ConversationId, ConversationMessage, Id } from '@/services/records'
import { watchSession } from '@/services/tokens'

export type ChatRecord = ConversationId & Partial<Conversation>

export const openChatOf = (chat: ConversationId) => findChat(store.getState().conversation.chats, chat)

/**
 * Loads the last twelve months of a chat, or only the days since it was last loaded. One more day is included, because
 * the server may be in another time zone. The day comes from `readOn` and not from the newest message, which may be
 * scheduled, or have arrived live after a lost connection. The days of the chat's scheduled texts are included too,
 * because those that the reply lacks are removed.
 */
export function readHistory(chat: ChatRecord, dueOn = '') {
  const { readOn, messages = [] } = openChatOf(chat) ?? {}
  const today = dayFromToday(0)
  const from = readOn ? dayjs(readOn).subtract(1, 'day') : dayjs().subtract(12, 'month')
  const dueDays = messages.flatMap((message) =>
    isPending(message) ? (serverTime(message.sentReceiveDatetime)?.add(1, 'day').format(SERVER_DAY) ?? []) : [],
  )
  const toDate = [today, dueOn, ...dueDays].sort().at(-1) ?? today
  return conversationHistory(chat, { fromDate: from.format(SERVER_DAY), toDate }, today)
}

/** The request that `prefetchHistory` has sent, until the chat's screen takes it over */
let prefetched: { chat: ChatRecord; reply: ReturnType<typeof readHistory> } | undefined

/**
 * Requests the history of a chat right after the tap that opens it, before its screen has rendered. Also opens the chat
 * in the store, so that the store accepts the reply and live texts.
 */
export function prefetchHistory(chat: ChatRecord) {
  // Loading marks the chat as read. Don't do that if its screen didn't open, because the user has stayed on a screen
  // with unsaved changes.
  const shown: { data?: unknown } | undefined = rootRef.getCurrentRoute()?.params
  if (shown?.data !== chat) return
  takePrefetched()
  store.dispatch(chatOpened(chat))
  prefetched = { chat, reply: readHistory(chat) }
  // The chat's screen shows a failure. This only prevents a warning about an unhandled rejection.
  prefetched.reply.catch(() => {})
}

/**
 * Returns the prefetched reply if it belongs to `chat`. Either way, the prefetch is over and its chat is closed again.
 */
function takePrefetched(chat?: ChatRecord) {
  const taken = prefetched
  prefetched = undefined
  if (taken) store.dispatch(chatClosed(taken.chat))
  return taken?.chat === chat ? taken?.reply : undefined
}

const notOpen: Omit<OpenChat, 'chat' | 'screens'> = { face: 'loading', messages: [] }

/**
 * Loads a conversation's messages and keeps them up to date, newest first. `chat` is undefined while a new message has
 * no recipients. Loading marks the conversation as read on the server, so a hidden chat (`isShown` is false) is
 * refetched only when it is visible again.
 */
export function useHistory(chat: ChatRecord | undefined, isShown: boolean) {
  const key = chat && conversationKey(chat)
  const open = useSelector((state: StoreState) => chat && findChat(state.conversation.chats, chat))
  const { face, messages, officeId, latestId, unreadId } = open ?? notOpen
  const [paging, setPaging] = useState<'older' | 'newer'>()

  /** Resolves to the office of the newest message, or to undefined if there is none or the request has failed. */
  async function receive(of: ChatRecord, reply = readHistory(of)) {
    let lastOffice: Id | null | undefined
    const onOk = ([newest]: ConversationMessage[]) => void (lastOffice = newest?.officeId)
    const isLoaded = await runCall(reply, onOk, { covers: false })
    if (isLoaded === false) store.dispatch(historyFailed(of))
    return lastOffice
  }
  const load = () => void (chat && receive(chat))

  const firstReply = useRef<ReturnType<typeof receive>>(undefined)
  const onOpen = useEffectEvent(() => {
    if (!chat) return undefined
    store.dispatch(chatOpened(chat))
    firstReply.current = receive(chat, takePrefetched(chat))
    return () => void store.dispatch(chatClosed(chat))
  })
  useEffect(() => onOpen(), [key])

  /**
   * How often a refetch was requested since the last successful one. While this is above 0, the messages are outdated.
   */
  const [refetchRequests, setRefetchRequests] = useState(0)
  const catchUp = () => setRefetchRequests((count) => count + 1)
  useLiveOpen(catchUp)
  // The server may have done the write, or refused it because a colleague has changed the message.
  useEffect(() => failedWrites.subscribe(catchUp), [])

  const refetch = useEffectEvent(async (requests: number) => {
    // Another refetch may have been requested in the meantime. It is still needed then.
    const onOk = () => setRefetchRequests((count) => (count === requests ? 0 : count))
    return chat && runCall(readHistory(chat), onOk, inBackground)
  })
  useEffect(
    () => (isShown && refetchRequests > 0 ? keepTrying(() => refetch(refetchRequests)) : undefined),
    [isShown, refetchRequests],
  )

  // Refetch when a scheduled text is due. If the server hasn't sent it by then, refetch again: each pause is as long as the
  // text has been overdue. No pause is longer than a day, because timers can't run for more than 24 days.
  useEffect(() => {
    const dueTimes = messages.filter(isPending).map((message) => serverMs(message.sentReceiveDatetime))
    const pauses = dueTimes.map((dueMs) => Math.abs(dueMs - Date.now()))
    const timer = setTimeout(catchUp, Math.min(DAY_MS, ...pauses))
    return () => clearTimeout(timer)
  }, [messages])

  const reported = useRef<Id>(undefined)
  /** Called when the latest message is visible. Marks the conversation as read. */
  function onSeen() {
    if (!chat || unreadId === undefined || unreadId === reported.current) return
    reported.current = unreadId
    store.dispatch(conversationChanged({ chat, change: { unreadMessage: false } }))
    afterPaint(catchUp)
  }

  /** Loads the next page of older or newer messages. */
  async function page(are: 'older' | 'newer') {
    const all = (chat && openChatOf(chat)?.messages) ?? []
    const edge = are === 'older' ? all.at(-1) : (all.find((message) => !isPending(message)) ?? all[0])
    if (!chat || !edge || paging) return
    setPaging(are)
    await runCall(conversationMoreHistory(chat, edge, are), undefined, { covers: false })
    setPaging(undefined)
  }

  /** Resolves to the office of the newest message, as soon as the first request has been answered. */
  async function findLastOffice() {
    const assertCurrent = watchSession()
    const lastOffice = officeId ?? (await firstReply.current)
    // The user may have signed out in the meantime.
    assertCurrent()
    return lastOffice
  }

  return { face, messages, officeId, findLastOffice, latestId, paging, load, page, catchUp, onSeen }
}

export type ChatHistory = ReturnType<typeof useHistory>

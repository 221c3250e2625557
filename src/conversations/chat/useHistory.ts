import dayjs from 'dayjs'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useSelector } from 'react-redux'
import { afterPaint } from '@/app/afterPaint'
import { dayFromToday, SERVER_DAY } from '@/app/dateUtils'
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
import { quietly, runCall } from '@/calls/runCall'
import { useLiveOpen } from '@/conversations/liveChannel'
import { conversationHistory, conversationMoreHistory } from '@/services/conversations'
import type { Conversation, ConversationId, Id } from '@/services/records'

export type ChatRecord = ConversationId & Partial<Conversation>

export const openChatOf = (chat: ConversationId) => findChat(store.getState().conversation.chats, chat)

/**
 * Reads the last twelve months of a chat, and from then on the days since it was last read, with one more for a
 * server in another time zone. Its messages don't tell how far that is: the newest may be scheduled, or have come
 * live after a gap.
 */
export function readHistory(chat: ChatRecord, until = '') {
  const readOn = openChatOf(chat)?.readOn
  const today = dayFromToday(0)
  const from = readOn ? dayjs(readOn).subtract(1, 'day') : dayjs().subtract(12, 'month')
  return conversationHistory(chat, { fromDate: from.format(SERVER_DAY), toDate: until > today ? until : today }, today)
}

/** The history that was asked for by the tap that opens its chat, until the chat's screen takes it over */
let early: { chat: ChatRecord; reply: ReturnType<typeof readHistory> } | undefined

/**
 * Asks for the history of a chat that has just been opened, while its screen is still being drawn. The chat counts as
 * open from here on, so that the reply and live texts find it.
 */
export function readHistoryEarly(chat: ChatRecord) {
  // Reading marks the chat as read, and something unsaved may have kept another screen open.
  const shown: { data?: unknown } | undefined = rootRef.getCurrentRoute()?.params
  if (shown?.data !== chat) return
  takeEarly()
  store.dispatch(chatOpened(chat))
  early = { chat, reply: readHistory(chat) }
  // The screen tells of a failure.
  early.reply.catch(() => {})
}

function takeEarly(chat?: ChatRecord) {
  const taken = early
  early = undefined
  if (taken) store.dispatch(chatClosed(taken.chat))
  return taken?.chat === chat ? taken?.reply : undefined
}

const unopened: Omit<OpenChat, 'chat' | 'screens'> = { face: 'loading', messages: [] }

/**
 * The messages of a conversation, newest first; none while a screen has no conversation yet. Reading them tells the
 * server that they were seen, so a chat that isn't `isShown` catches up only when it is again.
 */
export function useHistory(chat: ChatRecord | undefined, isShown: boolean) {
  const key = chat && conversationKey(chat)
  const open = useSelector((state: StoreState) => chat && findChat(state.conversation.chats, chat))
  const { face, messages, officeId, latestId, unreadId } = open ?? unopened
  const [paging, setPaging] = useState<'older' | 'newer'>()

  async function show(of: ChatRecord, reply = readHistory(of)) {
    const isLoaded = await runCall(reply, undefined, { covers: false })
    if (isLoaded === false) store.dispatch(historyFailed(of))
  }
  const load = () => void (chat && show(chat))

  const onOpen = useEffectEvent(() => {
    if (!chat) return undefined
    store.dispatch(chatOpened(chat))
    void show(chat, takeEarly(chat))
    return () => void store.dispatch(chatClosed(chat))
  })
  useEffect(() => onOpen(), [key])

  /** Counts the reasons to read again that no successful reading has answered yet. */
  const [arrears, setArrears] = useState(0)
  const catchUp = () => setArrears((count) => count + 1)
  useLiveOpen(({ isFirst }) => {
    if (!isFirst || face !== 'loading') catchUp()
  })

  const readAgain = useEffectEvent(async (answered: number) => {
    const settle = () => setArrears((count) => (count === answered ? 0 : count))
    return chat && runCall(readHistory(chat), settle, quietly)
  })
  useEffect(() => (isShown && arrears > 0 ? keepTrying(() => readAgain(arrears)) : undefined), [isShown, arrears])

  const reported = useRef<Id>(undefined)
  /** The latest message has come into view. */
  function onSeen() {
    if (!chat || unreadId === undefined || unreadId === reported.current) return
    reported.current = unreadId
    store.dispatch(conversationChanged({ chat, change: { unreadMessage: false } }))
    afterPaint(catchUp)
  }

  async function page(are: 'older' | 'newer') {
    const all = (chat && openChatOf(chat)?.messages) ?? []
    const edge = are === 'older' ? all.at(-1) : (all.find((message) => !isPending(message)) ?? all[0])
    if (!chat || !edge || paging) return
    setPaging(are)
    await runCall(conversationMoreHistory(chat, edge, are), undefined, { covers: false })
    setPaging(undefined)
  }

  return { face, messages, officeId, latestId, paging, load, page, catchUp, onSeen }
}

export type ChatHistory = ReturnType<typeof useHistory>

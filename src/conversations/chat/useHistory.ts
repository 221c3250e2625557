import { useIsFocused } from '@react-navigation/native'
import dayjs from 'dayjs'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { quietly, runCall } from '@/app/calls/runCall'
import { SERVER_DAY } from '@/app/dateUtils'
import { chatLeft, CURRENT_USER, historyFailed, isOpenChat, store, useStore } from '@/app/store'
import { useLiveReturn } from '@/conversations/liveChannel'
import { conversationHistory, conversationMoreHistory } from '@/services/conversations'
import type { Conversation, ConversationId, ConversationMessage } from '@/services/records'

const NO_MESSAGES: ConversationMessage[] = []

/**
 * The messages of one conversation, newest first, for as long as its screen is shown. Only one conversation is open at
 * a time; one that is shown again after another one loads again.
 */
export function useHistory(
  chat: ConversationId & Partial<Conversation>,
  onLoaded: (newest?: ConversationMessage) => void,
) {
  const isFocused = useIsFocused()
  const open = useStore('messages', 'currUser', 'currClient', 'chatFace')
  const isOpen = isOpenChat(open, chat)
  const messages = isOpen ? open.messages : NO_MESSAGES
  const face = isOpen ? open.chatFace : 'loading'
  const [paging, setPaging] = useState<'older' | 'newer'>()
  const newest = messages[0]
  /** The newest message that was on the screen. The history marks those that come with it as read. */
  const seen = useRef<string | number>(undefined)

  const load = async () => {
    seen.current = undefined
    store.dispatch(CURRENT_USER(chat))
    const range = { fromDate: dayjs().subtract(12, 'month').format(SERVER_DAY), toDate: dayjs().format(SERVER_DAY) }
    const isLoaded = await runCall(conversationHistory(chat, range), undefined, { covers: false })
    if (isLoaded === false) store.dispatch(historyFailed(chat))
    const { conversation } = store.getState()
    if (!isLoaded || !isOpenChat(conversation, chat)) return
    onLoaded(conversation.messages[0])
  }

  const catchUp = () => {
    if (!isOpen || face === 'loading') return
    if (face === 'failed') return void load()
    const fromDate = dayjs(newest?.sentReceiveDatetime).format(SERVER_DAY)
    const toDate = dayjs().format(SERVER_DAY)
    void runCall(
      conversationHistory(chat, { fromDate: fromDate < toDate ? fromDate : toDate, toDate }),
      undefined,
      quietly,
    )
  }

  const onShown = useEffectEvent(() => {
    if (!isOpenChat(store.getState().conversation, chat)) void load()
  })
  useEffect(() => {
    if (isFocused) onShown()
  }, [isFocused])

  const onLeft = useEffectEvent(() => store.dispatch(chatLeft(chat)))
  useEffect(() => () => void onLeft(), [])

  useLiveReturn(catchUp)

  // Reading the newest stretch again tells the server that a text which has just arrived was seen.
  const shown = isFocused && face === 'messages' ? newest?.messageId : undefined
  const onNewest = useEffectEvent(() => {
    if (shown === undefined || shown === seen.current) return
    const isFirst = seen.current === undefined
    seen.current = shown
    if (!isFirst && newest?.messageDirection === 'INCM') catchUp()
  })
  useEffect(() => onNewest(), [shown])

  const page = async (are: 'older' | 'newer') => {
    const edge = are === 'older' ? messages.at(-1) : newest
    if (!edge || paging) return
    setPaging(are)
    await runCall(conversationMoreHistory(chat, edge, are), undefined, { covers: false })
    setPaging(undefined)
  }

  return { messages, face, paging, load, page }
}

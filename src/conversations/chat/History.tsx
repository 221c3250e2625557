import { useEffect, useEffectEvent, useRef, useState } from 'react'
import {
  Platform,
  StyleSheet,
  View,
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
} from 'react-native'
import { afterPaint } from '@/app/afterPaint'
import { isOurs, isPending } from '@/app/store'
import { strings } from '@/app/strings'
import { color, radius, shadow } from '@/app/theme'
import { isSameId } from '@/app/values'
import { IconButton } from '@/app/widgets/IconButton'
import { FailedFace } from '@/app/widgets/ListFaces'
import { LongList, type LongListRef } from '@/app/widgets/LongList'
import { Spinner } from '@/app/widgets/Spinner'
import type { ConversationMessage, Id } from '@/services/records'
import { belongTogether } from './bubbles'
import { Message, type OnAction } from './Message'
import type { ChatHistory } from './useHistory'

type Props = { history: ChatHistory; isShown: boolean; onAction: OnAction }

/** What was written, the newest at the bottom. */
export function History(props: Props) {
  const { face, messages, load } = props.history
  if (face === 'failed' && messages.length === 0) return <FailedFace what="The conversation" onRetry={load} />
  if (messages.length === 0) return <View style={styles.empty}>{face === 'loading' && <Spinner size="large" />}</View>
  return (
    <View role="log" aria-label={strings.Messages} aria-live="off" style={styles.fill}>
      {/* When the history joins texts that came before it, the list starts anew from the newest one. */}
      <Bubbles key={face === 'messages' ? 'whole' : 'early'} {...props} />
    </View>
  )
}

function Bubbles({ history, isShown, onAction }: Props) {
  const { face, messages, paging, page, load } = history
  const latestInView = useLatestInView(history, isShown)
  const oldestFirst = [...messages].reverse()
  return (
    <LongList
      {...latestInView}
      data={oldestFirst}
      keyExtractor={({ messageId }) => String(messageId)}
      getItemType={(message) => (isOurs(message) ? 'own' : 'customer')}
      keyboardShouldPersistTaps="handled"
      renderItem={({ item, index }) => (
        <Message message={item} isFollowed={belongTogether(item, oldestFirst[index + 1])} onAction={onAction} />
      )}
      ListHeaderComponent={
        face === 'failed' ? (
          // Below it stands what has been sent or has come since.
          <FailedFace what="The conversation" onRetry={load} />
        ) : (
          <Pager
            isLoading={paging === 'older'}
            icon="arrow-up"
            label="Older messages"
            onPress={() => void page('older')}
          />
        )
      }
      ListFooterComponent={
        <Pager
          isLoading={paging === 'newer'}
          icon="arrow-down"
          label="Newer messages"
          onPress={() => void page('newer')}
        />
      }
    />
  )
}

/**
 * Keeps the newest message in view. Scheduled texts stand below it, and may be more than fit on the screen. A message
 * that joins the conversation comes into view once no finger drags the list, and only then counts as seen.
 */
function useLatestInView({ messages, latestId, onSeen }: ChatHistory, isShown: boolean) {
  const ref = useRef<LongListRef<ConversationMessage>>(null)
  const [isDragged, setDragged] = useState(false)
  const shownId = useRef<Id>(undefined)

  const hasScheduled = messages[0] !== undefined && isPending(messages[0])
  /** The newest message, or the one that has joined last: a text that has just been scheduled is shown as well. */
  const latest =
    messages.find(({ messageId }) => isSameId(messageId, latestId)) ?? messages.find((message) => !isPending(message))
  const index = latest ? messages.length - 1 - messages.indexOf(latest) : -1
  const [startIndex] = useState(() => (hasScheduled && latest ? startFor(messages, latest) : undefined))

  async function bringIntoView() {
    const list = ref.current
    if (index < 0 || index === messages.length - 1) return list?.scrollToEnd({ animated: false })
    // Its end comes to stand a little below the middle, between what was written before and what is scheduled.
    const viewOffset = 0.4 * (list?.getWindowSize().height ?? 0)
    return list?.scrollToIndex({ index, viewPosition: 1, viewOffset, animated: false })
  }

  const show = useEffectEvent(async () => {
    if (latestId === shownId.current) return
    shownId.current = latestId
    await bringIntoView()
  })
  const onShown = useEffectEvent(onSeen)
  useEffect(() => {
    if (!isShown || isDragged) return
    let isOver = false
    void show().then(() => isOver || onShown())
    return () => {
      isOver = true
    }
  }, [latestId, isShown, isDragged])

  const height = useRef(0)
  /** The keyboard or a longer draft has taken room from the list, or given it back. */
  function onLayout({ nativeEvent: { layout } }: LayoutChangeEvent) {
    const before = height.current
    height.current = layout.height
    const list = ref.current
    const place = hasScheduled && index >= 0 ? list?.getLayout(index) : undefined
    if (!list || !place) return
    const top = list.getAbsoluteLastScrollOffset() - list.getFirstItemOffset()
    const wasInView = place.y + place.height > top && place.y < top + before
    if (wasInView) afterPaint(() => void bringIntoView())
  }

  const scrolled = useRef({ to: 0, height: 0, isByUser: false })
  /** When rows get their real heights, the list moves by itself. Only users scroll up while its height stays. */
  function onScroll({ nativeEvent: { contentOffset, contentSize } }: NativeSyntheticEvent<NativeScrollEvent>) {
    const before = scrolled.current
    const isByUser = before.isByUser || (contentOffset.y < before.to && contentSize.height === before.height)
    scrolled.current = { to: contentOffset.y, height: contentSize.height, isByUser }
  }
  /** Rows that are drawn after the conversation has opened must not push the newest one out of view. */
  function onContentSizeChange() {
    if (!scrolled.current.isByUser && !hasScheduled) void bringIntoView()
  }

  const [grab, release] = [() => setDragged(true), () => setDragged(false)]
  return {
    ref,
    onLayout,
    onScroll,
    onContentSizeChange,
    initialScrollIndex: startIndex,
    maintainVisibleContentPosition: {
      startRenderingFromBottom: true,
      // The list follows its end by itself, except while that is where the scheduled texts are. Under a finger it is 0 and
      // not `undefined`: the list would stop looking, and go on believing that it stands at its end.
      autoscrollToBottomThreshold: hasScheduled ? -1 : isDragged ? 0 : 0.2,
      animateAutoScrollToBottom: false,
    },
    // Browsers know of touches only.
    ...(Platform.OS === 'web'
      ? { onTouchMove: grab, onTouchEnd: release, onTouchCancel: release }
      : { onScrollBeginDrag: grab, onScrollEndDrag: release }),
  }
}

/** Rather too high than too low: a bubble can't be measured before it has been drawn. */
const guessedHeight = ({ messageText, attachmentUrls }: ConversationMessage) =>
  80 + 0.8 * (messageText?.length ?? 0) + 220 * (attachmentUrls?.length ?? 0)

/** The message at the top when a conversation opens: as many before the latest one as surely leave it in view. */
function startFor(messages: ConversationMessage[], latest: ConversationMessage) {
  let height = guessedHeight(latest)
  let place = messages.indexOf(latest)
  for (const message of messages.slice(place + 1)) {
    height += guessedHeight(message)
    if (height > 400) break
    place += 1
  }
  return messages.length - 1 - place
}

type PagerProps = { isLoading: boolean; icon: string; label: string; onPress: () => void }

const Pager = ({ isLoading, ...button }: PagerProps) => (
  <View style={styles.pager}>
    {isLoading ? (
      <Spinner label={`Loading ${button.label.toLowerCase()}`} />
    ) : (
      <>
        <View style={styles.disc} />
        <IconButton {...button} size={14} />
      </>
    )}
  </View>
)

const styles = StyleSheet.create({
  fill: { flex: 1 },
  empty: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  pager: { height: 60, alignItems: 'center', justifyContent: 'center' },
  disc: {
    position: 'absolute',
    width: 34,
    height: 34,
    borderRadius: radius.pill,
    borderWidth: 1,
    borderColor: color.hairline,
    backgroundColor: color.white,
    ...shadow.raised,
  },
})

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
import { isFromBusiness, isPending } from '@/app/store'
import { strings } from '@/app/strings'
import { color, radius, shadow } from '@/app/theme'
import { useLatest } from '@/app/useLatest'
import { isSameId } from '@/app/values'
import { useIsTight } from '@/app/widgets/AboveKeyboard'
import type { IconName } from '@/app/widgets/AppIcon'
import { IconButton } from '@/app/widgets/IconButton'
import { FailedFace } from '@/app/widgets/ListFaces'
import { LongList, type LongListRef } from '@/app/widgets/LongList'
import { Spinner } from '@/app/widgets/Spinner'
import { announce } from '@/platform/focus'
import type { ConversationMessage, Id } from '@/services/records'
import { belongTogether, writerOf } from './bubbles'
import { Message, type OnAction } from './Message'
import type { ChatHistory } from './useHistory'

type Props = { history: ChatHistory; isShown: boolean; onAction: OnAction }

/** The messages of a chat, the newest at the bottom. */
export function History(props: Props) {
  const { face, messages, latestId, load } = props.history
  const latest = messages.find(({ messageId }) => isSameId(messageId, latestId))
  const announceLatest = useEffectEvent(() =>
    props.isShown && latest && !isFromBusiness(latest)
      ? announce(`${writerOf(latest)}: ${latest.messageText || strings.Attachments}`)
      : undefined,
  )
  useEffect(() => announceLatest(), [latestId])

  if (face === 'failed' && messages.length === 0) return <FailedFace what="The conversation" onRetry={load} />
  if (messages.length === 0) return <View style={styles.empty}>{face === 'loading' && <Spinner size="large" />}</View>
  return (
    <View role="log" aria-label={strings.Messages} aria-live="off" style={styles.fill}>
      {/* Live texts can arrive before the history. The key remounts the list when the history is there, so that it
          starts at the newest message again. */}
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
      getItemType={(message) => (isFromBusiness(message) ? 'own' : 'customer')}
      keyboardShouldPersistTaps="handled"
      renderItem={({ item, index }) => (
        <Message message={item} isFollowed={belongTogether(item, oldestFirst[index + 1])} onAction={onAction} />
      )}
      ListHeaderComponent={
        face === 'failed' ? (
          // The list still shows the messages that were sent or have arrived live.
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
 * Returns list props that keep the newest message in view. The list's end isn't always the right place: scheduled texts
 * come after the newest message, and there may be more of them than fit on the screen. While the user drags the list,
 * it doesn't scroll to a new message. `onSeen` is called when the message is in view.
 */
function useLatestInView({ messages, latestId, onSeen }: ChatHistory, isShown: boolean) {
  const ref = useRef<LongListRef<ConversationMessage>>(null)
  const [isDragged, setDragged] = useState(false)
  const isTight = useIsTight()
  const shownId = useRef<Id>(undefined)
  const visibleHeight = useRef(0)
  const scrolled = useRef({ to: 0, height: 0, visible: 0, isByUser: false })

  const hasScheduled = messages[0] !== undefined && isPending(messages[0])
  /** The message that was added last (this can be a scheduled text), or else the newest one that isn't scheduled */
  const latest =
    messages.find(({ messageId }) => isSameId(messageId, latestId)) ?? messages.find((message) => !isPending(message))
  const index = latest ? messages.length - 1 - messages.indexOf(latest) : -1
  const [startIndex] = useState(() => (hasScheduled && latest ? startFor(messages, latest) : undefined))
  const [isLoaded, setLoaded] = useState(false)

  /** False if a newer message has been shown since this render. Scrolling to the older one would hide it. */
  const isUpToDate = () => shownId.current === latestId

  // `useLatest`, because `onLayout` calls this one frame later, and `isTight` may have changed by then.
  const bringIntoView = useLatest(async () => {
    if (isDragged) return
    const list = ref.current
    const isLast = index === messages.length - 1
    const place = isTight && isLast ? list?.getLayout(index) : undefined
    if (list && place) {
      // Leave the button below the last message out of view. There is hardly enough space for the message itself.
      const offset = Math.floor(list.getFirstItemOffset() + place.y + place.height - visibleHeight.current)
      // So that `onScroll` doesn't take it for the user's scrolling.
      scrolled.current.to = offset
      return list.scrollToOffset({ offset, animated: false })
    }
    // FlashList's own `scrollToEnd` scrolls later, when the window may have become lower.
    if (!list || index < 0 || isLast) return list?.getNativeScrollRef()?.scrollToEnd({ animated: false })
    const { height } = list.getWindowSize()
    const scrollTo = (spaceBelow: number) =>
      list.scrollToIndex({ index, viewPosition: 1, viewOffset: spaceBelow, animated: false })
    if (isTight) return scrollTo(0)
    // Scroll the message's end to a little below the middle, so that older messages and scheduled texts are visible
    // too. Once a tall message is measured, leave less space below it, so that its beginning is visible.
    await scrollTo(0.4 * height)
    const spare = height - (list.getLayout(index)?.height ?? 0)
    if (spare < 0.4 * height && isUpToDate()) await scrollTo(Math.max(0, spare))
  })

  const show = useEffectEvent(async () => {
    if (latestId === shownId.current) return
    shownId.current = latestId
    await bringIntoView()
  })
  const onShown = useEffectEvent(onSeen)
  useEffect(() => {
    if (!isShown || isDragged) return
    let isCancelled = false
    void show().then(() => isCancelled || onShown())
    return () => {
      isCancelled = true
    }
  }, [latestId, isShown, isDragged])

  /**
   * Detects whether the user has scrolled up, and not returned to the end since. The list also scrolls by itself when
   * rows are measured or the window is resized, but then the height of its content or of its visible part changes too.
   */
  function onScroll({
    nativeEvent: { contentOffset, contentSize, layoutMeasurement },
  }: NativeSyntheticEvent<NativeScrollEvent>) {
    const before = scrolled.current
    const [to, height, visible] = [contentOffset.y, contentSize.height, layoutMeasurement.height]
    // `bringIntoView` can leave the button at the end out of view, and rounds the offset.
    const isAtEnd = to + visible > height - PAGER_HEIGHT - 2
    const isScrolledUp = to < before.to && height === before.height && visible === before.visible
    scrolled.current = { to, height, visible, isByUser: !isAtEnd && (before.isByUser || isDragged || isScrolledUp) }
  }
  /** Whether the latest message was in view while the list was as high as `before` */
  function wasInView(before: number) {
    const list = ref.current
    if (!hasScheduled) return !scrolled.current.isByUser
    const place = index >= 0 ? list?.getLayout(index) : undefined
    if (!list || !place) return false
    const top = list.getAbsoluteLastScrollOffset() - list.getFirstItemOffset()
    return place.y + place.height > top && place.y < top + before
  }
  /** The list's height changes with the keyboard, the window and the height of the composer. */
  function onLayout({ nativeEvent: { layout } }: LayoutChangeEvent) {
    const before = visibleHeight.current
    visibleHeight.current = layout.height
    if (wasInView(before)) afterPaint(() => void (isUpToDate() && bringIntoView()))
  }
  const onTight = useEffectEvent(() => void (wasInView(visibleHeight.current) && bringIntoView()))
  useEffect(() => onTight(), [isTight])

  /** Rows that render after the conversation has opened can push the newest message out of view. Scrolls back to it. */
  function onContentSizeChange() {
    if (!scrolled.current.isByUser && !hasScheduled) void bringIntoView()
  }

  const [onDragStart, onDragEnd] = [() => setDragged(true), () => setDragged(false)]
  return {
    ref,
    onLayout,
    onScroll,
    onContentSizeChange,
    // After its first layout, FlashList 2.0.2 goes on scrolling to the beginning of this message for a while. That would
    // undo `bringIntoView`, so it is then given an index without a message, which it ignores.
    initialScrollIndex: isLoaded ? messages.length : startIndex,
    onLoad: () => setLoaded(true),
    maintainVisibleContentPosition: { startRenderingFromBottom: true },
    // In browsers, scroll views have no drag events.
    ...(Platform.OS === 'web'
      ? { onTouchMove: onDragStart, onTouchEnd: onDragEnd, onTouchCancel: onDragEnd }
      : { onScrollBeginDrag: onDragStart, onScrollEndDrag: onDragEnd }),
  }
}

/** Estimates a bubble's height before it is rendered. Better too high than too low, see `startFor`. */
const estimatedHeight = ({ messageText, attachmentUrls }: ConversationMessage) =>
  80 + 0.8 * (messageText?.length ?? 0) + 220 * (attachmentUrls?.length ?? 0)

/**
 * Returns the index of the message at the top of the list when a conversation opens. It is as far above the latest
 * message as possible while that one is certainly still in view.
 */
function startFor(messages: ConversationMessage[], latest: ConversationMessage) {
  let height = estimatedHeight(latest)
  let place = messages.indexOf(latest)
  for (const message of messages.slice(place + 1)) {
    height += estimatedHeight(message)
    if (height > 400) break
    place += 1
  }
  return messages.length - 1 - place
}

/** The height of the buttons above and below the messages that load more of them */
const PAGER_HEIGHT = 60

type PagerProps = { isLoading: boolean; icon: IconName; label: string; onPress: () => void }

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
  pager: { height: PAGER_HEIGHT, alignItems: 'center', justifyContent: 'center' },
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

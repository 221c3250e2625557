import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { Platform, StyleSheet, View, type NativeScrollEvent, type NativeSyntheticEvent } from 'react-native'
import { afterPaint, useAfterPaint } from '@/app/afterPaint'
import { messageTime } from '@/app/dateUtils'
import { isFromBusiness, isPending } from '@/app/store'
import { strings } from '@/app/strings'
import { color, radius, shadow } from '@/app/theme'
import { useHour } from '@/app/useHour'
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
import { offsetOfLatest } from './offsetOfLatest'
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
      extraData={useHour()}
      keyExtractor={({ messageId }) => String(messageId)}
      getItemType={(message) => (isFromBusiness(message) ? 'own' : 'customer')}
      keyboardShouldPersistTaps="handled"
      renderItem={({ item, index }) => (
        <Message
          message={item}
          time={messageTime(item.sentReceiveDatetime, 'h:mm A')}
          isFollowed={belongTogether(item, oldestFirst[index + 1])}
          onAction={onAction}
        />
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
 * Returns list props that keep the newest message in view until the user scrolls it out of view. A message that is added
 * always comes into view, but not while the user drags the list. `onSeen` is called when it is in view.
 */
function useLatestInView({ messages, latestId, onSeen }: ChatHistory, isShown: boolean) {
  const ref = useRef<LongListRef<ConversationMessage>>(null)
  const [isDragged, setDragged] = useState(false)
  const [isLoaded, setLoaded] = useState(false)
  const isTight = useIsTight()
  /** Null until the list has been scrolled for the first time */
  const shownId = useRef<Id | null | undefined>(null)
  /** The offset at which the newest message was last in its place */
  const placedAt = useRef(0)
  /** Where the newest message is since the user has scrolled. Undefined while the list keeps it in its place. */
  const leftByUser = useRef<'in view' | 'out of view' | undefined>('out of view')

  /** The message that was added last (this can be a scheduled text), or else the newest one that isn't scheduled */
  const latest =
    messages.find(({ messageId }) => isSameId(messageId, latestId)) ?? messages.find((message) => !isPending(message))
  const index = messages.length - 1 - (latest ? messages.indexOf(latest) : 0)

  function measure(content: number, visible: number) {
    const rows = ref.current?.getChildContainerDimensions().height ?? 0
    const { y = 0, height = 0 } = ref.current?.getLayout(index) ?? {}
    return { height, end: content - PAGER_HEIGHT - rows + y + height, content, visible, isTight }
  }

  // `useLatest`, because this can be called after the frame, when there may be a newer message.
  const bringIntoView = useLatest(() => {
    const list = ref.current
    if (!list || isDragged || leftByUser.current) return
    const visible = list.getWindowSize().height
    const rowsEnd = list.getFirstItemOffset() + list.getChildContainerDimensions().height
    // If the messages don't fill the list, they are at its bottom.
    const offset = offsetOfLatest(measure(Math.max(rowsEnd, visible) + PAGER_HEIGHT, visible))
    placedAt.current = offset
    list.scrollToOffset({ offset, animated: false })
  })

  const show = useEffectEvent(() => {
    if (latestId !== shownId.current) leftByUser.current = undefined
    shownId.current = latestId
    bringIntoView()
    onSeen()
  })
  const mayShow = isLoaded && isShown && !isDragged
  useEffect(() => (mayShow ? afterPaint(() => show()) : undefined), [latestId, mayShow])

  /**
   * Notices when the user scrolls away from the newest message, or back to it. The list also scrolls by itself when its
   * rows or its height change, but then the newest message no longer belongs where it was last brought.
   */
  function onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
    if (!isShown) return
    const top = nativeEvent.contentOffset.y
    const heights = measure(nativeEvent.contentSize.height, nativeEvent.layoutMeasurement.height)
    const offset = offsetOfLatest(heights)
    const isEndVisible = heights.end > top && heights.end < top + heights.visible + 2
    if (isNear(top, offset)) {
      placedAt.current = offset
      leftByUser.current = undefined
    } else if (leftByUser.current || isNear(placedAt.current, offset))
      leftByUser.current = isEndVisible ? 'in view' : 'out of view'
  }

  const [onDragStart, onDragEnd] = [() => setDragged(true), () => setDragged(false)]
  const isPlaced = useAfterPaint(isLoaded)
  return {
    ref,
    // The list starts at its end. Above several scheduled texts, the user would see it jump to the newest message.
    style: !isPlaced && messages[1] && isPending(messages[1]) ? styles.hidden : undefined,
    onScroll,
    // The list's height changes with the keyboard, the window and the composer. That could hide the newest message.
    onLayout: () => void (leftByUser.current === 'in view' && (leftByUser.current = undefined)),
    // Called when rows have been added or measured, or the list's height has changed. Scrolls before the user sees the
    // change. Android would scroll before it has the new rows, so it must wait for the frame.
    onCommitLayoutEffect: () => (Platform.OS === 'android' ? void afterPaint(bringIntoView) : bringIntoView()),
    // FlashList 2.0.2 starts at the last message, and goes on scrolling to it for a while. It is then given an index
    // without a message, which it ignores. Don't let it start at another one: it would draw those below over each other.
    initialScrollIndex: isLoaded ? messages.length : undefined,
    onLoad: () => setLoaded(true),
    maintainVisibleContentPosition: { startRenderingFromBottom: true },
    // In browsers, scroll views have no drag events.
    ...(Platform.OS === 'web'
      ? { onTouchMove: onDragStart, onTouchEnd: onDragEnd, onTouchCancel: onDragEnd }
      : { onScrollBeginDrag: onDragStart, onScrollEndDrag: onDragEnd }),
  }
}

/** Whether two offsets are the same, apart from rounding */
const isNear = (one: number, other: number) => Math.abs(one - other) < 2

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
  hidden: { opacity: 0 },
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

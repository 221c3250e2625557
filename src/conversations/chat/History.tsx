import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { Platform, StyleSheet, View, type NativeScrollEvent, type NativeSyntheticEvent } from 'react-native'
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
 * Returns list props that keep the newest message in view until the user scrolls it out of view. A message that is added
 * comes into view in any case, but not while the user drags the list. `onSeen` is called when it is in view.
 */
function useLatestInView({ messages, latestId, onSeen }: ChatHistory, isShown: boolean) {
  const ref = useRef<LongListRef<ConversationMessage>>(null)
  const [isDragged, setDragged] = useState(false)
  const [isLoaded, setLoaded] = useState(false)
  const isTight = useIsTight()
  const shownId = useRef<Id | null | undefined>(null)
  /** The offset to which the list was last brought. If the user has scrolled since: where the newest message is now. */
  const place = useRef<number | 'in view' | 'out of view'>(NaN)

  /** The message that was added last (this can be a scheduled text), or else the newest one that isn't scheduled */
  const latest =
    messages.find(({ messageId }) => isSameId(messageId, latestId)) ?? messages.find((message) => !isPending(message))
  const index = messages.length - 1 - (latest ? messages.indexOf(latest) : 0)

  /** Measures the newest message in a list whose content is as high as given. */
  function measure(content: number) {
    const rows = ref.current?.getChildContainerDimensions().height ?? 0
    const { y = 0, height = 0 } = ref.current?.getLayout(index) ?? {}
    return { height, end: content - PAGER_HEIGHT - rows + y + height, content, isTight }
  }

  const bringIntoView = useLatest(() => {
    const list = ref.current
    if (!list || isDragged || typeof place.current === 'string') return
    const visible = list.getWindowSize().height
    const rowsEnd = list.getFirstItemOffset() + list.getChildContainerDimensions().height
    // A few messages that don't fill the list are at its bottom.
    const offset = offsetOfLatest({ ...measure(Math.max(rowsEnd, visible) + PAGER_HEIGHT), visible })
    place.current = offset
    list.scrollToOffset({ offset, animated: false })
  })

  const show = useEffectEvent(() => {
    if (latestId !== shownId.current) place.current = NaN
    shownId.current = latestId
    bringIntoView()
    onSeen()
  })
  const mayShow = isLoaded && isShown && !isDragged
  useEffect(() => (mayShow ? afterPaint(() => show()) : undefined), [latestId, mayShow])

  function onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
    if (!isShown || shownId.current === null) return
    const [top, visible] = [nativeEvent.contentOffset.y, nativeEvent.layoutMeasurement.height]
    const latest = measure(nativeEvent.contentSize.height)
    const offset = offsetOfLatest({ ...latest, visible })
    if (isNear(top, offset)) place.current = offset
    // Otherwise the list has scrolled because its rows or its height have changed.
    else if (typeof place.current === 'string' || isNear(place.current, offset))
      place.current = latest.end > top && latest.end < top + visible + 2 ? 'in view' : 'out of view'
  }

  const [onDragStart, onDragEnd] = [() => setDragged(true), () => setDragged(false)]
  return {
    ref,
    onScroll,
    onLayout() {
      if (place.current === 'in view') place.current = NaN
    },
    // Called when rows were added or measured, and when the list's height has changed.
    onCommitLayoutEffect: () => void requestAnimationFrame(bringIntoView),
    // FlashList 2.0.2 scrolls to this message in its first frame, and goes on doing so for a while. Then it is given an
    // index without a message, which it ignores.
    initialScrollIndex: isLoaded ? messages.length : index,
    onLoad: () => setLoaded(true),
    maintainVisibleContentPosition: { startRenderingFromBottom: true },
    // In browsers, scroll views have no drag events.
    ...(Platform.OS === 'web'
      ? { onTouchMove: onDragStart, onTouchEnd: onDragEnd, onTouchCancel: onDragEnd }
      : { onScrollBeginDrag: onDragStart, onScrollEndDrag: onDragEnd }),
  }
}

const isNear = (one: number, other: number) => Math.abs(one - other) < 2

type Heights = {
  /** The newest message's height, and where it ends in the list's content */
  height: number
  end: number
  content: number
  /** The visible part of the list */
  visible: number
  isTight: boolean
}

/** Returns the scroll offset at which the newest message is in view. */
export function offsetOfLatest({ height, end, content, visible, isTight }: Heights) {
  // The space for what comes after the newest message, such as scheduled texts. Below a tall message there is less, so
  // that its beginning is visible. In a tight window there is hardly enough space for the message itself.
  const space = isTight ? 0 : Math.max(0, Math.min(0.4 * visible, visible - height))
  return Math.max(0, Math.floor(Math.min(end + space, content) - visible))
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

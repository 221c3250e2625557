import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { Platform, StyleSheet, View } from 'react-native'
import { isOurs } from '@/app/store'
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
      <Bubbles {...props} />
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

/** A message that joins the conversation comes into view, once no finger drags the list. Only then it has been seen. */
function useLatestInView({ messages, latestId, onSeen }: ChatHistory, isShown: boolean) {
  const ref = useRef<LongListRef<ConversationMessage>>(null)
  const [isDragged, setDragged] = useState(false)
  const shownId = useRef<Id>(undefined)

  const show = useEffectEvent(() => {
    if (latestId !== shownId.current) {
      // Texts that are still to go out stand below it.
      const below = messages.findIndex(({ messageId }) => isSameId(messageId, latestId))
      if (below > 0) void ref.current?.scrollToIndex({ index: messages.length - 1 - below, animated: false })
      else ref.current?.scrollToEnd({ animated: false })
    }
    shownId.current = latestId
    onSeen()
  })
  useEffect(() => {
    if (isShown && !isDragged) show()
  }, [latestId, isShown, isDragged])

  const [grab, release] = [() => setDragged(true), () => setDragged(false)]
  return {
    ref,
    maintainVisibleContentPosition: {
      startRenderingFromBottom: true,
      // Not `undefined`: the list would stop looking, and go on believing that it stands at its end.
      autoscrollToBottomThreshold: isDragged ? 0 : 0.2,
      animateAutoScrollToBottom: false,
    },
    // Browsers know of touches only.
    ...(Platform.OS === 'web'
      ? { onTouchMove: grab, onTouchEnd: release, onTouchCancel: release }
      : { onScrollBeginDrag: grab, onScrollEndDrag: release }),
  }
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

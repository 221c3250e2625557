import { BottomTabBarHeightContext } from '@react-navigation/bottom-tabs'
import { useIsFocused } from '@react-navigation/native'
import { useContext, useEffect, useId, useSyncExternalStore, type ReactNode } from 'react'
import { AppState, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useSignal } from '@/app/signal'
import { conversationKey, isGroup } from '@/app/store'
import { color } from '@/app/theme'
import { useLatest } from '@/app/useLatest'
import { AboveKeyboard, TightSpace, useTightSpace } from '@/app/widgets/AboveKeyboard'
import { ContainerComponent } from '@/app/widgets/Frame'
import type { Group } from '@/composer/requests'
import type { Content, Writing } from '@/composer/writing'
import type { ConversationMessage, Id, Office } from '@/services/records'
import { Compose } from './Compose'
import { History } from './History'
import { needsLastUsed, OfficeRow, sendingOffice, type OfficeChoice } from './OfficeRow'
import { checkDelivery } from './send'
import { useHistory, type ChatRecord } from './useHistory'
import { useMessageActions } from './useMessageActions'

type Props = {
  /** Undefined until a new message has recipients */
  chat?: ChatRecord
  name: string
  /** The recipients of a group text. Undefined for a single customer. */
  group?: Group
  /** The messages can be read, but the user can't write any. */
  isClosed?: boolean
  writing: Writing
  office: OfficeChoice
  header: ReactNode
  /** Shown between the office and the messages */
  children?: ReactNode
  /** Shown instead of the messages */
  cover?: ReactNode
}

/** A conversation with its office, messages and composer. Shared by `Chat` and `NewChat`. */
export function ConversationView({ chat, name, group, isClosed, writing, office, header, children, cover }: Props) {
  const isShown = useIsShown(writing)
  const history = useHistory(chat, isShown && !cover)
  const { catchUp } = history
  const isKnownGroup = chat !== undefined && isGroup(chat)
  const officeAfter = (lastUsed?: Id | null) =>
    // The office of an existing group can't be changed.
    (isKnownGroup && chat.officeId) || sendingOffice(office, chat, lastUsed)
  const officeId = officeAfter(history.officeId)
  // While a text waits for the history, the user may choose another office or leave the screen.
  const currentOfficeAfter = useLatest(officeAfter)
  const findOffice = async (content: Content) =>
    content.officeId ??
    (chat && needsLastUsed(office, chat) ? currentOfficeAfter(await history.findLastOffice()) : officeId)

  // While the user edits a scheduled text, the office row is about that text.
  const editedOfficeId = useSignal({ ...writing.state, get: () => writing.content().officeId })
  const chooseOffice = (chosen: Office) =>
    writing.state.get().edit ? writing.change({ officeId: chosen.officeId }) : office.choose(chosen)

  const { onAction, sheets } = useMessageActions(chat && { chat, officeId }, writing)
  const { top } = useSafeAreaInsets()
  const bottom = useBottomInset()
  const { isTight, onLayout } = useTightSpace()
  // The user is choosing recipients, for which the composer isn't needed.
  const isComposerHidden = isTight && Boolean(cover)

  // The server adds a group text to the conversation only after it has replied, so the history is loaded again.
  function onGroupSent(message?: ConversationMessage) {
    if (!isKnownGroup) return
    checkDelivery(message)
    catchUp()
  }

  return (
    <ContainerComponent>
      <AboveKeyboard style={styles.fill} top={top} covers={bottom}>
        <TightSpace value={isTight}>
          <View onLayout={onLayout} style={styles.fill}>
            {header}
            <View style={isTight && styles.besides}>
              {!isKnownGroup && (
                <OfficeRow choice={office} officeId={editedOfficeId ?? officeId} onChoose={chooseOffice} />
              )}
              {children}
            </View>
            <View style={styles.fill}>
              {cover ||
                (chat && (
                  <History key={conversationKey(chat)} history={history} isShown={isShown} onAction={onAction} />
                ))}
            </View>
            <View style={isComposerHidden ? styles.hidden : styles.shrinks}>
              <Compose
                writing={writing}
                target={chat && !isClosed ? { chat, name, findOffice, group, onGroupSent } : undefined}
                history={history}
                isShown={isShown && !isComposerHidden}
              />
            </View>
          </View>
        </TightSpace>
        <View style={{ height: bottom, backgroundColor: color.themeLightGray }} />
      </AboveKeyboard>
      {sheets}
    </ContainerComponent>
  )
}

const onAppState = (listener: () => void) => {
  const subscription = AppState.addEventListener('change', listener)
  return () => subscription.remove()
}

/** Whether the calling screen is visible: not covered by another screen, in a hidden tab or in the background. */
function useIsShown({ shownIn }: Writing) {
  const isInFront = useSyncExternalStore(onAppState, () => AppState.currentState !== 'background')
  const isShown = useIsFocused() && isInFront
  const screen = useId()
  useEffect(() => {
    if (isShown) shownIn.add(screen)
    return () => void shownIn.delete(screen)
  }, [isShown, shownIn, screen])
  return isShown
}

/** The safe area below the composer. 0 above a tab bar, which covers that area itself. */
function useBottomInset() {
  const { bottom } = useSafeAreaInsets()
  return useContext(BottomTabBarHeightContext) === undefined ? bottom : 0
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  shrinks: { flexShrink: 1 },
  hidden: { display: 'none' },
  // The recipients are beside the office if the window is wide enough, and otherwise below it.
  besides: { flexDirection: 'row', flexWrap: 'wrap' },
})

import { BottomTabBarHeightContext } from '@react-navigation/bottom-tabs'
import { useIsFocused } from '@react-navigation/native'
import { useContext, useEffect, useId, useSyncExternalStore, type ReactNode } from 'react'
import { AppState, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { conversationKey, isGroup } from '@/app/store'
import { color } from '@/app/theme'
import { AboveKeyboard } from '@/app/widgets/AboveKeyboard'
import { ContainerComponent } from '@/app/widgets/Frame'
import type { Group } from '@/composer/requests'
import type { Writing } from '@/composer/writing'
import type { ConversationMessage } from '@/services/records'
import { Compose } from './Compose'
import type { CannedRule } from './fillings'
import { History } from './History'
import { OfficeRow, sendingOffice, type OfficeChoice } from './OfficeRow'
import { checkDelivery } from './send'
import { useHistory, type ChatRecord } from './useHistory'
import { useMessageActions } from './useMessageActions'

type Props = {
  /** With whom, and for which client; nobody, until a new message has recipients. */
  chat?: ChatRecord
  name: string
  /** What a group text names them by, when they are several */
  group?: Group
  /** They can be read but not written to. */
  isClosed?: boolean
  writing: Writing
  canned: CannedRule
  office: OfficeChoice
  header: ReactNode
  /** Between the office and the messages */
  children?: ReactNode
  /** In place of the messages */
  cover?: ReactNode
}

/** All that a conversation is on any screen: its office, its messages, what can be done to them, and the composer. */
export function ConversationView({
  chat,
  name,
  group,
  isClosed,
  writing,
  canned,
  office,
  header,
  children,
  cover,
}: Props) {
  const isShown = useIsShown(writing)
  const history = useHistory(chat, isShown && !cover)
  const { catchUp } = history
  const isKnownGroup = chat !== undefined && isGroup(chat)
  // A group stays with its office.
  const officeId = (isKnownGroup && chat.officeId) || sendingOffice(office, chat, history.officeId)
  const { onAction, sheets } = useMessageActions(chat && { chat, officeId }, writing)
  const { top } = useSafeAreaInsets()
  const bottom = useBottomInset()

  // The server files a group text for each member after it has answered.
  function onGroupSent(message?: ConversationMessage) {
    if (!isKnownGroup) return
    checkDelivery(message)
    catchUp()
  }

  return (
    <ContainerComponent>
      {header}
      {!isKnownGroup && <OfficeRow choice={office} officeId={officeId} />}
      {children}
      <AboveKeyboard style={styles.fill} top={top} covers={bottom}>
        <View style={styles.fill}>
          {cover ||
            (chat && <History key={conversationKey(chat)} history={history} isShown={isShown} onAction={onAction} />)}
        </View>
        <Compose
          writing={writing}
          target={chat && !isClosed ? { chat, name, officeId, group, onGroupSent } : undefined}
          history={history}
          canned={canned}
          isShown={isShown}
        />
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

/** Whether somebody can be looking at the calling screen: it is not covered, in a hidden tab or in the background. */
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

/** Where the tab bar stands below, it keeps that distance itself. */
function useBottomInset() {
  const { bottom } = useSafeAreaInsets()
  return useContext(BottomTabBarHeightContext) === undefined ? bottom : 0
}

const styles = StyleSheet.create({ fill: { flex: 1 } })

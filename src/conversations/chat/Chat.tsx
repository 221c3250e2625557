import { FlashList } from '@shopify/flash-list'
import { useState } from 'react'
import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { ask } from '@/app/ask'
import { useOffices } from '@/app/calls/lists'
import { runCall } from '@/app/calls/runCall'
import { serverMs } from '@/app/dateUtils'
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { useRow } from '@/app/store'
import { strings } from '@/app/strings'
import { color, radius, screen, shadow, space } from '@/app/theme'
import { showToast } from '@/app/toast'
import { AboveKeyboard } from '@/app/widgets/AboveKeyboard'
import { AppIcon } from '@/app/widgets/AppIcon'
import { SingleOptionsView } from '@/app/widgets/ChoiceDialog'
import { ContainerComponent } from '@/app/widgets/Frame'
import { IconButton } from '@/app/widgets/IconButton'
import { ListFace } from '@/app/widgets/ListFaces'
import { Options } from '@/app/widgets/Options'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { ChatInput } from '@/conversations/composer/ChatInput'
import { useComposer } from '@/conversations/composer/useComposer'
import { copyText } from '@/platform/clipboard'
import { deleteMessage } from '@/services/messages'
import type { ConversationId, ConversationMessage, Office } from '@/services/records'
import { ChatTagStrip, isGroup, TopBar } from './ChatHeader'
import { DraftStore } from './drafts'
import { isOurs, Message } from './Message'
import { useHistory } from './useHistory'
import { useSending } from './useSending'

/** One conversation: what was written, and the answer. */
export function Chat() {
  const { data: chat } = useParams<'Chat'>()
  const { backToFirst } = useGo()
  // On tablets the tab bar stands below.
  const bottom = useSafeAreaInsets().bottom * (screen.isiPAD ? 0 : 1)
  const [officeId, setOfficeId] = useState(chat.officeId ?? undefined)
  const history = useHistory(chat, (newest) => newest?.officeId && setOfficeId(newest.officeId))
  const composer = useComposer({
    read: () => DraftStore.getDraftMessage(chat),
    change: (change) => DraftStore.setDraftMessage(chat, change),
  })
  const { data: offices = [] } = useOffices(chat)
  const office = offices.find((each) => String(each.officeId) === String(officeId)) ?? offices[0]
  const { isSending, send } = useSending(chat, office?.officeId ?? officeId, composer)
  const [areTagsHidden, hideTags] = useState(false)
  const row = useRow(chat)
  const tags = row.tags ?? []

  return (
    <ContainerComponent>
      <TopBar name={row.customerFullName} chat={chat} onPressBack={backToFirst} />
      {office && offices.length > 1 && (
        <OfficeRow office={office} offices={offices} onChoose={(chosen) => setOfficeId(chosen.officeId)} />
      )}
      {tags.length > 0 && !areTagsHidden && <ChatTagStrip tags={tags} onPressHide={() => hideTags(true)} />}
      <AboveKeyboard style={styles.fill} covers={bottom}>
        <History chat={chat} {...history} />
        {/* A text to a group is a request of its own, which the app can't make yet. */}
        {!isGroup(chat) && <ChatInput composer={composer} isSending={isSending} onPressSend={() => void send()} />}
        <View style={{ height: bottom, backgroundColor: color.themeLightGray }} />
      </AboveKeyboard>
    </ContainerComponent>
  )
}

const GROUP_MS = 5 * 60_000

/** Whether two messages read as one: from the same side, with the same fate, at nearly the same time. */
function belongTogether(one: ConversationMessage, next?: ConversationMessage) {
  return (
    next !== undefined &&
    isOurs(one) === isOurs(next) &&
    one.messageStatusText === next.messageStatusText &&
    one.username === next.username &&
    serverMs(next.sentReceiveDatetime) - serverMs(one.sentReceiveDatetime) < GROUP_MS
  )
}

type HistoryProps = { chat: ConversationId } & ReturnType<typeof useHistory>

function History({ chat, messages, face, paging, load, page }: HistoryProps) {
  const [chosen, setChosen] = useState<ConversationMessage>()
  const oldestFirst = [...messages].reverse()

  if (face === 'failed') {
    return (
      <ListFace
        icon="exclamation-triangle"
        title="The conversation couldn’t be loaded"
        button={{ title: 'Try Again', onPress: () => void load() }}
      />
    )
  }
  if (messages.length === 0) {
    return (
      <View style={styles.empty}>
        {face === 'loading' && <ActivityIndicator size="large" color={color.themeBlue} />}
      </View>
    )
  }
  return (
    <View style={styles.fill}>
      <FlashList
        data={oldestFirst}
        keyExtractor={({ messageId }) => String(messageId)}
        getItemType={(message) => (isOurs(message) ? 'own' : 'customer')}
        maintainVisibleContentPosition={{
          startRenderingFromBottom: true,
          autoscrollToBottomThreshold: 0.2,
          animateAutoScrollToBottom: false,
        }}
        keyboardShouldPersistTaps="handled"
        renderItem={({ item, index }) => (
          <Message message={item} isFollowed={belongTogether(item, oldestFirst[index + 1])} onLongPress={setChosen} />
        )}
        ListHeaderComponent={
          <Pager
            isLoading={paging === 'older'}
            icon="arrow-up"
            label="Older messages"
            onPress={() => void page('older')}
          />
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
      <MessageOptions chat={chat} message={chosen} onClosed={() => setChosen(undefined)} />
    </View>
  )
}

type PagerProps = { isLoading: boolean; icon: string; label: string; onPress: () => void }

const Pager = ({ isLoading, ...button }: PagerProps) => (
  <View style={styles.pager}>
    {isLoading ? (
      <ActivityIndicator color={color.themeBlue} />
    ) : (
      <IconButton {...button} size={14} style={styles.pagerButton} />
    )}
  </View>
)

function MessageOptions({
  chat,
  message,
  onClosed,
}: {
  chat: ConversationId
  message?: ConversationMessage
  onClosed: () => void
}) {
  if (!message) return null
  const copy = () => void copyText(message.messageText ?? '').then(() => showToast(strings.Copied))
  const askToDelete = () =>
    ask(strings.AreYouSureWantToDeleteMessage, [
      { title: strings.No, kind: 'cancel' },
      { title: strings.Yes, kind: 'destroys', run: () => void runCall(deleteMessage(chat, message)) },
    ])
  return (
    <Options
      open
      title={strings.Message}
      options={[
        { title: strings.CopyText, icon: 'copy', run: copy },
        { title: strings.Delete, icon: 'trash-alt', startsGroup: true, run: askToDelete },
      ]}
      onClosed={onClosed}
    />
  )
}

type OfficeProps = { office: Office; offices: Office[]; onChoose: (office: Office) => void }

/** Through which office the answer goes. */
function OfficeRow({ office, offices, onChoose }: OfficeProps) {
  const [isChoosing, setChoosing] = useState(false)
  const close = () => setChoosing(false)
  return (
    <>
      <Touchable
        accessibilityLabel={`${strings.SelectOffice}, ${office.officeName}`}
        onPress={() => setChoosing(true)}
        style={styles.office}
      >
        <AppIcon name="building" size={14} />
        <Text as="name" numberOfLines={1}>
          {office.officeName}
        </Text>
        <AppIcon name="caret-down" size={14} />
      </Touchable>
      {isChoosing && (
        <SingleOptionsView
          title={strings.SelectOffice}
          options={offices}
          labelOf={({ officeName }) => officeName ?? ''}
          chosen={office}
          onSubmit={(chosen) => {
            onChoose(chosen)
            close()
          }}
          onClose={close}
        />
      )}
    </>
  )
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  empty: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  office: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.l,
    borderBottomWidth: 1,
    borderBottomColor: color.hairline,
  },
  pager: { height: 60, alignItems: 'center', justifyContent: 'center' },
  pagerButton: {
    width: screen.isiPAD ? 32 : 34,
    height: screen.isiPAD ? 32 : 34,
    borderRadius: radius.pill,
    borderWidth: 1,
    borderColor: color.hairline,
    backgroundColor: color.white,
    ...shadow.raised,
  },
})

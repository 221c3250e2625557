import { useEffect, useInsertionEffect, useRef, useState, type ReactElement } from 'react'
import { StyleSheet, View, type NativeScrollEvent, type NativeSyntheticEvent } from 'react-native'
import { useAfterPaint, useIsPainted } from '@/app/afterPaint'
import { messageTime } from '@/app/dateUtils'
import { closeEditorsAnd, useGo } from '@/app/navigation/go'
import { conversationKey, isGroup, isSameChat, rowOf, useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { showToast } from '@/app/toast'
import { useHour } from '@/app/useHour'
import { dismissOnDrag } from '@/app/widgets/AboveKeyboard'
import type { IconName } from '@/app/widgets/AppIcon'
import { UserTag } from '@/app/widgets/ChoiceDialog'
import { SearchBar } from '@/app/widgets/Fields'
import { ContainerComponent, FilterButton, TopNavigationBar } from '@/app/widgets/Frame'
import { IconButton } from '@/app/widgets/IconButton'
import { FailedFace, ListFace, LoadingRows, MayBeOutdated, More } from '@/app/widgets/ListFaces'
import { LongList, type LongListRef } from '@/app/widgets/LongList'
import { Options, type OptionItem } from '@/app/widgets/Options'
import { changed } from '@/calls/changed'
import { keys } from '@/calls/keys'
import { useTagsOf } from '@/calls/lists'
import { runCall, runRead } from '@/calls/runCall'
import { prefetchHistory } from '@/conversations/chat/useHistory'
import { openLiveChannel } from '@/conversations/liveChannel'
import { HeaderMenu } from '@/frames/HeaderMenu'
import { playLongPressHaptic } from '@/platform/haptics'
import { getContactDetail, numbersOf } from '@/services/contacts'
import type { ContactRecord, Conversation, CustomerTag, NumberState } from '@/services/records'
import { updateTagForCustomer } from '@/services/tags'
import type { ConversationFilter } from './conversationFilter'
import { MessageView } from './MessageView'
import { pauseOptions, rowActions, stateOptions } from './rowActions'
import { SessionWork } from './SessionWork'
import { useConversationList } from './useConversationList'

/** The open sheet or dialog, and the conversation that it is about */
type OpenSheet = { about: 'actions' | 'pause' | 'tags' | keyof NumberState; row: Conversation }

/** The conversation list. It is the first screen of a session, and stays mounted until the user signs out. */
export function Messages() {
  const list = useConversationList()
  useEffect(() => openLiveChannel(), [])
  const isShown = useIsPainted(list.face !== 'loading')
  const { open } = useGo()
  const [sheet, setSheet] = useState<OpenSheet>()
  const [isChoosingFilter, setChoosingFilter] = useState(false)
  const closeSheet = () => setSheet(undefined)

  const onPressNew = () => open('NewChat')
  const onPressRow = (row: Conversation) => {
    open('Chat', { data: row, from: 'dialog' })
    prefetchHistory(row)
  }
  const onLongPressRow = (row: Conversation) => {
    playLongPressHaptic()
    setSheet({ about: 'actions', row })
  }
  const onPressState = (row: Conversation, about: keyof NumberState) => setSheet({ about, row })
  const actionsOf = (row: Conversation) =>
    rowActions(row, {
      chooseTags,
      choosePause: () => setSheet({ about: 'pause', row }),
      reload: () => void list.onRefresh(),
    })

  /** Loads the customer's tags first: a save replaces all of them, and a colleague may have changed them. */
  const chooseTags = (row: Conversation) => {
    const choose = () => setSheet({ about: 'tags', row: { ...row, ...rowOf(row) } })
    if (isGroup(row)) choose()
    else void runRead(getContactDetail(row.customerPhoneNumber), choose)
  }

  const onSaveTags = (row: Conversation, chosen: CustomerTag[]) => {
    closeSheet()
    const save = () =>
      void runCall(updateTagForCustomer(row, chosen), (_tags, message) => {
        showToast(message)
        // Otherwise, editing the customer from the contact list would save the old tags again.
        void changed(keys.contacts)
        // The tag list shows how many contacts each tag has.
        void changed(keys.tags)
      })
    const hasThisNumber = (contact: ContactRecord) =>
      numbersOf(contact).some((customerPhoneNumber) =>
        isSameChat({ customerPhoneNumber, clientId: contact.clientId }, row),
      )
    closeEditorsAnd('UserEdit', ({ user }) => hasThisNumber(user), save)
  }

  return (
    <ContainerComponent>
      <TopNavigationBar
        title={strings.Messages}
        left={<HeaderMenu />}
        right={
          <>
            <FilterButton label={strings.Filters} count={list.filterCount} onPress={() => setChoosingFilter(true)} />
            <IconButton icon="edit" label={strings.NewMessage} color={color.white} onPress={onPressNew} />
          </>
        }
      />
      <View style={styles.search}>
        <SearchBar
          placeholder={strings.SearchContactTag}
          value={list.txtSearch}
          onChange={list.onChangeSearch}
          onSubmit={list.onSubmitSearch}
          isSearching={list.isSearching}
        />
      </View>

      {list.face === 'loading' && <LoadingRows />}
      {list.face === 'failed' && <FailedFace what="Conversations" onRetry={list.onRetry} />}
      {list.face === 'rows' && (
        <Rows
          list={list}
          empty={<NoRows onPressNew={onPressNew} isFiltered={list.isFiltered} onClear={() => list.onPreset('ALL')} />}
          row={(row) => (
            <MessageView
              row={row}
              time={messageTime(row.sentReceiveDatetime, 'hh:mm A')}
              isHighlighted={sheet !== undefined && isSameChat(sheet.row, row)}
              onPress={onPressRow}
              onLongPress={onLongPressRow}
              onPressState={onPressState}
              actionsOf={actionsOf}
            />
          )}
        />
      )}
      <MayBeOutdated query={{ data: list.face === 'rows' || undefined, isError: list.isOutdated }} />

      {isShown && <SessionWork />}
      <QuickFilters open={isChoosingFilter} list={list} onClosed={() => setChoosingFilter(false)} />
      {sheet?.about === 'tags' ? (
        <TagsOf row={sheet.row} onSave={(chosen) => onSaveTags(sheet.row, chosen)} onClose={closeSheet} />
      ) : (
        sheet && (
          <Options
            key={sheet.about}
            open
            title={titleOf(sheet)}
            options={optionsFor(sheet.about, sheet.row, actionsOf(sheet.row).sheet)}
            onClosed={closeSheet}
          />
        )
      )}
    </ContainerComponent>
  )
}

/** Renders the first eight rows at once. By default, FlashList starts with two and measures them first. */
const screenful = { initialDrawBatchSize: 8 }

type RowsProps = ListProps & { row: (row: Conversation) => ReactElement; empty: ReactElement }

/**
 * The list's rows. A separate component, so that a new text rerenders only this part of the screen. The rows render one
 * frame late (`useAfterPaint`), so that an open chat shows the text first.
 */
function Rows({ list, row, empty }: RowsProps) {
  const hour = useHour()
  const { conversation } = useStore('conversation')
  const painted = useAfterPaint(conversation)
  // The first rows and removed rows aren't delayed, because the number of rows decides whether the empty state is
  // shown.
  const rows = painted.length > 0 && painted.length <= conversation.length ? painted : conversation
  const newestInView = useNewestInView(rows[0], list.filter)
  if (rows.length === 0) return empty
  return (
    <LongList
      {...newestInView}
      data={rows}
      extraData={hour}
      maintainVisibleContentPosition={{ disabled: false }}
      overrideProps={screenful}
      keyExtractor={conversationKey}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode={dismissOnDrag}
      renderItem={({ item }) => row(item)}
      onEndReached={list.loadMore}
      onRefresh={() => void list.onRefresh()}
      refreshing={list.activity === 'refreshing'}
      ListFooterComponent={list.hasMore ? <More isLoading={list.activity === 'paging'} load={list.loadMore} /> : null}
    />
  )
}

/**
 * Returns list props that scroll to the top when a new text has moved its row there, unless the user has scrolled down:
 * then the visible rows stay where they are. Another filter always scrolls to the top.
 */
function useNewestInView(newest: Conversation | undefined, filter: ConversationFilter) {
  const ref = useRef<LongListRef<Conversation>>(null)
  const isAtTop = useRef(true)
  const shown = useRef({ newest, filter })
  const showsTop = () => (newest !== shown.current.newest && isAtTop.current) || filter !== shown.current.filter

  // When rows are added at the top, FlashList 2.0.2 corrects the scroll position so that the visible rows don't move.
  // On Android that happens after `scrollToOffset` below, and hides the new row. `prepareForLayoutAnimationRender` is
  // meant for animations, but also switches this correction off for one render. It must be called before the list's own
  // layout effects, hence the insertion effect. Remove this when FlashList no longer corrects the position after
  // `scrollToOffset`.
  useInsertionEffect(() => {
    if (showsTop()) ref.current?.prepareForLayoutAnimationRender()
  })
  return {
    ref,
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      isAtTop.current = nativeEvent.contentOffset.y < 10
    },
    onCommitLayoutEffect() {
      if (showsTop()) ref.current?.scrollToOffset({ offset: 0, animated: false })
      shown.current = { newest, filter }
    },
  }
}

type TagsProps = { row: Conversation; onSave: (chosen: CustomerTag[]) => void; onClose: () => void }

const TagsOf = ({ row, ...dialog }: TagsProps) => (
  <UserTag tags={useTagsOf(row)} selected={row.tags ?? []} {...dialog} />
)

function titleOf({ about, row }: OpenSheet) {
  const name = row.customerFullName?.trim() || row.customerPhoneNumber
  return about === 'pause' ? `Pause texts to ${name}` : name
}

function optionsFor(about: Exclude<OpenSheet['about'], 'tags'>, row: Conversation, actions: OptionItem[]) {
  if (about === 'actions') return actions
  return about === 'pause' ? pauseOptions(row) : stateOptions(row, about)
}

type ListProps = { list: ReturnType<typeof useConversationList> }

/** A sheet with the most common filters, and a link to the filter screen with all others. */
function QuickFilters({ open, list, onClosed }: ListProps & { open: boolean; onClosed: () => void }) {
  const go = useGo()
  const { filter, isFiltered, onPreset, onFilter, whenFilterLoaded } = list
  const current = filter.isUnread ? 'UNREAD' : isFiltered ? filter.filterType : undefined
  const preset = (key: Parameters<typeof onPreset>[0], title: string, icon: IconName) => ({
    key,
    title,
    icon,
    isSelected: key === current,
    run: () => onPreset(key),
  })
  const options: OptionItem[] = [
    preset('ALL', strings.All, 'comments'),
    preset('UNREAD', strings.Unread, 'envelope'),
    preset('INCOMING', strings.Incoming, 'inbox'),
    preset('SCHEDULED', strings.Scheduled, 'clock'),
    {
      title: strings.Advanced,
      icon: 'sliders-h',
      startsGroup: true,
      run: async () => {
        const known = await whenFilterLoaded()
        if (known) go.open('Filter', { filter: known.filter, fields: known.fields, setFilter: onFilter })
      },
    },
  ]
  return <Options open={open} title={strings.Filters} options={options} onClosed={onClosed} />
}

type NoRowsProps = { isFiltered: boolean; onClear: () => void; onPressNew: () => void }

const NoRows = ({ isFiltered, onClear, onPressNew }: NoRowsProps) =>
  isFiltered ? (
    <ListFace
      icon="search"
      title="No conversations found"
      text="None fits the search and the filters."
      button={{ title: 'Show All', onPress: onClear }}
    />
  ) : (
    <ListFace
      icon={{ material: 'forum' }}
      title="No conversations yet"
      text="Text a customer and your conversation will appear here."
      button={{ title: strings.NewMessage, onPress: onPressNew }}
    />
  )

const styles = StyleSheet.create({
  search: { padding: space.l, paddingTop: space.m, paddingBottom: space.s },
})

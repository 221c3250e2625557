import { useEffect, useInsertionEffect, useRef, useState, type ReactElement } from 'react'
import { StyleSheet, View, type NativeScrollEvent, type NativeSyntheticEvent } from 'react-native'
import { useOncePainted, usePaintedLater } from '@/app/afterPaint'
import { useDetailPane, useGo } from '@/app/navigation/go'
import { conversationKey, isSameChat, useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { showToast } from '@/app/toast'
import { dismissOnDrag } from '@/app/widgets/AboveKeyboard'
import { UserTag } from '@/app/widgets/ChoiceDialog'
import { SearchBar } from '@/app/widgets/Fields'
import { ContainerComponent, FilterButton, TopNavigationBar } from '@/app/widgets/Frame'
import { IconButton } from '@/app/widgets/IconButton'
import { FailedFace, ListFace, LoadingRows, More } from '@/app/widgets/ListFaces'
import { LongList, type LongListRef } from '@/app/widgets/LongList'
import { Options, type OptionItem } from '@/app/widgets/Options'
import { changed } from '@/calls/changed'
import { keys } from '@/calls/keys'
import { useTagsOf } from '@/calls/lists'
import { runCall } from '@/calls/runCall'
import { readHistoryEarly } from '@/conversations/chat/useHistory'
import { openLiveChannel } from '@/conversations/liveChannel'
import { HeaderMenu } from '@/frames/HeaderMenu'
import { playLongPressHaptic } from '@/platform/haptics'
import type { Conversation, CustomerTag, NumberState } from '@/services/records'
import { updateTagForCustomer } from '@/services/tags'
import type { ConversationFilter } from './conversationFilter'
import { MessageView } from './MessageView'
import { pauseOptions, rowActions, stateOptions } from './rowActions'
import { SessionWork } from './SessionWork'
import { useConversationList } from './useConversationList'

/** What is asked about one conversation, above the list */
type Asking = { about: 'actions' | 'pause' | 'tags' | keyof NumberState; row: Conversation }

/** The conversation list: the first screen of every session, and mounted for as long as it lasts. */
export function Messages() {
  const list = useConversationList()
  useEffect(() => openLiveChannel(), [])
  const isShown = useOncePainted(list.face !== 'loading')
  const { open } = useGo()
  const detail = useDetailPane()
  const [asking, setAsking] = useState<Asking>()
  const [isChoosingFilter, setChoosingFilter] = useState(false)
  const done = () => setAsking(undefined)

  const onPressNew = () => open('NewChat')
  const onPressRow = (row: Conversation) => {
    open('Chat', { data: row, from: 'dialog' })
    readHistoryEarly(row)
  }
  const onLongPressRow = (row: Conversation) => {
    playLongPressHaptic()
    setAsking({ about: 'actions', row })
  }
  const onPressState = (row: Conversation, about: keyof NumberState) => setAsking({ about, row })
  const actionsOf = (row: Conversation) =>
    rowActions(row, {
      chooseTags: () => setAsking({ about: 'tags', row }),
      choosePause: () => setAsking({ about: 'pause', row }),
      reload: () => void list.onRefresh(),
    })

  const onSaveTags = (row: Conversation, chosen: CustomerTag[]) => {
    done()
    const save = () =>
      void runCall(updateTagForCustomer(row, chosen), (_tags, message) => {
        showToast(message)
        // Else an edit from the contacts' list would save the old tags back.
        void changed(keys.contacts)
        // Tags count their contacts.
        void changed(keys.tags)
      })
    const beside = detail.params?.data as Conversation | undefined
    if (beside && conversationKey(beside) === conversationKey(row)) detail.closeEditorAnd(save)
    else save()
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
          isSearching={list.activity === 'searching'}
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
              isAskedAbout={asking !== undefined && isSameChat(asking.row, row)}
              onPress={onPressRow}
              onLongPress={onLongPressRow}
              onPressState={onPressState}
              actionsOf={actionsOf}
            />
          )}
        />
      )}

      {isShown && <SessionWork />}
      <QuickFilters open={isChoosingFilter} list={list} onClosed={() => setChoosingFilter(false)} />
      {asking?.about === 'tags' ? (
        <TagsOf row={asking.row} onSave={(chosen) => onSaveTags(asking.row, chosen)} onClose={done} />
      ) : (
        asking && (
          <Options
            key={asking.about}
            open
            title={titleOf(asking)}
            options={optionsFor(asking.about, asking.row, actionsOf(asking.row).sheet)}
            onClosed={done}
          />
        )
      )}
    </ContainerComponent>
  )
}

/** The first rows come at once, not measured in pairs. */
const screenful = { initialDrawBatchSize: 8 }

type RowsProps = ListProps & { row: (row: Conversation) => ReactElement; empty: ReactElement }

/** The only part of the screen that a new text draws again, and that after the bubble of an open chat. */
function Rows({ list, row, empty }: RowsProps) {
  const { conversation } = useStore('conversation')
  const painted = usePaintedLater(conversation)
  // The first rows, and rows that go, don't wait: the list's face follows their number.
  const rows = painted.length > 0 && painted.length <= conversation.length ? painted : conversation
  const newestInView = useNewestInView(rows[0], list.filter)
  if (rows.length === 0) return empty
  return (
    <LongList
      {...newestInView}
      data={rows}
      overrideProps={screenful}
      keyExtractor={conversationKey}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode={dismissOnDrag}
      renderItem={({ item }) => row(item)}
      onEndReached={list.onEndReached}
      onRefresh={() => void list.onRefresh()}
      refreshing={list.activity === 'refreshing'}
      ListFooterComponent={
        list.hasMore ? <More isLoading={list.activity === 'paging'} load={list.onEndReached} /> : null
      }
    />
  )
}

/**
 * A new text moves its row to the top and into view, unless somebody reads further down: there nothing moves. Other
 * matches are shown from their first row on.
 */
function useNewestInView(newest: Conversation | undefined, filter: ConversationFilter) {
  const ref = useRef<LongListRef<Conversation>>(null)
  const isAtTop = useRef(true)
  const shown = useRef({ newest, filter })
  const showsTop = () => (newest !== shown.current.newest && isAtTop.current) || filter !== shown.current.filter

  // The list keeps the rows in view where they are when others come in above them. Android does so after it has scrolled
  // to the top, which would leave the new row out of sight. This call is meant for layout animations; what counts here is
  // that the list moves nothing by itself in this render. It must come before the list's own layout effects.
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

function titleOf({ about, row }: Asking) {
  const name = row.customerFullName?.trim() || row.customerPhoneNumber
  return about === 'pause' ? `Pause texts to ${name}` : name
}

function optionsFor(about: Exclude<Asking['about'], 'tags'>, row: Conversation, actions: OptionItem[]) {
  if (about === 'actions') return actions
  return about === 'pause' ? pauseOptions(row) : stateOptions(row, about)
}

type ListProps = { list: ReturnType<typeof useConversationList> }

/** The filters that are one tap away, and the way to all the others. */
function QuickFilters({ open, list, onClosed }: ListProps & { open: boolean; onClosed: () => void }) {
  const go = useGo()
  const { filter, isFiltered, onPreset, onFilter, whenSearchable } = list
  const current = filter.isUnread ? 'UNREAD' : isFiltered ? filter.filterType : undefined
  const preset = (key: Parameters<typeof onPreset>[0], title: string, icon: string) => ({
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
        const known = await whenSearchable()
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
      icon="forum"
      type="material"
      title="No conversations yet"
      text="Text a customer and your conversation will appear here."
      button={{ title: strings.NewMessage, onPress: onPressNew }}
    />
  )

const styles = StyleSheet.create({
  search: { padding: space.l, paddingTop: space.m, paddingBottom: space.s },
})

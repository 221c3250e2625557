import { useNavigation, useRoute } from '@react-navigation/native'
import type { Query } from '@tanstack/react-query'
import { useEffect, useRef, useState, type ComponentProps, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useDetailPane } from '@/app/navigation/go'
import { listOf } from '@/app/navigation/listedRecords'
import { color, listColumn, space } from '@/app/theme'
import { dismissOnDrag } from '@/app/widgets/AboveKeyboard'
import type { QueryState } from '@/app/widgets/choices'
import { SearchBar } from '@/app/widgets/Fields'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { IconButton } from '@/app/widgets/IconButton'
import { ListFace, LoadingRows, MayBeOutdated, More, NotLoaded } from '@/app/widgets/ListFaces'
import { LongList, type LongListRef } from '@/app/widgets/LongList'
import { Options } from '@/app/widgets/Options'
import { queryOf } from '@/calls/queries'
import { playLongPressHaptic } from '@/platform/haptics'
import { ListRow, SelectableRow } from './ListRow'
import type { RowAction } from './rowActions'
import { filterByText, type Search, type Texts } from './useSearch'
import type { Selection } from './useSelection'
import { useUpToDate } from './useUpToDate'

/** The records of a list: the result of `useQuery`, or of `usePagedList` for lists that load page by page */
export type List<T> = QueryState<readonly T[]> & {
  /** Whether the rows, if there are any, lack the user's last change: see `changed` */
  isPending: boolean
  /** Whether the rows are still those of the last search, while the server runs the new one */
  isSearching?: boolean
  /** The queries behind the list, and how their data becomes rows. Needed only by `withRows` and `usePagedList`. */
  queries?: () => Query[]
  recordsIn?: (data: unknown) => readonly T[]
  more?: ComponentProps<typeof More>
}

/**
 * A list whose rows are converted from the data of a query, for example sorted. The rows keep their connection to the
 * query: editors start from the current record, and the list is refetched when it comes back into view.
 */
export const withRows = <Data, Row>(
  query: QueryState<Data> & Pick<List<Row>, 'isPending'>,
  rowsOf: (data: Data) => readonly Row[],
): List<Row> => ({
  data: query.data === undefined ? undefined : rowsOf(query.data),
  isError: query.isError,
  isPending: query.isPending,
  isFetching: query.isFetching,
  refetch: query.refetch,
  queries: () => queryOf(query.data),
  recordsIn: (data) => rowsOf(data as Data),
})

/** Combines a list with another query that its rows need: both load, fail and refresh together. */
export const withQuery = <T,>(list: List<T>, other: QueryState<unknown>): List<T> => ({
  data: other.data === undefined ? undefined : list.data,
  isError: list.isError || other.isError,
  isPending: list.isPending,
  isFetching: list.isFetching || other.isFetching,
  isSearching: list.isSearching,
  queries: list.queries,
  recordsIn: list.recordsIn,
  more: list.more,
  refetch: () => Promise.all([list.refetch(), other.refetch()]),
})

type BodyProps<T> = {
  list: List<T>
  idOf: (record: T) => string | number
  /** The content of a row. `ListScreen` adds margins, the separator, and everything that can be pressed. */
  row: (record: T) => ReactNode
  /** An icon or an avatar, left of the content */
  leading?: (record: T) => ReactNode
  /** Shown if the list has no records. Null shows nothing, for a list that is collapsed. */
  empty: ComponentProps<typeof ListFace> | null
  actions?: (record: T) => (RowAction | false)[]
  /** "actions" opens a sheet with the row's actions. */
  onPress?: 'actions' | ((record: T) => void)
  onLongPress?: 'actions' | ((record: T) => void)
  /** Refetches the list before every edit: for records that can lose their "Edit" at any moment, such as blasts. */
  refetchesBeforeEdit?: boolean
  /** The record's name: the title of the sheet with its actions, and shown beside the buttons of a swiped row */
  nameOf?: (record: T) => string
  search?: Search
  /**
   * The texts that the search looks through, for a list that is filtered on the device. Without it, the query must send
   * `search.settledText` to the server.
   */
  searchIn?: (record: T) => Texts
  /** While the selection mode is on, a press selects the row, and all other actions are off. */
  selection?: Selection<T>
  /** Shown between the search field and the rows; doesn't scroll */
  toolbar?: ReactNode
  /** Shown above the rows, or above the loading, error or empty state. Scrolls with them, and takes the full width. */
  above?: ReactNode
  /**
   * The route parameter that passes the record to the detail pane. On tablets, the row of the open record is
   * highlighted. Default: `data`.
   */
  openAs?: string
}

type ScreenProps<T> = BodyProps<T> & {
  title?: string
  /** Replaces the "Back" button */
  left?: ReactNode
  right?: ReactNode
  /** Replaces the whole header */
  header?: ReactNode
  /** Below the list: a footer, sheets, dialogs */
  children?: ReactNode
}

/** The screen of every list: header, search, rows, their actions, and the loading, error and empty states. */
export function ListScreen<T>({ title, left, right, header, children, ...body }: ScreenProps<T>) {
  return (
    <ContainerComponent>
      {header ?? <TopNavigationBar title={title} left={left ?? <BackButton />} right={right} />}
      <ListBody {...body} />
      {children}
    </ContainerComponent>
  )
}

/** The pencil button in a list's header, which adds a record */
export const AddButton = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <IconButton icon="edit" label={label} color={color.white} onPress={onPress} />
)

/**
 * A list without its header, for screens that show more than the list. With several tabs, give each list its own `key`.
 */
export function ListBody<T>(props: BodyProps<T>) {
  const { list, idOf, row, leading, empty, onPress, actions, onLongPress, nameOf } = props
  const { search, searchIn, selection, toolbar, above, openAs = 'data' } = props
  const { bottom } = useSafeAreaInsets()
  const navigation = useNavigation()
  const { name: route } = useRoute()
  const detail = useDetailPane()
  const [sheetRecord, setSheetRecord] = useState<T>()
  const [isRefreshing, setRefreshing] = useState(false)
  const [height, setHeight] = useState(0)
  const [aboveHeight, setAboveHeight] = useState(0)

  const searchText = (searchIn ? search?.text : search?.settledText) ?? ''
  const all = list.data
  const rows = all && searchIn ? filterByText(all, searchText, searchIn) : all
  const keyOf = (record: T) => String(idOf(record))
  const opened = (detail.params?.[openAs] ?? detail.params?.data) as (T & object) | undefined
  // The pane can still show a record of another list, which may have the same id.
  const openKey = opened && listOf(opened)?.route === route ? keyOf(opened) : undefined

  const scroller = useRef<LongListRef<T>>(null)
  useEffect(() => scroller.current?.scrollToOffset({ offset: 0, animated: false }), [searchText])

  const runOn = (record: T, { run, does, isReadOnly }: RowAction) => {
    const isOpen = keyOf(record) === openKey
    const act = async () => {
      remember(record)
      // `run` resolves to true if the record was deleted. The detail pane must not keep showing it.
      if ((await run()) === true && does === 'destroy' && isOpen) detail.clear()
    }
    if (isOpen && !isReadOnly) detail.closeEditorAnd(() => void act())
    else void act()
  }
  const remember = useUpToDate({
    ...list,
    idOf,
    offersEdit: (record) => actionsOf(record).some(({ key }) => key === 'EDIT'),
    refetchesBeforeEdit: props.refetchesBeforeEdit,
  })

  const actionsOf = (record: T) =>
    (actions?.(record) ?? [])
      .filter((action) => action !== false)
      .map((action) => ({ ...action, run: () => runOn(record, action) }))

  const handle = (touch: typeof onPress, record: T) => {
    remember(record)
    if (touch !== 'actions') touch?.(record)
    else if (actionsOf(record).length > 0) setSheetRecord(record)
  }

  /** Ignores the second tap of a double tap, which comes when the next screen already covers the list. */
  const onTap = (record: T) => navigation.isFocused() && handle(onPress, record)

  const onHold = (record: T) => {
    playLongPressHaptic()
    handle(onLongPress, record)
  }

  const onRefresh = async () => {
    setRefreshing(true)
    await list.refetch()
    setRefreshing(false)
  }

  const renderItem = ({ item }: { item: T }) =>
    selection?.isOn ? (
      <SelectableRow leading={leading?.(item)} isSelected={selection.has(item)} onPress={() => selection.toggle(item)}>
        {row(item)}
      </SelectableRow>
    ) : (
      <ListRow
        id={keyOf(item)}
        name={nameOf?.(item)}
        leading={leading?.(item)}
        actions={actionsOf(item)}
        isOpen={keyOf(item) === openKey}
        onPress={onPress && (() => onTap(item))}
        onLongPress={onLongPress && (() => onHold(item))}
      >
        {row(item)}
      </ListRow>
    )

  return (
    <>
      {search && (
        <View style={styles.search}>
          <SearchBar
            placeholder={search.placeholder}
            value={search.text}
            onChange={search.onChange}
            onSubmit={search.onSubmit}
            isSearching={list.isSearching || search.text !== searchText}
          />
        </View>
      )}
      {toolbar && <View style={listColumn}>{toolbar}</View>}
      <View style={styles.fill} onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
        <LongList
          ref={scroller}
          data={rows}
          isPending={list.isPending}
          keyExtractor={keyOf}
          renderItem={renderItem}
          keyboardDismissMode={dismissOnDrag}
          keyboardShouldPersistTaps="handled"
          onRefresh={() => void onRefresh()}
          refreshing={isRefreshing}
          onEndReached={list.more?.load}
          ListHeaderComponent={
            <View onLayout={({ nativeEvent }) => setAboveHeight(nativeEvent.layout.height)}>{above}</View>
          }
          ListEmptyComponent={
            <View style={{ minHeight: height - aboveHeight }}>
              <NoRows list={list} empty={empty} isSearch={searchIn ? Boolean(all?.length) : searchText !== ''} />
            </View>
          }
          ListFooterComponent={
            rows?.length ? (
              // Leaves room for `MayBeOutdated`, which would hide the end of the last row.
              <View style={{ paddingBottom: bottom + (list.isError ? space.xxl : 0) }}>
                {list.more && <More {...list.more} />}
              </View>
            ) : null
          }
        />
        <MayBeOutdated query={list} />
      </View>
      {sheetRecord && (
        <Options
          open
          title={nameOf?.(sheetRecord)}
          options={actionsOf(sheetRecord)
            .filter(({ isSwipeOnly }) => !isSwipeOnly)
            .map((action) => ({ ...action, startsGroup: action.does === 'destroy' }))
            .sort((one, other) => Number(one.startsGroup) - Number(other.startsGroup))}
          onClosed={() => setSheetRecord(undefined)}
        />
      )}
    </>
  )
}

/** The loading, error or empty state of a list */
export function NoRows<T>({ list, empty, isSearch }: Pick<BodyProps<T>, 'list' | 'empty'> & { isSearch: boolean }) {
  if (!empty) return null
  if (list.data) return <ListFace {...(isSearch ? { icon: 'search', title: 'Nothing found' } : empty)} />
  return (
    <NotLoaded what="This list" query={list}>
      <LoadingRows />
    </NotLoaded>
  )
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  search: { ...listColumn, padding: space.l, paddingTop: space.m, paddingBottom: space.s },
})

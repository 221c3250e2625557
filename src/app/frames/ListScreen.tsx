import { useNavigation } from '@react-navigation/native'
import type { Query } from '@tanstack/react-query'
import { useEffect, useRef, useState, type ComponentProps, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useDetailPane } from '@/app/navigation/go'
import { color, listColumn, space } from '@/app/theme'
import { dismissOnDrag } from '@/app/widgets/AboveKeyboard'
import type { QueryState } from '@/app/widgets/choices'
import { SearchBar } from '@/app/widgets/Fields'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { IconButton } from '@/app/widgets/IconButton'
import { ListFace, LoadingRows, More, NotLoaded } from '@/app/widgets/ListFaces'
import { LongList, type LongListRef } from '@/app/widgets/LongList'
import { Options } from '@/app/widgets/Options'
import { playLongPressHaptic } from '@/platform/haptics'
import { ListRow, SelectableRow } from './ListRow'
import type { RowAction } from './rowActions'
import { found, type Search, type Texts } from './useSearch'
import type { Selection } from './useSelection'
import { useUpToDate } from './useUpToDate'

/** A query of records, or `usePagedList`. */
export type List<T> = QueryState<readonly T[]> & {
  isSearching?: boolean
  /** For a list that shows its query's data in another form */
  query?: () => Query | undefined
  refreshOne?: (record: T) => Promise<unknown>
  more?: { isLoading: boolean; load: () => void }
}

/** A list that makes no sense without what another query reads: they load, fail and refresh as one. */
export const alongWith = <T,>(list: List<T>, other: QueryState<unknown>): List<T> => ({
  data: other.data === undefined ? undefined : list.data,
  isError: list.isError || other.isError,
  isFetching: list.isFetching || other.isFetching,
  isSearching: list.isSearching,
  query: list.query,
  refreshOne: list.refreshOne,
  more: list.more,
  refetch: () => Promise.all([list.refetch(), other.refetch()]),
})

type BodyProps<T> = {
  list: List<T>
  idOf: (record: T) => string | number
  /** What a row shows. Its margins, its line and its touches are the frame's. */
  row: (record: T) => ReactNode
  /** An icon or a picture, left of the row and of its line */
  leading?: (record: T) => ReactNode
  /** The face of a list without records; none for one that is folded away */
  empty: ComponentProps<typeof ListFace> | null
  actions?: (record: T) => (RowAction | false)[]
  /** "actions" offers them in a sheet. */
  onPress?: 'actions' | ((record: T) => void)
  onLongPress?: 'actions' | ((record: T) => void)
  /** Tells whose the actions are: the sheet's title, and what stays of a row beside its buttons. */
  nameOf?: (record: T) => string
  search?: Search
  /** Searches these texts on the device. Without it the query takes `search.sought` to the server. */
  searchIn?: (record: T) => Texts
  /** While it is on, a press marks a row, and nothing else can be done with one. */
  selection?: Selection<T>
  /** Stands between the search line and the rows. */
  toolbar?: ReactNode
  /** Stands above the rows and scrolls with them, whichever face the list has. It is as wide as the screen. */
  above?: ReactNode
  /** The parameter in which a row's screen gets the record, if not `data`: on tablets that row stays tinted. */
  openAs?: string
}

type ScreenProps<T> = BodyProps<T> & {
  title?: string
  /** In place of "Back" */
  left?: ReactNode
  right?: ReactNode
  /** In place of the whole header */
  header?: ReactNode
  /** Below the list: a footer, sheets, dialogs */
  children?: ReactNode
}

/** The frame of every list. */
export function ListScreen<T>({ title, left, right, header, children, ...body }: ScreenProps<T>) {
  return (
    <ContainerComponent>
      {header ?? <TopNavigationBar title={title} left={left ?? <BackButton />} right={right} />}
      <ListBody {...body} />
      {children}
    </ContainerComponent>
  )
}

/** The pencil in a list's header. */
export const AddButton = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <IconButton icon="edit" label={label} color={color.white} onPress={onPress} />
)

/** All of a list below its header. A screen with tabs has one for each, under its own `key`. */
export function ListBody<T>(props: BodyProps<T>) {
  const { list, idOf, row, leading, empty, onPress, actions, onLongPress, nameOf } = props
  const { search, searchIn, selection, toolbar, above, openAs = 'data' } = props
  const { bottom } = useSafeAreaInsets()
  const navigation = useNavigation()
  const detail = useDetailPane()
  const [askedAbout, setAskedAbout] = useState<T>()
  const [isRefreshing, setRefreshing] = useState(false)
  const [height, setHeight] = useState(0)
  const [aboveHeight, setAboveHeight] = useState(0)

  const sought = (searchIn ? search?.text : search?.sought) ?? ''
  const all = list.data
  const rows = all && searchIn ? found(all, sought, searchIn) : all
  const keyOf = (record: T) => String(idOf(record))
  // The list itself has handed this record to the screen beside it.
  const opened = (detail.params?.[openAs] ?? detail.params?.data) as T | undefined
  const openKey = opened ? keyOf(opened) : undefined

  const scroller = useRef<LongListRef<T>>(null)
  useEffect(() => scroller.current?.scrollToOffset({ offset: 0, animated: false }), [sought])

  const runOn = (record: T, { run, does, isReadOnly }: RowAction) => {
    const isOpen = keyOf(record) === openKey
    const act = async () => {
      remember(record)
      // A record that is gone doesn't stay open beside the list.
      if ((await run()) === true && does === 'destroy' && isOpen) detail.clear()
    }
    if (isOpen && !isReadOnly) detail.closeEditorAnd(() => void act())
    else void act()
  }
  const remember = useUpToDate({ ...list, idOf })

  const actionsOf = (record: T) =>
    (actions?.(record) ?? [])
      .filter((action) => action !== false)
      .map((action) => ({ ...action, run: () => runOn(record, action) }))

  const answer = (touch: typeof onPress, record: T) => {
    remember(record)
    if (touch !== 'actions') touch?.(record)
    else if (actionsOf(record).length > 0) setAskedAbout(record)
  }

  /** The second tap of a double tap finds the list covered. */
  const onTap = (record: T) => navigation.isFocused() && answer(onPress, record)

  const onHold = (record: T) => {
    playLongPressHaptic()
    answer(onLongPress, record)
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
            isSearching={list.isSearching}
          />
        </View>
      )}
      {toolbar && <View style={listColumn}>{toolbar}</View>}
      <View style={styles.fill} onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
        <LongList
          ref={scroller}
          data={rows}
          keyExtractor={keyOf}
          renderItem={renderItem}
          maintainVisibleContentPosition={staysAtTop}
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
              <NoRows list={list} empty={empty} isSought={searchIn ? Boolean(all?.length) : sought !== ''} />
            </View>
          }
          ListFooterComponent={
            rows?.length ? <View style={{ paddingBottom: bottom }}>{list.more && <More {...list.more} />}</View> : null
          }
        />
      </View>
      {askedAbout && (
        <Options
          open
          title={nameOf?.(askedAbout)}
          options={actionsOf(askedAbout)
            .filter(({ isSwipeOnly }) => !isSwipeOnly)
            .map((action) => ({ ...action, startsGroup: action.does === 'destroy' }))
            .sort((one, other) => Number(one.startsGroup) - Number(other.startsGroup))}
          onClosed={() => setAskedAbout(undefined)}
        />
      )}
    </>
  )
}

/** A record that is added at the top must come into view. */
const staysAtTop = { disabled: true }

/** The face of a list that loads, has failed, or has no rows. */
export function NoRows<T>({ list, empty, isSought }: Pick<BodyProps<T>, 'list' | 'empty'> & { isSought: boolean }) {
  if (!empty) return null
  if (list.data) return <ListFace {...(isSought ? { icon: 'search', title: 'Nothing found' } : empty)} />
  return (
    <NotLoaded what="This list" asked={list}>
      <LoadingRows />
    </NotLoaded>
  )
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  search: { ...listColumn, padding: space.l, paddingTop: space.m, paddingBottom: space.s },
})

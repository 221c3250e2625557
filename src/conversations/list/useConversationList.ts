import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { AppState } from 'react-native'
import { checkEligibleReview } from '@/app/review'
import { useOnSignal } from '@/app/signal'
import { useLatest } from '@/app/useLatest'
import { isOn } from '@/app/values'
import { customerChanges, customersChanged } from '@/calls/changed'
import { useKeepTrying } from '@/calls/keepTrying'
import { inBackground, runCall, type CallOptions, type Policy } from '@/calls/runCall'
import { useLiveOpen } from '@/conversations/liveChannel'
import {
  catchUpWithList,
  customerConversation,
  loadMoreConversations,
  searchCustomerConversation,
  type ConversationPage,
} from '@/services/conversations'
import type { DialogFilterSettings } from '@/services/records'
import type { ServiceResult } from '@/services/send'
import { getUnreadMessageCount } from '@/services/unread'
import {
  fieldsOf,
  getFilterCount,
  isNarrowed,
  presetFilter,
  savedFilter,
  searchedFor,
  toSearch,
  type ConversationFilter,
  type FilterField,
  type Preset,
} from './conversationFilter'
import { numberToSearch } from './numberToSearch'

const SEARCH_DELAY_MS = 1500

const emptyFilterData = filterDataOf({}, true)

/** The current filter, its fields with their choices, and the filter settings that are saved on the server */
type FilterData = { filter: ConversationFilter; fields: FilterField[]; settings: DialogFilterSettings }

function filterDataOf(page: ConversationPage, isFirst: boolean): FilterData {
  const fields = fieldsOf(page.dialogFilterFieldValues ?? {})
  const settings = page.dialogFilterSettings ?? {}
  return { filter: savedFilter(fields, settings, isFirst), fields, settings }
}

/** Returns a function that updates the number of unread conversations, on the tab and on the app's icon. */
function useUnreadCount() {
  const keepCounting = useKeepTrying()
  const countUnread = () => keepCounting(() => runCall(getUnreadMessageCount(), undefined, inBackground))

  // When the app becomes active, update the badge at once instead of waiting for the live connection.
  const onActive = useEffectEvent(countUnread)
  useEffect(() => {
    const appState = AppState.addEventListener('change', (state) => {
      if (state === 'active') onActive()
    })
    return () => appState.remove()
  }, [])
  return countUnread
}

/** Runs the requests that replace the list: those for its first page, and searches. */
function useFilling(onFilled: () => void) {
  const [face, setFace] = useState<'loading' | 'failed' | 'rows'>('loading')
  /** The newest of these requests while it is running. No pages are added to the list until it has finished. */
  const running = useRef<Promise<unknown>>(undefined)
  const isLoaded = useRef(false)

  const fill = async (
    call: Promise<ServiceResult<ConversationPage>>,
    onOk: (page: ConversationPage) => void,
    options: CallOptions,
  ) => {
    const onPage = (page: ConversationPage) => {
      onOk(page)
      isLoaded.current = true
      setFace('rows')
      onFilled()
    }
    const filled = runCall(call, onPage, options)
    running.current = filled
    const isFilled = await filled
    if (running.current === filled) running.current = undefined
    if (isFilled === false) setFace((old) => (old === 'loading' ? 'failed' : old))
    return isFilled
  }
  return { face, showLoading: () => setFace('loading'), running, isLoaded, fill }
}

type Filling = ReturnType<typeof useFilling>

/** The filter, and the requests that load the list with it. */
function useListSearch({ fill, isLoaded, showLoading }: Filling) {
  /** Undefined until the first page has loaded, which contains this data */
  const [filterData, setFilterData] = useState<FilterData>()
  /** Whether the user has searched. If not, the rows are simply the newest conversations. */
  const [isFiltered, setFiltered] = useState(false)
  const [hasMore, setHasMore] = useState(false)
  /** Repeats the last search. Undefined if that has succeeded and doesn't restrict the list. */
  const activeSearch = useRef<(options: CallOptions) => Promise<boolean | undefined>>(undefined)
  /** The running or last request for the first page. Undefined if it has failed. */
  const firstPage = useRef<Promise<FilterData | undefined>>(undefined)

  const load = (options: CallOptions = { covers: false }) => {
    let loaded: FilterData | undefined
    const onOk = (page: ConversationPage) => {
      loaded = filterDataOf(page, !isLoaded.current)
      setFilterData(loaded)
      setHasMore(isOn(page.loadMoreConversations))
      void checkEligibleReview()
    }
    firstPage.current = fill(customerConversation(), onOk, options).then(() => {
      if (loaded) void activeSearch.current?.(options)
      else firstPage.current = undefined
      return loaded
    })
    return firstPage.current
  }

  const onStart = useEffectEvent(load)
  // oxlint-disable-next-line react/set-state-in-effect -- the state changes when the server has answered
  useEffect(() => void onStart(), [])

  const loadAgain = () => {
    showLoading()
    return load()
  }

  /** Resolves to the filter data when the first page has loaded. If that request has failed, sends it again. */
  const whenFilterLoaded = async () => filterData ?? firstPage.current ?? loadAgain()

  const search = async (
    toFilter: (known: FilterData) => ConversationFilter,
    covers = true,
  ): Promise<boolean | undefined> => {
    activeSearch.current = undefined
    const known = await whenFilterLoaded()
    if (!known) {
      // `load` runs it when the first page has loaded after all.
      activeSearch.current = () => search(toFilter, false)
      return false
    }
    const next = toFilter(known)
    setFilterData({ ...known, filter: next })
    setFiltered(true)
    const onOk = ({ dialogFilterSettings }: ConversationPage) => {
      const isNarrow = isNarrowed(next, known.fields)
      if (!isNarrow) activeSearch.current = undefined
      // The reply to a search doesn't say whether there are more rows. The request for the next page will tell.
      setHasMore(!isNarrow)
      const settings = dialogFilterSettings ?? known.settings
      const filter = { ...next, rememberDirection: dialogFilterSettings?.rememberDirection ?? false }
      // Only once, because the list scrolls to its top when the filter changes.
      setFilterData((present) => (present?.filter === next ? { ...known, settings, filter } : present))
    }
    // Builds the request each time, because a later refetch needs the dates of that day.
    const run = (options: CallOptions) =>
      fill(searchCustomerConversation(toSearch(next, known.fields, known.settings)), onOk, options)
    activeSearch.current = run
    const isOk = await run({ covers })
    // `useCatchUp` then repeats it.
    if (isOk === false) customersChanged()
    return isOk
  }

  const { filter, fields } = filterData ?? emptyFilterData
  return { filter, fields, isFiltered, hasMore, setHasMore, activeSearch, load, loadAgain, whenFilterLoaded, search }
}

/** The text in the search field. Searches for it when the user pauses, or at once with `submit`. */
function useSearchField(search: (text: string) => unknown) {
  const [text, setText] = useState('')
  /** Whether the text was typed and hasn't been searched for yet */
  const [isTyped, setTyped] = useState(false)
  const submit = () => {
    setTyped(false)
    search(text)
  }
  const onPause = useEffectEvent(submit)
  useEffect(() => {
    if (!isTyped) return
    const pause = setTimeout(() => onPause(), SEARCH_DELAY_MS)
    return () => clearTimeout(pause)
  }, [text, isTyped])
  return {
    text,
    isTyped,
    type(typed: string) {
      setText(typed)
      setTyped(true)
    },
    /** Shows what another part of the app searches for. */
    show(searched: string) {
      setText(searched)
      setTyped(false)
    },
    submit,
  }
}

/**
 * Loads what the list has missed, for example without a connection. Runs in the background and shows no errors. Returns
 * whether the list has missed something that couldn't be loaded yet.
 */
function useCatchUp(
  { running, isLoaded }: Filling,
  { load, activeSearch, setHasMore }: ReturnType<typeof useListSearch>,
  onCaughtUp: () => void,
) {
  const [isOutdated, setOutdated] = useState(false)
  /** Resolves to false if `keepTrying` should repeat it. */
  const catchUp = async (isWanted: () => boolean) => {
    // The reply to a running request may already be outdated. Catch up right after it and not later: the server isn't
    // told when the user marks a row as read, so a request that is sent after that would undo it.
    while (running.current) await running.current
    if (!isWanted()) return undefined
    if (!isLoaded.current) return (await load(inBackground)) !== undefined
    if (activeSearch.current) return activeSearch.current(inBackground)
    const onOk = (caught: { hasMore?: boolean }) => {
      setHasMore((old) => caught.hasMore ?? old)
      onCaughtUp()
    }
    // `runCall` resolves to undefined if another request has replaced the list. That one may fail, so try again.
    return (await runCall(catchUpWithList(), onOk, inBackground)) ?? false
  }
  const keepTrying = useKeepTrying()
  const keepCatchingUp = () =>
    keepTrying(async (isWanted) => {
      const isDone = await catchUp(isWanted)
      if (isWanted()) setOutdated(isDone === false && !running.current)
      return isDone
    })
  useLiveOpen(keepCatchingUp)
  useOnSignal(customerChanges, keepCatchingUp)
  return isOutdated
}

/**
 * The state of the conversation list: filter, search, paging, and whether it is loading or has failed. The rows
 * themselves are in the store, because live texts change them.
 */
export function useConversationList() {
  const countUnread = useUnreadCount()
  const filling = useFilling(countUnread)
  const searching = useListSearch(filling)
  const isOutdated = useCatchUp(filling, searching, countUnread)
  const { face, running } = filling
  const { filter, fields, isFiltered, hasMore, setHasMore, load, loadAgain, whenFilterLoaded, search } = searching
  const [activity, setActivity] = useState<'searching' | 'refreshing' | 'paging'>()

  /** Sets `activity` while `work` is running. */
  const during = async (what: typeof activity, work: Promise<unknown>) => {
    setActivity(what)
    await work
    setActivity((present) => (present === what ? undefined : present))
  }

  /** Searches for a phone number or a name. Keeps the rest of the filter. */
  const searchText = (text: string) =>
    during(
      'searching',
      search((known) => ({ ...known.filter, ...searchedFor(text) }), false),
    )
  const field = useSearchField(searchText)

  useOnSignal(numberToSearch, (number) => {
    field.show(number)
    void search((known) => ({ ...known.filter, ...presetFilter('ALL', known.fields), ...searchedFor(number) }))
  })

  // `useLatest`, because the filter screen keeps this function while the list goes on rendering.
  const onFilter = useLatest((next: ConversationFilter) => {
    field.show(next.phone || next.name)
    void search(() => next)
  })

  return {
    face,
    isOutdated,
    activity,
    fields,
    filter,
    isFiltered,
    hasMore,
    txtSearch: field.text,
    isSearching: field.isTyped || activity === 'searching',
    filterCount: getFilterCount(filter, fields),

    whenFilterLoaded,
    onRetry: () => void loadAgain(),
    onChangeSearch: field.type,
    onSubmitSearch: field.submit,

    onPreset(preset: Preset | 'UNREAD') {
      field.show('')
      void search((known) => {
        const all = presetFilter(preset === 'UNREAD' ? 'ALL' : preset, known.fields)
        const { tags, filterType } = known.filter
        // The dates of "Scheduled" are in the future, where no text is unread.
        const { from, to } = filterType === 'SCHEDULED' ? all : known.filter
        return {
          ...known.filter,
          ...all,
          ...(preset === 'UNREAD' && { from, to, tags, isUnread: true, filterType: undefined }),
        }
      })
    },
    onFilter,

    onRefresh: () => during('refreshing', isFiltered ? search((known) => known.filter, false) : load()),

    /** Loads the next page. It usually does so by itself, so a failure shows no message by default. */
    loadMore(policy: Policy = 'backgroundInSession') {
      if (face !== 'rows' || !hasMore || activity === 'paging' || running.current) return
      const more = runCall(loadMoreConversations(), (page) => setHasMore(isOn(page.loadMoreConversations)), {
        covers: false,
        policy,
      })
      void during('paging', more)
    },
  }
}

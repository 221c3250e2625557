import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { AppState } from 'react-native'
import { checkEligibleReview } from '@/app/review'
import { useLatest } from '@/app/useLatest'
import { isOn } from '@/app/values'
import { customerChanges } from '@/calls/changed'
import { useKeepTrying } from '@/calls/keepTrying'
import { quietly, runCall, type CallOptions } from '@/calls/runCall'
import { useLiveOpen } from '@/conversations/liveChannel'
import {
  catchUpWithList,
  customerConversation,
  loadMoreConversations,
  searchCustomerConversation,
  type ConversationPage,
  type ConversationSearch,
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
import { soughtNumber } from './soughtNumber'

const SEARCH_DELAY_MS = 1500

const nothingKnown = searchableIn({}, true)

/** What searches are made of: the filter, what it can be narrowed to, and the filter that the server keeps */
type Searchable = { filter: ConversationFilter; fields: FilterField[]; settings: DialogFilterSettings }

function searchableIn(page: ConversationPage, isFirst: boolean): Searchable {
  const fields = fieldsOf(page.dialogFilterFieldValues ?? {})
  const settings = page.dialogFilterSettings ?? {}
  return { filter: savedFilter(fields, settings, isFirst), fields, settings }
}

/**
 * The conversation list and what narrows it. The store owns the rows; this owns the filter, the pages, and the face
 * that the list shows.
 */
export function useConversationList() {
  const [face, setFace] = useState<'loading' | 'failed' | 'rows'>('loading')
  /** Nothing until the first page has arrived */
  const [searchable, setSearchable] = useState<Searchable>()
  const { filter, fields } = searchable ?? nothingKnown
  /** Whether the rows are the matches of a search, or simply the newest. */
  const [isFiltered, setFiltered] = useState(false)
  const [hasMore, setHasMore] = useState(false)
  const [activity, setActivity] = useState<'searching' | 'refreshing' | 'paging'>()
  const [txtSearch, setTxtSearch] = useState('')
  /** What was typed and isn't searched for yet */
  const [typed, setTyped] = useState<string>()

  /** The search whose matches are shown, if it narrows the list. Pages know nothing of it. */
  const narrowedBy = useRef<() => ConversationSearch>(undefined)
  /** While the list is being filled anew, nothing is added to the old one. */
  const fillings = useRef(0)
  const isLoaded = useRef(false)
  /** The page that is being loaded, or was loaded last; nothing after a failure */
  const page = useRef<Promise<Searchable | undefined>>(undefined)

  const keepCounting = useKeepTrying()
  const countUnread = () => keepCounting(() => runCall(getUnreadMessageCount(), undefined, quietly))

  // The badge doesn't wait until the live connection is back.
  const onActive = useEffectEvent(countUnread)
  useEffect(() => {
    const appState = AppState.addEventListener('change', (state) => {
      if (state === 'active') onActive()
    })
    return () => appState.remove()
  }, [])

  const fill = async (
    call: Promise<ServiceResult<ConversationPage>>,
    onOk: (page: ConversationPage) => void,
    options: CallOptions,
  ) => {
    const onPage = (page: ConversationPage) => {
      onOk(page)
      isLoaded.current = true
      setFace('rows')
      countUnread()
    }
    fillings.current += 1
    const isFilled = await runCall(call, onPage, options)
    fillings.current -= 1
    if (isFilled === false) setFace((old) => (old === 'loading' ? 'failed' : old))
    return isFilled
  }

  const load = (options: CallOptions = { covers: false }) => {
    let loaded: Searchable | undefined
    const onOk = (page: ConversationPage) => {
      loaded = searchableIn(page, !isLoaded.current)
      setSearchable(loaded)
      setFiltered(false)
      setHasMore(isOn(page.loadMoreConversations))
      narrowedBy.current = undefined
      void checkEligibleReview()
    }
    page.current = fill(customerConversation(), onOk, options).then(() => {
      if (!loaded) page.current = undefined
      return loaded
    })
    return page.current
  }

  const loadAgain = () => {
    setFace('loading')
    return load()
  }

  /** Waits for the first page, which brings what a search is made of, and loads it again if that has failed. */
  const whenSearchable = async () => searchable ?? page.current ?? loadAgain()

  const search = async (toFilter: (known: Searchable) => ConversationFilter, covers = true) => {
    setTyped(undefined)
    const known = await whenSearchable()
    if (!known) return
    const next = toFilter(known)
    setSearchable({ ...known, filter: next })
    // Made anew for a catching up: overnight its days move on.
    const request = () => toSearch(next, known.fields, known.settings)
    const onOk = ({ dialogFilterSettings }: ConversationPage) => {
      narrowedBy.current = isNarrowed(next, known.fields) ? request : undefined
      // A search doesn't say whether more rows follow; the next page will.
      setHasMore(!narrowedBy.current)
      setFiltered(true)
      setSearchable({
        ...known,
        settings: dialogFilterSettings ?? known.settings,
        filter: { ...next, rememberDirection: dialogFilterSettings?.rememberDirection ?? false },
      })
    }
    await fill(searchCustomerConversation(request()), onOk, { covers })
  }

  const during = async (what: typeof activity, work: Promise<unknown>) => {
    setActivity(what)
    await work
    setActivity((present) => (present === what ? undefined : present))
  }

  /** Digits look for a number, letters for a name; what was sought before is forgotten. */
  const searchText = (text: string) =>
    during(
      'searching',
      search((known) => ({ ...known.filter, ...searchedFor(text) }), false),
    )

  const onStart = useEffectEvent(load)
  // oxlint-disable-next-line react/set-state-in-effect -- the state changes when the server has answered
  useEffect(() => void onStart(), [])

  const onSought = useEffectEvent((number: string) => {
    setTxtSearch(number)
    void search((known) => ({ ...known.filter, ...presetFilter('ALL', known.fields), ...searchedFor(number) }))
  })
  useEffect(() => soughtNumber.subscribe(() => onSought(soughtNumber.get())), [])

  const onPause = useEffectEvent(searchText)
  useEffect(() => {
    if (typed === undefined) return
    const pause = setTimeout(() => void onPause(typed), SEARCH_DELAY_MS)
    return () => clearTimeout(pause)
  }, [typed])

  /** Nobody asked for it, so it says nothing. It comes after a filling that is under way, which may be too old. */
  const catchUp = async () => {
    if (fillings.current > 0) return false
    if (!isLoaded.current) return (await load(quietly)) !== undefined
    if (narrowedBy.current) return fill(searchCustomerConversation(narrowedBy.current()), () => {}, quietly)
    const onCaughtUp = (caught: { hasMore?: boolean }) => {
      setHasMore((old) => caught.hasMore ?? old)
      countUnread()
    }
    // Overtaken by a filling, it can't know that this one will succeed.
    return (await runCall(catchUpWithList(), onCaughtUp, quietly)) ?? false
  }
  const keepTrying = useKeepTrying()
  useLiveOpen(({ isFirst }) => {
    if (!isFirst || isLoaded.current) keepTrying(catchUp)
  })
  const onCustomerChange = useEffectEvent(() => keepTrying(catchUp))
  useEffect(() => customerChanges.subscribe(() => onCustomerChange()), [])

  // The filter screen calls it long after it was opened.
  const onFilter = useLatest((next: ConversationFilter) => {
    setTxtSearch(next.phone || next.name)
    void search(() => next)
  })

  return {
    face,
    activity,
    fields,
    filter,
    isFiltered,
    hasMore,
    txtSearch,
    filterCount: getFilterCount(filter, fields),

    whenSearchable,
    onRetry: () => void loadAgain(),
    onChangeSearch(text: string) {
      setTxtSearch(text)
      setTyped(text)
    },
    onSubmitSearch: () => void searchText(txtSearch),

    onPreset(preset: Preset | 'UNREAD') {
      setTxtSearch('')
      void search((known) => {
        const all = presetFilter(preset === 'UNREAD' ? 'ALL' : preset, known.fields)
        const { from, to, tags } = known.filter
        return {
          ...known.filter,
          ...all,
          ...(preset === 'UNREAD' && { from, to, tags, isUnread: true, filterType: undefined }),
        }
      })
    },
    onFilter,

    onRefresh: () => during('refreshing', isFiltered ? search((known) => known.filter, false) : load()),

    onEndReached() {
      if (face !== 'rows' || !hasMore || activity === 'paging' || fillings.current > 0) return
      const more = runCall(loadMoreConversations(), (page) => setHasMore(isOn(page.loadMoreConversations)), {
        covers: false,
      })
      void during('paging', more)
    },
  }
}

import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { customerChanges } from '@/app/calls/changed'
import { useKeepTrying } from '@/app/calls/keepTrying'
import { quietly, runCall, type CallOptions } from '@/app/calls/runCall'
import { checkEligibleReview } from '@/app/review'
import { isOn } from '@/app/values'
import { useLiveReturn } from '@/conversations/liveChannel'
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
  type Preset,
} from './conversationFilter'

const SEARCH_DELAY_MS = 1500

const countUnread = () => void runCall(getUnreadMessageCount(), undefined, quietly)

/**
 * The conversation list and what narrows it. The store owns the rows; this owns the filter, the pages, and the face
 * that the list shows.
 */
export function useConversationList() {
  const [face, setFace] = useState<'loading' | 'failed' | 'rows'>('loading')
  const [settings, setSettings] = useState<DialogFilterSettings>({})
  const [fields, setFields] = useState(() => fieldsOf())
  const [filter, setFilter] = useState(() => savedFilter(fields))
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

  const fill = async (
    call: Promise<ServiceResult<ConversationPage>>,
    onOk: (page: ConversationPage) => void,
    options: CallOptions,
  ) => {
    const onPage = (page: ConversationPage) => {
      onOk(page)
      isLoaded.current = true
      setFace('rows')
      setSettings(page.dialogFilterSettings ?? {})
      countUnread()
    }
    fillings.current += 1
    const isFilled = await runCall(call, onPage, options)
    fillings.current -= 1
    if (isFilled === false) setFace((old) => (old === 'loading' ? 'failed' : old))
    return isFilled
  }

  const load = (options: CallOptions = { covers: false }) =>
    fill(
      customerConversation(),
      (page) => {
        const known = fieldsOf(page.dialogFilterFieldValues ?? {})
        setFields(known)
        setFilter(savedFilter(known, page.dialogFilterSettings ?? {}))
        setFiltered(false)
        setHasMore(isOn(page.loadMoreConversations))
        narrowedBy.current = undefined
        void checkEligibleReview()
      },
      options,
    )

  const search = (next: ConversationFilter, covers = true) => {
    setTyped(undefined)
    setFilter(next)
    // Made anew for a catching up: overnight its days move on.
    const request = () => toSearch(next, fields, settings)
    const onOk = ({ dialogFilterSettings }: ConversationPage) => {
      narrowedBy.current = isNarrowed(next, fields) ? request : undefined
      // A search doesn't say whether more rows follow; the next page will.
      setHasMore(!narrowedBy.current)
      setFiltered(true)
      setFilter((old) => ({
        ...old,
        rememberDirection: dialogFilterSettings?.rememberDirection ?? false,
      }))
    }
    return fill(searchCustomerConversation(request()), onOk, { covers })
  }

  const during = async (what: typeof activity, work: Promise<unknown>) => {
    setActivity(what)
    await work
    setActivity((present) => (present === what ? undefined : present))
  }

  /** Digits look for a number, letters for a name; what was sought before is forgotten. */
  const searchText = (text: string) => during('searching', search({ ...filter, ...searchedFor(text) }, false))

  const onStart = useEffectEvent(load)
  // oxlint-disable-next-line react/set-state-in-effect -- the state changes when the server has answered
  useEffect(() => void onStart(), [])

  const onPause = useEffectEvent(searchText)
  useEffect(() => {
    if (typed === undefined) return
    const pause = setTimeout(() => void onPause(typed), SEARCH_DELAY_MS)
    return () => clearTimeout(pause)
  }, [typed])

  /** Nobody asked for it, so it says nothing. It comes after a filling that is under way, which may be too old. */
  const catchUp = async () => {
    if (fillings.current > 0) return false
    if (!isLoaded.current) return load(quietly)
    if (narrowedBy.current) return fill(searchCustomerConversation(narrowedBy.current()), () => {}, quietly)
    const onCaughtUp = (caught: { hasMore?: boolean }) => {
      setHasMore((old) => caught.hasMore ?? old)
      countUnread()
    }
    // Overtaken by a filling, it can't know that this one will succeed.
    return (await runCall(catchUpWithList(), onCaughtUp, quietly)) ?? false
  }
  const keepTrying = useKeepTrying()
  useLiveReturn(() => keepTrying(catchUp))
  const onCustomerChange = useEffectEvent(() => keepTrying(catchUp))
  useEffect(() => customerChanges.subscribe(() => onCustomerChange()), [])

  return {
    face,
    activity,
    fields,
    filter,
    isFiltered,
    hasMore,
    txtSearch,
    filterCount: getFilterCount(filter, fields),

    onRetry() {
      setFace('loading')
      void load()
    },
    onChangeSearch(text: string) {
      setTxtSearch(text)
      setTyped(text)
    },
    onSubmitSearch: () => void searchText(txtSearch),

    onPreset(preset: Preset | 'UNREAD') {
      setTxtSearch('')
      const all = presetFilter(preset === 'UNREAD' ? 'ALL' : preset, fields)
      const { from, to, tags } = filter
      void search({
        ...filter,
        ...all,
        ...(preset === 'UNREAD' && { from, to, tags, isUnread: true, filterType: undefined }),
      })
    },
    onFilter(next: ConversationFilter) {
      setTxtSearch(next.phone || next.name)
      void search(next)
    },

    onRefresh: () => during('refreshing', isFiltered ? search(filter, false) : load()),

    onEndReached() {
      if (face !== 'rows' || !hasMore || activity === 'paging' || fillings.current > 0) return
      const more = runCall(loadMoreConversations(), (page) => setHasMore(isOn(page.loadMoreConversations)), {
        covers: false,
      })
      void during('paging', more)
    },
  }
}

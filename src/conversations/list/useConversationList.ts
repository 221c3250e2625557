import { useDeferredValue, useEffect, useEffectEvent, useState } from 'react'
import { quietly, runCall } from '@/app/calls/runCall'
import { useStore } from '@/app/store'
import { useLiveReturn } from '@/conversations/liveChannel'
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
  // What is open beside or above the list is drawn first.
  const conversation = useDeferredValue(useStore('conversation').conversation)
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

  const fill = async (
    call: Promise<ServiceResult<ConversationPage>>,
    onOk: (page: ConversationPage) => void,
    covers = false,
  ) => {
    const onPage = (page: ConversationPage) => {
      onOk(page)
      setFace('rows')
      setHasMore(page.loadMoreConversations ?? false)
      setSettings(page.dialogFilterSettings ?? {})
      countUnread()
    }
    const isFilled = await runCall(call, onPage, { covers })
    if (isFilled === false) setFace((old) => (old === 'loading' ? 'failed' : old))
  }

  const load = () =>
    fill(customerConversation(), (page) => {
      const known = fieldsOf(page.dialogFilterFieldValues)
      setFields(known)
      setFilter(savedFilter(known, page.dialogFilterSettings))
      setFiltered(false)
    })

  const search = (next: ConversationFilter, covers = true) => {
    setTyped(undefined)
    setFilter(next)
    const onOk = ({ dialogFilterSettings }: ConversationPage) => {
      setFiltered(true)
      setFilter((shown) => ({
        ...shown,
        rememberDirection: dialogFilterSettings?.rememberDirection ?? false,
      }))
    }
    return fill(searchCustomerConversation(toSearch(next, fields, settings)), onOk, covers)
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

  /** Nobody asked for it, so it says nothing. */
  useLiveReturn(() => {
    const shown = isFiltered ? toSearch(filter, fields, settings) : undefined
    void runCall(catchUpWithList(shown), undefined, quietly)
    countUnread()
  })

  return {
    rows: conversation,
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
      if (face !== 'rows' || !hasMore || activity === 'paging') return
      const more = runCall(loadMoreConversations(), (page) => setHasMore(page.loadMoreConversations ?? false), {
        covers: false,
      })
      void during('paging', more)
    },
  }
}

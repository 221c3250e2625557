import {
  CommonActions,
  type NavigationContainerRef,
  type NavigationState,
  type ParamListBase,
} from '@react-navigation/native'

/**
 * A list hands its records to other screens as route parameters. Those are copies: an editor that started from an old
 * one would save old values back. So each record remembers its list, and is replaced by what the list holds now when an
 * editor opens, and in the views that are open.
 */
export type ListedRecord = {
  /** The record as the list holds it now; nothing when the list doesn't hold it any more */
  now: () => object | undefined
  /** Brings the list up to date. Returns nothing when it already is. `covers` the screen for somebody who waits. */
  refresh: (options: { covers: boolean }) => Promise<unknown> | undefined
}

const listed = new WeakMap<object, ListedRecord>()

/** Call it before a screen is opened with the record. */
export const rememberList = (record: object, list: ListedRecord) => void listed.set(record, list)

type Params = object | undefined

/** An editor has saved a record: what takes the place of the old one belongs to the same list. */
export function rememberSaved(before: Params, saved: object) {
  const [name, record] = listedIn(before) ?? []
  const now: unknown = name && (saved as Record<string, unknown>)[name]
  const list = listed.get(record)
  if (list && typeof now === 'object' && now !== null) listed.set(now, list)
}

const listedIn = (params: Params) =>
  Object.entries(params ?? {}).find(([, value]) => typeof value === 'object' && value !== null && listed.has(value))

const purposeOf = (params: Params) => String((params as { forWhat?: string } | undefined)?.forWhat ?? '')

/** An editor that only shows its record */
export const isView = (params: Params) => purposeOf(params).startsWith('VIEW')

/** It starts from a record, all of which it saves. */
export const isEditor = (params: Params) => /^(EDIT|COPY|NEW|ADD)/.test(purposeOf(params))

/** Calls `open` with the record as its list has it now, where an editor is to start from one. */
export function withCurrentRecord<P extends Params>(params: P, open: (params: P) => void) {
  const [name, record] = isEditor(params) ? (listedIn(params) ?? []) : []
  const list = name && listed.get(record)
  if (!list) return open(params)
  const openNow = () => open({ ...params, [name]: list.now() ?? record })
  const refreshing = list.refresh({ covers: true })
  if (refreshing) void refreshing.then(openNow)
  else openNow()
}

const routesIn = (state?: NavigationState): NavigationState['routes'][number][] =>
  (state?.routes ?? []).flatMap((route) => [route, ...routesIn(route.state as NavigationState | undefined)])

const openRecords = (container: NavigationContainerRef<ParamListBase>) =>
  routesIn(container.isReady() ? container.getRootState() : undefined).flatMap(({ key, params }) => {
    const [name, record] = isEditor(params) ? [] : (listedIn(params) ?? [])
    const list = name && listed.get(record)
    return list ? [{ key, name, record, list }] : []
  })

/** Brings the lists of all open screens up to date. A list that one of its views covers doesn't do that by itself. */
export const refreshOpenRecords = (container: NavigationContainerRef<ParamListBase>) =>
  openRecords(container).forEach(({ list }) => void list.refresh({ covers: false }))

/** Shows the records of all open screens as their lists have them now. An open editor is never touched. */
export function updateViews(container: NavigationContainerRef<ParamListBase>) {
  for (const { key, name, record, list } of openRecords(container)) {
    const now = list.now()
    if (now && now !== record) container.dispatch({ ...CommonActions.setParams({ [name]: now }), source: key })
  }
}

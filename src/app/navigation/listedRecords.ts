import {
  CommonActions,
  type NavigationContainerRef,
  type NavigationState,
  type ParamListBase,
} from '@react-navigation/native'

/**
 * Lists pass their records to other screens as route parameters, which don't change when the list is refetched. An editor
 * that started from such an old copy would save old values back. So this file remembers the list of each record. Before an
 * editor opens, and in views that are open, the record is replaced by the one that its list has now.
 */
export type ListedRecord = {
  /** The current record, or undefined if the list no longer has it */
  now: () => object | undefined
  /**
   * Refetches the list, or returns undefined if it is up to date. With `covers`, the busy overlay is shown meanwhile,
   * because the user is waiting.
   */
  refresh: (options: { covers: boolean }) => Promise<unknown> | undefined
}

const listed = new WeakMap<object, ListedRecord>()

/** Call this before you open a screen with a record of a list. */
export const rememberList = (record: object, list: ListedRecord) => void listed.set(record, list)

type Params = object | undefined

/** Call this when an editor has saved a record: remembers that the new record belongs to the list of the old one. */
export function rememberSaved(before: Params, saved: object) {
  const [name, record] = listedIn(before) ?? []
  const now: unknown = name && (saved as Record<string, unknown>)[name]
  const list = listed.get(record)
  if (list && typeof now === 'object' && now !== null) listed.set(now, list)
}

/** The first parameter that is a record of a list, as [name, record] */
const listedIn = (params: Params) =>
  Object.entries(params ?? {}).find(([, value]) => typeof value === 'object' && value !== null && listed.has(value))

const purposeOf = (params: Params) => String((params as { forWhat?: string } | undefined)?.forWhat ?? '')

/** Whether the screen only shows its record */
export const isView = (params: Params) => purposeOf(params).startsWith('VIEW')

/** Whether the screen starts from a record, and saves all of it */
export const isEditor = (params: Params) => /^(EDIT|COPY|NEW|ADD)/.test(purposeOf(params))

/** Calls `open` with the parameters. If they open an editor, refetches its list first and passes the current record. */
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

/**
 * Refetches the lists whose records are open in other screens. A list does this itself when it comes back into view, but
 * not while such a screen covers it.
 */
export const refreshOpenRecords = (container: NavigationContainerRef<ParamListBase>) =>
  openRecords(container).forEach(({ list }) => void list.refresh({ covers: false }))

/** Passes the current records to all open views. Open editors keep theirs, so that no input is lost. */
export function updateViews(container: NavigationContainerRef<ParamListBase>) {
  for (const { key, name, record, list } of openRecords(container)) {
    const now = list.now()
    if (now && now !== record) container.dispatch({ ...CommonActions.setParams({ [name]: now }), source: key })
  }
}

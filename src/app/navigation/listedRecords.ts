import {
  CommonActions,
  type NavigationContainerRef,
  type NavigationState,
  type ParamListBase,
} from '@react-navigation/native'

/**
 * Lists pass their records to other screens as route parameters, which don't change when the list is refetched. An
 * editor that started from such an old copy would save old values back. So this file remembers the list of each record.
 * Before an editor opens, and in views that are open, the record is replaced by the one that its list has now.
 */
export type ListedRecord = {
  /** The route of the list's screen */
  route: string
  /** The current record, or undefined if the list no longer has it */
  now: () => object | undefined
  /**
   * Refetches the list, or returns undefined if it is up to date. With `covers`, the busy overlay is shown meanwhile,
   * because the user is waiting.
   */
  refresh: (options: { covers: boolean }) => Promise<unknown> | undefined
}

const listed = new WeakMap<object, ListedRecord>()

export const listOf = (record: object) => listed.get(record)

/** Call this before you open a screen with a record of a list. */
export const rememberList = (record: object, list: ListedRecord) => void listed.set(record, list)

type Params = object | undefined

/** Call this when an editor has saved a record: remembers that the new record belongs to the list of the old one. */
export function rememberSaved(before: Params, saved: object) {
  for (const [name, now] of Object.entries(saved)) {
    const list = listed.get((before as Record<string, object> | undefined)?.[name] ?? {})
    if (list) listed.set(now, list)
  }
}

/** The parameters that are records of a list */
const listedIn = (params: Params) =>
  Object.entries(params ?? {}).flatMap(([name, record]) => {
    const list = listed.get(record)
    return list ? [{ name, record: record as object, list }] : []
  })

const purposeOf = (params: Params) => String((params as { forWhat?: string } | undefined)?.forWhat ?? '')

/** Whether the screen only shows its record */
export const isView = (params: Params) => purposeOf(params).startsWith('VIEW')

/** Whether the screen starts from a record, and saves all of it */
export const isEditor = (params: Params) => /^(EDIT|COPY|NEW|ADD)/.test(purposeOf(params))

/** Calls `open` with the parameters. If they open an editor, refetches its list first and passes the current record. */
export function withCurrentRecord<P extends Params>(params: P, open: (params: P) => void) {
  const records = isEditor(params) ? listedIn(params) : []
  if (records.length === 0) return open(params)
  const current = () => Object.fromEntries(records.map(({ name, record, list }) => [name, list.now() ?? record]))
  const openNow = () => open({ ...params, ...current() })
  const refreshing = records.flatMap(({ list }) => list.refresh({ covers: true }) ?? [])
  if (refreshing.length > 0) void Promise.all(refreshing).then(openNow)
  else openNow()
}

const routesIn = (state?: NavigationState): NavigationState['routes'][number][] =>
  (state?.routes ?? []).flatMap((route) => [route, ...routesIn(route.state as NavigationState | undefined)])

const openRecords = (container: NavigationContainerRef<ParamListBase>) =>
  routesIn(container.isReady() ? container.getRootState() : undefined).flatMap(({ key, params }) =>
    isEditor(params) ? [] : listedIn(params).map((each) => ({ key, ...each })),
  )

/**
 * Refetches the lists whose records are open in other screens. A list does this itself when it comes back into view,
 * but not while such a screen covers it.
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

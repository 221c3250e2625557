import {
  CommonActions,
  type NavigationContainerRef,
  type NavigationState,
  type ParamListBase,
} from '@react-navigation/native'
import { showProblem } from '@/app/toast'
import type { RouteName, Routes } from './routes'

/**
 * Lists pass their records to other screens as route parameters, which don't change when the list is refetched. An
 * editor that started from such an old copy would save old values back. So this file remembers the list of each record.
 * Before an editor opens, and in views that are open, the record is replaced by the one that its list has now.
 */
export type ListedRecord = {
  /** The route of the list's screen */
  route: string
  /** The record's id in that list */
  id: string
  /**
   * The current record. Undefined if the list no longer has it, or isn't up to date: then the record on the screen may
   * be newer.
   */
  now: () => object | undefined
  /** Whether the list still offers to edit this record */
  isEditable: (record: object) => boolean
  /**
   * Refetches the record, or returns undefined if it is up to date. With `forEditor`, the user is waiting: the busy
   * overlay is shown meanwhile, and the promise resolves to true only if that succeeds. The user has seen the failure.
   */
  refresh: (options: { forEditor: boolean }) => Promise<unknown> | undefined
}

const listed = new WeakMap<object, ListedRecord>()

export const listOf = (record: object) => listed.get(record)

/** Call this before you open a screen with a record of a list. */
export const rememberList = (record: object, list: ListedRecord) => void listed.set(record, list)

type Params = object | undefined

/**
 * The records that an editor has saved. Their list may no longer have them, for example because its search doesn't match
 * the new name. They can still be edited.
 */
const savedHere = new WeakSet<object>()

/** Call this when an editor has saved a record: remembers that the new record belongs to the list of the old one. */
export function rememberSaved(before: Params, saved: object) {
  for (const [name, now] of Object.entries(saved)) {
    const list = listed.get((before as Record<string, object> | undefined)?.[name] ?? {})
    if (!list) continue
    listed.set(now, list)
    savedHere.add(now)
  }
}

/** The parameters that are records of a list */
const listedIn = (params: Params) =>
  Object.entries(params ?? {}).flatMap(([name, record]) => {
    const list = listed.get(record)
    return list ? [{ name, record: record as object, list }] : []
  })

/** All values that the routes' parameter `forWhat` can have */
type ForWhat = NonNullable<Extract<Routes[RouteName], { forWhat?: string }>['forWhat']>

/**
 * What a screen does with the record in its parameters: it only shows the record, saves all of it, copies it into a new
 * one, or takes something from it, such as its phone number.
 */
type Purpose = 'shows' | 'edits' | 'copies' | 'takes'

const purposes: Record<ForWhat, Purpose> = {
  VIEW: 'shows',
  VIEW_TAG: 'shows',
  EDIT: 'edits',
  EDIT_TAG: 'edits',
  EDIT_CONTACT: 'edits',
  EDIT_TEMPLATE: 'edits',
  COPY: 'copies',
  COPY_TAG: 'copies',
  COPY_TEMPLATE: 'copies',
  NEW_TEMPLATE: 'copies',
  NEW_CONTACT: 'copies',
  ADD: 'copies',
  ADD_TAG: 'copies',
  ADD_CONTACT: 'copies',
  TAG: 'takes',
  TAG_SEARCH: 'takes',
  CONTACT: 'takes',
  FORWARD: 'takes',
  PENDING_SHARE: 'takes',
  DNT_CONTACT: 'takes',
  WRONG_CONTACT: 'takes',
  BLOCK_CONTACT: 'takes',
  RESTRICT_CONTACT: 'takes',
  '': 'takes',
}

function purposeOf(params: Params): Purpose {
  const { forWhat = '' } = (params ?? {}) as { forWhat?: ForWhat }
  return purposes[forWhat]
}

export const isView = (params: Params) => purposeOf(params) === 'shows'

/** A second editor of the same record would undo what the first one saves. */
export const isEditor = (params: Params) => purposeOf(params) === 'edits'

const startsFromRecord = (params: Params) => isEditor(params) || purposeOf(params) === 'copies'

/** Whether two screens of the same route show the same record */
export const haveSameRecord = (one: Params, other: Params) =>
  listedIn(one).some(({ list }) => listedIn(other).some((each) => each.list.id === list.id))

/**
 * Calls `open` with the parameters. If the screen starts from a record, refetches its list first and passes the current
 * record. If there is none, or it can't be edited any more, tells the user instead.
 */
export function withCurrentRecord<P extends Params>(params: P, open: (params: P) => void) {
  const records = startsFromRecord(params) ? listedIn(params) : []
  const openNow = () => {
    const current = records.map(({ name, record, list }) => ({
      name,
      now: list.now() ?? (savedHere.has(record) ? record : undefined),
      list,
    }))
    const problem = current.flatMap(({ now, list }) => {
      if (!now) return 'This has changed in the meantime. Please look for it again.'
      return isEditor(params) && !list.isEditable(now)
        ? 'This has changed in the meantime, and can no longer be edited.'
        : []
    })[0]
    if (problem) showProblem(problem)
    else open({ ...params, ...Object.fromEntries(current.map(({ name, now }) => [name, now])) })
  }
  const refreshing = records.flatMap(({ list }) => list.refresh({ forEditor: true }) ?? [])
  if (refreshing.length > 0) void Promise.all(refreshing).then((done) => done.every(Boolean) && openNow())
  else openNow()
}

const routesIn = (state?: NavigationState): NavigationState['routes'][number][] =>
  (state?.routes ?? []).flatMap((route) => [route, ...routesIn(route.state as NavigationState | undefined)])

const openRecords = (container: NavigationContainerRef<ParamListBase>) =>
  routesIn(container.isReady() ? container.getRootState() : undefined).flatMap(({ key, params }) =>
    startsFromRecord(params) ? [] : listedIn(params).map((each) => ({ key, ...each })),
  )

/**
 * Refetches the lists whose records are open in other screens. A list does this itself when it comes back into view,
 * but not while such a screen covers it.
 */
export const refreshOpenRecords = (container: NavigationContainerRef<ParamListBase>) =>
  openRecords(container).forEach(({ list }) => void list.refresh({ forEditor: false }))

/** Passes the current records to all open views. Open editors keep theirs, so that no input is lost. */
export function updateViews(container: NavigationContainerRef<ParamListBase>) {
  for (const { key, name, record, list } of openRecords(container)) {
    const now = list.now()
    if (now && now !== record) container.dispatch({ ...CommonActions.setParams({ [name]: now }), source: key })
  }
}

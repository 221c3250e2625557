import { WEEK_DAYS } from '@/app/weekDays'
import type { Office } from '@/services/records'
import type { TagLook } from './Tags'

/** An option that the user can choose. Forms store its `id` and show its `title`. */
export type Choice = { id: string; title: string; disabled?: boolean; tag?: TagLook }

/**
 * The part of a React Query result that widgets use. `data` is undefined while the query loads and if it has failed.
 */
export type QueryState<T> = { data: T | undefined; isError: boolean; isFetching: boolean; refetch: () => unknown }

/** The options of a control: a fixed list, or a query for a list from the server. */
export type Choices = readonly Choice[] | QueryState<readonly Choice[]>

type Named = { id: string | number; title: string | null | undefined } & Pick<Choice, 'disabled' | 'tag'>

export const toChoice = ({ id, title, disabled, tag }: Named): Choice => ({
  id: String(id),
  title: title || String(id),
  disabled,
  tag,
})

/** Creates choices whose id and title are the same. */
export const wordChoices = (words: readonly string[]): Choice[] => words.map((word) => ({ id: word, title: word }))

export const dayChoices: Choice[] = WEEK_DAYS.map(({ key, title }) => ({ id: key, title }))

/** Returns the query with its data converted by `change`. */
export const derived = <T, U>(
  { data, isError, isFetching, refetch }: QueryState<T>,
  change: (data: T) => U,
): QueryState<U> => ({
  data: data === undefined ? undefined : change(data),
  isError,
  isFetching,
  refetch,
})

/** Converts the records of a query to choices: `choicesOf(useCategories(), ({ id, name }) => ({ id, title: name }))` */
export const choicesOf = <T>(list: QueryState<readonly T[]>, nameOf: (record: T) => Named): QueryState<Choice[]> =>
  derived(list, (records) => records.map((record) => toChoice(nameOf(record))))

/** Adds an option at the top of a server's list, such as "None" or "All". */
export const withFirst = (first: Choice, choices: QueryState<readonly Choice[]>) =>
  derived(choices, (rest) => [first, ...rest])

type Tag = TagLook & { id: string | number }

/** The `tag` of the choice lets its row show the tag's colour. */
export const tagChoice = (tag: Tag) => toChoice({ id: tag.id, title: tag.tagName, tag })

export const tagChoices = (tags: QueryState<readonly Tag[]>) => choicesOf(tags, tagChoice)

export const officeChoices = (offices: QueryState<readonly Office[]>) =>
  choicesOf(offices, ({ officeId, officeName, name }) => ({ id: officeId, title: officeName || name }))

export const timeZoneChoices = (zones: QueryState<readonly { code: string; description?: string | null }[]>) =>
  choicesOf(zones, ({ code, description }) => ({ id: code, title: description }))

export const toQuery = (choices: Choices): QueryState<readonly Choice[]> =>
  'refetch' in choices ? choices : { data: choices, isError: false, isFetching: false, refetch() {} }

/**
 * Returns choices for ids that aren't in the list, for example of deleted records. Their titles come from `known`, or
 * are the ids themselves.
 */
export function unlisted(ids: readonly string[], list: readonly Choice[] = [], known: readonly Choice[] = []) {
  const listed = new Set(list.map(({ id }) => id))
  return [...new Set(ids)]
    .filter((id) => id !== '' && !listed.has(id))
    .map((id) => known.find((choice) => choice.id === id) ?? { id, title: id })
}

/**
 * The text of a closed field: the titles of the chosen ids. While the list is loading, "Loading…" is shown in place of
 * ids without a title.
 */
export function namesOf(
  ids: readonly string[],
  { data, isError }: QueryState<readonly Choice[]>,
  known?: readonly Choice[],
) {
  const chosen = [...unlisted(ids, data, known), ...(data ?? []).filter(({ id }) => ids.includes(id))]
  const isNameLate = !data && !isError && chosen.some(({ id, title }) => id === title)
  return isNameLate ? 'Loading…' : chosen.map(({ title }) => title).join(', ')
}

/** Lists with more rows than this get a search field. */
export const LONG_LIST = 15

export const matching = (choices: readonly Choice[], searchText: string) =>
  choices.filter(({ title }) => title.toLowerCase().includes(searchText.trim().toLowerCase()))

export const toggled = (ids: readonly string[], id: string) =>
  ids.includes(id) ? ids.filter((each) => each !== id) : [...ids, id]

import { WEEK_DAYS } from '@/app/weekDays'
import type { Office } from '@/services/records'
import type { Painted } from './Tags'

/** Something to choose. Forms hold its id; the title only names it. */
export type Choice = { id: string; title: string; disabled?: boolean; tag?: Painted }

/** What is read of a query. It has no `data` while it loads, nor when it has failed. */
export type QueryState<T> = { data: T | undefined; isError: boolean; isFetching: boolean; refetch: () => unknown }

/** A fixed list, or one that the server is asked for. */
export type Choices = readonly Choice[] | QueryState<readonly Choice[]>

type Named = { id: string | number; title: string | null | undefined } & Pick<Choice, 'disabled' | 'tag'>

export const toChoice = ({ id, title, disabled, tag }: Named): Choice => ({
  id: String(id),
  title: title || String(id),
  disabled,
  tag,
})

/** Choices whose ids are their titles. */
export const wordChoices = (words: readonly string[]): Choice[] => words.map((word) => ({ id: word, title: word }))

export const dayChoices: Choice[] = WEEK_DAYS.map(({ key, title }) => ({ id: key, title }))

/** The same query with other data, as soon as it has any. */
export const derived = <T, U>(
  { data, isError, isFetching, refetch }: QueryState<T>,
  change: (data: T) => U,
): QueryState<U> => ({
  data: data === undefined ? undefined : change(data),
  isError,
  isFetching,
  refetch,
})

/** `choicesOf(useCategories(), ({ id, name }) => ({ id, title: name }))` */
export const choicesOf = <T>(list: QueryState<readonly T[]>, nameOf: (record: T) => Named): QueryState<Choice[]> =>
  derived(list, (records) => records.map((record) => toChoice(nameOf(record))))

/** With a line of the screen's own above the server's, such as "None" or "All". */
export const withFirst = (first: Choice, choices: QueryState<readonly Choice[]>) =>
  derived(choices, (rest) => [first, ...rest])

type Tag = Painted & { id: string | number }

/** A tag's row shows its colour. */
export const tagChoice = (tag: Tag) => toChoice({ id: tag.id, title: tag.tagName, tag })

export const tagChoices = (tags: QueryState<readonly Tag[]>) => choicesOf(tags, tagChoice)

export const officeChoices = (offices: QueryState<readonly Office[]>) =>
  choicesOf(offices, ({ officeId, officeName, name }) => ({ id: officeId, title: officeName || name }))

export const timeZoneChoices = (zones: QueryState<readonly { code: string; description?: string | null }[]>) =>
  choicesOf(zones, ({ code, description }) => ({ id: code, title: description }))

export const asked = (choices: Choices): QueryState<readonly Choice[]> =>
  'refetch' in choices ? choices : { data: choices, isError: false, isFetching: false, refetch() {} }

/** The ids that the list doesn't hold, under the names that their record knows, else as they are. */
export function unlisted(ids: readonly string[], list: readonly Choice[] = [], known: readonly Choice[] = []) {
  const listed = new Set(list.map(({ id }) => id))
  return [...new Set(ids)]
    .filter((id) => id !== '' && !listed.has(id))
    .map((id) => known.find((choice) => choice.id === id) ?? { id, title: id })
}

/** What a closed field says of its ids. Bare ids aren't shown while their names may still come. */
export function namesOf(
  ids: readonly string[],
  { data, isError }: QueryState<readonly Choice[]>,
  known?: readonly Choice[],
) {
  const chosen = [...unlisted(ids, data, known), ...(data ?? []).filter(({ id }) => ids.includes(id))]
  const isNameLate = !data && !isError && chosen.some(({ id, title }) => id === title)
  return isNameLate ? 'Loading…' : chosen.map(({ title }) => title).join(', ')
}

/** From here on a list is quicker to search than to scroll. */
export const LONG_LIST = 15

export const matching = (choices: readonly Choice[], sought: string) =>
  choices.filter(({ title }) => title.toLowerCase().includes(sought.trim().toLowerCase()))

export const toggled = (ids: readonly string[], id: string) =>
  ids.includes(id) ? ids.filter((each) => each !== id) : [...ids, id]

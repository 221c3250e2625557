/** Something to choose. Forms hold its id; the title only names it. */
export type Choice = { id: string; title: string; disabled?: boolean }

/** What is read of a query. It has no `data` while it loads, nor when it has failed. */
export type Asked<T> = { data: T | undefined; isError: boolean; isFetching: boolean; refetch: () => unknown }

/** A fixed list, or one that the server is asked for. */
export type Choices = readonly Choice[] | Asked<readonly Choice[]>

type Named = { id: string | number; title: string | null | undefined; disabled?: boolean }

export const toChoice = ({ id, title, disabled }: Named): Choice => ({
  id: String(id),
  title: title || String(id),
  disabled,
})

/** `choicesOf(useOffices({}), (office) => ({ id: office.officeId, title: office.officeName }))` */
export const choicesOf = <T>(
  { data, isError, isFetching, refetch }: Asked<readonly T[]>,
  nameOf: (record: T) => Named,
): Asked<Choice[]> => ({ data: data?.map((record) => toChoice(nameOf(record))), isError, isFetching, refetch })

export const tagChoices = (tags: Asked<readonly { id: string | number; tagName?: string | null }[]>) =>
  choicesOf(tags, ({ id, tagName }) => ({ id, title: tagName }))

export const asked = (choices: Choices): Asked<readonly Choice[]> =>
  'refetch' in choices ? choices : { data: choices, isError: false, isFetching: false, refetch() {} }

/** The ids that the list doesn't hold, under the names that their record knows, else as they are. */
export function unlisted(ids: readonly string[], list: readonly Choice[] = [], known: readonly Choice[] = []) {
  const listed = new Set(list.map(({ id }) => id))
  return [...new Set(ids)]
    .filter((id) => id !== '' && !listed.has(id))
    .map((id) => known.find((choice) => choice.id === id) ?? { id, title: id })
}

export const matching = (choices: readonly Choice[], sought: string) =>
  choices.filter(({ title }) => title.toLowerCase().includes(sought.trim().toLowerCase()))

export const toggled = (ids: readonly string[], id: string) =>
  ids.includes(id) ? ids.filter((each) => each !== id) : [...ids, id]

import { isSameId } from '@/app/values'
import type { Id } from '@/services/records'

type Records = readonly { id: Id }[] | undefined

/** The lists that ids are looked up in. A list is undefined until it is loaded. */
export type Lists = { services?: Records; providers?: Records }

/** Forms hold ids as strings. Returns an id as the server's list has it, which may be a number. */
export const wireId = (id: string, list: Records): Id => list?.find((record) => isSameId(record.id, id))?.id ?? id

/** Like `wireId` for several ids, sorted like the list. Ids that aren't in the list come last. */
export function wireIds(ids: readonly string[], list: Records): Id[] {
  const listed = (list ?? []).map(({ id }) => id).filter((id) => ids.includes(String(id)))
  return [...listed, ...ids.filter((id) => !listed.some((other) => isSameId(other, id)))]
}

/** The position of a service or provider on the booking page, as the server expects it: "0" means none. */
export const wireSequence = (typed: string) => (Number.parseInt(typed, 10) > 0 ? typed.trim() : '0')

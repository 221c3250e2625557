import { isSameId } from '@/app/values'
import type { Id } from '@/services/records'

type Records = readonly { id: Id }[] | undefined

/** As far as they have arrived */
export type Lists = { services?: Records; providers?: Records }

/** Forms hold ids as texts. The server gets them back in the form in which its list gave them. */
export const wireId = (id: string, list: Records): Id => list?.find((record) => isSameId(record.id, id))?.id ?? id

/** In the order of the list; those that it doesn't hold follow. */
export function wireIds(ids: readonly string[], list: Records): Id[] {
  const listed = (list ?? []).map(({ id }) => id).filter((id) => ids.includes(String(id)))
  return [...listed, ...ids.filter((id) => !listed.some((other) => isSameId(other, id)))]
}

/** A place on the booking page; 0 is none. */
export const wireSequence = (typed: string) => (Number.parseInt(typed, 10) > 0 ? typed.trim() : '0')

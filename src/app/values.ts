/** Helpers for values that the server sends in several formats. All of them accept null and undefined. */

type Value = string | number | boolean | null | undefined

export const textOf = (value: unknown) => String(value ?? '')

/** 7 and "7" are the same id. A missing id equals nothing, not even another missing id. */
export const isSameId = (one: Value, other: Value) =>
  one != null && other != null && (typeof one === typeof other ? one === other : String(one) === String(other))

/**
 * Like `isSameId`, but also true if one of the ids is missing. For example, a record without a client matches every
 * client.
 */
export const mayBeSameId = (one: Value, other: Value) => !one || !other || isSameId(one, other)

/** Compares without regard to upper and lower case, which varies in the server's replies. */
export const isSameWord = (one: unknown, other: string) => textOf(one).toLowerCase() === other.toLowerCase()

/** True for `true`, "true", 1 and "1" */
export const isOn = (flag: Value) => ['true', '1'].includes(String(flag).toLowerCase())

/** "7, 8," → ['7', '8'] */
export const splitIds = (joined: unknown) =>
  textOf(joined)
    .split(',')
    .map((id) => id.trim())
    .filter(Boolean)

/** Joins the words that aren't empty with spaces: "Nora", never "Nora null". */
export const joinWords = (...words: Value[]) =>
  words
    .map((word) => textOf(word).trim())
    .filter(Boolean)
    .join(' ')

export const fullName = (person?: { firstName?: Value; lastName?: Value } | null) =>
  joinWords(person?.firstName, person?.lastName)

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Parses a JSON text. Returns undefined if it isn't valid. */
export function jsonIn(text: unknown): unknown {
  try {
    return JSON.parse(textOf(text))
  } catch {
    return undefined
  }
}

/** Accepts a list or its JSON text. Returns an empty list for anything else. */
export function listIn<T = unknown>(value: unknown): T[] {
  const list = typeof value === 'string' ? jsonIn(value) : value
  return Array.isArray(list) ? list : []
}

/** "48213: Harbor Lane Tax & Books": shows support users which client a record belongs to. */
export const clientLine = ({ clientId, clientName }: { clientId?: Value; clientName?: Value }) =>
  [clientId, clientName].filter(Boolean).join(': ')

/** Readers for what the server sends in more than one form. All of them take null for absent. */

type Value = string | number | boolean | null | undefined

export const textOf = (value: unknown) => String(value ?? '')

/** 7 and "7" are the same id; an absent one is the same as none. */
export const isSameId = (one: Value, other: Value) =>
  one != null && other != null && (typeof one === typeof other ? one === other : String(one) === String(other))

/** The same, or one of the two isn't named: a record that names no client fits each. */
export const mayBeSameId = (one: Value, other: Value) => !one || !other || isSameId(one, other)

/** Units, sides and names come back in any letter case. */
export const isSameWord = (one: unknown, other: string) => textOf(one).toLowerCase() === other.toLowerCase()

/** `true`, "true", 1 and "1" say yes. */
export const isOn = (flag: Value) => ['true', '1'].includes(String(flag).toLowerCase())

/** "7, 8," → ['7', '8'] */
export const splitIds = (joined: unknown) =>
  textOf(joined)
    .split(',')
    .map((id) => id.trim())
    .filter(Boolean)

/** The words that are there, with blanks between them: "Nora", never "Nora null". */
export const joinWords = (...words: Value[]) =>
  words
    .map((word) => textOf(word).trim())
    .filter(Boolean)
    .join(' ')

export const fullName = (person?: { firstName?: Value; lastName?: Value } | null) =>
  joinWords(person?.firstName, person?.lastName)

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** What a JSON text holds; nothing when it is none. */
export function jsonIn(text: unknown): unknown {
  try {
    return JSON.parse(textOf(text))
  } catch {
    return undefined
  }
}

/** A list that arrives as such, or as JSON text. Anything else is an empty one. */
export function listIn<T = unknown>(value: unknown): T[] {
  const list = typeof value === 'string' ? jsonIn(value) : value
  return Array.isArray(list) ? list : []
}

/** "48213: Harbor Lane Tax & Books", by which support users tell whose a record is. */
export const clientLine = ({ clientId, clientName }: { clientId?: Value; clientName?: Value }) =>
  [clientId, clientName].filter(Boolean).join(': ')

/** Readers for what the server sends in more than one form. All of them take null for absent. */

type Value = string | number | boolean | null | undefined

/** 7 and "7" are the same id; an absent one is the same as none. */
export const isSameId = (one: Value, other: Value) => one != null && other != null && String(one) === String(other)

/** `true`, "true", 1 and "1" say yes. */
export const isOn = (flag: Value) => ['true', '1'].includes(String(flag).toLowerCase())

/** "7, 8," → ['7', '8'] */
export const splitIds = (joined: Value) =>
  String(joined ?? '')
    .split(',')
    .map((id) => id.trim())
    .filter(Boolean)

/** The words that are there, with blanks between them: "Nora", never "Nora null". */
export const joinWords = (...words: Value[]) =>
  words
    .map((word) => String(word ?? '').trim())
    .filter(Boolean)
    .join(' ')

const isList = Array.isArray

/** Also true for a list that holds nothing but nulls. */
const isListOfRecords = (list: unknown[]) => list.every((element) => typeof element === 'object' && !isList(element))

/**
 * Removes null elements from a parsed reply's lists of records, which the screens then needn't check. Lists of texts
 * and tables (lists of rows) stay as they are: there the position of a value can matter.
 *
 * With `depth` 1 only the reply's own lists are searched, and not what is inside their records.
 */
export function dropNullElements(value: unknown, depth = Infinity) {
  if (typeof value !== 'object' || value === null || depth < 0) return
  if (!isList(value)) {
    for (const name in value) dropNullElements(value[name as keyof typeof value], depth - 1)
  } else if (isListOfRecords(value)) {
    if (value.includes(null)) value.splice(0, value.length, ...value.filter(Boolean))
    for (const record of value) dropNullElements(record, depth - 1)
  }
}

import { isRecord } from './fields'

const addsNullRecords = Boolean(process.env.QUILLORY_NULL_RECORDS)

/**
 * Serialises a reply with null for every field that is an empty string or an empty list, as the real server may send
 * it. With QUILLORY_NULL_RECORDS set, every list of objects also begins with a null.
 */
export const withNulls = (reply: object) =>
  JSON.stringify(reply, function (this: unknown, _name, value: unknown) {
    const isEmpty = value === '' || (Array.isArray(value) && value.length === 0)
    if (addsNullRecords && Array.isArray(value) && value.every(isRecord)) return [null, ...value]
    return isEmpty && isRecord(this) ? null : value
  })

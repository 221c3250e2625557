import { isRecord } from './fields'

const addsNullRecords = Boolean(process.env.QUILLORY_NULL_RECORDS)

/**
 * As a real server may, this one sends null for every member that is an empty text or an empty list. With
 * QUILLORY_NULL_RECORDS set, every list of records begins with a null as well.
 */
export const withNulls = (reply: object) =>
  JSON.stringify(reply, function (this: unknown, _name, value: unknown) {
    const isEmpty = value === '' || (Array.isArray(value) && value.length === 0)
    if (addsNullRecords && Array.isArray(value) && value.every(isRecord)) return [null, ...value]
    return isEmpty && isRecord(this) ? null : value
  })

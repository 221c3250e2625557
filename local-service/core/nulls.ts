import { isRecord } from './fields'

/** As a real server may, this one sends null for every member that is an empty text or an empty list. */
export const withNulls = (reply: object) =>
  JSON.stringify(reply, function (this: unknown, _name, value: unknown) {
    const isEmpty = value === '' || (Array.isArray(value) && value.length === 0)
    return isEmpty && isRecord(this) ? null : value
  })

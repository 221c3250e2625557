import { isRecord } from './values'

/** Fields whose values must never appear in a log or a crash report */
const secret =
  /token|password|pass$|^pass|secret|authorization|otp|code$|card|paymentProfile|cvv|ein$|signature|message(body|text)?$|textbody|username|email|phone|mobile|number|name$|notes|address|customFields/i

/** Whether the value is a text of several words, such as a message. Some replies have these in fields like "data". */
const isWritten = (value: unknown) => typeof value === 'string' && /\s/.test(value)

/** Returns a copy of `value` in which secrets and customers' data are replaced by "***". */
export function redact(value: unknown): unknown {
  if (Array.isArray(value)) return value.length > 3 ? `[${value.length} entries]` : value.map(redact)
  if (!isRecord(value)) return isWritten(value) ? '***' : value
  return Object.fromEntries(
    Object.entries(value).map(([key, inner]) => [key, secret.test(key) && inner ? '***' : redact(inner)]),
  )
}

/** Logs to the console during development. Does nothing in production builds and tests. */
export function log(label: string, value?: unknown) {
  if (__DEV__ && process.env.NODE_ENV !== 'test') console.log(label, redact(value) ?? '')
}

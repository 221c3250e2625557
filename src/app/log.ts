import { isRecord } from './values'

/** Names whose values never reach a log line or a crash report. */
const secret =
  /token|password|pass$|^pass|secret|authorization|otp|code$|card|paymentProfile|cvv|ein$|signature|message(body|text)?$|textbody|username|email|phone|mobile|number|name$/i

/** The same value with every secret and every word of a customer taken out. */
export function redact(value: unknown): unknown {
  if (Array.isArray(value)) return value.length > 3 ? `[${value.length} entries]` : value.map(redact)
  if (!isRecord(value)) return value
  return Object.fromEntries(
    Object.entries(value).map(([key, inner]) => [key, secret.test(key) && inner ? '***' : redact(inner)]),
  )
}

/** Developers' notes. Nothing is written in the app that customers install. */
export function log(label: string, value?: unknown) {
  if (__DEV__ && process.env.NODE_ENV !== 'test') console.log(label, redact(value) ?? '')
}

import * as Sentry from '@sentry/react-native'

/** Requests carry passwords and customers' texts in their addresses, so none of them becomes a trace. */
const tracesOfRequests = ['fetch', 'xhr', 'http']

export function startCrashReporter(dsn: string) {
  if (!dsn) return
  Sentry.init({
    dsn,
    sendDefaultPii: false,
    beforeBreadcrumb: (trace) => (tracesOfRequests.includes(trace.category ?? '') ? null : trace),
  })
}

export function reportCrash(line: string, error: Error) {
  Sentry.addBreadcrumb({ message: line })
  Sentry.captureException(error, { fingerprint: [line], extra: { line } })
}

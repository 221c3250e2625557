import * as Sentry from '@sentry/react-native'

/** Requests carry passwords and customers' texts in their addresses, so none of them becomes a trace. */
const isOfRequest = ({ category = '', type }: Sentry.Breadcrumb) =>
  type === 'http' || ['fetch', 'xhr', 'http'].includes(category)

/** The iOS side records requests by itself, past `beforeBreadcrumb`. The types don't list its options. */
const nativeOptions = {
  enableNetworkBreadcrumbs: false,
  enableNetworkTracking: false,
  enableCaptureFailedRequests: false,
}

export function startCrashReporter(dsn: string) {
  if (!dsn) return
  Sentry.init({
    dsn,
    sendDefaultPii: false,
    ...nativeOptions,
    beforeBreadcrumb: (trace) => (isOfRequest(trace) ? null : trace),
    beforeSend: (report) => ({ ...report, breadcrumbs: report.breadcrumbs?.filter((trace) => !isOfRequest(trace)) }),
  })
}

export function reportCrash(line: string, error: Error) {
  Sentry.addBreadcrumb({ message: line })
  Sentry.captureException(error, { fingerprint: [line], extra: { line } })
}

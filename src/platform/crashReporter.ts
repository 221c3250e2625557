import * as Sentry from '@sentry/react-native'

/** Requests have passwords and customers' messages in their addresses, so their breadcrumbs aren't sent. */
const isRequest = ({ category = '', type }: Sentry.Breadcrumb) =>
  type === 'http' || ['fetch', 'xhr', 'http'].includes(category)

/**
 * On iOS the native part of Sentry records requests without calling `beforeBreadcrumb`. The types of
 * @sentry/react-native 7.11 lack these options, so they are spread into `init`. Inline them when the types have them.
 */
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
    beforeBreadcrumb: (breadcrumb) => (isRequest(breadcrumb) ? null : breadcrumb),
    beforeSend: (report) => ({
      ...report,
      breadcrumbs: report.breadcrumbs?.filter((breadcrumb) => !isRequest(breadcrumb)),
    }),
  })
}

export function reportCrash(line: string, error: Error) {
  Sentry.addBreadcrumb({ message: line })
  Sentry.captureException(error, { fingerprint: [line], extra: { line } })
}

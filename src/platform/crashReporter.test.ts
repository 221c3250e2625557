import { init, type ErrorEvent } from '@sentry/react-native'
import { startCrashReporter } from './crashReporter'

it('removes the breadcrumbs of requests from a report, whether JavaScript or the native side recorded them', () => {
  startCrashReporter('https://key@crashes.example/1')
  const [options] = jest.mocked(init).mock.lastCall ?? []
  const breadcrumbs = [{ type: 'http', data: { 'http.query': 'password=secret' } }, { message: 'Chat: failed' }]
  expect(options).toMatchObject({ enableNetworkBreadcrumbs: false })
  expect(options?.beforeSend?.({ breadcrumbs } as ErrorEvent, {})).toEqual({ breadcrumbs: [breadcrumbs[1]] })
})

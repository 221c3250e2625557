import { init, type ErrorEvent } from '@sentry/react-native'
import { startCrashReporter } from './crashReporter'

it('sends no trace of a request with a report, whoever recorded it', () => {
  startCrashReporter('https://key@crashes.example/1')
  const [options] = jest.mocked(init).mock.lastCall ?? []
  const breadcrumbs = [{ type: 'http', data: { 'http.query': 'password=secret' } }, { message: 'Chat: failed' }]
  expect(options).toMatchObject({ enableNetworkBreadcrumbs: false })
  expect(options?.beforeSend?.({ breadcrumbs } as ErrorEvent, {})).toEqual({ breadcrumbs: [breadcrumbs[1]] })
})

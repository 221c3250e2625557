import { signInAs, withService } from '@/testing/service'
import { appointmentServer, del, download, post } from './send'

const service = withService()
const lastRequest = async () => (await service.dev('/dev/requests')).at(-1)

beforeEach(() => signInAs('owner'))

it('encodes an id so that it can’t change the path', async () => {
  await service.dev('/dev/fault', { path: 'mossgate/contacts/..%2Fa%3Fb=1%23.json', body: { status: 'success' } })
  await del('deleteContact', {}, { id: '../a?b=1#' }).catch(() => undefined)
  expect(await lastRequest()).toMatchObject({
    path: expect.stringMatching(/^\/mossgate\/contacts\/[^/]+\.json$/),
    query: { tokenId: '***' },
  })
})

it('sends a complete form again after the token has expired', async () => {
  const body = new FormData()
  body.append('groupTextRequest', new File(['{}'], '1.json', { type: 'application/json' }))
  await service.dev('/dev/fault', { path: 'mossgate/sendGroupText.json', status: 401 })
  await service.dev('/dev/fault', { path: 'mossgate/sendGroupText.json', body: { status: 'success' } })
  expect(await post('sendGroupText', {}, { body, tokenIn: 'body' })).toMatchObject({ status: true })
  expect(await lastRequest()).toMatchObject({ auth: 'bearer', parts: [{ name: 'groupTextRequest', size: 2 }] })
})

it.each([
  [true, true],
  ['true', false],
  ['success', false],
  [false, false],
])('reads the appointment server’s status %j as success: %j', async (status, isYes) => {
  await service.dev('/dev/fault', { path: 'api/v1/link', body: { status } })
  expect(await appointmentServer.del('getLinks', {}, { body: { id: 7 } })).toMatchObject({ status: isYes })
  const { query, body } = (await lastRequest()) ?? {}
  expect({ query, body }).toEqual({ query: {}, body: { id: 7 } })
})

it('doesn’t end the session when the appointment server reports it as expired', async () => {
  const body = { status: false, sessionExpired: 'true', message: 'No.' }
  await service.dev('/dev/fault', { path: 'api/v1/link', body })
  expect(await appointmentServer.get('getLinks')).toMatchObject({ status: false, message: 'No.', expire: false })
})

it('returns a file, or a refusal if the server sends one instead', async () => {
  const path = 'mossgate/getMonthWiseInvoice.json'
  await service.dev('/dev/fault', { path, body: 'a,b' })
  expect(await download('getMonthWiseInvoice')).toMatchObject({
    status: true,
    data: { type: 'text/plain', bytes: { length: 3 } },
  })
  await service.dev('/dev/fault', { path, body: { status: 'error', message: 'No invoice.' } })
  expect(await download('getMonthWiseInvoice')).toMatchObject({ status: false, message: 'No invoice.' })
  for (const body of [' ["No invoice."]', '"No invoice."', '<p>No invoice.</p>']) {
    await service.dev('/dev/fault', { path, body })
    expect(await download('getMonthWiseInvoice')).toMatchObject({ status: false })
  }
})

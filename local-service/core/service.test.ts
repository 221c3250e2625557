import { once } from 'node:events'
import { request } from 'node:http'
import { send, signInUser, withService, withUser } from '../testClient'

const service = withService()
const owner = withUser(service, 'owner')

describe('a wrong request is refused in plain words', () => {
  const number = { customerNumber: '(555) 010-2213' }
  const cases: [string, number, RegExp, () => ReturnType<typeof send>][] = [
    ['an unknown endpoint', 404, /endpoint is unknown/, () => owner.get('getEverything')],
    ['the wrong method', 405, /sent with POST/, () => owner.get('sendMessage')],
    ['a missing field', 400, /customerNumber is missing in the query/, () => owner.post('sendMessage')],
    [
      'an unknown field',
      400,
      /text is unknown in the query/,
      () => owner.post('sendMessage', { ...number, text: 'Hi' }),
    ],
    [
      'a wrong value',
      400,
      /officeId must be a whole/,
      () => owner.post('sendMessage', { ...number, officeId: 'main' }),
    ],
    [
      'a field in the wrong place',
      400,
      /customerNumber does not belong in the body/,
      () => owner.post('sendMessage', {}, number),
    ],
    [
      'a form where none is taken',
      400,
      /form has a part/,
      () => {
        const form = new FormData()
        form.append('file1', 'text')
        return owner.post('markAsUnread', {}, form)
      },
    ],
    ['another token in the query', 400, /tokenId differs/, () => owner.get('getOffices', { tokenId: 'other' })],
    ['no token', 401, /access token/, () => send(service.url, 'mossgate/welcome.json', {})],
    [
      'an unknown app',
      401,
      /app is unknown/,
      () => send(service.url, 'oauth/token', { method: 'POST', query: { grant_type: 'password' } }),
    ],
  ]
  it.each(cases)('%s', async (_, code, words, call) => {
    const reply = await call()
    expect(reply).toEqual({ code, data: { status: 'error', message: expect.stringMatching(words) } })
  })

  it.each([
    ['https://evil.example', 403],
    ['null', 403],
    ['http://localhost:8081', 200],
  ])('a request from a page of %s gets a %s', async (Origin, code) => {
    const headers = { ...owner.headers, Origin }
    const reply = await fetch(`${service.url}/mossgate/getOffices.json?tokenId=${owner.tokenId}`, { headers })
    expect(reply.status).toBe(code)
  })

  it('a body that is too large', async () => {
    const headers = { 'Content-Length': 26 * 1024 * 1024 }
    const upload = request(`${service.url}/mossgate/sendMessage.json`, { method: 'POST', headers })
    upload.flushHeaders()
    const [reply] = await once(upload, 'response')
    expect(reply.statusCode).toBe(413)
    upload.destroy()
  })
})

it('accepts spaces in a query as "%20" and as "+"', async () => {
  const { data } = await send(service.url, 'mossgate/getConversationHistory.json', {
    headers: owner.headers,
    query: {
      tokenId: owner.tokenId,
      customerNumber: '(555) 010-2213',
      fromDate: '2000-01-01',
      toDate: '2100-01-01',
    },
  })
  const address = `${service.url}/mossgate/getConversationHistory.json?tokenId=${owner.tokenId}`
  const dates = 'fromDate=2000-01-01&toDate=2100-01-01'
  const plus = await fetch(`${address}&customerNumber=(555)+010-2213&${dates}`, {
    headers: owner.headers,
  })
  expect(await plus.json()).toEqual(data)
})

it('records requests without their secrets', async () => {
  await service.dev('/dev/reset')
  await signInUser(service.url, 'owner')
  await owner.post('sendMessage', { customerNumber: '5550102213', messageBody: 'a+b & c' })
  const [token, message, ...more] = await service.dev('/dev/requests')
  expect(more).toEqual([])
  expect(token).toMatchObject({
    path: '/oauth/token',
    auth: 'basic',
    query: { username: 'owner', password: '***' },
  })
  expect(message).toEqual({
    method: 'POST',
    path: '/mossgate/sendMessage.json',
    query: { tokenId: '***', customerNumber: '5550102213', messageBody: 'a+b & c' },
    body: {},
    auth: 'bearer',
    contentType: 'application/json',
  })
})

describe('faults', () => {
  const path = 'mossgate/sendMessage.json'
  const text = { customerNumber: '(555) 010-2213', messageBody: 'Once' }
  const newest = async () => (await owner.get('getCustomerConversations')).data.customerConversations[0]?.messageText

  it('replace the response as many times as requested', async () => {
    await service.dev('/dev/fault', { path, status: 503, body: { message: 'Back soon' }, times: 2 })
    await service.dev('/dev/fault', { path: '/mossgate/getOffices.json', method: 'POST', status: 500 })
    for (const _ of [1, 2])
      expect(await owner.post('sendMessage', text)).toEqual({ code: 503, data: { message: 'Back soon' } })
    expect(await newest()).not.toBe('Once')
    expect((await owner.post('sendMessage', text)).data.status).toBe('success')
    expect((await owner.get('getOffices')).code).toBe(200)
  })

  it('cut the connection before or after the request is handled', async () => {
    await service.dev('/dev/fault', { path, drop: 'before' })
    await expect(owner.post('sendMessage', text)).rejects.toThrow()
    expect(await newest()).not.toBe('Once')
    await service.dev('/dev/fault', { path, drop: 'after' })
    await expect(owner.post('sendMessage', text)).rejects.toThrow()
    expect(await newest()).toBe('Once')
  })
})

it('goes offline for a while and keeps its state', async () => {
  await owner.post('sendMessage', { customerNumber: '(555) 010-2213', messageBody: 'Still here' })
  await service.dev('/dev/offline')
  await expect(owner.get('getOffices')).rejects.toThrow()
  await service.dev('/dev/online')
  const { data } = await owner.get('getCustomerConversations')
  expect(data.customerConversations[0]?.messageText).toBe('Still here')
})

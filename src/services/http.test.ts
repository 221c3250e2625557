import type { UploadRequest } from '@/testing/uploads'
import { HttpError, requestAddress, requestFile, sendRequest } from './http'

beforeEach(() => jest.useFakeTimers())
afterEach(() => jest.useRealTimers())

const never = new Promise<never>(() => {})
const fetchSpy = jest.spyOn(globalThis, 'fetch')

/** Returns a function that lets time pass and resolves to the call's outcome, or to "waiting". */
function follow(call: Promise<unknown>) {
  let outcome: unknown = 'waiting'
  call.then(
    (reply) => (outcome = reply),
    (error) => (outcome = error),
  )
  return async (seconds: number) => {
    await jest.advanceTimersByTimeAsync(seconds * 1000)
    return outcome
  }
}

it.each([
  ['a call', () => sendRequest('GET', 'welcome')],
  ['a download', () => requestAddress('https://quillory.example/letter.pdf')],
])('aborts %s that is never answered, and turns off the HTTP cache', async (_, ask) => {
  fetchSpy.mockReturnValue(never)
  const after = follow(ask())
  expect(await after(59)).toBe('waiting')
  expect(await after(2)).toBeInstanceOf(HttpError)
  expect(fetchSpy.mock.lastCall?.[1]).toMatchObject({ signal: { aborted: true }, cache: 'no-store' })
})

it('lets an upload take any time while data moves, and aborts it when it stalls', async () => {
  fetchSpy.mockReturnValue(never)
  const sent = jest.spyOn(XMLHttpRequest.prototype, 'send')
  const after = follow(sendRequest('POST', 'sendMessage', { body: new FormData() }))
  const [request] = sent.mock.contexts as unknown as UploadRequest[]
  for (const _ of [1, 2, 3]) {
    expect(await after(50)).toBe('waiting')
    request?.upload.onprogress?.()
  }
  expect(await after(59)).toBe('waiting')
  expect(await after(2)).toBeInstanceOf(HttpError)
  expect(fetchSpy.mock.lastCall?.[1]).toMatchObject({ signal: { aborted: true } })
})

it.each([
  ['keeps coming', async () => ({ done: true }), { file: { bytes: new Uint8Array([1, 2, 3]), type: '' } }],
  ['stalls', () => never, new HttpError()],
])('waits for the next piece of a slow download, which %s', async (_, atLast, outcome) => {
  const pieces = [1, 2, 3]
  const read = () => {
    const piece = pieces.shift()
    if (!piece) return atLast()
    return new Promise((resolve) => setTimeout(resolve, 50_000, { value: new Uint8Array([piece]) }))
  }
  fetchSpy.mockResolvedValue({ ok: true, headers: new Headers(), body: { getReader: () => ({ read }) } } as Response)
  const after = follow(requestFile('getMonthWiseInvoice', {}))
  expect(await after(149)).toBe('waiting')
  expect(await after(62)).toEqual(outcome)
})

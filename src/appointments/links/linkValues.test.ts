import { previewOf, toValues } from './linkValues'

const base = 'https://book.quillory.example'
const providers = [
  { id: 1, client_hash: 'first' },
  { id: '2', client_hash: 'second' },
]

it.each([
  ['', '', ''],
  ['2', '', '/second'],
  ['', 'spring', '/first/spring'],
  ['2', ' a b/c?d#é ', '/second/a%20b%2Fc%3Fd%23%C3%A9'],
  ['2', '\uD83D', '/second/%EF%BF%BD'],
])('previews provider "%s" with identifier %j', (id_users_provider, identifier, path) =>
  expect(previewOf({ ...toValues(), id_users_provider, identifier }, providers)).toBe(base + path),
)

it('reads provider 0 as none, and a numeric identifier as text', () =>
  expect(toValues({ id: 1, id_users_provider: 0, identifier: 2026 })).toMatchObject({
    id_users_provider: '',
    identifier: '2026',
  }))

it('shows a stored link’s own address while the providers aren’t loaded, but not for a changed identifier', () => {
  const link = { id: 1, id_users_provider: 2, identifier: 'spring', booking_link: `${base}/second/spring` }
  expect(previewOf(toValues(link), undefined, link)).toBe(link.booking_link)
  expect(previewOf({ ...toValues(link), identifier: 'fall' }, undefined, link)).toBe(base)
})

import { ownTimeZone } from './ownTimeZone'

const codes = ['EST', 'CST', 'MST', 'PST'].map((code) => ({ code }))
const places = ['America/New_York', 'Pacific/Auckland', 'America/Los_Angeles'].map((code) => ({ code }))
const described = [
  { code: '1', description: 'Eastern Time' },
  { code: '2', description: '(GMT-08:00) Pacific Time' },
]

it.each([
  ['America/Los_Angeles', 480, codes, 'PST'],
  ['America/Phoenix', 420, codes, 'MST'],
  ['America/Los_Angeles', 480, described, '2'],
  ['America/Los_Angeles', 480, places, 'America/Los_Angeles'],
  ['America/Vancouver', 480, places, 'America/New_York'],
  ['Asia/Tokyo', -540, codes, 'EST'],
  ['America/Los_Angeles', 480, [], undefined],
])('finds the time zone of a phone in %s, %i minutes behind UTC, in %j', (place, offset, zones, code) =>
  expect(ownTimeZone(zones, place, offset)).toBe(code),
)

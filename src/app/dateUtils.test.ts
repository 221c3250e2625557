import { messageTime, serverMs } from './dateUtils'

const inUtc = Date.UTC(2026, 2, 5, 15, 7)
const onDevice = new Date(2026, 2, 5, 15, 7).getTime()

it.each([
  ['2026-03-05T15:07:00Z', inUtc],
  ['2026-03-05T10:07:00.000-05:00', inUtc],
  ['2026-03-05T20:37:00.000+0530', inUtc],
  ['2026-03-05 15:07:00.123456+00', inUtc + 123],
  [inUtc, inUtc],
  [String(inUtc), inUtc],
  ['2026-03-05 15:07:00.0', onDevice],
  ['2026-03-05 15:07', onDevice],
  ['03/05/2026 03:07 PM', onDevice],
  ['Mar 5, 2026 3:07:00 PM', onDevice],
  ['2026-03-05', new Date(2026, 2, 5).getTime()],
])('reads the server’s time %j', (text, ms) => expect(serverMs(text)).toBe(ms))

it.each([null, undefined, '', 'soon'])('shows no time for %j', (text) => expect(messageTime(text, 'h:mm A')).toBe(''))

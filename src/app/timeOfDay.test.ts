import { movedEnd, readDay, readTime, showTime, timeOf, wireTime } from './timeOfDay'

it.each([
  ['09:05 PM', '9:05 PM', '09:05 PM'],
  ['9:05 am', '9:05 AM', '09:05 AM'],
  ['12:00 AM', '12:00 AM', '12:00 AM'],
  ['12:30 PM', '12:30 PM', '12:30 PM'],
  ['00:15', '12:15 AM', '12:15 AM'],
  ['14:30:00', '2:30 PM', '02:30 PM'],
])('shows %s as %s and sends it as %s', (stored, shown, sent) => {
  const time = readTime(stored) ?? ''
  expect([showTime(time), wireTime(time)]).toEqual([shown, sent])
})

it.each([null, undefined, '', 'noon', '24:00', '13:00 PM', '9:5'])('finds no time in %j', (stored) => {
  expect(readTime(stored)).toBeUndefined()
})

it.each([
  ['past its end', '18:00', ['10:00', '14:00'], '22:00'],
  ['onto its end', '02:00 PM', ['10:00 AM', '02:00 PM'], '18:00'],
  ['late into the evening', '23:30', ['10:00', '14:00'], '23:59'],
  ['before its end', '13:59', ['10:00', '14:00'], undefined],
  ['though it lasts until midnight', '18:00', ['10:00', '24:00'], undefined],
  ['though it lasts past midnight', '19:00', ['18:00', '02:00'], undefined],
  ['for the first time', '18:00', ['', '14:00'], undefined],
])('a time range whose start is moved %s to %s, from %j, gets the end %j', (_case, start, [from, to], end) => {
  const moved = movedEnd(start, from, to)
  expect(moved && timeOf(moved)).toBe(end)
})

it.each([
  ['2025-03-07', '2025-03-07'],
  ['2025-3-7', '2025-03-07'],
  ['2025-03-07T00:00:00Z', '2025-03-07'],
  ['3/7/2025', '2025-03-07'],
  ['Mar 7, 2025 10:00 AM', '2025-03-07'],
  ['2025-02-30', undefined],
  ['soon', undefined],
  [null, undefined],
])('reads the day %j as %j', (stored, day) => expect(readDay(stored)).toBe(day))

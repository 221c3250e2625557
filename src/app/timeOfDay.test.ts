import { readDay, readTime, wireTime, showTime } from './timeOfDay'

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
  ['2025-03-07', '2025-03-07'],
  ['2025-3-7', '2025-03-07'],
  ['2025-03-07T00:00:00Z', '2025-03-07'],
  ['3/7/2025', '2025-03-07'],
  ['Mar 7, 2025 10:00 AM', '2025-03-07'],
  ['2025-02-30', undefined],
  ['soon', undefined],
  [null, undefined],
])('reads the day %j as %j', (stored, day) => expect(readDay(stored)).toBe(day))

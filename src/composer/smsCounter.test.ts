import { getCountSMS } from './smsCounter'

it.each([
  ['', 1, 0, 160],
  ['a'.repeat(160), 1, 160, 160],
  ['a'.repeat(161), 2, 161, 153],
  ['€'.repeat(80), 1, 160, 160],
  [`${'a'.repeat(152)}€${'a'.repeat(152)}`, 3, 306, 153],
  ['It’s here', 1, 9, 70],
  ['🙂'.repeat(35), 1, 70, 70],
  ['🙂'.repeat(67), 3, 134, 67],
])('counts the segments of %j', (text, messages, length, per_message) => {
  expect(getCountSMS(text)).toEqual({ messages, length, per_message })
})

import { insertCanned } from './canned'

const hello = insertCanned({ text: 'Sir,', media: ['1'] }, { text: 'hello.', media: ['1', '2'] })
it.each([
  ['replaces the last one', hello, { text: 'Sir, bye.', media: ['1', '3'] }],
  ['follows a changed text', { ...hello, text: 'Hello' }, { text: 'Hello bye.', media: ['1', '2', '3'] }],
  ['stays without a file that was removed', { ...hello, media: [] }, { text: 'Sir, hello. bye.', media: ['3'] }],
])('a canned message %s', (_, now, filled) => {
  expect(insertCanned(now, { text: 'bye.', media: ['3'] })).toMatchObject(filled)
})

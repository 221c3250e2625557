import { linkAddress } from './linkAddress'

it.each([
  [' quillory.example/book ', 'https://quillory.example/book'],
  ['http://quillory.example', 'http://quillory.example'],
  ['nora@quillory.example', 'mailto:nora@quillory.example'],
  ['javascript:alert(document.domain)', undefined],
  ['our site', undefined],
  ['', undefined],
])('reads "%s" as %s', (typed, address) => expect(linkAddress(typed)).toBe(address))

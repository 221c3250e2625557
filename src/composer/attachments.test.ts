import { splitIds } from '@/app/values'
import { keys } from '@/calls/keys'
import { queryClient } from '@/calls/queries'
import { mimeOf, safeName } from '@/platform/localFile'
import { encodedOnce } from '@/services/attachments'
import { isValidateAttachmentSize, isValidAttachmentFile, kindOf, libraryIds } from './attachments'

const file = (size: number) => ({ path: `file:///${size}`, name: 'scan.pdf', mime: 'application/pdf', size })

it.each([
  ['https://files.example/a/photo.JPG', 'image'],
  ['https://files.example/photo.jpg?signature=a.b/c', 'image'],
  ['take #2.mov', 'video'],
  ['https://files.example/png/unnamed', 'file'],
  ['', 'file'],
])('recognizes the kind of %j as %s', (name, kind) => expect(kindOf(name).kind).toBe(kind))

it('sends only the ids of library files to the server, and no empty ids', () => {
  expect(libraryIds([...splitIds('12,,14,'), file(1), ...splitIds(7), ...splitIds(null)])).toBe('12,14,7')
})

it('accepts files of up to 3.5 MB and messages of up to 10 MB, and not a byte more', () => {
  queryClient.setQueryData([...keys.mediaLibrary, undefined], [{ mediaFileId: 12, fileSize: '485000' }])
  expect([3_670_016, 3_670_017].map((size) => isValidAttachmentFile(file(size)))).toEqual([true, false])
  expect([760, 761].map((rest) => isValidateAttachmentSize([file(10_000_000), '12', '999', file(rest)]))).toEqual([
    true,
    false,
  ])
})

it.each([
  ['https://files.example/my form.pdf?a=1&b=2', 'https://files.example/my%20form.pdf?a=1&b=2'],
  ['https://files.example/my%20form.pdf', 'https://files.example/my%20form.pdf'],
  ['https://files.example/100% ü.pdf', 'https://files.example/100%25%20%C3%BC.pdf'],
])('encodes %s once', (url, encoded) => expect(encodedOnce(url)).toBe(encoded))

it.each(['../../secrets.db', '..', '1.x%2F..%2F..', 'a\\..\\b', ''])(
  'keeps a file named "%s" in its folder',
  (name) => {
    expect(safeName(name)).toMatch(/^[^./\\%][^/\\%]*$/)
  },
)

it('gives a file of an unknown kind the MIME type application/octet-stream', () => {
  expect(['clip.MOV', 'notes.xyz', 'a.constructor'].map((name) => mimeOf(name))).toEqual([
    'video/quicktime',
    'application/octet-stream',
    'application/octet-stream',
  ])
})

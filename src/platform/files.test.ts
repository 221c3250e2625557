import { Directory, File, Paths } from 'expo-file-system'
import { adoptFile, forgetFiles, keepBytes } from './files'

jest.mock('expo-file-system', () => require('@/testing/fileSystem'))
jest.mock('expo-image', () => ({ Image: { clearDiskCache: jest.fn(), clearMemoryCache: jest.fn() } }))

it('deletes all files of the user at sign-out', async () => {
  const downloaded = await keepBytes('letter.pdf', new Uint8Array([1]))
  // iOS puts a pasted picture into its temporary folder. Android puts a copied one into `.clipboard`.
  const pasted = new File(Paths.document, '../pasted.png')
  pasted.write('picture')
  const adopted = await adoptFile(pasted.uri)
  const clipboard = new Directory(Paths.cache, '.clipboard')
  clipboard.create()
  new File(clipboard, 'copied.jpeg').write('picture')
  expect(adopted).toMatchObject({ name: 'pasted.png', mime: 'image/png', size: 7 })

  await forgetFiles()
  expect([downloaded.path, pasted.uri, adopted.path].filter((path) => new File(path).exists)).toEqual([])
  expect(clipboard.list()).toEqual([])
})

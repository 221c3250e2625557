import { Directory, File, Paths } from 'expo-file-system'
import { adoptFile, forgetFiles, keepBytes } from './files'

jest.mock('expo-file-system', () => require('@/testing/fileSystem'))
jest.mock('expo-image', () => ({ Image: { clearDiskCache: jest.fn(), clearMemoryCache: jest.fn() } }))

it('leaves no file of the user’s behind at a sign-out', async () => {
  const downloaded = await keepBytes('letter.pdf', new Uint8Array([1]))
  // iOS puts a pasted picture among its temporary files, Android a copied one into a folder that it makes only once.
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

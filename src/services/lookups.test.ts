import { dataOf } from '@/calls/runCall'
import { signInAs, withService } from '@/testing/service'
import { getFileAt } from './attachments'
import { getAllFilterContacts } from './contacts'
import { getAllDataRows } from './dataFiles'
import { getExpandURL, getShortenURL } from './shortLinks'

const service = withService()
beforeEach(() => signInAs('owner'))

it('expands a short link to the whole long one, with its query', async () => {
  const originalUrl = 'https://tax.example/a?b=1&c=2,3#d'
  const short = await dataOf(getShortenURL({ originalUrl }))
  expect(await dataOf(getExpandURL({ shortcode: short?.split('/').at(-1) ?? '' }))).toBe(originalUrl)
})

it('finds contacts by one field', async () => {
  const found = await dataOf(getAllFilterContacts({ pageNum: 1, filterType: 'phoneMobile', filterKey: '0102213' }))
  expect(found).toMatchObject({ total: 1, contacts: [{ firstName: 'Ines' }] })
})

it('fetches files from the server and over https, but never this device’s own', async () => {
  expect(await getFileAt(`${service.url}/files/letter.jpg`)).toMatchObject({ type: 'image/jpeg' })
  for (const url of ['file:///etc/hosts', 'content://contacts', 'http://files.example/letter.jpg'])
    await expect(getFileAt(url)).rejects.toThrow('Not the address of a file')
})

it('leaves out data rows without cells, and keeps the empty cells of others', async () => {
  const fileData = [null, [7, null, 'Ines'], []]
  await service.dev('/dev/fault', {
    path: 'mossgate/dataFiles/getDataRows.json',
    body: { status: 'success', fileData },
  })
  const page = { pageSize: 10, pageNum: 1, searchFor: '' }
  expect(await dataOf(getAllDataRows({ fileTypeId: 1 }, page))).toEqual([[7, null, 'Ines']])
})

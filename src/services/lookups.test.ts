import { dataOf } from '@/app/calls/runCall'
import { signInAs, withService } from '@/testing/service'
import { getAllFilterContacts } from './contacts'
import { getExpandURL, getShortenURL } from './shortLinks'

withService()
beforeEach(() => signInAs('owner'))

it('gets a long link back from its short one, query and all', async () => {
  const originalUrl = 'https://tax.example/a?b=1&c=2,3#d'
  const short = await dataOf(getShortenURL({ originalUrl }))
  expect(await dataOf(getExpandURL({ shortcode: short?.split('/').at(-1) ?? '' }))).toBe(originalUrl)
})

it('finds contacts by one field', async () => {
  const found = await dataOf(getAllFilterContacts({ pageNum: 1, filterType: 'phoneMobile', filterKey: '0102213' }))
  expect(found).toMatchObject({ total: 1, contacts: [{ firstName: 'Ines' }] })
})

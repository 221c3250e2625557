import { signInAs, withService } from '@/testing/service'
import { createShortCodeKeyword } from './keywords'

withService()

it('refuses a keyword that is taken, and one above the account’s limit', async () => {
  await signInAs('owner')
  const create = async (shortCodeKeyword: string) =>
    (await createShortCodeKeyword({ shortCodeKeyword, tagId: '', listShortName: '' })).message
  expect([await create('taxtime'), await create('A&B'), await create('MORE')]).toEqual([
    'This keyword is already taken.',
    '',
    'All of your keywords are in use.',
  ])
})

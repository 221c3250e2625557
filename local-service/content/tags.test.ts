import { signInUser, withService } from '../testClient'

const service = withService()

it('removes a deleted tag from its contacts and its keyword', async () => {
  const owner = await signInUser(service.url, 'owner')
  const mentions = () =>
    Promise.all(
      ['getUserDefinedTagsForClient', 'getAllShortCodeKeywordsForClient', 'getCustomerConversations'].map(
        async (path) => JSON.stringify((await owner.get(path)).data).includes('"tagName":"New client"'),
      ),
    )
  expect(await mentions()).toEqual([true, true, true])
  await owner.post('deleteTag', { tagId: 7 })
  expect(await mentions()).toEqual([false, false, false])
})

it('lets only partners change a published tag, and nobody delete it', async () => {
  const [owner, partner] = await Promise.all([signInUser(service.url, 'owner'), signInUser(service.url, 'partner')])
  const body = {
    colorCode: '#000000',
    sendConfirmationText: 0,
    shortCodeKeyword: '',
    signUpKeyword: '',
    tag: '1040',
    tagId: 1,
  }
  expect((await owner.post('updateTag', {}, body)).data.status).toBe('error')
  expect((await partner.post('updateTag', {}, body)).data.status).toBe('success')
  expect((await partner.post('deleteTag', { tagId: 1 })).data.status).toBe('error')
})

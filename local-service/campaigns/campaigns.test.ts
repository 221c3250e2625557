import { send, signInUser, withService } from '../testClient'

const service = withService()

type Read = { data: { status: boolean; messageDetails: object[] } }

async function saveAs(username: string, body: object) {
  const { headers } = await signInUser(service.url, username)
  return send(service.url, 'mossgate/generic/saveCampaign.json', { method: 'POST', body, headers })
}

const acceptance = { campaignId: '32', campaignSpecificDetails: [{ MESSAGE_TEMPLATE: 'Accepted' }] }

it.each([
  ['a time of the other clock', { ...acceptance, startTime: '09:00 AM' }, /startTime must be/],
  ['a name of the preview', { ...acceptance, campaignSpecificDetails: [{ TEXT: 'Accepted' }] }, /TEXT is unknown/],
  ['a typed campaign', { campaignId: 26, campaignSpecificDetails: [] }, /no campaign/],
  ['a stranger’s client', { ...acceptance, clientId: 48377 }, /no such client/],
])('refuses a save with %s', async (_what, body, words) => {
  expect(await saveAs('owner', body)).toMatchObject({ code: 400, data: { message: expect.stringMatching(words) } })
})

it('lets a responder’s save switch it off, for its client alone', async () => {
  const row = { responseText: 'Closed', officeHours: {} }
  await saveAs('paused', { campaignId: 21, status: '1', campaignSpecificDetails: [row] })
  await saveAs('owner', { campaignId: 21, status: '0', campaignSpecificDetails: [] })
  const read = async (username: string) =>
    (await (await signInUser(service.url, username)).get<Read>('generic/getCampaignInfo', { campaignId: 21 })).data.data
  expect(await read('owner')).toMatchObject({ status: false, messageDetails: null })
  expect(await read('paused')).toMatchObject({ status: true, messageDetails: [row] })
})

it('lets only partners publish a default, and only in the form of its campaign', async () => {
  const [owner, partner] = await Promise.all([signInUser(service.url, 'owner'), signInUser(service.url, 'partner')])
  const { campaignId, ...campaignDetails } = acceptance
  expect((await owner.post('publishCampaignAsDefault', {}, { campaignId, campaignDetails })).data.status).toBe('error')
  expect((await partner.post('publishCampaignAsDefault', {}, acceptance)).code).toBe(400)
  expect((await partner.get('isDefaultPublished', { campaignId })).data.message).toMatch(/not found/)
  await partner.post('publishCampaignAsDefault', {}, { campaignId, campaignDetails })
  expect((await partner.get('isDefaultPublished', { campaignId })).data.status).toBe('success')
})

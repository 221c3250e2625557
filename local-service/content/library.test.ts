import { signInUser, withService, withUser } from '../testClient'

const service = withService()
const owner = withUser(service, 'owner')

type Stored = { status: string; mediaFileId: number; url: string; displayFileName: string; published: boolean }

const library = async (user = owner) =>
  (await user.get<{ mediaFilesList: Stored[] }>('getMediaFilesList')).data.mediaFilesList

function formWith(content: string, part = 'fileUpload') {
  const form = new FormData()
  form.append(part, new File([content], 'Prices.PDF', { type: 'application/pdf' }))
  return form
}

it('keeps an upload through its life: served, replaced, published and deleted', async () => {
  const named = { fileDisplayName: 'Prices & more', description: '' }
  const { mediaFileId, url } = (await owner.post<Stored>('uploadMediaFile', named, formWith('old'))).data
  expect(await (await fetch(url)).text()).toBe('old')
  expect((await library())[0]).toMatchObject({ mediaFileId, displayFileName: 'Prices & more', published: false })

  await owner.post('updateMediaFile', { ...named, mediaFileId }, formWith('new'))
  expect((await owner.post('publishMediaFiles', { mediaFileId })).data.status).toBe('error')
  await (await signInUser(service.url, 'partner')).post('publishMediaFiles', { mediaFileId })
  const [changed] = await library()
  expect(changed).toMatchObject({ mediaFileId, published: true })
  expect(await (await fetch(changed?.url ?? '')).text()).toBe('new')

  const stranger = await signInUser(service.url, 'limited')
  expect(await library(stranger)).toBeNull()
  expect((await stranger.get('deleteMediaFile', { fileId: mediaFileId })).data.status).toBe('error')
  await owner.get('deleteMediaFile', { fileId: mediaFileId })
  expect(await library()).not.toContainEqual(expect.objectContaining({ mediaFileId }))
})

it.each([
  ['without a name', '', formWith('x')],
  ['in another part', 'Prices', formWith('x', 'file1')],
  ['without a file', 'Prices', {}],
])('refuses an upload %s', async (_what, fileDisplayName, body) => {
  expect((await owner.post('uploadMediaFile', { fileDisplayName, description: '' }, body)).code).toBe(400)
})

it('fills placeholders for one customer and office, and leaves other brackets alone', async () => {
  const message = '<FIRST_NAME> <LAST_NAME>, come to <OFFICE_NAME> <ASAP>'
  const fields = { phoneNumber: '5550102213', officeId: 12, message }
  const { data } = await owner.get<{ data: string }>('cannedMessage/getPlaceholderReplacedMessage', fields)
  expect(data.data).toBe('Ines Halvard, come to Mill Street <ASAP>')
})

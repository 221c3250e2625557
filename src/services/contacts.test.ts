import { CONVERSATION_LIST, store } from '@/app/store'
import { deleteFile, writeTextFile } from '@/platform/files'
import { signInAs, withService } from '@/testing/service'
import { getAllTypeContacts, getContactDetail, uploadImportContacts } from './contacts'
import { addWrongNumber } from './numberLists'

jest.mock('@/platform/files', () => ({
  writeTextFile: jest.fn(async (name: string) => ({ path: name })),
  formOf: async () => new FormData(),
  deleteFile: jest.fn(),
}))

const service = withService()
beforeEach(() => signInAs('owner'))

it('deletes the file of an import whose upload has failed, and sends nothing when it can’t be written', async () => {
  const upload = () => uploadImportContacts({ tagIds: '', operationMode: 'BOTH', officeId: '' }, '')
  await service.dev('/dev/fault', { path: '/mossgate/uploadContacts.json', status: 500 })
  await expect(upload()).rejects.toThrow()
  expect(deleteFile).toHaveBeenCalledTimes(1)

  jest.mocked(writeTextFile).mockRejectedValueOnce(new Error('Disk full'))
  await expect(upload()).rejects.toThrow('Disk full')
  const uploads = (await service.dev('/dev/requests')).filter(({ path }) => path.includes('upload'))
  expect(uploads.map(({ query }) => query.updateWithEmptyValues)).toEqual(['1'])
})

it('returns the server’s message for the user when a wrong number is refused', async () => {
  expect(await addWrongNumber({ customerName: 'Ezra', customerNumber: '5550104023' })).toMatchObject({
    status: false,
    message: '(555) 010-4023 is already marked as a wrong number.',
  })
})

it('gets all contacts of a large account in one reply', async () => {
  await service.dev('/dev/reset', { contacts: 300 })
  const { data } = await getAllTypeContacts({ pageNum: 1, searchKey: '' })
  expect(data).toMatchObject({ total: 300, contacts: { length: 300 } })
})

it.each([
  ['updates its conversation', '48590', ['Dog']],
  ['doesn’t update a conversation that may be another client’s', '48213,48590', []],
])('a contact without a client %s', async (_case, selectedClients, tags) => {
  await signInAs('support', selectedClients)
  const customerPhoneNumber = '5550103316'
  store.dispatch(CONVERSATION_LIST([{ customerPhoneNumber, clientId: 48590, messageId: 1, tags: [] }]))
  const body = { status: 'success', data: { id: 7, tags: ['Dog'] } }
  await service.dev('/dev/fault', { path: '/mossgate/contacts.json', body })
  await getContactDetail(customerPhoneNumber)
  expect(store.getState().conversation.conversation[0]?.tags).toEqual(tags)
})

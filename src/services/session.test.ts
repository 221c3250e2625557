import { QueryObserver } from '@tanstack/react-query'
import { waitFor } from '@testing-library/react-native'
import { readJson, Storage } from '@/app/storage'
import { store } from '@/app/store'
import { queryClient } from '@/calls/queries'
import { dataOf } from '@/calls/runCall'
import { signInAs, withService } from '@/testing/service'
import { getPasswordExpiryNotification } from './account'
import { loginDetails, supportClientSelection } from './auth'
import { customerConversation } from './conversations'
import { getAllOffice } from './offices'
import { Outdated } from './tokens'
import { getUnreadMessageCount, setUnreadMessageCount } from './unread'

const service = withService()
const [harborLane, brightPaws] = ['48213', '48590']

describe('a change of clients', () => {
  beforeEach(() => signInAs('support', harborLane))

  it('stores the selection with its user record, and keeps no data of the previous clients', async () => {
    const offices = new QueryObserver(queryClient, { queryKey: ['shown'], queryFn: () => dataOf(getAllOffice()) })
    const stop = offices.subscribe(() => {})
    const shown = () => offices.getCurrentResult().data?.map(({ officeName }) => officeName)
    await Promise.all([customerConversation(), offices.refetch()])
    expect(shown()).toContain('Mill Street')
    await service.dev('/dev/expire')

    expect(await supportClientSelection(brightPaws)).toMatchObject({ status: true })
    expect(shown()).toBeUndefined()
    const { user, conversation } = store.getState()
    expect(conversation.conversation).toEqual([])
    expect(user).toMatchObject({ selClient: brightPaws, user: { terminology: { office: 'Salon' } } })
    expect(await readJson('USER_DATA')).toEqual(user.user)
    expect(await Storage.getAsyncValues('SELECT_CLIENTS')).toBe(brightPaws)
    await waitFor(() => expect(shown()).toEqual(['Bright Paws']))
    stop()
  })

  it('drops replies to requests for the previous clients', async () => {
    let answer = (_reply: Response) => {}
    jest.spyOn(globalThis, 'fetch').mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
    const late = getAllOffice()
    await supportClientSelection(brightPaws)
    answer(new Response('{"status":"success"}'))
    await expect(late).rejects.toBeInstanceOf(Outdated)
  })

  it.each([
    { path: 'mossgate/getOffices.json', body: { status: 'error' } },
    { path: 'mossgate/welcome.json', body: { status: 'success' } },
    { path: 'mossgate/welcome.json', status: 500 },
  ])('keeps the old selection after %j', async (fault) => {
    const before = store.getState().user
    await service.dev('/dev/fault', fault)
    expect(await supportClientSelection(brightPaws).catch(() => ({ status: false }))).toMatchObject({ status: false })
    expect(store.getState().user).toBe(before)
    expect(await readJson('USER_DATA')).toEqual(before.user)
    expect(await Storage.getAsyncValues('SELECT_CLIENTS')).toBe(harborLane)
  })
})

it.each(['SUPPORT_CLIENTS', 'SELECT_CLIENTS'])(
  'resumes no session if the app was ended while it stored %s, because a support user would become an ordinary one',
  async (last) => {
    const write = Storage.setAsyncValues
    const writing = jest.spyOn(Storage, 'setAsyncValues').mockImplementation(async (key, text) => {
      if (key === last) throw new Error('The app was ended')
      return write(key, text)
    })
    await expect(signInAs('support', harborLane)).rejects.toThrow('The app was ended')
    writing.mockRestore()
    expect(await loginDetails()).toBeUndefined()
  },
)

it('keeps the live count when the reply to an older request arrives', async () => {
  await signInAs('owner')
  const request = getUnreadMessageCount()
  setUnreadMessageCount(99)
  await request
  expect(store.getState().notification.unreadCount).toBe(99)
})

it.each([
  ['success', { passwordExpiryNotification: true }, 'Soon'],
  ['error', { passwordExpiryPopup: true }, 'Soon'],
  ['error', { passwordExpiryNotification: true }, undefined],
  ['success', null, undefined],
])('shows the notice of an expiring password after %s with %j: %s', async (status, flags, notice) => {
  await signInAs('owner')
  const data = flags && { ...flags, passwordExpiryMessage: 'Soon' }
  await service.dev('/dev/fault', { path: 'mossgate/getPasswordExpiryNotification.json', body: { status, data } })
  const result = await getPasswordExpiryNotification()
  expect(result.status ? result.data : undefined).toBe(notice)
})

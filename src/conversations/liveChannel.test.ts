import { renderHook, waitFor } from '@testing-library/react-native'
import { AppState, type AppStateStatus } from 'react-native'
import { CONVERSATION_LIST, LOGIN_USER, RESET_STORE, store, SUPPORT_CLIENTS } from '@/app/store'
import { toast } from '@/app/toast'
import { authenticateUser } from '@/services/auth'
import { withService } from '@/testing/service'
import { openLiveChannel, socketMessage, useLiveOpen } from './liveChannel'

jest.mock('@/platform/device', () => ({
  uniqueId: async () => 'device',
  isTablet: false,
  layoutWindow: { width: 390, height: 844 },
}))

const service = withService()
let close = () => {}
afterEach(() => {
  close()
  store.dispatch(RESET_STORE())
})

const tokenOf = async (j_username: string) => {
  const signIn = await authenticateUser({ j_username, j_password: 'quillory' })
  return 'tokenData' in signIn ? signIn.tokenData.access_token : ''
}

const expectConnections = (expected: { clients: string; authenticated: boolean }[]) =>
  waitFor(async () => expect(await service.dev('/dev/live')).toEqual(expected))

it('has exactly one connection after the background, after a new token and with other clients', async () => {
  const one = [{ clients: 'null', authenticated: true }]
  let setAppState: (state: AppStateStatus) => void = () => undefined
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_type, listener) => {
    setAppState = listener
    return { remove: () => undefined }
  })
  AppState.currentState = 'active'

  store.dispatch(LOGIN_USER({ tokenId: await tokenOf('owner') }))
  close = openLiveChannel()
  await expectConnections(one)

  setAppState('background')
  await expectConnections([])
  setAppState('active')
  setAppState('active')
  await expectConnections(one)

  store.dispatch(LOGIN_USER({ tokenId: await tokenOf('owner') }))
  await expectConnections(one)

  store.dispatch(SUPPORT_CLIENTS({ client: [], selClient: '48213' }))
  const others = [{ clients: '48213', authenticated: true }]
  await expectConnections(others)

  close()
  await expectConnections([])
})

it('handles everything in a frame, and ignores invalid frames', () => {
  store.dispatch(SUPPORT_CLIENTS({ client: [], selClient: '' }))
  for (const broken of ['', 'null', 'not JSON', '[]', '7']) socketMessage(broken)
  expect(toast.get()).toBeUndefined()

  socketMessage(
    JSON.stringify({
      unreadMessageCount: 4,
      messageId: 9,
      customerPhoneNumber: '(555) 010-1',
      messageText: 'Hi',
      message: 'Notice',
    }),
  )
  const { conversation, notification } = store.getState()
  expect([notification.unreadCount, conversation.conversation[0]?.messageText, toast.get()?.text]).toEqual([
    4,
    'Hi',
    'Notice',
  ])

  socketMessage(JSON.stringify({ contactFileName: 'phone.csv', addedRecords: 2, message: 'done', status: 'ok' }))
  expect(toast.get()?.text).toBe('Total contacts: 0\nAdded: 2\nUpdated: 0\nSkipped: 0')
})

it.each([
  ['gets the only selected client', '1', '555-8', ['555-8 of 1', '555-7 of 1'], 0],
  [
    'is refetched if several clients are selected, even if only one knows the number',
    '1,2',
    '555-7',
    ['555-7 of 1'],
    1,
  ],
])('a support user’s text without a client %s', (_what, selClient, number, rows, refetches) => {
  const refetch = jest.fn()
  renderHook(() => useLiveOpen(refetch))
  store.dispatch(SUPPORT_CLIENTS({ client: [], selClient }))
  store.dispatch(CONVERSATION_LIST([{ customerPhoneNumber: '555-7', clientId: '1', messageId: 1 }]))

  socketMessage(JSON.stringify({ messageId: 9, customerPhoneNumber: number, clientId: null }))
  const listed = store.getState().conversation.conversation
  expect(listed.map(({ customerPhoneNumber, clientId }) => `${customerPhoneNumber} of ${clientId}`)).toEqual(rows)
  expect(refetch).toHaveBeenCalledTimes(refetches)
})

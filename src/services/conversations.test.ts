import { settings } from '@/app/settings'
import { conversationRemoved, LOGIN_USER, RESET_STORE, store, SUPPORT_CLIENTS } from '@/app/store'
import { signInUser } from '../../local-service/testClient'
import { startService } from '../../local-service/testing'
import {
  catchUpWithList,
  conversationHistory,
  conversationMoreHistory,
  customerConversation,
  loadMoreConversations,
  searchCustomerConversation,
  type ConversationSearch,
} from './conversations'
import { deleteCustomerConversation, updateMarkAsRead, updateMarkAsUnread } from './messages'
import {
  addToBlockNumber,
  addToDoNotText,
  addToWrongNumber,
  clearToBlockNumber,
  clearToDNT,
  clearToWrongNumber,
  updatePauseToDNT,
  updateToWrongNumber,
  updateWrongToDNT,
} from './numberMoves'
import type { Conversation } from './records'
import { getTagsForClient, updateTagForCustomer } from './tags'
import { Outdated } from './tokens'

jest.mock('@/platform/device', () => ({ isTablet: false, layoutWindow: { width: 390, height: 844 } }))

/** Characters that break a URL unless they are encoded correctly */
const awkward = 'Ann, Tom & Co #1 +50% = "ok"?\n🙂 é/\\'

let service: Awaited<ReturnType<typeof startService>>
beforeAll(async () => {
  service = await startService()
  Object.assign(settings, { serverUrl: `${service.url}/` })
})
afterAll(() => service.stop())

const signIn = async (username: string) => {
  await service.dev('/dev/reset')
  const { tokenId } = await signInUser(service.url, username)
  await service.dev('/dev/reset')
  store.dispatch(RESET_STORE())
  store.dispatch(LOGIN_USER({ tokenId }))
}

const rows = () => store.getState().conversation.conversation

const newest = async () => {
  const { method, path, query, body, auth } = (await service.dev('/dev/requests')).at(-1) ?? {}
  return { call: `${method} ${path?.replace(/^.mossgate.|.json$/g, '')}`, query, body, auth }
}

const search: ConversationSearch = {
  dialogFilterSettingId: 901,
  campaigns: 'All',
  offices: '11,12',
  fromDate: '2026-02-05',
  toDate: '2026-03-07',
  messageDirection: 'INCM',
  deliveryStatus: '',
  tags: '1,2',
  customerName: awkward,
  customerNumber: '',
  rememberDirection: false,
  unreadMessage: true,
}

describe('requests', () => {
  const row: Conversation = {
    customerPhoneNumber: '(555) 010-2213',
    customerFullName: 'Mary Ann Smith & Sons',
    clientId: '48213',
    officeId: '11',
    messageId: 77,
    messageDirection: 'INCM',
    sentReceiveDatetime: '2026-03-07T09:38:00Z',
  }
  const phone = row.customerPhoneNumber
  const tag = { id: 3, tagName: awkward, colorCode: '#8E44AD' }
  const tagging = {
    tagId: '3',
    customerFirstName: 'Mary',
    customerLastName: 'Ann Smith & Sons',
    name: 'Mary Ann Smith & Sons',
    tagNames: awkward,
    tagList: [{ ...tag, isSelect: true, tagId: 3 }],
    phoneNumber: phone,
  }
  const range = { fromDate: '2025-09-07', toDate: '2026-03-07' }
  const name = awkward

  /** The call, the request it should make, its query without the token, and its body if it has one */
  const calls: [() => Promise<unknown>, string, object, object?][] = [
    [customerConversation, 'GET getCustomerConversations', {}],
    [loadMoreConversations, 'GET loadMoreConversations', { messageId: '', messageDirection: '' }],
    [
      () => searchCustomerConversation(search),
      'POST searchCustomerConversations',
      { ...search, dialogFilterSettingId: '901', rememberDirection: 'false', unreadMessage: 'true' },
    ],
    [
      () => conversationHistory(row, range),
      'GET getConversationHistory',
      { officeID: '11', customerNumber: phone, ...range },
    ],
    [
      () => conversationMoreHistory(row, { messageId: 77, messageDirection: 'OUTG', sentReceiveDatetime: '' }, 'older'),
      'GET getMoreConversationHistory',
      {
        customerNumber: phone,
        currentMessageId: '77',
        currentMessageDirection: 'OUTG',
        conversationDirection: 'Past',
      },
    ],
    [
      () => updateMarkAsUnread(row),
      'POST markAsUnread',
      { messageId: '77', messageDirection: 'INCM' },
      { messageId: 77, messageDirection: 'INCM', tokenId: '***' },
    ],
    [() => deleteCustomerConversation(row), 'POST deleteCustomerConversation', { phoneNumber: phone }],
    [getTagsForClient, 'GET getUserDefinedTagsForClient', {}],
    [() => updateTagForCustomer(row, [tag]), 'POST assignTagForCustomer', { checkSpeedToLeadWarning: 'true' }, tagging],
    [
      () => addToDoNotText(row, { numberOfDays: '' }),
      'POST addNumberToDNTList',
      { adddntnumber: phone, numberOfDays: '' },
    ],
    [
      () => addToDoNotText(row, { numberOfDays: '7' }),
      'POST addNumberToDNTList',
      { adddntnumber: phone, numberOfDays: '7' },
    ],
    [() => clearToDNT(row, {}), 'POST removeNumberFromDNTList', { removedntnumber: phone }],
    [() => updatePauseToDNT(row, { pauseId: '5' }), 'POST changePauseToDNT', { phone, pauseId: '5' }],
    [
      () => addToWrongNumber(row, { customerName: name }),
      'POST addWrongNumber',
      { customerNumber: phone, customerName: name },
    ],
    [
      () => clearToWrongNumber(row, { customerName: name }),
      'POST clearWrongNumber',
      { phoneNumber: phone, customerName: name },
    ],
    [
      () => updateWrongToDNT(row, { name, wrongNumberId: '6' }),
      'POST changeWrongNumberToDNT',
      { phone, name, wrongNumberId: '6' },
    ],
    [
      () => updateToWrongNumber(row, { customerName: name, dntId: '5' }),
      'POST changeToWrongNumber',
      { phone, customerName: name, dntId: '5' },
    ],
    [
      () => addToBlockNumber(row, { name, reason: 'test' }),
      'POST addDoNotReceiveNumber',
      { phone, name, reason: 'test' },
    ],
    [
      () => clearToBlockNumber(row, { name, doNotReceiveId: '9' }),
      'DELETE deleteDoNotReceiveNumber',
      { phone, name, doNotReceiveId: '9' },
    ],
  ]

  it.each(calls.map(([send, call, query, body]) => ({ send, call, query, body })))(
    '$call arrives with every character intact',
    async ({ send, call, query, body }) => {
      await signIn('owner')
      await send()
      const hasBody = !call.startsWith('GET')
      expect(await newest()).toEqual({
        call,
        query: { tokenId: '***', ...query },
        body: hasBody ? (body ?? {}) : undefined,
        auth: 'bearer',
      })
    },
  )

  it('contain the right client for support users', async () => {
    await signIn('support')
    store.dispatch(SUPPORT_CLIENTS({ client: [], selClient: '48377,48590' }))
    await customerConversation()
    expect((await newest()).query).toEqual({ tokenId: '***', clientIds: '48377,48590' })

    const [one, other] = rows().filter(({ customerPhoneNumber }) => customerPhoneNumber === '(555) 010-3316')
    await updateMarkAsUnread(other as Conversation)
    expect((await newest()).query).toMatchObject({ clientId: other?.clientId })
    await deleteCustomerConversation(one as Conversation)
    expect((await newest()).query).toEqual({ tokenId: '***', phoneNumber: '(555) 010-3316' })
    expect(rows().filter(({ customerPhoneNumber }) => customerPhoneNumber === '(555) 010-3316')).toHaveLength(1)
  })
})

it('shows the newest search, whichever reply arrives first', async () => {
  await signIn('owner')
  const all = {
    ...search,
    offices: 'All',
    messageDirection: 'All',
    tags: '',
    unreadMessage: undefined,
    fromDate: '2000-01-01',
    toDate: '2100-01-01',
  }
  const find = (customerName: string) => searchCustomerConversation({ ...all, customerName })
  const names = () => rows().map(({ customerFullName }) => customerFullName)

  await service.dev('/dev/fault', { path: 'mossgate/searchCustomerConversations.json', delayMs: 200 })
  const slow = find('ines').catch((error: unknown) => error)
  await find('tobias')
  expect(await slow).toBeInstanceOf(Outdated)
  expect(names()).toEqual(['Tobias Renn'])

  await customerConversation()
  await service.dev('/dev/fault', { path: 'mossgate/loadMoreConversations.json', delayMs: 200 })
  const more = loadMoreConversations().catch((error: unknown) => error)
  await find('tobias')
  expect(await more).toBeInstanceOf(Outdated)
  expect(names()).toEqual(['Tobias Renn'])
})

it('keeps what the user reads or deletes while the list is being refetched', async () => {
  await signIn('owner')
  await customerConversation()
  const [ines, deleted, ...others] = rows()
  await service.dev('/dev/fault', { path: 'mossgate/getCustomerConversations.json', delayMs: 200 })
  const refetch = catchUpWithList()
  updateMarkAsRead(ines as Conversation)
  store.dispatch(conversationRemoved(deleted as Conversation))
  await refetch
  expect(rows()).toEqual([{ ...ines, unreadMessage: false }, ...others])
})

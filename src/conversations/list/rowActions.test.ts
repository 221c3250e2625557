import { waitFor } from '@testing-library/react-native'
import { settings } from '@/app/settings'
import { LOGIN_USER, store } from '@/app/store'
import { showToast } from '@/app/toast'
import type { OptionItem } from '@/app/widgets/Options'
import { customerConversation } from '@/services/conversations'
import type { Conversation, NumberState } from '@/services/records'
import { signInUser } from '../../../local-service/testClient'
import { startService } from '../../../local-service/testing'
import { pauseOptions, rowActions, stateOptions } from './rowActions'

jest.mock('@/platform/device', () => ({ isTablet: false, layoutWindow: { width: 390, height: 844 } }))
jest.mock('@/app/toast', () => ({ showToast: jest.fn(), showProblem: jest.fn() }))
jest.mock('@/platform/crashReporter', () => ({ reportCrash: jest.fn() }))

const sheets = { chooseTags: jest.fn(), choosePause: jest.fn(), reload: jest.fn() }
const row: Conversation = {
  customerPhoneNumber: '(555) 010-2290',
  customerFullName: 'Tobias Renn',
  messageId: 1,
  messageDirection: 'INCM',
  sentReceiveDatetime: '2026-03-07T09:38:00Z',
}
const titles = (actions: OptionItem[]) => actions.map(({ title }) => title).join(', ')

describe('the actions of a conversation', () => {
  it.each<[string, Partial<Conversation>, string, string, string]>([
    [
      'include everything for a customer with a name',
      {},
      'Mark as Unread, Customer Tags, Do Not Text, Wrong Number, Block This Number, Pause, Delete',
      'Mark as Unread, Customer Tags',
      'Do Not Text, Wrong Number, Block This Number, Pause, Delete',
    ],
    [
      'include "Mark as Read" only in the sheet',
      { unreadMessage: 2 },
      'Mark as Read, Customer Tags, Do Not Text, Wrong Number, Block This Number, Pause, Delete',
      'Customer Tags',
      'Do Not Text, Wrong Number, Block This Number, Pause, Delete',
    ],
    [
      'don’t include "Wrong Number" for a number without a name',
      { customerFullName: ' ', messageDirection: 'OUTG' },
      'Customer Tags, Do Not Text, Block This Number, Pause, Delete',
      'Mark as Unread, Customer Tags',
      'Block This Number, Pause, Delete',
    ],
    [
      'remove the number from every list that it is on',
      { systemDNT: 1, systemWrongNumber: 2, systemDNR: 3, systemPause: 4 },
      'Mark as Unread, Customer Tags, Clear Do Not Text, Clear Wrong Number, Clear from Blocked Number, Clear Pause, Delete',
      'Mark as Unread, Customer Tags',
      'Clear Do Not Text, Clear Wrong Number, Clear from Blocked Number, Clear Pause, Delete',
    ],
  ])('%s', (_, change, sheet, left, right) => {
    const actions = rowActions({ ...row, ...change }, sheets)
    expect([actions.sheet, actions.left, actions.right].map(titles)).toEqual([sheet, left, right])
  })
})

describe('a phone number', () => {
  let service: Awaited<ReturnType<typeof startService>>
  beforeAll(async () => {
    service = await startService()
    Object.assign(settings, { serverUrl: `${service.url}/` })
    const { tokenId } = await signInUser(service.url, 'owner')
    store.dispatch(LOGIN_USER({ tokenId }))
    await customerConversation()
  })
  afterAll(() => service.stop())

  const present = () =>
    store
      .getState()
      .conversation.conversation.find(({ customerPhoneNumber }) => customerPhoneNumber === row.customerPhoneNumber) ??
    row
  const lists = () => {
    const { systemDNT, systemPause, systemWrongNumber, systemDNR } = present()
    return Object.entries({ systemDNT, systemPause, systemWrongNumber, systemDNR }).flatMap(([list, entry]) =>
      entry ? list : [],
    )
  }

  it('moves from list to list, each time with the ids that the server gave it', async () => {
    const all = () => rowActions(present(), sheets).right
    const behind = (state: keyof NumberState) => () => stateOptions(present(), state)
    /** The pressed action, the menu that it is in, and the lists that have the number afterwards */
    const steps: [string, () => OptionItem[], (keyof NumberState)[]][] = [
      ['7 Days', () => pauseOptions(present()), ['systemPause']],
      ['Change to Do not text', behind('systemPause'), ['systemDNT']],
      ['Change to Wrong Number', behind('systemDNT'), ['systemWrongNumber']],
      ['Change to Do not text', behind('systemWrongNumber'), ['systemDNT']],
      ['Clear Do Not Text', all, []],
      ['180 Days', () => pauseOptions(present()), ['systemPause']],
      ['Change to Wrong Number', behind('systemPause'), ['systemWrongNumber']],
      ['Clear Wrong Number', behind('systemWrongNumber'), []],
      ['Block This Number', all, ['systemDNT', 'systemDNR']],
      ['Clear from Blocked Number', behind('systemDNR'), ['systemDNT']],
      ['Clear Do Not Text', behind('systemDNT'), []],
      ['Wrong Number', all, ['systemWrongNumber']],
    ]
    for (const [title, options, expected] of steps) {
      jest.mocked(showToast).mockClear()
      options()
        .find((option) => option.title === title)
        ?.run?.()
      const says = expect.stringContaining(row.customerPhoneNumber)
      await waitFor(() => expect(showToast).toHaveBeenCalledWith(says))
      expect([title, lists()]).toEqual([title, expected])
    }
  })
})

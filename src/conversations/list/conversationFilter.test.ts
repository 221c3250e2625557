import {
  fieldsOf,
  getFilterCount,
  presetFilter,
  savedFilter,
  scheduledFilter,
  searchedFor,
  toSearch,
  type ConversationFilter,
} from './conversationFilter'

jest.useFakeTimers({ now: new Date(2026, 2, 7, 23, 30) })

const fields = fieldsOf({
  offices: [
    { officeId: 11, officeName: 'Harbor Lane' },
    { officeId: 12, officeName: 'Mill Street' },
  ],
  campaigns: [
    { id: 1, description: 'Texts' },
    { id: 1, description: 'Texts again' },
    { id: 2, description: 'Reminders' },
  ],
  directions: [
    { code: 'INCM', desc: 'Incoming' },
    { code: 'OUTG', desc: 'Outgoing' },
  ],
  deliveryStatuses: [
    { statusCode: 'SENT', statusDesc: 'Sent' },
    { statusCode: 'PEND', statusDesc: 'Pending' },
  ],
})
const settings = {
  dialogFilterSettingsId: 901,
  offices: '12',
  campaigns: '1,2',
  messageDirection: '',
  deliveryStatus: 'SENT',
  fromDate: '2026-02-05',
  toDate: '2026-03-01',
  rememberDirection: true,
}
const all: ConversationFilter = { ...presetFilter('ALL', fields), rememberDirection: false }
const nothingChosen = { offices: [], campaigns: [], messageDirection: [], deliveryStatus: [] }

it('shows a choice only once, even if the server sends it twice', () => {
  expect(fields.map(({ data }) => data.map(({ title }) => title))).toEqual([
    ['Harbor Lane', 'Mill Street'],
    ['Texts', 'Reminders'],
    ['Incoming', 'Outgoing'],
    ['Sent', 'Pending'],
  ])
})

const anything = { campaigns: 'All', offices: 'All', messageDirection: 'All', deliveryStatus: 'SENT,PEND' }
const lastMonth = { fromDate: '2026-02-05', toDate: '2026-03-07' }
const nextMonth = { fromDate: '2026-03-07', toDate: '2026-04-06' }

it.each<[string, Partial<ConversationFilter>, object, number]>([
  ['all messages of the last 30 days', {}, { ...anything, ...lastMonth }, 0],
  [
    'messages from customers',
    presetFilter('INCOMING', fields),
    { ...anything, ...lastMonth, messageDirection: 'INCM' },
    1,
  ],
  ['the next 30 days', presetFilter('SCHEDULED', fields), { ...anything, ...nextMonth }, 1],
  [
    'texts that haven’t been sent yet',
    scheduledFilter(fields),
    { ...anything, ...nextMonth, deliveryStatus: 'PEND' },
    2,
  ],
  [
    'the saved choices, if the user has chosen nothing',
    { chosen: nothingChosen },
    { offices: '12', campaigns: '1,2', messageDirection: '', deliveryStatus: 'SENT' },
    0,
  ],
  [
    'the filter saved on the server, which ends today when the app starts',
    savedFilter(fields, settings, true),
    { ...lastMonth, offices: '12', campaigns: 'All', deliveryStatus: 'SENT', rememberDirection: true },
    2,
  ],
  [
    'the filter saved on the server, with its own end date later on',
    savedFilter(fields, settings),
    { toDate: '2026-03-01' },
    3,
  ],
  ['older dates', { from: '2025-01-01', to: '2025-02-01' }, { fromDate: '2025-01-01', toDate: '2025-02-01' }, 1],
  ['tags and unread messages', { tags: ['3', '7'], isUnread: true }, { tags: '3,7', unreadMessage: true }, 2],
])('searches for %s, and counts the active filters', (_, change, search, count) => {
  const filter = { ...all, ...change }
  expect(toSearch(filter, fields, settings)).toMatchObject({ dialogFilterSettingId: 901, ...search })
  expect(getFilterCount(filter, fields)).toBe(count)
})

it('doesn’t restrict the list if the server has no saved filter and no choices', () => {
  const none = fieldsOf()
  const search = toSearch(savedFilter(none), none, {})
  expect(search).toMatchObject({ ...anything, deliveryStatus: '', dialogFilterSettingId: '' })
  expect([search.fromDate, search.toDate]).toEqual([undefined, undefined])
  expect(getFilterCount(savedFilter(none), none)).toBe(0)
})

it('a filter that ends today also includes the next day after midnight', () => {
  const filter = { ...all, ...presetFilter('INCOMING', fields) }
  jest.setSystemTime(new Date(2026, 2, 8, 8))
  expect(toSearch(filter, fields, settings)).toMatchObject({ fromDate: '2026-02-06', toDate: '2026-03-08' })
  expect(getFilterCount(filter, fields)).toBe(1)
})

it.each([
  ['5550104477', { name: '', phone: '5550104477' }],
  [' 0104 ', { name: '', phone: '0104' }],
  ['Ann 2', { name: 'Ann 2', phone: '' }],
  ['  ', { name: '', phone: '' }],
])('searches for "%s" either as a number or as a name', (text, expected) => {
  expect(searchedFor(text)).toEqual(expected)
})

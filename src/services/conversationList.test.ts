import { pushNewMessage, store } from '@/app/store'
import { signInAs, withService } from '@/testing/service'
import { catchUpWithList, customerConversation, loadMoreConversations } from './conversations'
import type { Conversation } from './records'

const service = withService()
const rows = () => store.getState().conversation.conversation
const numbers = () => rows().map(({ customerPhoneNumber }) => customerPhoneNumber)

beforeEach(async () => {
  await signInAs('owner')
  await customerConversation()
})

it.each([
  ['fills the list', customerConversation],
  ['catches up', catchUpWithList],
])('keeps a live text in its row when an older reply %s', async (_, ask) => {
  const count = rows().length
  const late = ask()
  const sentReceiveDatetime = new Date().toISOString()
  const live = { ...(rows()[3] as Conversation), messageId: 999_999, messageText: 'Live', sentReceiveDatetime }
  store.dispatch(pushNewMessage(live))
  await late
  expect(rows()[0]).toMatchObject({ customerPhoneNumber: live.customerPhoneNumber, messageText: 'Live' })
  expect(rows()).toHaveLength(count)
})

it.each([
  [3, undefined],
  [30, undefined],
  [210, true],
])(
  'finds all %i customers who texted while the app was offline',
  async (count, hasMore) => {
    const before = numbers()
    const texted = Array.from({ length: count }, (_, index) => `(555) 020-${1000 + index}`)
    for (const from of texted) await service.dev('/dev/incoming', { from, text: 'Hello?' })
    const result = await catchUpWithList()
    expect(result.data).toEqual({ hasMore })
    await loadMoreConversations()
    await loadMoreConversations()
    expect(numbers().slice(0, count + before.length)).toEqual([...texted.reverse(), ...before])
  },
  60_000,
)

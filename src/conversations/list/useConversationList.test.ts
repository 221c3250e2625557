import { act, renderHook, waitFor } from '@testing-library/react-native'
import { store } from '@/app/store'
import { liveOpenings } from '@/calls/keepTrying'
import { updateMarkAsRead } from '@/services/messages'
import type { Conversation } from '@/services/records'
import { signInAs, withService } from '@/testing/service'
import { useConversationList } from './useConversationList'

const service = withService()
const firstRow = () => store.getState().conversation.conversation[0] as Conversation

it('a row that is marked as read right after signing in stays so when the list has caught up', async () => {
  await signInAs('owner')
  const { result } = renderHook(useConversationList)
  // The live connection opens while the first page is loading. That page may lack a text, so it is loaded again.
  act(() => liveOpenings.set(1))
  await waitFor(() => expect(result.current.face).toBe('rows'))
  act(() => void updateMarkAsRead(firstRow()))

  const counts = async () => (await service.dev('/dev/requests')).filter(({ path }) => path.includes('unReadMessage'))
  await waitFor(async () => expect(await counts()).toHaveLength(2), { timeout: 10_000 })
  expect(firstRow().unreadMessage).toBe(false)
})

import { fireEvent, screen, waitFor } from '@testing-library/react-native'
import { queryClient } from '@/calls/queries'
import { SpeedToLeadEditor } from '@/campaign_editors/speedToLead'
import { MessageSlot } from '@/composer/MessageSlot'
import { renderScreen } from '@/testing/renderScreen'
import { signInAs, withService } from '@/testing/service'
import { CampaignEditor } from './CampaignEditor'

jest.mock('@/composer/MessageSlot', () => ({
  MessageSlot: jest.fn(jest.requireActual('@/composer/MessageSlot').MessageSlot),
}))
jest.setTimeout(120_000)
const longTimeout = { timeout: 60_000 }

withService()

it('renders only the message in which the user types', async () => {
  await signInAs('owner')
  renderScreen(() => <CampaignEditor kind={SpeedToLeadEditor} campaignId={22} />)
  const field = await screen.findByDisplayValue(/^Welcome/, {}, longTimeout)
  await waitFor(() => expect(queryClient.isFetching()).toBe(0), longTimeout)

  jest.mocked(MessageSlot).mockClear()
  fireEvent.changeText(field, 'Hello')
  expect(jest.mocked(MessageSlot).mock.calls.map(([{ text }]) => text)).toEqual(['Hello'])
})

import { QueryClientProvider } from '@tanstack/react-query'
import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { useState } from 'react'
import { GestureHandlerRootView } from 'react-native-gesture-handler'
import { splitIds } from '@/app/values'
import { PortalHost } from '@/app/widgets/Portal'
import { queryClient } from '@/calls/queries'
import { signInAs, withService } from '@/testing/service'
import { settle } from '@/testing/settle'
import { MessageSlot } from './MessageSlot'
import * as counter from './smsCounter'

const service = withService()
beforeEach(async () => {
  await signInAs('owner')
  queryClient.clear()
})

type Stored = { text: string; ids: string }
let saved: Stored[]

/** The worst case of a form: every render passes a new `media` array and a new `onChange` to each slot. */
function Slots({ stored }: { stored: Stored[] }) {
  const [slots, setSlots] = useState(stored)
  const change = (place: number, slot: Stored) => setSlots((saved = slots.with(place, slot)))
  return slots.map(({ text, ids }, place) => (
    <MessageSlot
      key={place}
      kind="campaign"
      label={`Slot ${place}`}
      text={text}
      media={splitIds(ids)}
      onChange={(slot) => change(place, { text: slot.text, ids: slot.media.join(',') })}
    />
  ))
}

const show = (stored: Stored[]) =>
  render(
    <GestureHandlerRootView>
      <QueryClientProvider client={queryClient}>
        <PortalHost>
          <Slots stored={stored} />
        </PortalHost>
      </QueryClientProvider>
    </GestureHandlerRootView>,
  )

const field = (text: string) => screen.getByDisplayValue(text)

it('renders only the slot that the user types in, and keeps the content of the others', async () => {
  show(Array.from({ length: 36 }, (_, place) => ({ text: `Text ${place}`, ids: place === 0 ? '301' : '' })))
  await screen.findByLabelText('Remove office-hours.png')
  const counted = jest.spyOn(counter, 'getCountSMS')

  fireEvent.changeText(field('Text 7'), 'Seven')
  fireEvent.changeText(field('Text 8'), 'Eight')

  expect(counted.mock.calls.map(([text]) => text)).toEqual(['Seven', 'Eight'])
  expect(saved.slice(6, 10).map(({ text }) => text)).toEqual(['Text 6', 'Seven', 'Eight', 'Text 9'])
  const requests = await act(() => service.dev('/dev/requests'))
  expect(requests.filter(({ path }) => path.includes('getMediaFilesList'))).toHaveLength(1)
})

it('keeps files that aren’t in the library until the user removes them', async () => {
  show([{ text: 'Hi', ids: '999,305' }])
  await screen.findByLabelText('Remove tip-sheet.pdf')

  fireEvent.changeText(field('Hi'), 'Hello')
  expect(saved).toEqual([{ text: 'Hello', ids: '999,305' }])
  fireEvent.press(screen.getByLabelText('Remove File 999'))
  expect(saved).toEqual([{ text: 'Hello', ids: '305' }])
})

it('keeps its files when the library fails to load, and lets the user retry', async () => {
  await service.dev('/dev/fault', { path: '/mossgate/getMediaFilesList.json', status: 500 })
  show([{ text: 'Hi', ids: '301' }])
  fireEvent.changeText(field('Hi'), 'Hello')
  expect(saved).toEqual([{ text: 'Hello', ids: '301' }])

  fireEvent.press(screen.getByLabelText('Media Library'))
  fireEvent.press(await screen.findByText('Try Again'))
  expect(await screen.findByText('parking-map.png')).toBeVisible()
  await settle()
})

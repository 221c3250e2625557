import { act, screen } from '@testing-library/react-native'
import { ScrollView, StyleSheet } from 'react-native'
import { pushNewMessage, store } from '@/app/store'
import { renderScreen } from '@/testing/renderScreen'
import { signInAs, withService } from '@/testing/service'
import { settle } from '@/testing/settle'
import { Messages } from './Messages'

withService()

/**
 * The position of FlashList's anchor view. When it moves, iOS and Android scroll by the same distance, to keep the
 * visible rows in place.
 */
function anchor() {
  const [first] = screen.UNSAFE_getByType(ScrollView).findAll((view) => StyleSheet.flatten(view.props.style)?.top > 9e5)
  return StyleSheet.flatten(first?.props.style)?.top
}

const receive = async (customerPhoneNumber: string) => {
  act(
    () =>
      void store.dispatch(
        pushNewMessage({ customerPhoneNumber, messageText: 'Hello', messageId: customerPhoneNumber }),
      ),
  )
  await screen.findByText(customerPhoneNumber)
  await settle()
}

it('shows a new text at the top, but keeps the visible rows in place if the user has scrolled down', async () => {
  await signInAs('owner')
  renderScreen(Messages)
  await screen.findByText('Ines Halvard')
  await settle()
  const before = anchor()
  await receive('(555) 010-0001')
  expect(anchor()).toBe(before)

  const list = screen.UNSAFE_getByType(ScrollView)
  act(() =>
    list.props.onScroll({
      nativeEvent: {
        contentOffset: { x: 0, y: 160 },
        contentSize: { width: 390, height: 4000 },
        layoutMeasurement: { width: 390, height: 800 },
      },
    }),
  )
  await settle()
  await receive('(555) 010-0002')
  expect(anchor()).toBe(before + 80)
})

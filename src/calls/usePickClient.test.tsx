import { fireEvent, render, screen } from '@testing-library/react-native'
import { Text } from 'react-native'
import { Provider } from 'react-redux'
import { store, SUPPORT_CLIENTS } from '@/app/store'
import { PortalHost } from '@/app/widgets/Portal'
import { usePickClient } from './usePickClient'

const client = [
  { clientId: 7, clientName: null, clientCompany: null },
  { clientId: '8', clientName: 'Levi Sandoval' },
]

function NewButton({ onPicked }: { onPicked: () => void }) {
  const { pickClient, clientSheet } = usePickClient()
  return (
    <>
      <Text onPress={() => pickClient(onPicked)}>New</Text>
      {clientSheet}
    </>
  )
}

function pressNew(selClient: string) {
  const onPicked = jest.fn()
  store.dispatch(SUPPORT_CLIENTS({ client, selClient }))
  render(
    <Provider store={store}>
      <PortalHost>
        <NewButton onPicked={onPicked} />
      </PortalHost>
    </Provider>,
  )
  fireEvent.press(screen.getByText('New'))
  return onPicked
}

it('doesn’t ask a user who works for one client', () => expect(pressNew('8').mock.calls).toEqual([[]]))

it('asks a user who works for several clients, and finds one without a name by its id', async () => {
  const onPicked = pressNew('7,8')
  fireEvent.changeText(await screen.findByPlaceholderText('Search Clients...'), '7')
  fireEvent.press(await screen.findByText('(7)'))
  expect(onPicked).not.toHaveBeenCalled()
  fireEvent.press(screen.getByText('Submit'))
  expect(onPicked.mock.calls).toEqual([['7']])
})

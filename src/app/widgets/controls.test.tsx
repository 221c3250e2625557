import { NavigationContainer } from '@react-navigation/native'
import { createNativeStackNavigator } from '@react-navigation/native-stack'
import { fireEvent, render, screen, waitFor } from '@testing-library/react-native'
import type { ReactNode } from 'react'
import { GestureHandlerRootView } from 'react-native-gesture-handler'
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { DateField, DateTimeField, TimeField, TimeRangeField } from './DateField'
import { IconButton } from './IconButton'
import { Options } from './Options'
import { Dialog } from './Overlay'
import { PortalHost } from './Portal'
import { Sheet } from './Sheet'
import { SwipeRow } from './SwipeRow'
import { Text } from './Text'
import { ClockField, TimeWindow } from './TimeWindow'

const Stack = createNativeStackNavigator()

const show = (content: ReactNode) =>
  render(
    <GestureHandlerRootView>
      <PortalHost>
        <NavigationContainer>
          <Stack.Navigator>
            <Stack.Screen name="EmptyDialog" initialParams={{ message: 'Handed over' }}>
              {() => content}
            </Stack.Screen>
          </Stack.Navigator>
        </NavigationContainer>
      </PortalHost>
    </GestureHandlerRootView>,
  )

const press = (name: string | RegExp) => fireEvent.press(screen.getByLabelText(name))
const type = (name: string, text: string) => fireEvent.changeText(screen.getByLabelText(name), text)
const nothing = () => undefined

function OfTheScreen() {
  useGo()
  return <Text>{useParams<'EmptyDialog'>()?.message}</Text>
}

it.each([
  [
    'dialog',
    () => (
      <Dialog onClose={nothing}>
        <OfTheScreen />
      </Dialog>
    ),
  ],
  [
    'sheet',
    () => (
      <Sheet open onClosed={nothing}>
        {() => <OfTheScreen />}
      </Sheet>
    ),
  ],
])(
  'the content of a %s has the navigation and parameters of its screen, which is hidden from screen readers',
  (_kind, layer) => {
    show(
      <>
        <Text>Behind</Text>
        {layer()}
      </>,
    )
    expect(screen.getByText('Handed over')).toBeOnTheScreen()
    expect(screen.queryByText('Behind')).toBeNull()
  },
)

it('a row of a sheet runs once, after the sheet has closed', async () => {
  const happened: string[] = []
  show(
    <Options
      open
      onClosed={() => happened.push('closed')}
      options={[{ title: 'Pause', run: () => happened.push('ran') }]}
    />,
  )
  press('Pause')
  press('Pause')
  await waitFor(() => expect(happened).toEqual(['closed', 'ran']), { timeout: 30_000 })
})

it('the buttons behind a swipe are also accessibility actions of the row', () => {
  const run = jest.fn()
  show(
    <SwipeRow
      id="1"
      accessibilityLabel="Ines"
      rest={null}
      left={[]}
      right={[{ title: 'Delete', icon: 'trash', does: 'destroy', run }]}
    />,
  )
  expect(screen.getByLabelText('Ines')).toHaveProp('accessibilityActions', [{ name: 'Delete', label: 'Delete' }])
  fireEvent(screen.getByLabelText('Ines'), 'accessibilityAction', { nativeEvent: { actionName: 'Delete' } })
  expect(run).toHaveBeenCalledTimes(1)
})

describe('dates and times', () => {
  const onChange = jest.fn()
  const chosen = () => onChange.mock.lastCall?.[0].format('YYYY-MM-DD HH:mm')
  beforeEach(() => onChange.mockClear())

  it('offers the first and the last allowed day, whatever their time, and no others', () => {
    show(<DateField label="Day" value="2031-01-31" min="2031-01-30T15:00" max="2031-02-02" onChange={onChange} />)
    press('Day, 1/31/2031')
    expect(screen.getByLabelText('January 29, 2031')).toBeDisabled()
    expect(screen.getByLabelText('January 30, 2031')).toBeEnabled()
    press('Next month')
    expect(screen.getByLabelText('Next month')).toBeDisabled()
    expect(screen.getByLabelText('February 3, 2031')).toBeDisabled()
    press('February 2, 2031')
    press('Select')
    expect(chosen()).toBe('2031-02-02 00:00')
  })

  it.each([
    ['12', '05', 'AM', '00:05'],
    ['12', '0', 'PM', '12:00'],
    ['07', '59', 'PM', '19:59'],
    ['0', '', 'AM', '09:30'],
  ])('reads %p : %p %s as %s', (hour, minute, half, time) => {
    show(<TimeField label="Start" value="2031-01-31T09:30" onChange={onChange} />)
    press('Start, 9:30 AM')
    type('Hour', hour)
    type('Minute', minute)
    press(half)
    press('Select')
    expect(chosen()).toBe(`2031-01-31 ${time}`)
  })

  it('moves the time to the earliest allowed one when the first day is chosen, and accepts no earlier one', () => {
    show(<DateTimeField label="Send" value="2031-01-31T09:30" min="2031-01-30T15:02" onChange={onChange} />)
    press(/^Send,/)
    press('January 30, 2031')
    press('Minute down')
    expect(screen.getByText('Choose 3:02 PM or later')).toBeOnTheScreen()
    expect(screen.getByLabelText('Select')).toBeDisabled()
    press('Minute up')
    press('Select')
    expect(chosen()).toBe('2031-01-30 15:05')
  })

  it('reports each end of a range as soon as it is chosen, and never lets the range end before it starts', () => {
    show(<TimeRangeField label="Hours" from="2031-01-31T09:00" to="2020-05-05T10:00" onChange={onChange} />)
    press('Hours, 9:00 AM - 10:00 AM')
    press('PM')
    press('Select')
    press('Hour up')
    press('Select')
    expect(onChange.mock.calls.map(([end, time]) => `${end} ${time.format('HH:mm')}`)).toEqual([
      'from 21:00',
      'to 22:00',
    ])
  })

  it('keeps the text of a stored time that the user only confirms', () => {
    show(<ClockField label="Start" pattern="h:mm A" value="09:00 AM" onChange={onChange} />)
    press('Start, 9:00 AM')
    press('Select')
    expect(onChange).not.toHaveBeenCalled()
  })

  it('shows a stored time that it can’t parse', () => {
    show(<ClockField label="End" pattern="HH:mm" value="24:00" onChange={onChange} />)
    expect(screen.getByLabelText('End, 24:00')).toBeOnTheScreen()
    show(<TimeWindow label="Hours" value={{ from: '09:00', to: '24:00' }} onChange={onChange} />)
    expect(screen.getByLabelText('Hours, 9:00 AM - 24:00')).toBeOnTheScreen()
  })
})

it('screen readers announce which buttons are switched on', () => {
  show(
    <>
      <IconButton icon="signature" label="Signature" isOn onPress={nothing} />
      <IconButton icon="bold" label="Bold" isOn={false} onPress={nothing} />
    </>,
  )
  expect(screen.getByLabelText('Signature')).toBeSelected()
  expect(screen.getByLabelText('Bold')).not.toBeSelected()
})

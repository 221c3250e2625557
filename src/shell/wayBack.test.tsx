import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { BackHandler, DeviceEventEmitter, Platform } from 'react-native'
import type { ReactTestInstance } from 'react-test-renderer'
import { openRoute } from '@/app/navigation/go'
import { signInAs, withService } from '@/testing/service'
import { AppRoot } from './AppRoot'

const onAndroid = Platform.OS === 'android' ? describe : describe.skip
const onIos = Platform.OS === 'ios' ? describe : describe.skip

withService()

const pressBack = () => act(() => void DeviceEventEmitter.emit('hardwareBackPress'))

/** Whether iOS closes the screen that shows this text by a swipe from its edge. */
function canSwipeBack(text: string) {
  let view: ReactTestInstance | null = screen.getByText(text)
  while (view && String(view.type) !== 'RNSScreen') view = view.parent
  return view?.props.gestureEnabled !== false
}

async function start() {
  await signInAs('owner')
  render(<AppRoot />)
  await screen.findByText('Ines Halvard')
}

onAndroid('on Android', () => {
  it('the back action leads from other tabs to the conversations, and from there out of the app', async () => {
    const leave = jest.spyOn(BackHandler, 'exitApp').mockImplementation(() => undefined)
    await start()
    fireEvent.press(screen.getByRole('tab', { name: 'Contacts' }))
    pressBack()
    expect(screen.getByRole('tab', { name: /^Dialog/ })).toBeSelected()
    expect(leave).not.toHaveBeenCalled()
    pressBack()
    expect(leave).toHaveBeenCalledTimes(1)
  })
})

onIos('on iOS', () => {
  it('a swipe back can’t close an unsaved blast, nor return to a verification code that was accepted', async () => {
    await start()
    act(() => openRoute('NewChat'))
    await screen.findByText('New Message')
    expect(canSwipeBack('New Message')).toBe(true)

    act(() => openRoute('NewBlast'))
    await screen.findByText('Compose')
    expect(canSwipeBack('Compose')).toBe(false)

    act(() =>
      openRoute('Signup4', {
        data: { firstName: 'Ada', lastName: 'Moss', companyName: 'Moss', email: 'a@moss.example' },
      }),
    )
    await screen.findByText('Congratulations!')
    expect(canSwipeBack('Congratulations!')).toBe(false)
  })
})

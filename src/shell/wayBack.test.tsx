import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native'
import { BackHandler, DeviceEventEmitter, Platform } from 'react-native'
import type { ReactTestInstance } from 'react-test-renderer'
import { openRoute } from '@/app/navigation/go'
import { signInAs, withService } from '@/testing/service'
import { AppRoot } from './AppRoot'
// The app imports these screens when it first opens them. Imported here, they are compiled before the tests start:
// on a busy machine that can take longer than the tests wait for a text.
import '@/blast_editors/NewBlast'
import '@/conversations/chat/NewChat'
import '@/conversations/list/Messages'
import '@/session/Signup'

const onAndroid = Platform.OS === 'android' ? describe : describe.skip
const onIos = Platform.OS === 'ios' ? describe : describe.skip

withService()

const pressBack = () => act(() => void DeviceEventEmitter.emit('hardwareBackPress'))

/** Expects that iOS closes the screen with this text by a swipe from its edge, or that it doesn't. */
async function expectSwipeBack(text: string, isPossible: boolean) {
  let view: ReactTestInstance | null = await screen.findByText(text)
  while (view && String(view.type) !== 'RNSScreen') view = view.parent
  // A screen turns the gesture off just after its first render.
  await waitFor(() => expect(view?.props.gestureEnabled !== false).toBe(isPossible))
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
    await expectSwipeBack('New Message', true)

    act(() => openRoute('NewBlast'))
    await expectSwipeBack('Compose', false)

    act(() =>
      openRoute('Signup4', {
        data: { firstName: 'Ada', lastName: 'Moss', companyName: 'Moss', email: 'a@moss.example' },
      }),
    )
    await expectSwipeBack('Congratulations!', false)
  })
})

import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native'
import { setNotificationChannelAsync, unregisterForNotificationsAsync } from 'expo-notifications'
import { AppState, Platform } from 'react-native'
import { openRoute } from '@/app/navigation/go'
import { Storage } from '@/app/storage'
import { logoutUser } from '@/services/auth'
import { AppRoot } from '@/shell/AppRoot'
import { signInAs, withService } from '@/testing/service'

const mockChoose = jest.fn<void, [channel: string | null]>()
jest.mock('expo', () => ({
  ...jest.requireActual('expo'),
  requireOptionalNativeModule: (name: string) =>
    name === 'ToneChannel' ? { choose: (channel: string | null) => mockChoose(channel) } : null,
}))
jest.mock('@/platform/sound', () => ({ playSound: async () => undefined }))
// The first test compiles the whole app, which takes long on a busy machine.
jest.setTimeout(180_000)
const longTimeout = { timeout: 90_000 }

withService()

/** The sound of the channel to which Android sends the next notification */
function currentSound() {
  const channels = jest.mocked(setNotificationChannelAsync).mock.calls
  return channels.find(([id]) => id === mockChoose.mock.lastCall?.[0])?.[1].sound
}

const expectToRing = (sound: string | null) => waitFor(() => expect(currentSound()).toBe(sound), longTimeout)

// On iOS the server chooses the tone.
const onAndroid = Platform.OS === 'android' ? describe : describe.skip

onAndroid('an Android phone', () => {
  it('rings with the stored tone, then with the chosen one, and for the next user with the default', async () => {
    await signInAs('owner')
    await Storage.setAsyncValues('NOTIFICATION_TONE', 'bamboo.mp3')
    render(<AppRoot />)
    await expectToRing('bamboo.mp3')

    act(() => openRoute('NotificationSound'))
    fireEvent.press(await screen.findByText('None', {}, longTimeout))
    expect(currentSound()).toBe('bamboo.mp3')
    fireEvent.press(screen.getByText('Update'))
    await expectToRing(null)

    screen.unmount()
    await logoutUser()
    await signInAs('staff')
    render(<AppRoot />)
    await expectToRing('note.mp3')
  })

  it('drops pushes while nobody is signed in, and tries to give up its token until it succeeds', async () => {
    await logoutUser()
    const giveUp = jest.mocked(unregisterForNotificationsAsync).mockClear()
    giveUp.mockRejectedValueOnce(new Error('No connection'))
    render(<AppRoot />)
    await screen.findByText('Remember me', {}, longTimeout)
    expect(mockChoose).toHaveBeenLastCalledWith(null)
    expect(giveUp).toHaveBeenCalledTimes(1)
    for (const [event, listener] of jest.mocked(AppState.addEventListener).mock.calls)
      if (event === 'change') act(() => listener('active'))
    await waitFor(() => expect(giveUp).toHaveBeenCalledTimes(2))
  })
})

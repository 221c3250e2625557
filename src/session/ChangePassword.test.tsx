import { fireEvent, screen, waitFor } from '@testing-library/react-native'
import { store } from '@/app/store'
import { toast } from '@/app/toast'
import { renderScreen } from '@/testing/renderScreen'
import { signInAs, withService } from '@/testing/service'
import { ChangePassword } from './ChangePassword'

withService()

it('signs the user out with a success message, not an error', async () => {
  await signInAs('staff')
  renderScreen(ChangePassword)
  fireEvent.changeText(screen.getByLabelText('Current Password'), 'quillory')
  fireEvent.changeText(screen.getByLabelText('New Password'), 'Harbor-Lane-7')
  fireEvent.changeText(screen.getByLabelText('Confirm Password'), 'Harbor-Lane-7')
  fireEvent.press(screen.getByText('Submit'))

  await waitFor(() => expect(store.getState().user.user.tokenId).toBeUndefined(), { timeout: 20_000 })
  expect(toast.get()).toMatchObject({ text: 'Your password was changed.', isProblem: false })
})

import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native'
import type { ReactTestRendererNode } from 'react-test-renderer'
import { openRoute } from '@/app/navigation/go'
import type { RouteName } from '@/app/navigation/routes'
import { toast } from '@/app/toast'
import { queryClient } from '@/calls/queries'
import { reportCrash } from '@/platform/crashReporter'
import { logoutUser } from '@/services/auth'
import { AppRoot } from '@/shell/AppRoot'
import { signInAs, withService } from './service'
import { settle } from './settle'
import { visits, type Sign } from './visits'

jest.mock('@/platform/crashReporter', () => ({ startCrashReporter: jest.fn(), reportCrash: jest.fn() }))
// Babel compiles a screen's code when it is first opened, which takes long on a busy machine.
jest.setTimeout(180_000)
const longWait = { timeout: 90_000 }

const service = withService({ env: { QUILLORY_NULL_RECORDS: '1' } })

/** Texts that aren't inside a `Text` component. Browsers show them, but on phones they crash the app. */
function bareTexts(node: ReactTestRendererNode | ReactTestRendererNode[] | null = screen.toJSON()): string[] {
  if (typeof node === 'string') return [node]
  if (Array.isArray(node)) return node.flatMap((child) => bareTexts(child))
  return !node || /Text/.test(node.type) ? [] : bareTexts(node.children)
}

async function expectSoundScreen(shows: Sign) {
  if (typeof shows === 'object' && 'label' in shows) await screen.findByLabelText(shows.label, {}, longWait)
  else await screen.findAllByText(shows, {}, longWait)
  await waitFor(() => expect(queryClient.isFetching()).toBe(0), longWait)
  await settle()
  expect(bareTexts()).toEqual([])
  expect(reportCrash).not.toHaveBeenCalled()
  expect(toast.get()?.isProblem ? toast.get()?.text : '').toBe('')
}

beforeEach(async () => {
  jest.mocked(reportCrash).mockClear()
  toast.set(undefined)
  await logoutUser()
})

it('signs in and answers a customer', async () => {
  render(<AppRoot />)
  await expectSoundScreen('Remember me')
  fireEvent.changeText(screen.getByPlaceholderText('Username'), 'owner')
  fireEvent.changeText(screen.getByPlaceholderText('Password'), 'quillory')
  fireEvent.press(screen.getByRole('button', { name: 'Login' }))
  await expectSoundScreen('Ines Halvard')

  fireEvent.press(screen.getByText('Ines Halvard'))
  fireEvent.changeText(await screen.findByLabelText('Message', {}, longWait), 'Yes, please bring it.')
  fireEvent.press(await screen.findByLabelText('Send', {}, longWait))
  await waitFor(() => expect(screen.getByLabelText('Message')).toHaveDisplayValue(''), longWait)
  await expectSoundScreen(/Yes, please bring it\./)
  const sent = (await act(() => service.dev('/dev/requests'))).filter(({ path }) => path.includes('sendMessage'))
  expect(sent).toMatchObject([{ query: { customerNumber: '(555) 010-2213' } }])
})

it.each(Object.entries(visits))('opens %s', async (route, { params, shows }) => {
  await signInAs('owner')
  render(<AppRoot />)
  await screen.findAllByText('Ines Halvard', {}, longWait)
  // The app may rerender while the parameters are loaded, so this is inside `act`.
  const given = await act(async () => params?.())
  act(() => openRoute(route as RouteName, given))
  await expectSoundScreen(shows)
})

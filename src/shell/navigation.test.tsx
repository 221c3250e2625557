import { act, render, screen, userEvent } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import type { RouteName } from '@/app/navigation/routes'
import { LOGIN_USER, store } from '@/app/store'

jest.mock('@/platform/device', () => ({ isTablet: true, layoutWindow: { width: 1180, height: 820 } }))
jest.mock('@/frames/HeaderMenu', () => ({ HeaderMenu: () => null }))

/** Stand-ins for the screens: each shows its name, and has a button to open every other one. */
jest.mock('./screens', () => {
  const { useState } = jest.requireActual('react')
  const { Text } = jest.requireActual('react-native')
  const names = [
    'Splash',
    'Login',
    'EmptyDialog',
    'Messages',
    'Chat',
    'UserInfo',
    'Filter',
    'BlastDashboard',
    'NewBlast',
    'Campaign',
    'DLCStatus',
  ]
  let opened = 0
  const screenNamed = (name: string) =>
    function Screen() {
      const { open, back } = jest.requireActual('@/app/navigation/go').useGo()
      const [number] = useState(() => ++opened)
      return (
        <>
          <Text>{`${name} is shown`}</Text>
          <Text>{`${name} number ${number}`}</Text>
          {names.map((route) => (
            <Text key={route} onPress={() => open(route)}>{`${name} opens ${route}`}</Text>
          ))}
          <Text onPress={back}>{`${name} goes back`}</Text>
        </>
      )
    }
  const made: Record<string, unknown> = {}
  const screens = new Proxy(made, { get: (_made, name: string) => (made[name] ??= screenNamed(name)) })
  return { screens, loadOtherScreens: () => undefined }
})

const { Navigator } = require('./Navigator') as typeof import('./Navigator')
const { openRoute, restart } = require('@/app/navigation/go') as typeof import('@/app/navigation/go')

const isShown = (name: string) => screen.queryByText(`${name} is shown`) !== null
const press = (text: string) => userEvent.press(screen.getByText(text))

beforeEach(() => {
  const tabList = ['Campaigns', 'Dialog', 'Text Blasts', 'Contacts', 'data files'].map((name) => ({ name }))
  store.dispatch(LOGIN_USER({ tokenId: 'token', tabList }))
  render(
    <Provider store={store}>
      <Navigator />
    </Provider>,
  )
  act(() => restart('MessagesTab'))
})

it('shows the tabs that the server grants, and starts with the conversations', () => {
  expect(screen.getAllByRole('tab').map((tab) => tab.props.accessibilityLabel)).toEqual([
    'Dialog',
    'My Campaigns',
    'Contacts',
    'Campaigns',
  ])
  expect(['Messages', 'EmptyDialog', 'Campaign'].map(isShown)).toEqual([true, true, false])
})

it('opens one screen at a time beside a list, and further ones above that', async () => {
  await press('Messages opens Chat')
  const first = screen.getByText(/Chat number/).props.children
  await press('Messages opens Chat')
  expect(screen.getByText(/Chat number/).props.children).not.toBe(first)
  await press('Chat opens UserInfo')
  await press('UserInfo goes back')
  expect(['Messages', 'Chat', 'UserInfo'].map(isShown)).toEqual([true, true, false])
  await press('Chat goes back')
  expect(['Messages', 'Chat', 'EmptyDialog'].map(isShown)).toEqual([true, false, true])
})

it('opens the routes of a master pane in that pane, and full-screen routes above both panes', async () => {
  await press('Messages opens Filter')
  expect(['Filter', 'EmptyDialog'].map(isShown)).toEqual([true, true])
  await press('Filter opens DLCStatus')
  await press('DLCStatus goes back')
  expect(['Filter', 'DLCStatus'].map(isShown)).toEqual([true, false])
})

it('selects the tab of a route that is opened from elsewhere', async () => {
  await press('Campaigns')
  act(() => openRoute('Chat' as RouteName))
  expect(screen.getByRole('tab', { selected: true }).props.accessibilityLabel).toBe('Dialog')
  expect(isShown('Chat')).toBe(true)
})

it('reports a route that no navigator has, and ignores one whose tab the user lacks', () => {
  expect(() => openRoute('Signup')).toThrow('No navigator of trees.ts has the route Signup')
  act(() => openRoute('NewUnavailable', { forWhat: 'ADD' }))
  expect(isShown('Messages')).toBe(true)
})

it('closes all screens of the last user at sign-out', async () => {
  await press('Messages opens Chat')
  act(() => restart('Login'))
  expect(['Login', 'Chat', 'Messages'].map(isShown)).toEqual([true, false, false])
  await press('Login goes back')
  expect(isShown('Login')).toBe(true)
})

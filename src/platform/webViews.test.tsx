import { fireEvent, render, screen } from '@testing-library/react-native'
import { Linking, Platform } from 'react-native'
import { HtmlView } from './HtmlView'
import { ScriptedPage } from './ScriptedPage'

const page = () => screen.getByLabelText('Page')
const url = 'https://elsewhere.example/'

afterEach(() => jest.restoreAllMocks())

it('opens a tapped link on Android, but not one that the page follows by itself', () => {
  jest.replaceProperty(Platform, 'OS', 'android')
  const open = jest.spyOn(Linking, 'openURL').mockResolvedValue(true)
  const follow = () => page().props.onShouldStartLoadWithRequest({ url, navigationType: 'other' })
  render(<HtmlView html="" label="Page" />)
  expect(follow()).toBe(false)
  expect(open).not.toHaveBeenCalled()
  fireEvent(page(), 'touchStart')
  expect(follow()).toBe(false)
  expect(open).toHaveBeenCalledWith(url)
})

it.each(['contentProcessDidTerminate', 'renderProcessGone', 'loadStart'])('replaces its page after %s', (event) => {
  render(<ScriptedPage ref={null} html="" label="Page" onMessage={jest.fn()} />)
  const first = page()
  fireEvent(first, event, { nativeEvent: { url } })
  expect(page() === first).toBe(false)
})

it('ignores messages from other pages', () => {
  const onMessage = jest.fn()
  render(<ScriptedPage ref={null} html="" label="Page" onMessage={onMessage} />)
  fireEvent(page(), 'message', { nativeEvent: { url, data: 'foreign' } })
  fireEvent(page(), 'message', { nativeEvent: { url: 'about:blank', data: 'own' } })
  expect(onMessage.mock.calls).toEqual([['own']])
})

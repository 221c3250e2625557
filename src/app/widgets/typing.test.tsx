import { fireEvent, render, screen } from '@testing-library/react-native'
import { useState } from 'react'
import { Portal, PortalHost } from './Portal'
import { TextInput } from './Text'

// Uses React Native's real text input, which resets the native field whenever its text differs from `value`.
jest.unmock('react-native/Libraries/Components/TextInput/TextInput')

const mockWritten: string[] = []
jest.mock('react-native/Libraries/Utilities/codegenNativeCommands', () => ({
  __esModule: true,
  default: () => ({
    blur: () => undefined,
    setTextAndSelection: (_field: unknown, _count: number, text: string) => mockWritten.push(text),
  }),
}))

function Code() {
  const [code, setCode] = useState('13')
  return (
    <Portal>
      <TextInput accessibilityLabel="Code" value={code} onChangeText={(text) => setCode(text.replace(/\D/g, ''))} />
    </Portal>
  )
}

it.each([
  ['doesn’t rewrite typed text, so that the caret stays', '123', []],
  ['removes characters that its parent rejects', '1x3', ['13']],
  ['shows the text as its parent has changed it', '1x23', ['123']],
])('a field in a sheet %s', (_what, text, written) => {
  mockWritten.length = 0
  render(
    <PortalHost>
      <Code />
    </PortalHost>,
  )
  fireEvent(screen.getByLabelText('Code'), 'change', { nativeEvent: { text, eventCount: 1 } })
  expect(mockWritten).toEqual(written)
})

import { render, screen } from '@testing-library/react-native'
import { Component, type ReactNode } from 'react'
import { Text } from 'react-native'
import { Portal, PortalHost } from './Portal'

class Screen extends Component<{ children: ReactNode }, { message?: string }> {
  state = { message: undefined }

  static getDerivedStateFromError = ({ message }: Error) => ({ message })

  render() {
    return this.state.message ? <Text>{this.state.message}</Text> : this.props.children
  }
}

function Broken(): never {
  throw new Error('The dialog has failed')
}

it('passes an error in a dialog to the dialog’s screen, while other screens keep working', () => {
  // React logs errors that a boundary has caught.
  jest.spyOn(console, 'error').mockImplementation(() => undefined)
  render(
    <PortalHost>
      <Text>Another screen</Text>
      <Screen>
        <Portal>
          <Broken />
        </Portal>
      </Screen>
    </PortalHost>,
  )
  expect(screen.getByText('The dialog has failed')).toBeTruthy()
  expect(screen.getByText('Another screen')).toBeTruthy()
})

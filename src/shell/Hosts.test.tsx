import { act, render, screen } from '@testing-library/react-native'
import { Keyboard, Text } from 'react-native'
import { afterPaint } from '@/app/afterPaint'
import { busy } from '@/calls/runCall'
import { Coverable, Loader } from './Hosts'

const painted = () => act(() => new Promise<void>((resolve) => void afterPaint(resolve)))

it('hides the covered screens from screen readers, and closes the keyboard, while a call runs', async () => {
  const dismiss = jest.spyOn(Keyboard, 'dismiss')
  render(
    <>
      <Coverable>
        <Text>Pay</Text>
      </Coverable>
      <Loader />
    </>,
  )
  expect(screen.getByText('Pay')).toBeOnTheScreen()
  expect(dismiss).not.toHaveBeenCalled()
  act(() => busy.set(1))
  expect(screen.queryByText('Pay')).toBeNull()
  expect(screen.getByLabelText('Please wait')).toBeOnTheScreen()
  expect(dismiss).toHaveBeenCalledTimes(1)

  // The next call of a series doesn't cover the screen anew.
  act(() => busy.set(0))
  act(() => busy.set(1))
  await painted()
  expect(screen.queryByText('Pay')).toBeNull()
  expect(dismiss).toHaveBeenCalledTimes(1)

  act(() => busy.set(0))
  await painted()
  expect(screen.getByText('Pay')).toBeOnTheScreen()
})

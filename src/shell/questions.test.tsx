import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { afterPaint } from '@/app/afterPaint'
import { ask } from '@/app/ask'
import { PortalHost } from '@/app/widgets/Portal'
import { QuestionHost } from './Hosts'

it('a double tap answers one of two questions that wait', async () => {
  render(
    <PortalHost>
      <QuestionHost />
    </PortalHost>,
  )
  act(() => {
    ask('The first may have been sent.')
    ask('The second may have been sent.')
  })
  const tap = (timestamp: number) =>
    fireEvent.press(screen.getByLabelText('Ok'), { nativeEvent: { pageX: 100, pageY: 400, timestamp } })
  tap(10_000)
  // Wait until the second question is on the screen.
  await act(() => new Promise<void>((resolve) => void afterPaint(resolve)))
  tap(10_300)
  expect(screen.getByText('The second may have been sent.')).toBeOnTheScreen()
})

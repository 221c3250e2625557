import { fireEvent, render, screen } from '@testing-library/react-native'
import { Text, View } from 'react-native'
import { settle } from '@/testing/settle'
import { LongList } from './LongList'
import { Touchable } from './Touchable'

const onPress = jest.fn()
const list = (rows: string[]) => (
  <LongList
    data={rows}
    keyExtractor={(row) => row}
    renderItem={({ item }) => (
      <Touchable onPress={() => onPress(item)}>
        <Text>{item}</Text>
      </Touchable>
    )}
  />
)

it('ignores a late size of a row that has been removed', async () => {
  render(list(['one', 'two']))
  await screen.findByText('two')
  await settle()
  const { onLayout } = screen.UNSAFE_getByProps({ index: 1, target: 'Cell' }).findByType(View).props
  screen.rerender(list(['one']))
  await settle()
  expect(() => onLayout({ nativeEvent: { layout: { width: 390, height: 60 } } })).not.toThrow()
})

it('a finger presses only the record on which it went down, even if its row is reused meanwhile', async () => {
  const lift = (row: string) =>
    fireEvent.press(screen.getByText(row), { nativeEvent: { pageX: 9, pageY: 9, timestamp: performance.now() } })
  render(list(['one']))
  fireEvent(await screen.findByText('one'), 'pressIn')
  screen.rerender(list(['two']))
  await screen.findByText('two')
  lift('two')
  expect(onPress).not.toHaveBeenCalled()

  // Screen readers press without a touch.
  fireEvent.press(screen.getByText('two'), { nativeEvent: {} })
  expect(onPress).toHaveBeenCalledWith('two')
})

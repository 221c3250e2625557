import { render, screen } from '@testing-library/react-native'
import { Text, View } from 'react-native'
import { settle } from '@/testing/settle'
import { LongList } from './LongList'

const list = (rows: string[]) => <LongList data={rows} renderItem={({ item }) => <Text>{item}</Text>} />

it('ignores a late size of a row that has been removed', async () => {
  render(list(['one', 'two']))
  await screen.findByText('two')
  await settle()
  const { onLayout } = screen.UNSAFE_getByProps({ index: 1, target: 'Cell' }).findByType(View).props
  screen.rerender(list(['one']))
  await settle()
  expect(() => onLayout({ nativeEvent: { layout: { width: 390, height: 60 } } })).not.toThrow()
})

import { useRef, useState, type ReactElement } from 'react'
import { FlatList, StyleSheet, View } from 'react-native'
import { color, radius, space } from '@/app/theme'
import { IconButton } from './IconButton'
import { Text } from './Text'

type Props<T> = {
  cards: readonly T[]
  /** The place of the card in view */
  page: number
  onPage: (page: number) => void
  children: (card: T, place: number) => ReactElement
}

/** Cards side by side, one at a time. The one in view is the nearest, wherever a swipe comes to rest. */
export function Slider<T>({ cards, page, onPage, children }: Props<T>) {
  const list = useRef<FlatList<T>>(null)
  const [width, setWidth] = useState(0)
  const turnTo = (place: number) => list.current?.scrollToOffset({ offset: place * width, animated: false })

  return (
    <View onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      <FlatList
        key={width}
        ref={list}
        data={cards}
        horizontal
        pagingEnabled
        showsHorizontalScrollIndicator={false}
        initialNumToRender={2}
        initialScrollIndex={page}
        getItemLayout={(_cards, index) => ({ index, length: width, offset: index * width })}
        keyExtractor={(_card, place) => String(place)}
        renderItem={({ item, index }) => <View style={width > 0 && { width }}>{children(item, index)}</View>}
        scrollEventThrottle={12}
        onScroll={({ nativeEvent }) => {
          const nearest = Math.round(nativeEvent.contentOffset.x / (width || 1))
          onPage(Math.min(cards.length - 1, Math.max(0, nearest)))
        }}
      />
      {cards.length > 1 && (
        <View style={styles.pager}>
          <Arrow to="left" label="Previous customer" disabled={page === 0} onPress={() => turnTo(page - 1)} />
          <SliderDot count={cards.length} page={page} />
          <Arrow to="right" label="Next customer" disabled={page === cards.length - 1} onPress={() => turnTo(page + 1)} />
        </View>
      )}
    </View>
  )
}

type ArrowProps = { to: 'left' | 'right'; label: string; disabled: boolean; onPress: () => void }

const Arrow = ({ to, ...button }: ArrowProps) => (
  <IconButton icon={`chevron-${to}`} size={16} color={button.disabled ? color.lightGray : color.themeBlue} {...button} />
)

/** More dots than these can't be counted at a glance, nor do they fit. */
const MOST_DOTS = 12

const SliderDot = ({ count, page }: { count: number; page: number }) =>
  count > MOST_DOTS ? (
    <Text as="label">{`${page + 1} of ${count}`}</Text>
  ) : (
    Array.from({ length: count }, (_, place) => <View key={place} style={[styles.dot, place === page && styles.chosen]} />)
  )

const styles = StyleSheet.create({
  pager: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.s - 2 },
  dot: { width: space.s, height: space.s, borderRadius: radius.pill, backgroundColor: color.themeDarkGray },
  chosen: { backgroundColor: color.blueFill, transform: [{ scale: 1.25 }] },
})

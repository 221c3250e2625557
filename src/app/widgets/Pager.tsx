import { useEffect, useEffectEvent, useRef, useState, type ReactNode } from 'react'
import { FlatList, StyleSheet, View } from 'react-native'
import { color, radius, space } from '@/app/theme'
import { IconButton } from './IconButton'
import { Text } from './Text'

type Props<T> = {
  pages: readonly T[]
  page: (record: T, index: number) => ReactNode
  /** The index of the visible page. While the user scrolls, this is the nearest page. */
  current: number
  onChange: (current: number) => void
  /** For a pager inside a scroll view: it is as high as its highest page. Otherwise it fills the available space. */
  isInline?: boolean
}

/** Shows one page at a time. The user changes it by swiping or with the arrows below. */
export function Pager<T>({ pages, page, current, onChange, isInline }: Props<T>) {
  const list = useRef<FlatList<T>>(null)
  const [width, setWidth] = useState(0)

  const turnTo = (index: number) => {
    list.current?.scrollToOffset({ offset: index * width, animated: false })
    onChange(index)
  }

  // Keeps the same page visible when the width changes, for example when the device is rotated.
  const onResize = useEffectEvent(() => turnTo(current))
  useEffect(() => onResize(), [width])

  return (
    <View
      style={!isInline && styles.fill}
      onLayout={({ nativeEvent }) => nativeEvent.layout.width > 0 && setWidth(nativeEvent.layout.width)}
    >
      <FlatList
        ref={list}
        horizontal
        pagingEnabled
        tabIndex={0}
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        data={pages}
        initialNumToRender={2}
        windowSize={5}
        getItemLayout={(_pages, index) => ({ index, length: width, offset: index * width })}
        renderItem={({ item, index }) => (
          <View {...(index !== current && outOfSight)} style={{ width }}>
            {page(item, index)}
          </View>
        )}
        scrollEventThrottle={16}
        onScroll={({ nativeEvent }) =>
          width > 0 && onChange(nearestPage(nativeEvent.contentOffset.x, width, pages.length))
        }
        contentContainerStyle={!isInline && styles.pages}
        style={!isInline && styles.fill}
      />
      {pages.length > 1 && (
        <View style={styles.turning}>
          <Arrow to="left" label="Previous page" disabled={current === 0} onPress={() => turnTo(current - 1)} />
          <SliderDot noOfPages={pages.length} selectedIndex={current} />
          <Arrow
            to="right"
            label="Next page"
            disabled={current === pages.length - 1}
            onPress={() => turnTo(current + 1)}
          />
        </View>
      )}
    </View>
  )
}

/** Hides the other pages from screen readers and from the Tab key. */
const outOfSight = { 'aria-hidden': true, inert: true }

/** Scroll offsets are rarely exact, and can go beyond both ends. */
const nearestPage = (offset: number, width: number, count: number) =>
  Math.max(0, Math.min(count - 1, Math.round(offset / width)))

const Arrow = ({ to, ...button }: { to: 'left' | 'right'; label: string; disabled: boolean; onPress: () => void }) => (
  <IconButton
    {...button}
    icon={`chevron-${to}`}
    size={16}
    color={button.disabled ? color.themeGraySwitch : color.themeBlue}
  />
)

/** With more pages than this, numbers are shown in place of dots. */
const MOST_DOTS = 10

export const SliderDot = ({ noOfPages, selectedIndex }: { noOfPages: number; selectedIndex: number }) => (
  <View accessible role="img" aria-label={`Page ${selectedIndex + 1} of ${noOfPages}`} style={styles.dots}>
    {noOfPages > MOST_DOTS ? (
      <Text as="label">{`${selectedIndex + 1} / ${noOfPages}`}</Text>
    ) : (
      Array.from({ length: noOfPages }, (_, index) => (
        <View key={index} style={[styles.dot, index === selectedIndex && styles.selected]} />
      ))
    )}
  </View>
)

const styles = StyleSheet.create({
  fill: { flex: 1 },
  pages: { height: '100%' },
  turning: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.s },
  dots: { flexDirection: 'row', gap: space.s },
  dot: { width: 8, height: 8, borderRadius: radius.pill, backgroundColor: color.themeGraySwitch },
  selected: { backgroundColor: color.themeBlue },
})

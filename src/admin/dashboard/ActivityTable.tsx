import { useState } from 'react'
import {
  ScrollView,
  StyleSheet,
  View,
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ViewProps,
} from 'react-native'
import { color, fontSize, space } from '@/app/theme'
import { Text, textGrowth } from '@/app/widgets/Text'
import type { ActivityCell } from '@/services/systemActivity'

/** The width that a column's longest word needs. Titles may wrap between words; figures and dates are single words. */
function widthOf(rows: ActivityCell[][], column: number) {
  const words = rows.flatMap((row) => String(row[column] ?? '').split(' '))
  return (
    Math.ceil(Math.max(...words.map(({ length }) => length)) * fontSize.xsmall * textGrowth() * 0.56) +
    (column === 0 ? space.l : space.m)
  )
}

/** While the page scrolls, this many rows are added or removed at once. */
const STEP = 20

/**
 * Returns which rows of the table to render: the visible ones, and some above and below. A year has too many rows to
 * render them all. The scrolling page has to call `onScroll`, and `onTableLayout` with the table's position on it.
 */
export function useRowsInView() {
  const [top, setTop] = useState(0)
  const [rowHeight, setRowHeight] = useState(40)
  const [from, setFrom] = useState(0)
  const [to, setTo] = useState(2 * STEP)
  return {
    from,
    to,
    rowHeight,
    onRowLayout: ({ nativeEvent }: LayoutChangeEvent) => setRowHeight(nativeEvent.layout.height),
    onTableLayout: ({ nativeEvent }: LayoutChangeEvent) => setTop(nativeEvent.layout.y),
    onScroll({ nativeEvent: { contentOffset, layoutMeasurement } }: NativeSyntheticEvent<NativeScrollEvent>) {
      const steps = (y: number) => (y - top) / rowHeight / STEP
      setFrom(Math.max(0, Math.floor(steps(contentOffset.y) - 1) * STEP))
      setTo(Math.max(2, Math.ceil(steps(contentOffset.y + layoutMeasurement.height) + 1)) * STEP)
    },
  }
}

type Props = { rows: ActivityCell[][]; inView: ReturnType<typeof useRowsInView> }

/** Shows the server's table unchanged. A table that is wider than the screen scrolls sideways. */
export function ActivityTable({ rows, inView: { from, to, rowHeight, onRowLayout } }: Props) {
  const widths = Array.from({ length: Math.max(...rows.map(({ length }) => length)) }, (_, column) =>
    widthOf(rows, column),
  )
  const [header = [], ...days] = rows
  // Another filter may bring fewer rows while the page is still scrolled to later ones.
  const first = Math.max(0, Math.min(from, days.length - 2 * STEP))
  return (
    <ScrollView horizontal tabIndex={0} contentContainerStyle={styles.grows}>
      <View role="table" aria-label="Daily activity" style={styles.grows}>
        <Row cells={header} widths={widths} isHeader isStrong />
        <View style={{ height: first * rowHeight }} />
        {days.slice(first, to).map((cells, index) => (
          <Row
            key={first + index}
            cells={cells}
            widths={widths}
            isStrong={first + index === days.length - 1}
            onLayout={index === 0 ? onRowLayout : undefined}
          />
        ))}
        <View style={{ height: Math.max(0, days.length - to) * rowHeight }} />
      </View>
    </ScrollView>
  )
}

type RowProps = Pick<ViewProps, 'onLayout'> & {
  cells: ActivityCell[]
  widths: number[]
  isHeader?: boolean
  isStrong: boolean
}

const Row = ({ cells, widths, isHeader, isStrong, onLayout }: RowProps) => (
  <View role="row" onLayout={onLayout} style={[styles.row, isHeader ? styles.header : styles.line]}>
    {widths.map((width, column) => (
      <Text
        key={column}
        role={isHeader ? 'columnheader' : column === 0 ? 'rowheader' : 'cell'}
        as={isStrong ? 'smallStrong' : 'small'}
        style={[styles.cell, { width }, column > 0 ? styles.figure : [styles.first, !isHeader && styles.day]]}
      >
        {cells[column]}
      </Text>
    ))}
  </View>
)

const styles = StyleSheet.create({
  grows: { flexGrow: 1 },
  row: { flexDirection: 'row' },
  header: { alignItems: 'flex-end', backgroundColor: color.themeLightBlue2 },
  line: { borderTopWidth: 1, borderTopColor: color.hairline },
  cell: { flexGrow: 1, paddingVertical: 10, fontVariant: ['tabular-nums'] },
  first: { paddingLeft: space.m },
  day: { color: color.gray, backgroundColor: color.themeLightGray },
  figure: { paddingRight: space.m, textAlign: 'right' },
})

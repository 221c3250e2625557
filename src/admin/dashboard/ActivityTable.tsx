import { ScrollView, StyleSheet, View } from 'react-native'
import { color, fontSize, space } from '@/app/theme'
import { Text } from '@/app/widgets/Text'
import type { ActivityCell } from '@/services/systemActivity'

/** Room for a column's longest word: titles wrap, figures and dates don't. */
function widthOf(rows: ActivityCell[][], column: number) {
  const words = rows.flatMap((row) => String(row[column] ?? '').split(' '))
  return (
    Math.ceil(Math.max(...words.map(({ length }) => length)) * fontSize.xsmall * 0.56) +
    (column === 0 ? space.l : space.m)
  )
}

/** The server's table as it is. It scrolls sideways where it is wider than the screen. */
export function ActivityTable({ rows }: { rows: ActivityCell[][] }) {
  const widths = Array.from({ length: Math.max(...rows.map(({ length }) => length)) }, (_, column) =>
    widthOf(rows, column),
  )
  return (
    <ScrollView horizontal tabIndex={0} contentContainerStyle={styles.grows}>
      <View role="table" aria-label="Daily activity" style={styles.grows}>
        {rows.map((cells, row) => (
          <View key={row} role="row" style={[styles.row, row === 0 ? styles.header : styles.line]}>
            {widths.map((width, column) => (
              <Text
                key={column}
                role={row === 0 ? 'columnheader' : column === 0 ? 'rowheader' : 'cell'}
                as={row === 0 || row === rows.length - 1 ? 'smallStrong' : 'small'}
                style={[styles.cell, { width }, column > 0 ? styles.figure : [styles.first, row > 0 && styles.day]]}
              >
                {cells[column]}
              </Text>
            ))}
          </View>
        ))}
      </View>
    </ScrollView>
  )
}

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

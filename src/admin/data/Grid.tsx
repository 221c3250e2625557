import { useEffect, useRef } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { color, size, space } from '@/app/theme'
import { textOf } from '@/app/values'
import { dismissOnDrag } from '@/app/widgets/AboveKeyboard'
import { LongList, type LongListRef } from '@/app/widgets/LongList'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import type { DataFileHeader, DataFileRow } from '@/services/dataFiles'
import { fieldsOf, shownOf } from './records'

type Props = {
  headers: DataFileHeader[]
  rows: DataFileRow[]
  /** Identifies the page. When it changes, the rows scroll to the top. */
  pageKey: string
  /** Whether `rows` still belong to the previous page, or lack the user's last change */
  isPending: boolean
  onPress: (row: DataFileRow) => void
  onLongPress: (row: DataFileRow) => void
}

/** A table that scrolls sideways. The column titles stay in place while the rows scroll up and down. */
export function Grid({ headers, rows, pageKey, isPending, onPress, onLongPress }: Props) {
  const { bottom } = useSafeAreaInsets()
  const list = useRef<LongListRef<DataFileRow>>(null)
  useEffect(() => list.current?.scrollToOffset({ offset: 0, animated: false }), [pageKey])
  const columns = shownOf(headers)
  return (
    <ScrollView horizontal keyboardShouldPersistTaps="handled" contentContainerStyle={styles.grows}>
      <View style={[styles.grows, { width: columns.length * size.cellWidth }]}>
        <View style={[styles.line, styles.titles]}>
          {columns.map(({ fieldName, displayName }) => (
            <Text key={fieldName} as="label" style={styles.cell}>
              {displayName}
            </Text>
          ))}
        </View>
        <View style={styles.rows}>
          <LongList
            ref={list}
            data={rows}
            isPending={isPending}
            keyExtractor={([id]) => String(id)}
            keyboardShouldPersistTaps="handled"
            keyboardDismissMode={dismissOnDrag}
            // Leaves room for `MayBeOutdated`, which would hide the last row.
            contentContainerStyle={{ paddingBottom: bottom + space.xxl }}
            renderItem={({ item: row }) => (
              <Touchable
                accessibilityRole="link"
                onPress={() => onPress(row)}
                onLongPress={() => onLongPress(row)}
                style={styles.line}
              >
                {shownOf(fieldsOf(headers, row)).map(({ fieldName, value }) => (
                  <Text key={fieldName} as="preview" style={styles.cell}>
                    {textOf(value)}
                  </Text>
                ))}
              </Touchable>
            )}
          />
        </View>
      </View>
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  grows: { flexGrow: 1 },
  rows: { flex: 1 },
  line: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    borderBottomWidth: 1,
    borderBottomColor: color.hairline,
  },
  titles: { backgroundColor: color.themeLightBlue2 },
  cell: { width: size.cellWidth, paddingLeft: space.l, paddingVertical: space.s },
})

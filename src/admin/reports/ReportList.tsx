import { useState, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { color, listColumn, space } from '@/app/theme'
import { orNoValue } from '@/app/widgets/Fields'
import { IconButton } from '@/app/widgets/IconButton'
import { Options } from '@/app/widgets/Options'
import { Text } from '@/app/widgets/Text'
import { keys } from '@/calls/keys'
import { useFilter } from '@/frames/form'
import { ListScreen, withRows } from '@/frames/ListScreen'
import { FilterView, RangeFields, showRange, type DateRange } from './FilterView'
import { openFile } from './openFile'
import type { Pair, Report } from './reports'
import { useFiltered } from './useFiltered'

const periodOf = ({ from, to }: DateRange) => ({ fromDate: from || undefined, toDate: to || undefined })

type Props<T> = {
  report: Report<T>
  /**
   * For a screen that shows more than the report. `renderAbove` renders the rest of it, and places the export button.
   */
  page?: { renderAbove: (exportButton: ReactNode) => ReactNode; isCollapsed: boolean; refresh: () => unknown }
}

/** A report's screen: its rows, a filter for their dates, and their export */
export function ReportList<T>({ report, page }: Props<T>) {
  const range = useFilter<DateRange>(() => report.firstRange?.() ?? { from: '', to: '' })
  const { query, applied, reload, apply } = useFiltered([...keys.billing, report.key], range, (days) =>
    report.load(periodOf(days)),
  )
  const [isExporting, setExporting] = useState(false)

  const { nameOf } = report
  const isCollapsed = page?.isCollapsed
  const list = withRows(query, ({ result }) => (isCollapsed ? [] : result.map((entry, id) => ({ id, entry }))))
  const shownRange = query.data && !isCollapsed ? showRange(query.data.filter) : ''
  const exportButton = (
    <IconButton
      icon="download"
      size={18}
      label="Export"
      color={page ? color.themeBlue : color.white}
      onPress={() => setExporting(true)}
    />
  )

  return (
    <ListScreen
      title={report.title}
      right={
        <>
          {!page && exportButton}
          <FilterView onPressApply={apply}>
            <RangeFields form={range} mayBeOpen={!report.firstRange} />
          </FilterView>
        </>
      }
      list={{ ...list, refetch: () => Promise.all([reload(), page?.refresh()]) }}
      above={
        <>
          {page?.renderAbove(exportButton)}
          {shownRange !== '' && (
            <View style={styles.band}>
              <Text as="smallStrong" style={styles.range}>
                {shownRange}
              </Text>
            </View>
          )}
        </>
      }
      idOf={({ id }) => id}
      row={({ entry }) =>
        report.lines(entry).map((pairs, line) => (
          <View key={line} style={styles.line}>
            {pairs.map((pair) => (
              <Fact key={pair[0]} pair={pair} isFirst={line === 0} />
            ))}
          </View>
        ))
      }
      actions={({ entry }) => report.actions?.(entry) ?? []}
      nameOf={nameOf && (({ entry }) => nameOf(entry))}
      onPress={report.actions && 'actions'}
      onLongPress={report.actions && 'actions'}
      empty={isCollapsed ? null : { icon: 'file-invoice', title: report.empty }}
    >
      <Options
        open={isExporting}
        title="Export"
        options={(['CSV', 'PDF'] as const).map((type) => ({
          title: type,
          icon: type === 'CSV' ? 'file-csv' : 'file-pdf',
          run: () => void openFile(report.exports[type], periodOf(applied.get()), type, report.downloading),
        }))}
        onClosed={() => setExporting(false)}
      />
    </ListScreen>
  )
}

/** A label and its value, such as "Balance: 184.50". Long ones wrap, because a figure mustn't be cut off. */
export const Fact = ({ pair: [label, value], isFirst }: { pair: Pair; isFirst?: boolean }) => (
  <Text as="preview" style={styles.fact}>
    {label}: <Text as={isFirst ? 'label' : 'preview'}>{orNoValue(value)}</Text>
  </Text>
)

const styles = StyleSheet.create({
  band: { backgroundColor: color.themeLightGray },
  range: { ...listColumn, paddingHorizontal: space.l, paddingVertical: space.s, color: color.gray },
  line: { flexDirection: 'row', gap: space.m },
  fact: { flex: 1, color: color.gray },
})

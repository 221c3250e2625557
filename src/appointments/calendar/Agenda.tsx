import dayjs from 'dayjs'
import { useRef, useState } from 'react'
import { StyleSheet, View, type NativeScrollEvent, type NativeSyntheticEvent } from 'react-native'
import { color, listColumn, radius, space } from '@/app/theme'
import { LongList, type LongListRef } from '@/app/widgets/LongList'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { RowKey } from '@/app/widgets/touchedRow'
import { EntryCard } from './EntryCard'
import { agendaRows, type AgendaRow, type CalendarEntry, type Day, type Schedule } from './schedule'

type Presses = {
  onPressDay: (day: Day) => void
  onLongPressDay: (day: Day) => void
  onPressEntry: (entry: CalendarEntry) => void
  onLongPressEntry: (entry: CalendarEntry) => void
}

type Props = Presses & {
  schedule: Schedule
  /** Whether `schedule` lacks the user's last change */
  isPending: boolean
  today: Day
  /** The day at the top when the list appears */
  firstDay: Day
  onScrollTo: (day: Day) => void
  onRefresh: () => Promise<unknown>
}

/** A scrolling list of the days of a schedule, each with a card for every entry. */
export function Agenda({ schedule, isPending, today, firstDay, onScrollTo, onRefresh, ...presses }: Props) {
  const list = useRef<LongListRef<AgendaRow>>(null)
  const rows = agendaRows(schedule)
  const [firstRow] = useState(() => rows.findIndex(({ day }) => day >= firstDay))
  const [isRefreshing, setRefreshing] = useState(false)

  const onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    // In browsers the last event can come when the list is no longer on the screen. It then reports the top.
    if (nativeEvent.layoutMeasurement.height === 0) return
    const first = list.current?.getFirstVisibleIndex() ?? 0
    const { y = 0, height = 0 } = list.current?.getLayout(first) ?? {}
    // A row that has almost scrolled out of view no longer counts as the first one.
    const top = rows[y + height - nativeEvent.contentOffset.y < space.xl ? first + 1 : first]
    if (top) onScrollTo(top.day)
  }

  const refresh = () => {
    setRefreshing(true)
    void onRefresh().finally(() => setRefreshing(false))
  }

  return (
    <LongList
      ref={list}
      data={rows}
      isPending={isPending}
      // The list keeps the first visible row in place, which it finds by its key. The key contains the entry's position
      // in its day, not its id: otherwise a new first entry of the day would appear above the visible area.
      keyExtractor={({ day, place }) => `${day}:${place}`}
      maintainVisibleContentPosition={{ disabled: false }}
      getItemType={({ entry }) => entry?.type ?? 'empty'}
      initialScrollIndex={firstRow > 0 ? firstRow : undefined}
      renderItem={({ item }) => <Row {...item} isToday={item.day === today} {...presses} />}
      onScroll={onScroll}
      refreshing={isRefreshing}
      onRefresh={refresh}
      style={styles.list}
    />
  )
}

function Row({ day, place, entry, isToday, ...on }: AgendaRow & Presses & { isToday: boolean }) {
  const date = dayjs(day)
  const textColor = { color: isToday ? color.blueText : color.gray }
  const dayPresses = { onPress: () => on.onPressDay(day), onLongPress: () => on.onLongPressDay(day) }
  const name = date.format('dddd, MMMM D')

  return (
    <View style={[styles.row, place === 0 && styles.first]}>
      {place > 0 ? (
        <View style={styles.date} />
      ) : (
        <Touchable accessibilityLabel={`Add to ${name}`} {...dayPresses} style={styles.date} pressed={styles.pressed}>
          <Text as="title" selectable={false} style={textColor}>
            {date.date()}
          </Text>
          <Text as="small" selectable={false} style={textColor}>
            {date.format('ddd')}
          </Text>
        </Touchable>
      )}
      {entry ? (
        <RowKey value={`${entry.type}:${entry.id}`}>
          <EntryCard
            entry={entry}
            onPress={() => on.onPressEntry(entry)}
            onLongPress={() => on.onLongPressEntry(entry)}
          />
        </RowKey>
      ) : (
        <Touchable accessibilityLabel={`Nothing on ${name}`} {...dayPresses} style={styles.empty}>
          <Text as="preview" selectable={false} style={styles.nothing}>
            Nothing on {date.format('dddd')}
          </Text>
        </Touchable>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  list: { flex: 1, backgroundColor: color.themeLightGray },
  row: { ...listColumn, flexDirection: 'row', paddingRight: space.l, paddingBottom: space.s },
  first: { paddingTop: space.m },
  date: { width: 60, alignItems: 'center', paddingTop: space.xs },
  pressed: { opacity: 0.5 },
  nothing: { color: color.hint },
  empty: {
    flex: 1,
    minHeight: 80,
    alignItems: 'center',
    justifyContent: 'center',
    padding: space.m,
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: color.hairline,
    backgroundColor: color.white,
  },
})

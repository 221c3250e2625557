import dayjs, { type Dayjs } from 'dayjs'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import { color, listColumn, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { ImageTextButton } from '@/app/widgets/Buttons'
import { IconButton } from '@/app/widgets/IconButton'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { dayOf, type Day } from './schedule'

const weekFrom = (first: Dayjs) => Array.from({ length: 7 }, (_, index) => first.add(index, 'day'))

function weeksOf(date: Dayjs, unit: 'week' | 'month') {
  const weeks: Dayjs[][] = []
  const last = date.endOf(unit)
  for (let first = date.startOf(unit).startOf('week'); first.isBefore(last); first = first.add(1, 'week'))
    weeks.push(weekFrom(first))
  return weeks
}

const SWIPE_DISTANCE = 24

type Props = { selected: Day; today: Day; onPress: (day: Day) => void; onLongPress: (day: Day) => void }

/** Shows the week or the month of the selected day. Paging to other weeks or months doesn't select a day. */
export function DayPicker({ selected, today, onPress, onLongPress }: Props) {
  const [unit, setUnit] = useState<'week' | 'month'>('week')
  // Where the user has paged to. Reset when another day is selected.
  const [paged, setPaged] = useState<{ from: Day; to: Day }>()
  if (paged && paged.from !== selected) setPaged(undefined)
  const shown = dayjs(paged?.to ?? selected)
  const weeks = weeksOf(shown, unit)

  const turnPage = (steps: number) => setPaged({ from: selected, to: dayOf(shown.add(steps, unit)) })

  const select = (day: Day) => {
    setPaged(undefined)
    setUnit('week')
    onPress(day)
  }

  const swipe = Gesture.Pan()
    .runOnJS(true)
    .minDistance(SWIPE_DISTANCE)
    .onEnd(({ translationX, translationY }) => {
      if (Math.abs(translationX) > Math.abs(translationY)) turnPage(translationX < 0 ? 1 : -1)
      else setUnit(translationY > 0 ? 'month' : 'week')
    })

  return (
    <View style={styles.picker}>
      <View style={styles.head}>
        <Touchable
          aria-expanded={unit === 'month'}
          onPress={() => setUnit(unit === 'week' ? 'month' : 'week')}
          style={styles.month}
          pressed={styles.faint}
        >
          <Text as="strongName">{shown.format(shown.isSame(today, 'year') ? 'MMMM' : 'MMMM YYYY')}</Text>
          <AppIcon name={unit === 'week' ? 'chevron-down' : 'chevron-up'} size={12} />
        </Touchable>
        {dayOf(shown) !== today && <ImageTextButton title="Today" onPress={() => select(today)} style={styles.today} />}
        <IconButton icon="chevron-left" size={16} label={`Previous ${unit}`} onPress={() => turnPage(-1)} />
        <IconButton icon="chevron-right" size={16} label={`Next ${unit}`} onPress={() => turnPage(1)} />
      </View>
      <GestureDetector gesture={swipe}>
        <View collapsable={false}>
          <View style={styles.week} aria-hidden>
            {weekFrom(shown.startOf('week')).map((date) => (
              <Text key={date.day()} as="small" style={styles.weekday}>
                {date.format('ddd')}
              </Text>
            ))}
          </View>
          {weeks.map((week) => (
            <View key={dayOf(week[0])} style={styles.week}>
              {week.map((date) => {
                const day = dayOf(date)
                return (
                  <DayCell
                    key={day}
                    date={date}
                    look={lookOf(day, selected, today, unit === 'week' || date.isSame(shown, 'month'))}
                    onPress={() => select(day)}
                    onLongPress={() => onLongPress(day)}
                  />
                )
              })}
            </View>
          ))}
        </View>
      </GestureDetector>
    </View>
  )
}

const looks = {
  selected: { background: color.blueFill, text: color.white },
  today: { background: color.themeLightBlue2, text: color.blueText },
  plain: { background: color.transparent, text: color.themeDarkText },
  otherMonth: { background: color.transparent, text: color.hint },
}

function lookOf(day: Day, selected: Day, today: Day, isInMonth: boolean): keyof typeof looks {
  if (day === selected) return 'selected'
  if (day === today) return 'today'
  return isInMonth ? 'plain' : 'otherMonth'
}

type CellProps = { date: Dayjs; look: keyof typeof looks; onPress: () => void; onLongPress: () => void }

const DayCell = ({ date, look, ...presses }: CellProps) => (
  <Touchable
    accessibilityLabel={date.format('dddd, MMMM D, YYYY')}
    aria-pressed={look === 'selected'}
    {...presses}
    style={styles.cell}
    pressed={styles.faint}
  >
    <View style={[styles.circle, { backgroundColor: looks[look].background }]}>
      <Text as={look === 'otherMonth' ? 'body' : 'name'} selectable={false} style={{ color: looks[look].text }}>
        {date.date()}
      </Text>
    </View>
  </Touchable>
)

const styles = StyleSheet.create({
  picker: { paddingHorizontal: space.xs, paddingBottom: space.xs, borderBottomWidth: 1, borderColor: color.hairline },
  head: { ...listColumn, flexDirection: 'row', alignItems: 'center' },
  month: { flex: 1, height: 44, flexDirection: 'row', alignItems: 'center', gap: space.s, paddingLeft: space.m },
  today: { paddingHorizontal: space.s },
  week: { ...listColumn, flexDirection: 'row' },
  weekday: { flex: 1, textAlign: 'center', color: color.hint },
  cell: { flex: 1, height: 44, alignItems: 'center', justifyContent: 'center' },
  circle: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center', borderRadius: 18 },
  faint: { opacity: 0.5 },
})

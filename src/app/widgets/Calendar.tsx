import dayjs, { type Dayjs } from 'dayjs'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { color, radius, space } from '@/app/theme'
import { WEEK_DAYS } from '@/app/weekDays'
import { AppIcon } from './AppIcon'
import { IconButton } from './IconButton'
import { Text } from './Text'
import { Touchable } from './Touchable'

type Props = { value: Dayjs; onChange: (day: Dayjs) => void; min?: Dayjs; max?: Dayjs }

/**
 * The calendar's three views. `turn` and `months` describe the step of the arrows; `leadsTo` is the view that opens
 * after a cell is pressed.
 */
const pages = {
  day: { columns: 7, text: 'D', name: 'MMMM D, YYYY', turn: 'month', months: 1, leadsTo: 'day' },
  month: { columns: 3, text: 'MMM', name: 'MMMM YYYY', turn: 'year', months: 12, leadsTo: 'day' },
  year: { columns: 4, text: 'YYYY', name: 'YYYY', turn: 'years', months: 20 * 12, leadsTo: 'month' },
} as const

type Unit = keyof typeof pages

function cellsOf(unit: Unit, shown: Dayjs) {
  const first = {
    day: shown.startOf('month'),
    month: shown.startOf('year'),
    year: shown.subtract(shown.year() % 20, 'year'),
  }[unit]
  const length = { day: shown.daysInMonth(), month: 12, year: 20 }[unit]
  return Array.from({ length }, (_, index) => first.add(index, unit))
}

/** A month from which the user picks a day. A press on the heading opens the choice of years. */
export function Calendar({ value, onChange, min, max }: Props) {
  const [shown, setShown] = useState(value.startOf('month'))
  const [unit, setUnit] = useState<Unit>('day')
  const { columns, text, name, turn, months, leadsTo } = pages[unit]
  const cells = cellsOf(unit, shown)
  const [first = shown, last = shown] = [cells[0], cells.at(-1)]
  const width = `${Math.floor(10000 / columns) / 100}%` as const
  const heading = {
    day: shown.format('MMMM YYYY'),
    month: shown.format('YYYY'),
    year: `${first.year()} – ${last.year()}`,
  }[unit]

  const onPressCell = (cell: Dayjs) => {
    if (unit === 'day') return onChange(cell)
    setShown(cell)
    setUnit(leadsTo)
  }

  return (
    <View>
      <View style={styles.header}>
        <IconButton
          icon="chevron-left"
          size={16}
          label={`Previous ${turn}`}
          disabled={min && !first.isAfter(min, unit)}
          onPress={() => setShown(shown.subtract(months, 'month'))}
        />
        <Touchable
          accessibilityLabel={`${heading}, choose a year`}
          aria-expanded={unit === 'year'}
          onPress={() => setUnit(unit === 'year' ? 'day' : 'year')}
          style={styles.heading}
        >
          <Text as="name">{heading}</Text>
          <AppIcon name={unit === 'year' ? 'caret-up' : 'caret-down'} size={14} />
        </Touchable>
        <IconButton
          icon="chevron-right"
          size={16}
          label={`Next ${turn}`}
          disabled={max && !last.isBefore(max, unit)}
          onPress={() => setShown(shown.add(months, 'month'))}
        />
      </View>
      <View style={[styles.grid, unit !== 'day' && styles.spread]}>
        {unit === 'day' && (
          <>
            {WEEKDAYS.map((weekday) => (
              <Text key={weekday} as="small" aria-hidden style={[styles.weekday, { width }]}>
                {weekday}
              </Text>
            ))}
            {WEEKDAYS.slice(0, first.day()).map((weekday) => (
              <View key={weekday} style={{ width }} />
            ))}
          </>
        )}
        {cells.map((cell) => {
          const isChosen = cell.isSame(value, unit)
          const isNow = cell.isSame(dayjs(), unit)
          const isOut = Boolean((min && cell.isBefore(min, unit)) || (max && cell.isAfter(max, unit)))
          return (
            <Touchable
              key={cell.format(name)}
              accessibilityRole="radio"
              accessibilityLabel={cell.format(name)}
              aria-checked={isChosen}
              disabled={isOut}
              onPress={() => onPressCell(cell)}
              style={[styles.cell, { width }]}
            >
              <View style={[styles.mark, unit !== 'day' && styles.wide, isChosen && styles.chosen]}>
                <Text
                  as={isChosen || isNow ? 'strongName' : 'body'}
                  style={[isNow && styles.now, isOut && styles.out, isChosen && styles.onChosen]}
                >
                  {cell.format(text)}
                </Text>
              </View>
            </Touchable>
          )
        })}
      </View>
    </View>
  )
}

const GRID_HEIGHT = 24 + 6 * 44
export const CALENDAR_HEIGHT = 44 + GRID_HEIGHT

const WEEKDAYS = WEEK_DAYS.map(({ title }) => title.slice(0, 3))

const styles = StyleSheet.create({
  header: { flexDirection: 'row', justifyContent: 'space-between' },
  heading: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.m,
    borderRadius: radius.m,
  },
  // All months have the same height, so that the arrows don't move under the finger.
  grid: { height: GRID_HEIGHT, flexDirection: 'row', flexWrap: 'wrap', alignContent: 'flex-start' },
  spread: { alignContent: 'space-around' },
  weekday: { height: 24, textAlign: 'center', color: color.hint },
  cell: { height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: radius.m },
  mark: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
  wide: { width: 60 },
  chosen: { backgroundColor: color.blueFill },
  onChosen: { color: color.white },
  now: { color: color.blueText },
  out: { color: color.themePlaceholder },
})

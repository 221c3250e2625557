import dayjs, { type Dayjs } from 'dayjs'
import { useState } from 'react'
import { StyleSheet, useWindowDimensions, View } from 'react-native'
import type { DateLike } from '@/app/dateUtils'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { Calendar, CALENDAR_HEIGHT } from './Calendar'
import { Clock } from './Clock'
import { dateOf, onDay, withinLimits, type DateLimits, type DateMode } from './dateLimits'
import { Dialog, TwoButtons } from './Overlay'
import { Segments } from './Segments'
import { Text } from './Text'

type Props = DateLimits & {
  title: string
  mode?: DateMode
  /** The initial value. Default: now. */
  value?: DateLike | null
  /** The picker doesn't close by itself: the caller must stop rendering it. */
  onSubmit: (chosen: Dayjs) => void
  onClose: () => void
}

/**
 * A dialog for choosing a day, a time, or both. In mode "date" the time of `value` is kept, and in mode "time" its day.
 */
export function DatePicker({ title, mode = 'date', value, onSubmit, onClose, ...limits }: Props) {
  const [chosen, setChosen] = useState(() => withinLimits((dateOf(value) ?? dayjs()).startOf('minute'), mode, limits))
  const [page, setPage] = useState(mode === 'time' ? 'time' : 'date')
  const { height } = useWindowDimensions()
  // The dialog keeps its height after the user has chosen a day, so that its buttons don't move under the finger.
  const keepsHeight = mode === 'datetime' && height > 540
  const allowed = withinLimits(chosen, mode, limits)
  const isAllowed = allowed.isSame(chosen)
  const submit = () => isAllowed && onSubmit(chosen)

  const onPressDay = (day: Dayjs) => {
    setChosen(withinLimits(onDay(day, chosen), mode, limits))
    if (mode === 'datetime') setPage('time')
  }

  return (
    <Dialog
      title={title}
      onClose={onClose}
      buttons={
        <TwoButtons
          cancel={{ title: strings.Cancel, onPress: onClose }}
          submit={{ title: strings.Select, onPress: submit, disabled: !isAllowed }}
        />
      }
    >
      {mode === 'datetime' && (
        <Segments
          options={[
            { value: 'date', title: chosen.format('MMM D, YYYY'), label: `Date, ${chosen.format('MMM D, YYYY')}` },
            { value: 'time', title: chosen.format('h:mm A'), label: `Time, ${chosen.format('h:mm A')}` },
          ]}
          value={page}
          onChange={setPage}
        />
      )}
      {page === 'date' ? (
        <Calendar value={chosen} onChange={onPressDay} min={dateOf(limits.min)} max={dateOf(limits.max)} />
      ) : (
        <View style={[styles.time, keepsHeight && styles.asHighAsCalendar]}>
          <Clock value={chosen} onChange={setChosen} onSubmit={submit} />
          <Text as="preview" aria-live="polite" style={styles.limit}>
            {isAllowed ? ' ' : `Choose ${allowed.format('h:mm A')} or ${allowed.isAfter(chosen) ? 'later' : 'earlier'}`}
          </Text>
        </View>
      )}
    </Dialog>
  )
}

const styles = StyleSheet.create({
  time: { justifyContent: 'center', gap: space.xs },
  asHighAsCalendar: { height: CALENDAR_HEIGHT },
  limit: { minHeight: 20, textAlign: 'center', color: color.redStrong },
})

import { textOf } from '@/app/values'
import type { Slot } from '@/campaigns/form'
import { numbers } from '@/campaigns/wire'

export const OFF = 'OFF'

type Days = Slot['lag']

/** The days of a reminder as a number. For a reminder that is off, this is NaN: every comparison with it is false. */
function countOf(days: Days) {
  const count = Number.parseInt(textOf(days), 10)
  return count > -1 ? count : Number.NaN
}

const isOff = (days: Days) => Number.isNaN(countOf(days))

export const shownDays = (days: Days) => (isOff(days) ? OFF : textOf(days))

/** The order that the days of the three reminders must have */
export type DayOrder = {
  mayFollow: (days: number, before: number) => boolean
  problemOf: (first: Days, second: Days, third: Days) => string | undefined
}

export const FALLING: DayOrder = {
  mayFollow: (days, before) => days < before,
  problemOf(first, second, third) {
    if (countOf(first) < countOf(second) || countOf(first) < countOf(third))
      return 'Please select a higher value compared to invite #2 and #3'
    if (countOf(second) < countOf(third))
      return 'Please select a higher value compared to Invite #3 and lower value compared to #1'
    const hasGap = (isOff(first) && !isOff(second)) || (isOff(second) && !isOff(third))
    return hasGap ? 'Please turn off Invite #3 first' : undefined
  },
}

export const RISING: DayOrder = {
  mayFollow: (days, before) => days > before,
  problemOf(first, second, third) {
    if (countOf(first) > countOf(second) || countOf(first) > countOf(third))
      return 'Please select a lower value compared to invite #2 and #3'
    return countOf(second) > countOf(third) ? 'Please select a lower value compared to invite #3' : undefined
  },
}

/** The choices for a reminder's days, if the reminder before it has `before` days. */
export const daysOffered = ({ mayFollow }: DayOrder, before: Days) => [
  OFF,
  ...numbers(1, 31).filter((days) => before === OFF || mayFollow(Number(days), Number.parseInt(textOf(before), 10))),
]

import dayjs from 'dayjs'
import { useEffect, useState } from 'react'
import { dayOf, daysAround, daysFrom, holds, type Day, type Days } from './schedule'

type Place = {
  asked: Days
  /** The day at the top of the agenda */
  top: Day
  /** Counts the times that the agenda was sent to a day instead of being scrolled there. */
  jumps: number
}

/** Which days the calendar asks for, and where among them it stands. */
export function useDays() {
  const [place, setPlace] = useState<Place>(() => ({ asked: daysAround(dayOf()), top: dayOf(), jumps: 0 }))

  return {
    ...place,
    today: useToday(),
    scrolledTo: (top: Day) => setPlace((old) => (old.top === top ? old : { ...old, top })),
    select: (day: Day) => setPlace(({ jumps }) => ({ asked: daysFrom(day), top: day, jumps: jumps + 1 })),
    /** Brings a day into view, and asks for it if it wasn't loaded. */
    reveal: (day: Day) =>
      setPlace((old) =>
        old.top === day
          ? old
          : { asked: holds(old.asked, day) ? old.asked : daysFrom(day), top: day, jumps: old.jumps + 1 },
      ),
  }
}

/** A tablet at the front desk stays on this screen overnight. */
function useToday() {
  const [today, setToday] = useState(dayOf)
  useEffect(() => {
    const midnight = setTimeout(() => setToday(dayOf()), dayjs(today).add(1, 'day').diff() + 1000)
    return () => clearTimeout(midnight)
  }, [today])
  return today
}

import dayjs from 'dayjs'
import { useEffect, useState } from 'react'
import { dayOf, daysAround, daysFrom, holds, type Day, type Days } from './schedule'

type Stand = {
  asked: Days
  /** The day at the top of the agenda */
  top: Day
}

type Place = Stand & {
  /** Counts the times that the agenda was sent to a day instead of being scrolled there. */
  jumps: number
  /** Where it stood before the last jump. That may have been a jump, too, whose days aren't loaded yet. */
  before?: Place
}

const jump = (before: Place, to: Stand): Place => ({ ...to, jumps: before.jumps + 1, before })

/** Which days the calendar asks for, and where among them it stands. */
export function useDays() {
  const [place, setPlace] = useState<Place>(() => ({ asked: daysAround(dayOf()), top: dayOf(), jumps: 0 }))

  return {
    ...place,
    today: useToday(),
    scrolledTo: (top: Day) => setPlace((old) => (old.top === top ? old : { ...old, top })),
    select: (day: Day) => setPlace((old) => jump(old, { asked: daysFrom(day), top: day })),
    /** Undoes the last jump, when the days that it asked for couldn't be loaded. */
    jumpBack: () => setPlace((old) => (old.before ? { ...old.before, jumps: old.jumps + 1 } : old)),
    /** Brings a day into view, and asks for it if it wasn't loaded. */
    reveal: (day: Day) =>
      setPlace((old) =>
        old.top === day ? old : jump(old, { asked: holds(old.asked, day) ? old.asked : daysFrom(day), top: day }),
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

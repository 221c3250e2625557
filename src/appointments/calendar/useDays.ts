import { useState } from 'react'
import { useHour } from '@/app/useHour'
import { dayOf, daysAround, daysFrom, holds, type Day, type Days } from './schedule'

type Position = {
  requested: Days
  /** The day at the top of the agenda */
  top: Day
}

type Place = Position & {
  /** Counts the jumps to a day. Each one mounts a new agenda, which starts at that day. Scrolling doesn't count. */
  jumps: number
  /** The state before the last jump. It can itself come from a jump whose days aren't loaded yet. */
  before?: Place
}

const jump = (before: Place, to: Position): Place => ({ ...to, jumps: before.jumps + 1, before })

/** Which days the calendar requests from the server, and which of them is at the top */
export function useDays() {
  const [place, setPlace] = useState<Place>(() => ({ requested: daysAround(dayOf()), top: dayOf(), jumps: 0 }))

  return {
    ...place,
    today: dayOf(useHour()),
    scrolledTo: (top: Day) => setPlace((old) => (old.top === top ? old : { ...old, top })),
    select: (day: Day) => setPlace((old) => jump(old, { requested: daysFrom(day), top: day })),
    /** Undoes the last jump, for the case that its days couldn't be loaded. */
    jumpBack: () => setPlace((old) => (old.before ? { ...old.before, jumps: old.jumps + 1 } : old)),
    /** Scrolls to a day, and requests its schedule if it is outside the current range. */
    reveal: (day: Day) =>
      setPlace((old) =>
        old.top === day
          ? old
          : jump(old, { requested: holds(old.requested, day) ? old.requested : daysFrom(day), top: day }),
      ),
  }
}

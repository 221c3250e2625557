import dayjs from 'dayjs'
import { fillUp, perClient } from '../core/perClient'
import type { Client } from '../core/state'
import { sampleDiary } from './sample/diary'

/** An account's data on the appointment server */
export const diaryOf = perClient(sampleDiary)

/** Extends a client's diary to `count` appointments, spread from a month ago until five months ahead. */
export function addAppointments(client: Client, count: number) {
  const moved = (time: string, turn: number) =>
    dayjs()
      .add((turn % 180) - 30, 'day')
      .format('YYYY-MM-DD') + time.slice(10)
  fillUp(diaryOf(client).appointments, count, (one, id) => ({
    ...one,
    id: String(id),
    start_datetime: moved(one.start_datetime, id),
    end_datetime: moved(one.end_datetime, id),
  }))
}

/*
 * Checks the pure functions behind the calendar with a few small records: the range to request,
 * the grouping by day, the rows of the agenda, the reuse of an earlier schedule and the fallback
 * of a saved view.
 */
import { agendaRows, daysFrom, entriesOf, knownPart, validView } from './schedule'

const at = (id: number, start_datetime: string | null) => ({ id, start_datetime })

// Both ranges end on a day that their last month lacks. Five months after 31 January would be 31
// June, which dayjs cuts back to 30 June.
it.each([
  ['2026-01-31', '2026-06-30'],
  ['2027-09-30', '2028-02-29'],
])('requests the days from %s to %s', (start, end) => expect(daysFrom(start)).toEqual({ start, end }))

it('lists exactly the requested days, each entry under its start, earliest first', () => {
  // Id 2 occurs in both lists at the same time, so only the type tells the two apart. The entry of
  // 10 March gets a day too, but lies past the requested end.
  const entries = entriesOf({
    appointments: [
      at(1, '2026-03-07 23:30:00'),
      at(2, '2026-03-07 09:00:00'),
      at(3, '2026-03-10 09:00:00'),
      at(4, null),
    ],
    unavailables: [at(2, '2026-03-07 09:00:00'), at(5, '2026-03-09 00:00:00')],
  })
  // Such a day had entries, and they have been moved away.
  entries['2026-03-08'] = []
  const rows = agendaRows({ start: '2026-03-07', end: '2026-03-09', entries })
  expect(rows.map(({ day, entry }) => [day, entry?.type, entry?.id])).toEqual([
    ['2026-03-07', 'appointments', 2],
    ['2026-03-07', 'unavailables', 2],
    ['2026-03-07', 'appointments', 1],
    ['2026-03-08', undefined, undefined],
    ['2026-03-09', 'unavailables', 5],
  ])
})

it('never takes a record of an unknown list for an appointment or a busy time', () => {
  const calendar = { appointments: null, holidays: [at(1, '2026-03-07 00:00:00')], count: 1 }
  expect(entriesOf(calendar)).toMatchObject({ '2026-03-07': [{ id: 1, type: 'other' }] })
})

// The earlier range ends on 7 August, five months after its start. A request from 1 April would
// run to 1 September, so its end is cut to 7 August.
it('takes only the requested days from an earlier schedule', () => {
  const earlier = { ...daysFrom('2026-03-07'), entries: {} }
  expect(knownPart(earlier, daysFrom('2026-04-01'))).toMatchObject({ start: '2026-04-01', end: '2026-08-07' })
  expect(knownPart(earlier, daysFrom('2026-03-06'))).toBeUndefined()
})

it.each([
  ['a list that holds it', [{ id: 7 }], '7'],
  ['a list that isn’t loaded', undefined, '7'],
  ['a list without it', [{ id: 8 }], undefined],
])('checks a saved view against %s', (_name, list, filterItem) =>
  expect(validView({ filterType: 'service', filterItem: '7' }, list)).toEqual({ filterType: 'service', filterItem }),
)

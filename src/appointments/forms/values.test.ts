import dayjs from 'dayjs'
import { fromFirstService, newValues, savedRecord, toRequest, toValues, withCustomer } from './appointmentValues'
import * as period from './periodValues'
import { earliestStart, withStart } from './span'

describe('a new appointment', () => {
  it.each([
    ['2026-03-07', '2026-03-07 00:15:00', '2026-03-07 00:45:00'],
    ['2026-03-07T10:07:42', '2026-03-07 10:15:42', '2026-03-07 10:45:42'],
    ['2026-03-07T10:30:10', '2026-03-07 10:45:10', '2026-03-07 11:15:10'],
  ])('from %s starts at the next quarter hour', (base, start_datetime, end_datetime) =>
    expect(newValues(dayjs(base))).toMatchObject({ start_datetime, end_datetime }),
  )

  const blank = newValues(dayjs('2026-03-07'))
  const end_datetime = '2026-03-07 08:00:00'
  it.each([
    ['an untouched form', {}, { id_services: '4', end_datetime: '2026-03-07 01:45:00' }],
    ['an end that was set', { end_datetime }, { id_services: '4', end_datetime }],
    ['a start that was moved', withStart(dayjs('2026-03-08T09:00'), blank), { end_datetime: '2026-03-08 10:30:00' }],
    ['a service that was chosen', { id_services: '9' }, { id_services: '9', end_datetime: blank.end_datetime }],
  ])('fills the first service into %s', (_name, typed, expected) => {
    const values = { ...blank, ...typed }
    expect({ ...values, ...fromFirstService({ id: 4, duration: '90' }, values, blank) }).toMatchObject(expected)
  })

  it('sends no status and no customer unless one was chosen', () => {
    expect(JSON.stringify(toRequest({ ...blank, first_name: 'Ada' }))).not.toMatch(
      /status|customer_id|client_id|users_customer/,
    )
  })
})

describe('a stored appointment', () => {
  const customer = { customer_id: 5, client_id: 1, first_name: 'Ines', city: 'Port Ellery', notes: 'Hard of hearing' }
  const stored = { id: 3, service: { id: 8, name: 'Retired' }, status: 'Unlisted', notes: 'Bring ID', customer }

  it('is saved as it was read, also after an earlier save', () => {
    const request = toRequest(toValues(stored), 3)
    expect(request).toMatchObject({
      appointment_data: { id: 3, id_services: '8', status: 'Unlisted', notes: 'Bring ID', id_users_customer: 5 },
      customer_data: customer,
    })
    expect(toRequest(toValues(savedRecord(toValues(stored), stored)), 3)).toEqual(request)
  })

  it('sends the ids of service and provider as their lists have them', () => {
    const lists = { services: [{ id: 8 }], providers: [{ id: '2' }] }
    const { appointment_data } = toRequest(toValues({ ...stored, provider: { id: 2 } }), 3, lists)
    expect(appointment_data).toMatchObject({ id_services: 8, id_users_provider: '2' })
  })

  it('gives another customer none of the first one’s details', () => {
    const values = {
      ...toValues(stored),
      ...withCustomer({ customer_id: 6, client_id: 1, first_name: 'Owen', city: null }),
    }
    expect(toRequest(values, 3).customer_data).toMatchObject({
      customer_id: 6,
      first_name: 'Owen',
      city: '',
      notes: '',
    })
  })
})

it.each([
  [true, true],
  [1, true],
  ['1', true],
  ['0', false],
  [null, false],
])('an untouched period with is_free %p is saved as %p', (is_free, saved) =>
  expect(period.toRequest(period.toValues({ is_free })).is_free).toBe(saved),
)

it.each([
  ['earlier', '07 09:00', ['07 10:00', '07 11:00'], '07 11:00'],
  ['later, but before the end', '07 10:45', ['07 10:00', '07 11:00'], '07 11:00'],
  ['onto the end', '07 11:00', ['07 10:00', '07 11:00'], '07 12:00'],
  ['onto the end, apart from its seconds', '07 10:45', ['07 10:15:42', '07 10:45:42'], '07 11:15'],
  ['to a later day', '09 23:30', ['07 10:00', '07 11:00'], '10 00:30'],
  ['to an earlier day', '05 10:00', ['07 23:30', '08 00:30'], '05 11:00'],
  ['to an earlier day, before a long absence', '05 10:00', ['07 10:00', '12 10:00'], '12 10:00'],
  ['past a long absence', '13 10:00', ['07 10:00', '12 10:00'], '18 10:00'],
  ['away from an end that was before it', '09 10:00', ['08 10:00', '07 11:00'], '09 10:30'],
])('a start that is moved %s, to %s, from %j, has the end %s', (_case, start, [from, to], end) => {
  const moved = withStart(dayjs(`2026-05-${start}`), {
    start_datetime: `2026-05-${from}`,
    end_datetime: `2026-05-${to}`,
  })
  expect([moved.start_datetime, moved.end_datetime.slice(0, 16)]).toEqual([`2026-05-${start}:00`, `2026-05-${end}`])
})

it('allows a start from now on, and keeps one that is already in the past', () => {
  const now = dayjs('2026-03-07T12:00')
  const past = now.subtract(1, 'day')
  expect([earliestStart(now.add(1, 'day'), now), earliestStart(past, now)]).toEqual([now, past])
})

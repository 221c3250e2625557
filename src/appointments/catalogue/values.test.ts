import dayjs from 'dayjs'
import { blankDraft, draftOf, overrideOf, readOverrides, withPicked } from './overrides'
import { toRequest, toValues } from './serviceValues'

describe('a service', () => {
  it('sends an unlisted category and an unreadable override text back as they were read', () => {
    const stored = {
      id: 1,
      category_id: 404,
      attendants_number_overrides: '{"broken',
      private: '1',
      requires_email: '0',
    }
    expect(readOverrides(stored.attendants_number_overrides)).toEqual([])
    expect(toRequest(toValues(stored))).toMatchObject({
      id_service_categories: '404',
      attendants_number_overrides: '{"broken',
      private: true,
      requires_email: false,
    })
  })

  it.each([null, 0, '0'])('sends no category for %p', (category_id) =>
    expect(toRequest(toValues({ id: 1, category_id })).id_service_categories).toBeUndefined(),
  )

  it.each([
    [' 7 ', '7'],
    ['  ', '0'],
    ['-2', '0'],
    ['first', '0'],
  ])('sends the display sequence %p as %p', (display_sequence, sent) =>
    expect(toRequest({ ...toValues(), display_sequence }).display_sequence).toBe(sent),
  )
})

describe('an override', () => {
  const dated = { start: '03/07/2026 10:20 AM', end: '03/09/2026 04:00 PM', attendants_number: '0', is_day: false }
  const weekly = { start: 'Monday 12:00 AM', end: 'Monday  05:00 PM', attendants_number: '3', is_day: true }

  it.each([dated, weekly])('from $start is unchanged by opening and submitting its dialog', (stored) =>
    expect(overrideOf(draftOf(stored))).toEqual(stored),
  )

  it('loses its dates when a time is picked, and then needs the other time and a weekday', () => {
    const begun = withPicked(draftOf(dated), 'weekly', 'start', dayjs('2026-03-07T00:00'))
    const timed = withPicked(begun, 'weekly', 'end', dayjs('2026-03-07T17:00'))
    expect([{ ...begun, weekday: 'Monday' }, timed].map(overrideOf)).toEqual([undefined, undefined])
    expect(overrideOf({ ...timed, weekday: 'Monday', count: ' 3 ' })).toEqual(weekly)
  })

  it('can’t be saved without a number, or if its start isn’t a date', () => {
    const drafts = [blankDraft, { ...draftOf(weekly), count: ' ' }, draftOf(null), draftOf({ ...dated, start: 'soon' })]
    expect(drafts.filter(overrideOf)).toEqual([])
  })
})

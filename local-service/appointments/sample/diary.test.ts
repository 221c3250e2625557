import { state } from '../../core/state'
import { fillWithSample } from '../../sample'
import { harborLaneId } from '../../session/sample'
import { diaryOf } from '../diary'

afterEach(() => jest.useRealTimers())

it.each(['2031-03-03', '2031-03-04', '2031-03-05', '2031-03-06', '2031-03-07'])(
  'no arranged appointment takes the place of the first visit of a workday (%s)',
  (day) => {
    jest.useFakeTimers({ now: new Date(`${day}T12:00`) })
    fillWithSample()
    const client = state.clients.get(harborLaneId)
    const times = client && diaryOf(client).appointments.map(({ start_datetime }) => start_datetime)
    expect(times).toEqual(expect.arrayContaining([`${day} 09:00:00`, `${day} 11:00:00`]))
  },
)

import { DAY, lastDates, previousDate } from './dateUtils'
import { ReviewTracker } from './review'
import { readJson, Storage, writeJson } from './storage'

beforeAll(() => jest.useFakeTimers({ now: new Date(2031, 2, 20, 12), doNotFake: ['nextTick', 'setImmediate'] }))
beforeEach(() => Storage.beginSession())

it.each([
  ['a week of use', 7, undefined, true],
  ['six days', 6, undefined, false],
  ['a week, 44 days after a request', 7, 44, false],
  ['a week, 45 days after a request', 7, 45, true],
])('after %s', async (_case, days, sinceRequest, isDue) => {
  await writeJson('APP_ACTIVITY', lastDates(days))
  if (sinceRequest) await writeJson('REVIEW_REQUEST', [previousDate(new Date(), sinceRequest, DAY)])
  await ReviewTracker.addActivity()
  expect(await Promise.all([ReviewTracker.isReviewEligible(), ReviewTracker.isReviewEligible()])).toEqual([
    isDue,
    false,
  ])
})

it('keeps the last 100 sent messages', async () => {
  for (let messageId = 1; messageId <= 103; messageId++) ReviewTracker.addSendMessage({ messageId })
  const kept = await readJson<object[]>('SEND_MESSAGE')
  expect([kept?.length, kept?.[0], kept?.at(-1)]).toEqual([100, { messageId: 4 }, { messageId: 103 }])
})

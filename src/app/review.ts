import { requestStoreReview } from '@/platform/storeReview'
import { dayDifference, lastDates, storedToday } from './dateUtils'
import { log } from './log'
import { changeJson, readJson } from './storage'
import { listIn } from './values'

const DAYS_IN_A_ROW = 7
const PAUSE_DAYS = 45
const KEPT_MESSAGES = 100

/** Records when the app is used, to decide when to ask the user for a store review. */
export const ReviewTracker = {
  addActivity: () =>
    changeJson<string[]>('APP_ACTIVITY', (days) => [...new Set([...listIn<string>(days), storedToday()])]),

  addSendMessage(message?: object) {
    if (!message) return
    const kept = changeJson<object[]>('SEND_MESSAGE', (sent) =>
      [...listIn<object>(sent), message].slice(-KEPT_MESSAGES),
    )
    kept.catch((error) => log('Review', error))
  },

  /** Resolves to true if a review request is due, and then stores today as the day of the request. */
  async isReviewEligible() {
    const used = listIn<string>(await readJson<string[]>('APP_ACTIVITY'))
    if (!lastDates(DAYS_IN_A_ROW).every((day) => used.includes(day))) return false
    let isDue = false
    await changeJson<string[]>('REVIEW_REQUEST', (stored) => {
      const requests = listIn<string>(stored)
      const latest = requests.at(-1)
      isDue = !latest || dayDifference(latest, storedToday()) >= PAUSE_DAYS
      return isDue ? [...requests, storedToday()] : requests
    })
    return isDue
  },
}

/** Records that the app was used today, and asks for a store review if one is due. */
export async function checkEligibleReview() {
  try {
    await ReviewTracker.addActivity()
    if (await ReviewTracker.isReviewEligible()) await requestStoreReview()
  } catch (error) {
    log('Review', error)
  }
}

// Screens that show much more data for a large business than for a small one. The bench compares the work to open them.
import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import { choose, chooser, listRow, openTab, pick, press, pressInSheet } from '../e2e/fixtures'
import type { Side } from './page'

/** The number of records in the two accounts that are compared. Everything else is the same. */
export const sizes = {
  small: { tags: 40, templates: 40, dataRows: 1000, appointments: 300 },
  large: { tags: 2000, templates: 1000, dataRows: 1000, appointments: 12_000 },
}

type Place = {
  what: string
  /** The largest ratio allowed between the large account's work and the small one's */
  goal: number
  /** Opens the screen from which the visits start. */
  approach?: (side: Side, isLarge: boolean) => Promise<unknown>
  /** A request with a large reply. If given, the bench also prints the work of parsing that reply alone. */
  request?: RegExp
  /** Opens the screen once. Only the work within `measure` counts. */
  visit: (page: Page, measure: (act: () => Promise<unknown>) => Promise<unknown>) => Promise<unknown>
}

export const places: Place[] = [
  {
    what: 'opening a chooser: 2,000 tags, 40',
    goal: 2,
    async approach({ page }) {
      await press(page, 'Filters')
      await pressInSheet(page, 'Advanced')
    },
    async visit(page, measure) {
      await measure(() => press(page, 'Select Tag'))
      await press(page, 'Select Tag')
    },
  },
  {
    what: 'opening message templates: 1,000, 40',
    goal: 2,
    approach: ({ page }) => listRow(page, 'Ines Halvard').click(),
    async visit(page, measure) {
      await measure(() => press(page, 'Message Templates'))
      await pressInSheet(page, 'Close')
    },
  },
  {
    what: 'turning a data page: 200 rows, 20',
    goal: 2,
    async approach({ page }, isLarge) {
      await openTab(page, 'Data Files')
      await listRow(page, 'Tax Returns').click()
      await choose(page, 'Page Size', isLarge ? '200' : '20')
    },
    async visit(page, measure) {
      for (const number of ['2', '1']) {
        await chooser(page, 'Go To').click()
        await measure(() => pick(page, number))
      }
    },
  },
  {
    what: 'opening the dashboard: a year, a month',
    goal: 2,
    approach: ({ page }, isLarge) =>
      // Changing the request is quicker than choosing the dates in the filter.
      page.route(/getSystemActivityTable/, (route) => {
        const url = new URL(route.request().url())
        const yearBefore = dayjs(url.searchParams.get('toDate')).subtract(1, 'year')
        if (isLarge) url.searchParams.set('fromDate', yearBefore.format('M/DD/YYYY'))
        return route.continue({ url: url.href })
      }),
    async visit(page, measure) {
      await page.goto('/')
      await measure(() => openTab(page, 'Dashboard'))
    },
  },
  {
    what: 'returning to the calendar: 12,000 entries, 300',
    goal: 4,
    request: /api\/v1\/appointment\?/,
    approach: ({ page }) => openTab(page, 'Appointments'),
    async visit(page, measure) {
      await openTab(page, 'Contacts')
      // After a minute away, the calendar is fetched again.
      await page.evaluate(() => {
        const { now } = Date
        Date.now = () => now() + 60_000
      })
      await measure(() => openTab(page, 'Appointments'))
    },
  },
]

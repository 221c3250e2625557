/*
 * Tests the dashboard in a browser: its filter, chart and table, failed loads, large text, and the
 * change to other clients. Tests open it through its tab, read the applied office from the title,
 * and compare the recorded requests with what the filter should have asked for. Special figures
 * come from a fault that replaces the reply of the service, and it has to be set before the
 * dashboard loads them.
 */
import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import {
  choose,
  expect,
  expectAccessible,
  expectSignedIn,
  expectNotShown,
  onTabletToo,
  openTab,
  press,
  requestsTo,
  expectText,
  signIn,
  signInAsSupport,
  test,
} from './fixtures'

const path = 'mossgate/getSystemActivityTable.json'
const title = (page: Page) => page.getByText(/^Daily Activity for/)

test(
  'the dashboard applies its filter, and shows the name of the chosen office',
  onTabletToo,
  async ({ page, service }) => {
    const loads = () => requestsTo(service, 'getSystemActivityTable')
    const chart = page.getByRole('img', { name: /^Chart from/ })
    await signIn(page, 'owner')
    await openTab(page, 'Dashboard')
    // One row for each of 31 dates, and one for the total. The 7 days chosen below give 8 + 1,
    // because the first and the last date are both included.
    await expect(page.getByRole('rowheader')).toHaveCount(31 + 1)
    await expect(page.getByRole('img', { name: /^Messages Sent: [1-9]/ })).toBeVisible()
    await expect(chart).toHaveAccessibleName(/Incoming Calls/)
    await expectAccessible(page)

    await press(page, 'Filters')
    await choose(page, 'Select office', 'Mill Street')
    await choose(page, 'Time Frame', '7 Days')
    await page.getByRole('button', { name: /4 Activity selected/ }).click()
    await page.getByRole('checkbox', { name: 'Incoming Calls' }).click()
    await press(page, 'Cancel')
    await expect(title(page)).toHaveText('Daily Activity for All Office(s)')
    // Cancelling must not load anything, so there is still just the request from opening the
    // dashboard.
    expect(await loads()).toHaveLength(1)

    // Answered in the browser, so these failed requests don't reach the service and aren't among
    // its recorded ones.
    await page.route(/getSystemActivityTable/, (route) => route.fulfill({ status: 500 }))
    // Nothing is chosen again before `Apply`. The sheet is expected to have kept the choices from
    // before `Cancel`, as the title and the request below show.
    await press(page, 'Filters')
    await press(page, 'Apply')
    await expectText(page, 'Something went wrong')
    await expect(title(page)).toHaveText('Daily Activity for All Office(s)')

    await page.unroute(/getSystemActivityTable/)
    // The title follows the loaded figures, so it changes only now that a repeated load gets
    // through. Nothing has been pressed since the error.
    await expect(title(page)).toHaveText('Daily Activity for Mill Street')
    await expect(page.getByRole('rowheader')).toHaveCount(8 + 1)
    await expect(chart).not.toHaveAccessibleName(/Incoming Calls/)
    // Leaves out the first load and expects exactly one more, with three metrics left of the four
    // because one activity was unticked.
    expect((await loads()).slice(1)).toMatchObject([{ query: { officeId: '12', metrics: 'ot,ar,it' } }])

    await service.dev('/dev/fault', { path, body: { status: 'success', systemActivityTable: null, kpiData: null } })
    await press(page, 'Filters')
    await press(page, 'Apply')
    await expect(page.getByText('Nothing to chart')).toBeVisible()
    await expect(page.getByText('Calls Received')).toHaveCount(0)
  },
)

test('the figures stay, without an error message, when they can’t be refreshed on returning to them', async ({
  page,
  service,
}) => {
  await signIn(page, 'owner')
  await openTab(page, 'Dashboard')
  await expect(title(page)).toBeVisible()
  await openTab(page, 'Dialog')
  await service.dev('/dev/fault', { path, status: 500 })
  // Starts waiting before the tab is opened, because the response could otherwise arrive
  // unnoticed.
  const refreshed = page.waitForResponse(/getSystemActivityTable/)
  await openTab(page, 'Dashboard')
  // The absence of an error means nothing until the failed reply has arrived completely.
  await (await refreshed).finished()
  await expectNotShown(page, 'Something went wrong')
  await expect(title(page)).toBeVisible()
})

test('the table of a year can be scrolled to its last row, and the chart shows the figures of a tapped day', async ({
  page,
  service,
}) => {
  // Each day's figure is its index, from 0 on 1/01/2025 to 364 on 12/31/2025. They add up to 364 ×
  // 365 / 2 = 66,430, the total below.
  const days = Array.from({ length: 365 }, (_, day) => [dayjs('2025-01-01').add(day, 'day').format('M/DD/YYYY'), day])
  const systemActivityTable = [['Date', 'Incoming Texts'], ...days, ['Total', 66_430]]
  await service.dev('/dev/fault', { path, body: { status: 'success', systemActivityTable, kpiData: null } })
  await signIn(page, 'owner')
  await openTab(page, 'Dashboard')

  const chart = page.getByRole('img', { name: 'Chart from 1/1/2025 to 12/31/2025' })
  await chart.hover()
  await page.mouse.wheel(10_000, 0)
  await chart.click({ position: { x: 300, y: 100 } })
  // After scrolling to the right end, the tapped day is one of the last, so its figure lies
  // between 300 and 364.
  await expectText(page, /^Incoming Texts: 3\d\d$/)

  await page.mouse.wheel(0, 20_000)
  await expect(page.getByRole('rowheader', { name: 'Total' })).toBeInViewport()
  // The last date has to be visible together with the total, so no row at the end is cut off or
  // left out.
  await expect(page.getByRole('rowheader', { name: '12/31/2025' })).toBeInViewport()
})

test('dates aren’t cut at the largest text size', onTabletToo, async ({ page }) => {
  // Browsers don't tell the app the system's text size. This enlarges its fonts, and the factor that it reads.
  await page.addInitScript(() => {
    const Face = window.FontFace
    window.FontFace = class extends Face {
      constructor(...[name, source, more]: ConstructorParameters<typeof Face>) {
        super(name, source, { ...more, sizeAdjust: '115%' } as FontFaceDescriptors)
      }
    }
  })
  // Changes the scale in the app's built script to 1.15, to match the 115% of the fonts. This
  // depends on the script containing exactly `fontScale:1,`.
  await page.route(/\/index-\w+\.js/, async (route) => {
    const script = await (await route.fetch()).text()
    await route.fulfill({ body: script.replaceAll('fontScale:1,', 'fontScale:1.15,'), contentType: 'text/javascript' })
  })
  await signIn(page, 'owner')
  await openTab(page, 'Dashboard')
  const dates = page.getByRole('img', { name: /^Chart from/ }).getByText(/^\d+\/\d+\/\d{4}$/)
  await expect(dates.first()).toBeVisible()
  // Text that is wider than its box is cut, so no date may be in this list.
  expect(await dates.evaluateAll((all) => all.filter((date) => date.scrollWidth > date.clientWidth))).toEqual([])
  const heights = await page.getByRole('rowheader').evaluateAll((all) => all.map((date) => date.clientHeight))
  // A date that wraps would make its row header higher than the others. A single height means that
  // none does.
  expect(new Set(heights).size).toBe(1)
})

test('a support user sees the figures of the chosen clients, and the previous client’s office is reset', async ({
  page,
  service,
}) => {
  await signInAsSupport(page)
  await openTab(page, 'Dashboard')
  await press(page, 'Filters')
  await choose(page, 'Select office', 'Mill Street')
  await press(page, 'Apply')
  await expect(title(page)).toHaveText('Daily Activity for Mill Street')

  for (const name of ['Profile', 'Select Clients (1 Selected)', 'Select All', 'Remove Nora Pell', 'Submit'])
    await press(page, name)
  await expectSignedIn(page)
  await openTab(page, 'Dashboard')
  await expect(title(page)).toHaveText('Daily Activity for All Office(s)')
  await expectNotShown(page, 'This office was not found.')
  const loads = await requestsTo(service, 'getSystemActivityTable')
  // The first two requests are from opening the dashboard and from applying the office. The third
  // has to ask for both remaining clients, and for all offices, since the chosen one belonged to
  // the client that was removed.
  expect(loads.slice(2)).toMatchObject([{ query: { officeId: 'all', clientIds: '48377,48590' } }])
})

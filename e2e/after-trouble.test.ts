import type { Page } from '@playwright/test'
import {
  button,
  choose,
  chooser,
  expect,
  expectText,
  field,
  listRow,
  manage,
  onTabletToo,
  openTab,
  press,
  shown,
  signIn,
  test,
  type Service,
} from './fixtures'

/** Lets the next write to this endpoint through, but loses its reply. `meanwhile` runs before the app notices. */
const loseReply = (page: Page, endpoint: RegExp, meanwhile?: () => Promise<unknown>) =>
  page.route(
    endpoint,
    async (route) => {
      await route.fetch()
      await meanwhile?.()
      await route.abort()
    },
    { times: 1 },
  )

/** Like `loseReply`, but the connection stays down afterwards. */
const loseConnection = (page: Page, service: Service, endpoint: RegExp) =>
  loseReply(page, endpoint, () => service.dev('/dev/offline'))

/** Delays all requests to an endpoint from now on, until the returned function is called. */
async function holdBack(page: Page, endpoint: RegExp) {
  let release = () => {}
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route(endpoint, (route) => released.then(() => route.fallback()))
  return release
}

const outdated = 'This may be out of date'

async function openBilling(page: Page) {
  await signIn(page, 'expiring')
  await press(page, 'Skip for Now')
  await manage(page, 'Billing', 'History')
  await expectText(page, 'Due: $149.00')
}

async function pay(page: Page, amount: string) {
  await press(page, 'Pay Now')
  await field(page, '0.00').fill(amount)
  await press(page, 'Pay')
  await expectText(page, 'may have charged it')
  await press(page, 'Ok')
}

test(
  'while the line is down after a payment, the amount due is unknown and nothing can be paid',
  onTabletToo,
  async ({ page, service }) => {
    await openBilling(page)
    await loseConnection(page, service, /chargeCard/)
    const failedRefetch = page.waitForEvent('requestfailed', (request) => /PaymentDue/.test(request.url()))
    await pay(page, '100')
    await failedRefetch
    await expect(shown(page, /^Due: –$/)).toBeVisible()
    await expect(button(page, 'Pay Now')).toBeDisabled()
    await service.dev('/dev/online')
    await expectText(page, 'Due: $49.00')
    await expect(button(page, 'Pay Now')).toBeEnabled()
  },
)

test('on a slow line, the old amount due can’t be paid again', async ({ page }) => {
  await openBilling(page)
  let release = () => {}
  await loseReply(page, /chargeCard/, async () => (release = await holdBack(page, /PaymentDue/)))
  await pay(page, '100')
  await expect(shown(page, /^Due: –$/)).toBeVisible()
  await expect(button(page, 'Pay Now')).toBeDisabled()
  release()
  await expectText(page, 'Due: $49.00')
  await expect(button(page, 'Pay Now')).toBeEnabled()
})

for (const { username, buy, placeholder, amount, endpoint, before, after } of [
  {
    username: 'owner',
    buy: 'Add Funds',
    placeholder: '0.00',
    amount: '50',
    endpoint: /addTextBlastFunds/,
    before: '$98.47',
    after: '$148.47',
  },
  {
    username: 'credits',
    buy: 'Buy Credits',
    placeholder: '0',
    amount: '5000',
    endpoint: /purchaseCredits/,
    before: '12498',
    after: '17498',
  },
]) {
  test(`while the line is down after "${buy}", the balance is unknown and nothing more can be bought`, async ({
    page,
    service,
  }) => {
    await signIn(page, username)
    await openTab(page, 'My Campaigns')
    await expectText(page, before, { exact: true })
    await loseConnection(page, service, endpoint)
    await press(page, buy)
    await page.getByPlaceholder(placeholder, { exact: true }).fill(amount)
    await press(page, 'Make Payment')
    await expectText(page, 'may have charged it')
    await press(page, 'Ok')
    await expect(shown(page, '–', { exact: true })).toBeVisible()
    await expect(button(page, buy)).toBeDisabled()
    await service.dev('/dev/online')
    await expectText(page, after, { exact: true })
    await expect(button(page, buy)).toBeEnabled()
  })
}

test(
  'a list whose change is unconfirmed says that it may be out of date, until the line is back',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'owner')
    await openTab(page, 'My Campaigns')
    await press(page, 'New Text Blast')
    await field(page, 'Title').fill('Payroll moves to Thursday')
    await chooser(page, 'Send to').click()
    await page.getByRole('checkbox', { name: 'Payroll', exact: true }).click()
    await press(page, 'Submit')
    await choose(page, 'Office Name', 'Mill Street')
    await press(page, 'Next')
    await loseConnection(page, service, /createTextBlast/)
    await press(page, 'Send')
    await expectText(page, 'may have created it')
    await press(page, 'Ok')
    await press(page, 'Back')
    await press(page, 'Back')
    await press(page, 'Discard')
    await expectText(page, outdated)
    await service.dev('/dev/online')
    await expect(listRow(page, 'Payroll moves to Thursday')).toBeVisible()
    await expect(page.getByText(outdated)).toHaveCount(0)
  },
)

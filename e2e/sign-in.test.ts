import type { Page } from '@playwright/test'
import { expect, press, signIn, test } from './fixtures'

const expectTabs = (page: Page) => expect(page.getByPlaceholder('Search contact')).toBeVisible()

async function signOut(page: Page) {
  await press(page, 'Profile')
  await press(page, 'Logout')
  await press(page, 'LOGOUT')
  await expect(page.getByPlaceholder('Username')).toBeVisible()
}

/** Signs in with the name and password that the page shows, or with new ones. */
async function logIn(page: Page, username: string, password = 'quillory') {
  await page.getByPlaceholder('Username').fill(username)
  await page.getByPlaceholder('Password').fill(password)
  await press(page, 'Login')
}

async function confirmCode(page: Page, medium: 'mobile number' | 'email address') {
  await page.getByRole('radio', { name: `Send verification code to your ${medium}` }).click()
  await press(page, 'Send Code')
  await page.getByLabel('Your Verification Code').fill('123456')
  await press(page, 'Verify Now')
}

test(
  'a wrong password is answered in the server’s words, and a lost connection loses nothing typed',
  { tag: '@tablet' },
  async ({ page, context }) => {
    await signIn(page, 'nobody')
    await expect(page.getByText('The user name or the password is wrong.')).toBeVisible()

    await context.setOffline(true)
    await logIn(page, 'owner')
    await expect(page.getByText('No connection to the server')).toBeVisible()
    await context.setOffline(false)
    await press(page, 'Login')
    await expectTabs(page)
  },
)

test(
  'a remembered sign-in waits for the next day, until it is no longer wanted',
  { tag: '@tablet' },
  async ({ page }) => {
    await page.goto('/')
    await page.getByRole('checkbox', { name: 'Remember me' }).click()
    await logIn(page, 'owner')
    await expectTabs(page)
    await signOut(page)
    await expect(page.getByPlaceholder('Username')).toHaveValue('owner')
    await page.getByRole('checkbox', { name: 'Remember me' }).click()
    await press(page, 'Login')
    await expectTabs(page)
    await signOut(page)
    await expect(page.getByPlaceholder('Username')).toHaveValue('')
  },
)

test('a trusted device is asked for a code again after 30 days', { tag: '@tablet' }, async ({ page }) => {
  await signIn(page, 'mfa')
  await page.getByRole('radio', { name: 'mobile number' }).click()
  await press(page, 'Send Code')
  await page.getByLabel('Your Verification Code').fill('654321')
  await press(page, 'Verify Now')
  await press(page, 'Ok')
  await press(page, 'Resend code')
  await confirmCode(page, 'email address')
  await expectTabs(page)
  await signOut(page)

  const day = 86_400_000
  const today = Date.now()
  await page.clock.setSystemTime(today + 30 * day)
  await logIn(page, 'mfa')
  await expectTabs(page)
  await signOut(page)

  await page.clock.setSystemTime(today + 31 * day)
  await logIn(page, 'mfa')
  await expect(page.getByText('Two Step Verification')).toBeVisible()
})

test('a support user works for the client that was picked', { tag: '@tablet' }, async ({ page, service }) => {
  await signIn(page, 'support')
  await expect(page.getByRole('button', { name: 'Submit' })).toBeDisabled()
  await page.getByRole('radio', { name: 'Levi Sandoval (48590)' }).click()
  await page.getByPlaceholder('Search Clients...').fill('juniper')
  await expect(page.getByRole('button', { name: 'Submit' })).toBeDisabled()
  await page.getByPlaceholder('Search Clients...').fill('paws')
  await press(page, 'Submit')
  await expect(page.getByText('Priya & Biscuit')).toBeVisible()

  const requests = await service.dev('/dev/requests')
  const welcome = requests.findLastIndex(({ path }) => path.endsWith('/welcome.json'))
  expect(requests[welcome]?.query.loginForClient).toBe('48590')
  const lists = requests
    .slice(welcome + 1)
    .filter(({ path }) => /getCustomerConversations|getUserDefinedTags/.test(path))
  expect(lists.length).toBeGreaterThan(0)
  for (const { query } of lists) expect(query.clientIds).toBe('48590')
})

for (const prefix of ['', 'mfa-']) {
  const way = prefix && ' after a code'

  test(`an unpaid balance can be put off, a paused account can’t${way}`, { tag: '@tablet' }, async ({ page }) => {
    await signIn(page, `${prefix}paused`)
    if (prefix) await confirmCode(page, 'mobile number')
    await expect(page.getByText('You have an unpaid balance of $312.40 in your account.')).toBeVisible()
    await expect(page.getByRole('button', { name: 'Skip for Now' })).toBeHidden()
    await press(page, 'Ok')

    await logIn(page, `${prefix}limited`)
    if (prefix) await confirmCode(page, 'mobile number')
    await press(page, 'Ok')
    await press(page, 'Login')
    await press(page, 'Skip for Now')
    await expectTabs(page)
  })
}

test(
  'a code opens the way to the client pick, and past the brand registration',
  { tag: '@tablet' },
  async ({ page }) => {
    await signIn(page, 'mfa-support')
    await confirmCode(page, 'mobile number')
    await page.getByRole('radio', { name: 'Nora Pell (48213)' }).click()
    await press(page, 'Submit')
    await expect(page.getByText('Ines Halvard').first()).toBeVisible()
    await signOut(page)
    await logIn(page, 'mfa-unverified')
    await confirmCode(page, 'mobile number')
    await expectTabs(page)
  },
)

test(
  'a user whom the server doesn’t know how to place reads that the sign-in failed',
  { tag: '@tablet' },
  async ({ page, service }) => {
    const closed = { tokenId: 'any', userDetail: { userId: 1 }, clientStatus: 'CLOSED', outstandingBalance: 0 }
    for (const body of [{}, { tokenId: 'any' }, closed]) {
      await service.dev('/dev/fault', { path: 'mossgate/welcome.json', body })
      await signIn(page, 'owner')
      await expect(page.getByText('Login failed')).toBeVisible()
    }
  },
)

test(
  'a kept session goes on after a restart, for as long as the server renews it',
  { tag: '@tablet' },
  async ({ page, service }) => {
    await signIn(page, 'owner')
    await expectTabs(page)
    await service.dev('/dev/expire')
    await page.reload()
    await expectTabs(page)

    await service.dev('/dev/expire', { refresh: true })
    await page.reload()
    await expect(page.getByPlaceholder('Username')).toBeVisible()
  },
)

test('a start without a connection keeps the session and tries again', { tag: '@tablet' }, async ({ page }) => {
  await signIn(page, 'owner')
  await expectTabs(page)
  await page.route('**/validateAccessToken', (route) => route.abort())
  await page.reload()
  await expect(page.getByText('can’t reach its server')).toBeVisible()
  await page.unroute('**/validateAccessToken')
  await press(page, 'Try Again')
  await expectTabs(page)
})

test('an app that is locked opens to its owner only', { tag: '@tablet' }, async ({ page }) => {
  await signIn(page, 'owner')
  await expectTabs(page)
  await page.evaluate(() => localStorage.setItem('biometrics', 'failed'))
  await press(page, 'Profile')
  await page.getByRole('switch', { name: 'Touch ID' }).click()
  await page.reload()
  await press(page, 'Ok')
  await expect(page.getByText('Authentication Failed')).toHaveCount(1)
  await page.evaluate(() => localStorage.setItem('biometrics', 'recognised'))
  await press(page, 'Ok')
  await expectTabs(page)
})

test('nothing of one user reaches the next, however late it comes', { tag: '@tablet' }, async ({ page, service }) => {
  await signIn(page, 'owner')
  await expectTabs(page)
  let lists = 0
  page.on('response', (response) => {
    if (response.url().includes('getCustomerConversations')) lists += 1
  })
  await service.dev('/dev/fault', { path: 'mossgate/getCustomerConversations.json', delayMs: 3000 })
  await page.reload()
  await signOut(page)
  await logIn(page, 'limited')
  await press(page, 'Skip for Now')
  await expect.poll(() => lists).toBe(2)
  await expect(page.getByText('Ines Halvard')).toHaveCount(0)
  await press(page, 'Profile')
  await expect(page.getByText('Felix Dunmore')).toBeVisible()
})

/*
 * Takes accounts of different kinds through signing in, signing out and restarting, and checks
 * what the app remembers in between. Most tests sign in, change one condition, and then reload or
 * sign in again. The conditions are the clock, the connection, the validity of the session, a
 * faulty or late reply, and the result of the fingerprint check. Several steps depend on their
 * order: a reply has to be held or replaced before the action that asks for it.
 */
import dayjs from 'dayjs'
import {
  confirmCode,
  delayReply,
  expect,
  expectSignedIn,
  expectText,
  listRow,
  logIn,
  onTabletToo,
  openTab,
  press,
  row,
  signIn,
  signOut,
  test,
} from './fixtures'

test(
  'a wrong password shows the server’s message, and the form keeps its text when the connection is lost',
  onTabletToo,
  async ({ page, context }) => {
    await signIn(page, 'nobody')
    await expectText(page, 'The user name or the password is wrong.')

    await context.setOffline(true)
    await logIn(page, 'owner')
    await expectText(page, 'No connection to the server')
    await context.setOffline(false)
    // Nothing is typed again here, so this sign-in works only if the form has kept both fields.
    await press(page, 'Login')
    await expectSignedIn(page)
  },
)

test(
  'a remembered password can be used but not shown, and is deleted when "Remember me" is switched off',
  onTabletToo,
  async ({ page }) => {
    await page.goto('/')
    await page.getByRole('checkbox', { name: 'Remember me' }).click()
    await logIn(page, 'owner')
    await expectSignedIn(page)
    await signOut(page)
    await expect(page.getByPlaceholder('Username')).toHaveValue('owner')
    await expect(page.getByRole('button', { name: 'Show password' })).toBeHidden()
    // Signs in with the remembered password, as nothing has been typed since signing out.
    await press(page, 'Login')
    await expectSignedIn(page)
    await signOut(page)

    const password = page.getByPlaceholder('Password')
    await expect(password).toHaveValue('quillory')
    // Switching the option off empties the password at once. A password that is typed afterwards
    // may be shown again, unlike the remembered one.
    await page.getByRole('checkbox', { name: 'Remember me' }).click()
    await expect(password).toHaveValue('')
    await password.fill('typed')
    await press(page, 'Show password')
    // The reload tells a deleted sign-in from a form that was merely cleared: a stored name would
    // come back.
    await page.reload()
    await expect(page.getByPlaceholder('Username')).toHaveValue('')
  },
)

test('a trusted device is asked for a code again after 30 days', onTabletToo, async ({ page }) => {
  // Use noon, so that the change to daylight saving time doesn't change the date.
  const first = dayjs('2031-03-01T17:00:00Z')
  // Set before the sign-in, so that the 30 days count from this date. Counted from 1 March, 30
  // days lead to 31 March, when the device is still trusted, and 31 days lead to 1 April, when it
  // isn't.
  await page.clock.setSystemTime(first.toDate())
  await signIn(page, 'mfa')
  await page.getByRole('radio', { name: 'mobile number' }).click()
  await press(page, 'Send Code')
  // This code doesn't sign the user in. The message is closed with "Ok", and a new code is
  // requested and confirmed by email instead.
  await page.getByLabel('Your Verification Code').fill('654321')
  await press(page, 'Verify Now')
  await press(page, 'Ok')
  await press(page, 'Resend code')
  await confirmCode(page, 'email address')
  await expectSignedIn(page)
  await signOut(page)

  await page.clock.setSystemTime(first.add(30, 'day').toDate())
  // No code is confirmed here, so the trust in the device must have outlived signing out.
  await logIn(page, 'mfa')
  await expectSignedIn(page)
  await signOut(page)

  await page.clock.setSystemTime(first.add(31, 'day').toDate())
  await logIn(page, 'mfa')
  await expect(page.getByText('Two Step Verification')).toBeVisible()
})

test('a support user gets the data of the chosen client', onTabletToo, async ({ page, service }) => {
  await signIn(page, 'support')
  await expect(page.getByRole('button', { name: 'Submit' })).toBeDisabled()
  await page.getByRole('radio', { name: 'Levi Sandoval (48590)' }).click()
  // A choice counts only while it is listed. "juniper" filters out the chosen client, which
  // disables "Submit", and "paws" brings the client back still chosen, without a second click.
  await page.getByPlaceholder('Search Clients...').fill('juniper')
  await expect(page.getByRole('button', { name: 'Submit' })).toBeDisabled()
  await page.getByPlaceholder('Search Clients...').fill('paws')
  await press(page, 'Submit')
  await expect(page.getByText('Priya & Biscuit')).toBeVisible()

  const requests = await service.dev('/dev/requests')
  // Only requests after the last `welcome` belong to the chosen client, so the lists are taken
  // from there.
  const welcome = requests.findLastIndex(({ path }) => path.endsWith('/welcome.json'))
  expect(requests[welcome]?.query.loginForClient).toBe('48590')
  const lists = requests
    .slice(welcome + 1)
    .filter(({ path }) => /getCustomerConversations|getUserDefinedTags/.test(path))
  // Without this check, the loop below would pass if no list had been requested at all.
  expect(lists.length).toBeGreaterThan(0)
  for (const { query } of lists) expect(query.clientIds).toBe('48590')
})

// Runs the test twice: with the accounts "paused" and "limited", and with "mfa-paused" and
// "mfa-limited", which need a code first. The empty prefix also leaves the addition to the title
// empty.
for (const prefix of ['', 'mfa-']) {
  const way = prefix && ' after a code'

  test(`a limited account can skip paying its balance, a paused one can’t${way}`, onTabletToo, async ({ page }) => {
    await signIn(page, `${prefix}paused`)
    if (prefix) await confirmCode(page, 'mobile number')
    await expect(page.getByText('You have an unpaid balance of $312.40 in your account.')).toBeVisible()
    await expect(page.getByRole('button', { name: 'Skip for Now' })).toBeHidden()
    await press(page, 'Ok')

    await logIn(page, `${prefix}limited`)
    if (prefix) await confirmCode(page, 'mobile number')
    // "Ok" leads back to the filled form. The second "Login" brings up the question about the
    // balance again, without another code, and this time it is skipped.
    await press(page, 'Ok')
    await press(page, 'Login')
    await press(page, 'Skip for Now')
    await expectSignedIn(page)
  })
}

test(
  'after entering a code, support users choose a client, and unverified owners skip the brand registration',
  onTabletToo,
  async ({ page }) => {
    await signIn(page, 'mfa-support')
    await confirmCode(page, 'mobile number')
    await page.getByRole('radio', { name: 'Nora Pell (48213)' }).click()
    await press(page, 'Submit')
    await expect(page.getByText('Ines Halvard').first()).toBeVisible()
    await signOut(page)
    await logIn(page, 'mfa-unverified')
    await confirmCode(page, 'mobile number')
    await expectSignedIn(page)
  },
)

test('an unusable reply to the sign-in shows that it failed', onTabletToo, async ({ page, service }) => {
  // The last of three unusable replies: one without a token, one without a user, and one that has
  // both but belongs to a closed client.
  const closed = { tokenId: 'any', userDetail: { userId: 1 }, clientStatus: 'CLOSED', outstandingBalance: 0 }
  for (const body of [{}, { tokenId: 'any' }, closed]) {
    await service.dev('/dev/fault', { path: 'mossgate/welcome.json', body })
    await signIn(page, 'owner')
    await expectText(page, 'Login failed')
  }
})

test(
  'a session continues after a restart as long as the server renews its token',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'owner')
    await expectSignedIn(page)
    // Without `refresh`, the app can still renew its session, so the reload ends signed in. With
    // `refresh: true`, below, renewing fails too, and the sign-in appears.
    await service.dev('/dev/expire')
    await page.reload()
    await expectSignedIn(page)

    await service.dev('/dev/expire', { refresh: true })
    await page.reload()
    await expect(page.getByPlaceholder('Username')).toBeVisible()
  },
)

test('a session that ends while a call hangs leads to a sign-in that can be used', async ({ page, service }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await listRow(page, 'Alasdair Finch').click()
  await press(page, 'Edit')
  // The function that would release the reply is dropped on purpose, so the save hangs until the
  // end of the test.
  await delayReply(page, /updateContact/)
  await press(page, 'Save')
  const overlay = page.getByRole('progressbar', { name: 'Please wait' })
  await expect(overlay).toBeVisible()
  await service.dev('/dev/expire', { refresh: true })
  // The app calls the server when the user returns to it.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(page.getByPlaceholder('Username')).toBeVisible()
  // The overlay belongs to a call that never ends. If it outlived the session, it would cover the
  // form that the next user needs.
  await expect(overlay).toBeHidden()
  await logIn(page, 'staff')
  await expectSignedIn(page)
})

test('starting without a connection keeps the session, and the user can try again', onTabletToo, async ({ page }) => {
  await signIn(page, 'owner')
  await expectSignedIn(page)
  // Blocks only the check of the token. Taking the whole browser offline would also keep the
  // reload from fetching the page.
  await page.route('**/validateAccessToken', (route) => route.abort())
  await page.reload()
  await expect(page.getByText('can’t reach its server')).toBeVisible()
  await page.unroute('**/validateAccessToken')
  await press(page, 'Try Again')
  await expectSignedIn(page)
})

test('a locked app opens only after the fingerprint is recognised', onTabletToo, async ({ page }) => {
  await signIn(page, 'owner')
  await expectSignedIn(page)
  // The result of the fingerprint check is read from `localStorage`, so it still applies after the
  // reload below.
  await page.evaluate(() => localStorage.setItem('biometrics', 'failed'))
  await press(page, 'Profile')
  await page.getByRole('switch', { name: 'Touch ID' }).click()
  await expect(page.getByRole('switch', { name: 'Touch ID' })).toBeChecked()
  await page.reload()
  await press(page, 'Ok')
  // Exactly one message: a failed attempt must not start the next one by itself.
  await expect(page.getByText('Authentication Failed')).toHaveCount(1)
  await page.evaluate(() => localStorage.setItem('biometrics', 'recognised'))
  await press(page, 'Ok')
  await expectSignedIn(page)
})

test('a late reply for one user is never shown to the next', onTabletToo, async ({ page }) => {
  await signIn(page, 'owner')
  await expect(row(page, 'Ines Halvard')).toBeVisible()
  // Holds the list that the reload requests for the owner. The owner then signs out while that
  // request is still open.
  const letListArrive = await delayReply(page, /getCustomerConversations/)
  await page.reload()
  await signOut(page)
  await logIn(page, 'limited')
  await press(page, 'Skip for Now')
  // The next user's own links have to be there before the late reply is released, so that it has
  // something to spoil.
  await expect(page.getByRole('link').first()).toBeVisible()
  await letListArrive()
  // Opening the profile proves who is signed in, and it gives the late reply time to do harm
  // before the last check.
  await press(page, 'Profile')
  await expect(page.getByText('Felix Dunmore')).toBeVisible()
  await expect(page.getByText('Ines Halvard')).toHaveCount(0)
})

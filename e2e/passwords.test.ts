/*
 * Walks through the ways to a new password: an expired one, a change from the menu, the notice
 * before expiry and a reset by e-mail. The first three share one helper that fills in and submits
 * the form, and each test then checks the message itself. A successful change leads back to the
 * login, so signing in again or being signed out is part of what is tested. All of them run on a
 * tablet as well.
 */
import type { Page } from '@playwright/test'
import {
  expect,
  expectSignedIn,
  expectSignedOut,
  expectText,
  onTabletToo,
  openMenu,
  openTab,
  press,
  signIn,
  test,
} from './fixtures'

/**
 * Expects the form to be open already. The new password goes into both fields, so the helper can't
 * produce a mismatch, and calling it again overwrites what a refused attempt has left.
 */
async function change(page: Page, current: string, fresh: string) {
  await page.getByLabel('Current Password').fill(current)
  await page.getByLabel('New Password').fill(fresh)
  await page.getByLabel('Confirm Password').fill(fresh)
  await press(page, 'Submit')
}

test(
  'an expired password is changed with the checklist of rules, and the new one works',
  onTabletToo,
  async ({ page }) => {
    await signIn(page, 'expired')
    await expect(page.getByText('Password Expired')).toBeVisible()
    await press(page, 'Update Password')

    const submit = page.getByRole('button', { name: 'Submit' })
    // Finds the rules that aren't met yet by the ending ": no" of their labels, so the count falls
    // as the password improves.
    const missing = page.getByLabel(/^(Password|Entered).*: no$/)
    await expect(missing).toHaveCount(6)
    await page.getByLabel('New Password').fill('Harbor')
    // "Harbor" meets two of the six rules. "Harbor-Lane-7" leaves one open, which is met once the
    // confirmation is filled in with the same password.
    await expect(missing).toHaveCount(4)
    await page.getByLabel('New Password').fill('Harbor-Lane-7')
    await expect(missing).toHaveCount(1)
    await expect(submit).toBeDisabled()
    await page.getByLabel('Confirm Password').fill('Harbor-Lane-7')
    await expect(missing).toHaveCount(0)

    // The current password is still empty. It isn't part of the checklist, so the button is
    // enabled and the app complains only after the click.
    await submit.click()
    await expectText(page, 'Please enter current password')
    await change(page, 'wrong', 'Harbor-Lane-7')
    await expectText(page, 'Your current password is not right.')
    await change(page, 'quillory', 'Harbor-Lane-7')
    await expectText(page, 'Your password was changed.')

    // Only the password is typed here, so the login has to know the user name still.
    await page.getByPlaceholder('Password').fill('Harbor-Lane-7')
    await press(page, 'Login')
    await expectSignedIn(page)
  },
)

test('a password changed from the menu ends the session', onTabletToo, async ({ page }) => {
  await signIn(page, 'staff')
  await openMenu(page, 'Change Password')
  await change(page, 'quillory', 'Harbor-Lane-7')
  await expectText(page, 'Your password was changed.')
  await expectSignedOut(page)
  // A reload would bring the session back if it had merely disappeared from the screen.
  await page.reload()
  await expect(page.getByPlaceholder('Username')).toBeVisible()
})

test(
  'the notice that a password expires soon leads to the change from every screen',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'owner')
    await expectSignedIn(page)
    // Leaves the screen that the app starts with, so the notice has to appear on another one.
    await openTab(page, 'Contacts')
    const data = { passwordExpiryPopup: true, passwordExpiryMessage: 'Your password expires in 3 days.' }
    await service.dev('/dev/fault', { path: 'mossgate/getPasswordExpiryNotification.json', body: { data } })
    // The app asks again when the user returns to it.
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
    // The sign-in was finished before the notice was set up, so it can only come from the app
    // asking again. The event alone is enough for that, as the page has been visible all along.
    await expect(page.getByText('Your password expires in 3 days.')).toBeVisible()
    await press(page, 'Update Password')
    await change(page, 'quillory', 'Harbor-Lane-7')
    await expectText(page, 'Your password was changed.')
  },
)

test('a forgotten password is reset by e-mail', onTabletToo, async ({ page }) => {
  await page.goto('/')
  await press(page, 'Forgot Password?')
  await press(page, 'Submit')
  await expectText(page, 'Please enter username')
  // Limited to the visible field, because the placeholder alone could also match a hidden form.
  const username = page.getByPlaceholder('Username').filter({ visible: true })
  await username.fill('nobody')
  await press(page, 'Submit')
  await expectText(page, 'This user name is unknown.')
  await username.fill('owner')
  await press(page, 'Submit')
  await expect(page.getByText('We have sent instructions to nora.pell@quillory.example.')).toBeVisible()
  // Confirming the message leads back to the login, where the password field is shown again.
  await press(page, 'Ok')
  await expect(page.getByPlaceholder('Password')).toBeVisible()
})

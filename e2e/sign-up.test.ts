/*
 * Walks through the whole sign-up on a phone, with one wrong entry at the email and one at the
 * code, up to the booking page that opens in a new window. On a tablet it only checks that the
 * sign-up isn't offered. At the end, the recorded requests show that no POST call carried a
 * sign-in.
 */
import { button, expect, expectText, onTabletToo, press, test } from './fixtures'

test(
  'a new business opens a trial account on a phone',
  onTabletToo,
  async ({ page, context, service }, { project }) => {
    await page.goto('/')
    // Waits for the form. On a page that is still empty, the check for a hidden button would pass
    // too early.
    await expect(page.getByPlaceholder('Username')).toBeVisible()
    const start = page.getByRole('button', { name: 'Create Your Quillory Account' })
    if (project.name === 'tablet') {
      await expect(start).toBeHidden()
      return
    }
    await start.click()
    // The "&" and the space at the end test the encoding: the booking address below has to contain
    // them as `%26` and `%20`.
    await page.getByPlaceholder('First Name').fill('Ann & Co ')
    await page.getByPlaceholder('Last Name').fill('Lee')
    await page.getByPlaceholder('Company').fill('Lee Bikes')
    await page.getByPlaceholder('Email').fill('ann@lee')
    await expect(button(page, 'Create My Account')).toBeDisabled()
    // Agreeing is what enables the button. The incomplete email address doesn't disable it, and is
    // reported only after the press.
    await page.getByRole('checkbox', { name: 'I agree to the' }).click()
    await press(page, 'Create My Account')
    await expectText(page, 'Please enter valid email')
    await page.getByPlaceholder('Email').fill('ann@lee.example')
    await press(page, 'Create My Account')

    await page.getByPlaceholder('Mobile').fill('(555) 010-0999')
    await press(page, 'Text My Code')
    await page.getByPlaceholder('OTP').fill('000000')
    await press(page, 'Verify')
    await expectText(page, 'This code is not right. Please try again.')
    await page.getByPlaceholder('OTP').fill('123456')
    await press(page, 'Verify')

    // Set on the context and not on the page, because the booking opens in a page of its own. The
    // wait for that page has to start before the press that opens it.
    await context.route('https://booking.quillory.example/**', (route) => route.fulfill({ body: 'Booking' }))
    const opened = context.waitForEvent('page')
    await press(page, 'Schedule Activation Call')
    const booking = await opened
    await booking.waitForLoadState()
    expect(booking.url()).toBe(
      'https://booking.quillory.example/quillory/ac?s=free-trial-form&first_name=Ann%20%26%20Co%20&last_name=Lee&phone_number=(555)%20010-0999&email=ann%40lee.example&skip_form=1',
    )
    await press(page, 'Login')
    await expect(page.getByPlaceholder('Username')).toBeVisible()
    const calls = (await service.dev('/dev/requests')).filter(({ method }) => method === 'POST')
    // Compares whole lists, so that a failure shows which of the calls was signed in.
    expect(calls.map(({ auth }) => auth)).toEqual(calls.map(() => 'none'))
  },
)

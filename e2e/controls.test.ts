/*
 * Drives the app through Playwright and checks its controls for people who use a keyboard, a
 * tablet, a small phone or assistive technology. The tests follow the focus through screens and
 * dialogs, look for chosen items in view, and check carets, blocked input, toasts and
 * accessibility. `service` plays the server's side: a test shapes its data with `/dev/reset`
 * before signing in, or pushes messages with `/dev/live`. Expectations on a locator wait and
 * retry, whereas a plain value is compared once, so such a comparison has to follow a step that
 * waits.
 */
import type { Locator, Page } from '@playwright/test'
import {
  button,
  delayReply,
  expect,
  expectAccessible,
  expectLive,
  expectToastClearOf,
  field,
  message,
  onTabletToo,
  openChat,
  openTab,
  pick,
  pickDate,
  press,
  requestsTo,
  row,
  signIn,
  tab,
  test,
} from './fixtures'

const dialog = (page: Page, name: string) => page.getByRole('dialog', { name })

/** Presses Tab until the control has the focus. */
async function tabTo(control: Locator, key = 'Tab') {
  await expect(control).toBeVisible()
  const hasFocus = () => control.evaluate((element) => element === document.activeElement)
  // The focus is tested before each press, so a control that already has it gets no press at all.
  // The limit of 150 ends the loop when the control can't be reached, and the expectation below
  // then fails.
  for (let pressed = 0; pressed < 150 && !(await hasFocus()); pressed++) await control.page().keyboard.press(key)
  await expect(control).toBeFocused()
}

test(
  'signing in, sending a text and signing out work with the keyboard alone',
  onTabletToo,
  async ({ page, service }) => {
    const { keyboard } = page
    await page.goto('/')
    await tabTo(page.getByPlaceholder('Username'))
    await keyboard.type('owner')
    await tabTo(page.getByPlaceholder('Password'))
    await keyboard.type('quillory')
    await tabTo(page.getByRole('checkbox', { name: 'Remember me' }))
    await keyboard.press('Space')
    await expect(page.getByRole('checkbox', { name: 'Remember me' })).toBeChecked()
    await tabTo(button(page, 'Login'))
    await keyboard.press('Enter')

    await tabTo(row(page, 'Ines Halvard'))
    await expect(row(page, 'Ines Halvard')).toHaveCSS('outline-style', 'solid')
    // The row can have the focus while the app is still busy, and a key pressed then has no
    // effect, as the test of the busy app shows. So wait until the progress bar has gone.
    await expect(page.getByRole('progressbar', { name: 'Please wait' })).toBeHidden()
    await keyboard.press('Enter')
    await tabTo(message(page), 'Shift+Tab')
    await keyboard.type('Yes, please.')
    await tabTo(button(page, 'Send'))
    await keyboard.press('Space')
    await expect(message(page)).toHaveValue('')
    expect(await requestsTo(service, 'sendMessage')).toHaveLength(1)

    await tabTo(button(page, 'Back'), 'Shift+Tab')
    await keyboard.press('Enter')
    await tabTo(button(page, 'Profile'))
    await keyboard.press('Enter')
    await tabTo(button(page, 'Logout'))
    await keyboard.press('Enter')
    await tabTo(button(page, 'LOGOUT'))
    await keyboard.press('Enter')
    await expect(page.getByPlaceholder('Username')).toBeVisible()
  },
)

test('hundreds of tags and pages can be reached by keyboard and searched, and the chosen one is in view', async ({
  page,
  service,
}) => {
  await service.dev('/dev/reset', { tags: 300, dataRows: 1000 })
  await signIn(page, 'owner')
  await press(page, 'Filters')
  await press(dialog(page, 'Filters'), 'Advanced')
  await press(page, 'Select Tag')
  // A long list renders only the rows near the visible part, and reuses them when it scrolls.
  await tabTo(page.getByRole('checkbox', { name: 'VIP', exact: true }))
  // These presses pass through rows that weren't rendered at first. They must end on VIP 1074, so
  // no row may be skipped or visited twice when its element is reused.
  for (let pressed = 0; pressed < 72; pressed++) await page.keyboard.press('Tab')
  const far = page.getByRole('checkbox', { name: 'VIP 1074' })
  await expect(far).toBeFocused()
  await page.keyboard.press('Space')
  await expect(far).toBeChecked()
  await page.getByPlaceholder('Search', { exact: true }).fill('payroll')
  await expect(page.getByRole('checkbox').first()).toHaveAccessibleName('Payroll')
  await page.getByRole('checkbox').first().click()
  // The count is 2 only if VIP 1074 stayed chosen while the search hid its row: that tag plus
  // Payroll.
  await expect(button(page, '2 tags selected')).toBeVisible()
  await press(page, 'Cancel')

  await openTab(page, 'Data Files')
  await page.getByRole('link', { name: 'Tax Returns' }).click()
  await press(page, /^Go To/)
  await page.getByPlaceholder('Search', { exact: true }).fill('60')
  await pick(page, '60')
  // Open the list again without scrolling it, so that page 60 can be in view only if the list went
  // there by itself.
  await press(page, /^Go To/)
  await expect(page.getByRole('radio', { name: '60', exact: true })).toBeInViewport()
  // The strings name the three stops on the way and have no other use. From the search field, the
  // focus enters the list one row above the chosen one.
  for (const _ of ['search field', 'row above the chosen one', 'chosen row']) await page.keyboard.press('Tab')
  await expect(page.getByRole('radio', { name: '60', exact: true })).toBeFocused()
})

for (const { offices, chosen } of [
  { offices: 14, chosen: 'Mill Street 1013' },
  { offices: 300, chosen: 'Old Town 1209' },
]) {
  test(`a conversation’s office is in view when the dialog with ${offices} offices opens on a small phone`, async ({
    page,
    service,
  }) => {
    await page.setViewportSize({ width: 320, height: 568 })
    await service.dev('/dev/reset', { offices })
    await openChat(page, 'Ines Halvard')
    await press(page, /^Select office/i)
    // The wheel acts on whatever is under the pointer, so move it onto the list first.
    await page.getByRole('radio').first().hover()
    await page.mouse.wheel(0, 9000)
    await pick(page, chosen)
    await press(page, 'Submit')
    // Nothing scrolls the list this time, so the dialog itself has to bring the chosen office into
    // view.
    await press(page, /^Select office/i)
    await expect(page.getByRole('radio', { name: chosen, exact: true })).toBeInViewport()
  })
}

test('a dialog takes the focus, keeps it and returns it, and closes by Escape even from a text field', async ({
  page,
}) => {
  await signIn(page, 'owner')
  await row(page, 'Ines Halvard').press('Shift+F10')
  await expect(dialog(page, 'Ines Halvard')).toBeFocused()
  await button(page, 'Delete').press('Enter')
  await expect(dialog(page, 'Quillory')).toBeFocused()
  // The focus starts on the dialog itself, so the first Tab leads to Cancel and the second to
  // Delete. The third wraps round to Cancel, and Shift+Tab wraps back to Delete, so the focus
  // doesn't get out to the page behind.
  for (const [key, name] of [
    ['Tab', 'Cancel'],
    ['Tab', 'Delete'],
    ['Tab', 'Cancel'],
    ['Shift+Tab', 'Delete'],
  ] as const) {
    await page.keyboard.press(key)
    await expect(button(page, name)).toBeFocused()
  }
  await page.keyboard.press('Escape')
  // Two dialogs were opened one from the other, yet a single Escape must bring the focus back to
  // the row that started it, not to the Delete button of the first dialog.
  await expect(row(page, 'Ines Halvard')).toBeFocused()

  await page.keyboard.press('ArrowRight')
  await tabTo(button(page, 'Customer Tags'))
  await page.keyboard.press('Enter')
  // A browser may use Escape in a search field to clear it. Here the key has to close the dialog
  // as well.
  await page.getByRole('dialog').getByRole('searchbox').press('Escape')
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a field keeps the caret at a corrected digit, and a drop-down keeps the focus after a choice', async ({
  page,
}) => {
  await signIn(page, 'expiring')
  await press(page, 'Update Card')
  const number = page.getByRole('textbox', { name: 'Card Number' })
  await number.fill('4111111111111111')
  // `fill` yields 4111 1111 1111 1111. Seven steps from the start put the caret behind the sixth
  // digit, since the gap counts as a step. Two Backspaces remove the fifth and sixth digits, and 2
  // and 3 take their place. If the caret jumped to the end after a change, they would land there
  // instead.
  for (const key of ['Home', ...Array(7).fill('ArrowRight'), 'Backspace', 'Backspace', '2', '3'])
    await number.press(key)
  await expect(number).toHaveValue('4111 2311 1111 1111')
  // The first Delete skips the gap.
  for (const key of ['Home', ...Array(4).fill('ArrowRight'), 'Delete', 'Delete']) await number.press(key)
  // The second Delete removes the 2, and the digits behind it move up across the gaps. That leaves
  // 15 digits in groups of 4, 4, 4 and 3.
  await expect(number).toHaveValue('4111 3111 1111 111')

  await page.getByRole('button', { name: /Card Type/ }).press('Enter')
  await page.getByRole('radio', { name: 'Visa' }).press('Enter')
  await expect(button(page, 'Card Type, Visa')).toBeFocused()
})

test('an accented letter that becomes a capital keeps the caret behind it', async ({ page }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await press(page, 'New Contact')
  const name = field(page, 'Last Name')
  await name.fill('berg')
  await name.press('Home')
  // Typing letter by letter lets the app rewrite the field right after `ö`. If the caret then
  // jumped to the end, the result would be `Öbergst`.
  await name.pressSequentially('öst')
  await expect(name).toHaveValue('Östberg')
})

test('neither the back action nor a key has an effect while the app is busy', async ({ page, service }) => {
  await signIn(page, 'mfa')
  await page.getByRole('radio').first().click()
  const requests = async () => (await service.dev('/dev/requests')).length
  const before = await requests()
  const arrive = await delayReply(page, /\.json/)
  await button(page, 'Send Code').press('Enter')
  // The keys below must fall into the busy time, so wait until it shows.
  await expect(page.getByRole('progressbar', { name: 'Please wait' })).toBeVisible()
  await page.keyboard.press('Enter')
  await page.keyboard.press('Escape')
  await arrive()
  await expect(button(page, 'Verify Now')).toBeVisible()
  // The one additional request is Send Code itself. A second one would mean that Enter had
  // submitted again.
  expect(await requests()).toBe(before + 1)
})

test.describe('on an upright tablet', () => {
  test.use({ viewport: { width: 820, height: 1180 } })

  test('rows show their whole names, buttons and dates, also after the tablet is turned', async ({ page }) => {
    // `scrollWidth` covers the whole text even where it is cut off, while `clientWidth` is the
    // room it has.
    const isCut = (text: Locator) => text.evaluate((element) => element.scrollWidth > element.clientWidth)
    await signIn(page, 'owner')
    await row(page, 'Tobias Renn').click()
    await expect(message(page)).toBeVisible()
    expect(await isCut(row(page, 'Tobias Renn').getByText('Tobias Renn'))).toBe(false)

    await row(page, 'Tobias Renn').press('ArrowLeft')
    for (const name of ['Do Not Text', 'Delete'])
      await expect(button(page, name).first()).toBeInViewport({ ratio: 0.9 })
    await page.getByRole('button', { name: /^Filters/ }).click()
    await press(page, 'Advanced')
    await page.getByRole('button', { name: /^From, / }).click()
    // Turn the tablet while the date dialog is open, pick the date in landscape and turn it back.
    // The date must then fit the upright width again.
    await page.setViewportSize({ width: 1180, height: 820 })
    await pickDate(page, { day: '2019-12-28' })
    await page.setViewportSize({ width: 820, height: 1180 })
    expect(await isCut(page.getByText('12/28/2019'))).toBe(false)
  })
})

test.describe('on a small phone', () => {
  test.use({ viewport: { width: 320, height: 568 } })

  test('the code and its button stay in view above the keyboard', async ({ page }) => {
    await signIn(page, 'mfa')
    await page.getByRole('radio').first().click()
    await press(page, 'Send Code')
    const code = page.getByRole('dialog').getByRole('textbox')
    await code.fill('123456')
    await page.setViewportSize({ width: 320, height: 220 })
    await expect(code).toBeInViewport({ ratio: 0.9 })
    await expect(button(page, 'Verify Now')).toBeInViewport({ ratio: 1 })
  })

  test('the chosen tab scrolls into view', async ({ page }) => {
    await signIn(page, 'owner')
    await expect(row(page, 'Ines Halvard')).toBeVisible()
    for (const chosen of ['Data', 'Dashboard'].map((name) => tab(page, name))) {
      // Dispatch the event, because Playwright's `click` would first scroll the tab into view.
      await chosen.dispatchEvent('click')
      await expect(chosen).toHaveAttribute('aria-selected', 'true')
      await expect(chosen).toBeInViewport({ ratio: 0.99 })
    }
  })

  test('toasts don’t cover the next control, and an error’s toast disappears with its screen', async ({
    page,
    service,
  }) => {
    // The fake clock has to be in place before the page loads, so that the page's timers can be
    // stopped later.
    await page.clock.install()
    await page.goto('/')
    const toast = page.getByRole('alert')
    await expectToastClearOf(button(page, 'Login'), 'Please enter', () => press(page, 'Login'))
    await expect(page.getByPlaceholder('Username')).toHaveAttribute('aria-invalid', 'true')

    // Stop the clock, so that the toast doesn't disappear on its own.
    await page.clock.pauseAt(await page.evaluate(() => Date.now() + 10_000))
    await press(page, 'Login')
    // Timers stand still now, so run half a second of them by hand to give the toast time to come
    // up.
    await page.clock.runFor(500)
    await expect(toast).toBeVisible()
    await page.getByRole('button', { name: /Forgot Password/ }).click()
    await expect(toast).toBeHidden()
    await page.clock.resume()

    await signIn(page, 'owner')
    await expectLive(service)
    await expectToastClearOf(page.getByRole('tablist'), 'at noon', () =>
      service.dev('/dev/live', { message: 'The office closes at noon.' }),
    )
    await press(page, 'Filters')
    // `hover` waits until the button has stopped moving, so the toast is compared with the sheet's
    // final position.
    await button(page, 'Advanced').hover()
    await expectToastClearOf(button(page, 'Advanced'), 'at one', () =>
      service.dev('/dev/live', { message: 'The office closes at one.' }),
    )
  })
})

test('the screens before signing in are accessible', async ({ page }) => {
  await signIn(page, 'mfa')
  await page.getByRole('radio').first().click()
  await expectAccessible(page)
  await press(page, 'Send Code')
  await expect(button(page, 'Verify Now')).toBeVisible()
  await expectAccessible(page)
  await press(page, 'Cancel')
  await expectAccessible(page)

  await signIn(page, 'support')
  await page.getByRole('radio').first().click()
  await expectAccessible(page)

  await signIn(page, 'unverified')
  await page.getByPlaceholder('Enter your EIN').fill('12-3456789')
  await expectAccessible(page)
  await press(page, 'Next')
  await page.getByRole('button', { name: /^Entity Type/ }).click()
  await press(page, 'Next')
  await expectAccessible(page)
})

test(
  'the conversation list, its sheets, the filter and a conversation are accessible',
  onTabletToo,
  async ({ page }) => {
    test.slow()
    // Wait for something that belongs to the new screen before the audit, or it could still
    // examine the previous one.
    const check = async (shown: Locator) => {
      await expect(shown).toBeVisible()
      await expectAccessible(page)
    }
    await signIn(page, 'owner')
    await row(page, 'Ines Halvard').click()
    await check(page.getByText('Just uploaded both W-2s.'))
    await press(page, 'Back')
    await row(page, 'Tobias Renn').press('ArrowRight')
    await check(button(page, 'Customer Tags'))
    await press(page, 'Customer Tags')
    await check(page.getByRole('checkbox').first())
    await press(page, 'Cancel')

    await press(page, 'Profile')
    await check(button(page, 'Logout'))
    await press(page, 'Logout')
    await check(button(page, 'LOGOUT'))
    await press(page, 'CANCEL')

    await page.getByRole('button', { name: /^Filters/ }).click()
    await press(page, 'Incoming')
    // Choosing Incoming closes the sheet. Wait until it is gone, or the next click could meet the
    // sheet while it is closing.
    await expect(page.getByRole('dialog')).toHaveCount(0)
    await page.getByRole('button', { name: /^Filters/ }).click()
    await check(button(page, 'Advanced'))
    await press(page, 'Advanced')
    await press(page, '3 Office selected')
    await check(page.getByRole('checkbox', { name: 'Harbor Lane' }))
    await page.getByRole('button', { name: /^From, / }).click()
    await check(dialog(page, 'From'))
  },
)

/*
 * Tests what surrounds the screens: the profile sheet, toasts, the tab bar, signing out, and
 * leaving a screen that hasn't loaded. Most tests sign in as the owner and then work with real
 * mouse or key events, because the gestures and the focus order are what is being checked. Where
 * the server has to take part, `service` sends a live message or lists the open live connections.
 * The "Logout" button serves as the sign that the profile sheet is open.
 */
import type { Page } from '@playwright/test'
import {
  button,
  expect,
  expectLive,
  goBack,
  listRow,
  message,
  onTabletToo,
  openTab,
  press,
  row,
  signIn,
  signOut,
  tab,
  test,
  checkToast,
} from './fixtures'

const logout = (page: Page) => button(page, 'Logout')

test('the profile sheet closes by dragging or going back, but not by a tap outside', onTabletToo, async ({ page }) => {
  await signIn(page, 'owner')
  await press(page, 'Profile')
  await expect(logout(page)).toBeVisible()
  // Taps a point beside the sheet. The message field must stay hidden, because its appearance
  // would mean that the tap had opened a conversation behind the sheet.
  await page.mouse.click(20, 200)
  await expect(message(page)).toBeHidden()
  await expect(logout(page)).toBeInViewport()
  await page.keyboard.press('Escape')
  await expect(logout(page)).toBeHidden()

  await press(page, 'Profile')
  const title = page.getByRole('heading', { name: 'Nora Pell' })
  await title.hover() // waits until the sheet stops moving
  // `boundingBox` gives null for an element that isn't visible. The fallback is there for the
  // type, as the hover above has already found the heading.
  const { x, y } = (await title.boundingBox()) ?? { x: 0, y: 0 }
  await page.mouse.move(x, y)
  await page.mouse.down()
  // The steps send eight moves instead of one jump, so that the sheet sees a drag.
  await page.mouse.move(x, y + 400, { steps: 8 })
  await page.mouse.up()
  await expect(logout(page)).toBeHidden()

  await press(page, 'Profile')
  // This time the drag starts on a button and ends 2 pixels above the bottom of the window.
  // Counting dialogs, instead of looking for "Logout", also rules out that another dialog has
  // opened.
  await logout(page).hover()
  await page.mouse.down()
  await page.mouse.move(x + 50, (page.viewportSize()?.height ?? 0) - 2, { steps: 8 })
  await page.mouse.up()
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('toasts are shown above an open sheet', onTabletToo, async ({ page, service }) => {
  await signIn(page, 'owner')
  await expect(row(page, 'Ines Halvard')).toBeVisible()
  // The toast is sent over the live connection, so that has to be open before the message goes
  // out.
  await expectLive(service)
  await press(page, 'Profile')
  await expect(logout(page)).toBeVisible()
  const toast = page.getByText('The office closes at noon.')
  // Toasts ignore touches, so `elementFromPoint` skips them. This style makes it return the topmost element.
  await page.addStyleTag({ content: '* { pointer-events: auto !important }' })
  // Looks 2 pixels inside the top left corner of the toast. It is on top if the element found
  // there is the toast itself or something within it.
  const isOnTop = (element: Element) => {
    const { left, top } = element.getBoundingClientRect()
    return element.contains(document.elementFromPoint(left + 2, top + 2))
  }
  await checkToast(
    () => service.dev('/dev/live', { message: 'The office closes at noon.' }),
    async () => expect(await toast.evaluate(isOnTop, undefined, { timeout: 2000 })).toBe(true),
  )
})

test(
  'after signing out, a reload shows the sign-in, and the next user doesn’t see the last one’s drafts',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'owner')
    await row(page, 'Ines Halvard').click()
    await message(page).fill('Only for Ines')
    await press(page, 'Back')
    await signOut(page)
    // The server must have no live connection left, or messages could still reach a device that
    // nobody is signed in on.
    await expect.poll(() => service.dev('/dev/live')).toEqual([])
    await expect(page.getByText('Ines Halvard')).toHaveCount(0)
    await page.reload()
    await expect(page.getByPlaceholder('Username')).toBeVisible()

    await signIn(page, 'partner')
    await row(page, 'Ines Halvard').click()
    // The partner opens the same conversation as the owner did. Waiting for its text makes sure
    // that the chat has loaded before the message field is expected to be empty.
    await expect(page.getByText('Just uploaded both W-2s.')).toBeVisible()
    await expect(message(page)).toHaveValue('')
    await expectLive(service)
  },
)

test('the keyboard reaches the tab bar before a screen’s content, and screen readers find both', async ({ page }) => {
  await signIn(page, 'owner')
  await expect(page.getByRole('main').getByRole('link', { name: /^Ines Halvard/ })).toBeVisible()
  await page.getByPlaceholder('Search contact').focus()
  // Four steps back from the search field. The names only tell which control each press reaches,
  // and the loop doesn't use them.
  for (const _ of ['New Message', 'Filters', 'Profile', 'the current tab']) await page.keyboard.press('Shift+Tab')
  await expect(tab(page, 'Dialog')).toBeFocused()
  // The arrow keys move the focus within the tab bar, here from "Dialog" by two places to
  // "Contacts", and Enter opens that tab.
  await page.keyboard.press('ArrowRight')
  await page.keyboard.press('ArrowRight')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('main').getByRole('link', { name: 'Alasdair Finch' })).toBeVisible()
  await expect(page.getByRole('navigation').getByRole('tab', { selected: true })).toHaveAccessibleName('Contacts')
  // One Tab leaves the whole tab bar. The next stop is the first control of the screen and not
  // another tab.
  await page.keyboard.press('Tab')
  await expect(button(page, 'Profile')).toBeFocused()
})

test('a screen whose script is still loading can be left', async ({ page }) => {
  // A handler that neither answers nor aborts leaves the request pending, so the script of this
  // screen never arrives.
  await page.route(/\/UserInfo-\w+\.js/, () => undefined)
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await listRow(page, 'Alasdair Finch').click()
  await expect(page.getByRole('progressbar', { name: 'Loading' })).toBeVisible()
  await goBack(page)
  await expect(button(page, 'New Contact')).toBeVisible()
})

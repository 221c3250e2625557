import type { Page } from '@playwright/test'
import {
  bubble,
  button,
  expect,
  field,
  message,
  openChat,
  openTab,
  press,
  pressInSheet,
  row,
  signIn,
  test,
} from './fixtures'

test.use({ viewport: { width: 1180, height: 820 } })

const resize = (page: Page, width: number) => page.setViewportSize({ width, height: 820 })

test('a narrow window shows one pane, and changing the width keeps the open screen and its text', async ({ page }) => {
  await signIn(page, 'owner')
  await press(page, 'Filters')
  await pressInSheet(page, 'Advanced')
  const name = page.getByPlaceholder('Name', { exact: true })
  await name.fill('Ines')
  await resize(page, 500)
  await expect(name).toBeInViewport()
  await expect(name).toBeFocused()
  await expect(page.getByText('No Conversation Selected')).toBeHidden()
  await resize(page, 1180)
  await expect(name).toHaveValue('Ines')
  await press(page, 'Cancel')

  await row(page, 'Ines Halvard').click()
  await message(page).fill('Half a sen')
  for (const width of [500, 700, 560, 1180, 599]) {
    await resize(page, width)
    await expect(message(page)).toBeFocused()
    await page.keyboard.type('.')
  }
  await expect(message(page)).toHaveValue('Half a sen.....')
  await expect(row(page, 'Ines Halvard')).toBeHidden()
  await press(page, 'Back')
  await expect(row(page, 'Ines Halvard')).toBeInViewport()
  await expect(message(page)).toBeHidden()
  await row(page, 'Ines Halvard').click()
  await expect(message(page)).toHaveValue('Half a sen.....')

  await openTab(page, 'Contacts')
  await press(page, 'New Contact')
  await field(page, 'First Name').fill('Ida')
  await resize(page, 1180)
  await resize(page, 500)
  await expect(field(page, 'First Name')).toHaveValue('Ida')
  await expect(field(page, 'First Name')).toBeFocused()
  await expect(button(page, 'New Contact')).toBeHidden()
})

test('the newest message stays in view when a tablet is turned, and when the keyboard opens again', async ({
  page,
  service,
}) => {
  await service.dev('/dev/incoming', { from: '(555) 010-2213', text: `Sorry${', and one more thing'.repeat(10)}` })
  await openChat(page, 'Ines Halvard')
  const newest = bubble(page, /^Sorry/)
  await expect(newest).toBeInViewport({ ratio: 1 })
  const heightOf = async () => (await newest.boundingBox())?.height ?? 0
  const before = await heightOf()
  await page.setViewportSize({ width: 820, height: 1180 })
  // The narrower bubble has more lines.
  await expect.poll(heightOf).toBeGreaterThan(before)
  await expect(newest).toBeInViewport({ ratio: 1 })
  for (const height of [700, 1180, 700, 1180, 700]) {
    await page.setViewportSize({ width: 820, height })
    await expect(newest).toBeInViewport({ ratio: 1 })
  }
})

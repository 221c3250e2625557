/*
 * Checks that the conversation and the composer fit into the space that an open keyboard leaves. A
 * keyboard is imitated by making the viewport lower, and closing it by restoring the full height.
 * Each device gets the same test: it answers in a chat, closes the keyboard, and then answers
 * again from the screen for a new message. `answer` types and checks the composer, while
 * `visibleEnd` measures how much of the customer's text is left above it.
 */
import type { Page } from '@playwright/test'
import {
  bubble,
  button,
  changeReply,
  expect,
  field,
  goBack,
  message,
  openChat,
  press,
  row,
  send,
  signIn,
  test,
} from './fixtures'

/** Devices, and what an open keyboard leaves of their windows */
const devices = [
  { name: 'a phone', width: 393, height: 793, aboveKeyboard: 457 },
  { name: 'a small iPhone', width: 375, height: 647, aboveKeyboard: 387 },
  { name: 'a small Android phone', width: 360, height: 616, aboveKeyboard: 336 },
  { name: 'the smallest phone', width: 320, height: 548, aboveKeyboard: 295 },
  { name: 'a phone on its side', width: 852, height: 393, aboveKeyboard: 172 },
  { name: 'a tablet on its side', width: 1180, height: 820, aboveKeyboard: 420 },
]

/**
 * Comes to 250 characters, so that it wraps into several lines on a narrow screen and its end can
 * slip out of view.
 */
const question = `I found more receipts${', and another one'.repeat(12)}. Do you still need them?`
const tags = ['Tax client', 'VIP', 'Spanish speaking', 'Extension filed'].map((tagName, place) => ({
  tagId: 900 + place,
  tagName,
}))

/** How much of the last line of the customer's text is visible. 0 if the message ends below the visible part. */
const visibleEnd = (page: Page) =>
  bubble(page, question).evaluate((text) => {
    // Measures from the top of the message log to the end of the bubble. In a log from 100 to 300,
    // a bubble that ends at 280 gives 180, and one that ends at 310 gives 0. The result is
    // negative if the bubble has been scrolled out at the top.
    const { bottom = 0, top = 0 } = text.closest('[role=log]')?.getBoundingClientRect() ?? {}
    const end = text.getBoundingClientRect().bottom
    return end > bottom ? 0 : end - top
  })

/**
 * Types three lines, so that the field grows, and then requires each part of the composer to be in
 * view as a whole, which is what a ratio of 1 means.
 */
async function answer(page: Page) {
  await message(page).click()
  await message(page).pressSequentially('Yes, please.\nBring them on Thursday.\nWe are open until six')
  const composer = [message(page), send(page), button(page, 'Message Templates'), page.getByText(/^\(\d+\/160\)$/)]
  for (const part of [...composer, button(page, /^Select office/)]) await expect(part).toBeInViewport({ ratio: 1 })
}

for (const { name, width, height, aboveKeyboard } of devices) {
  test.describe(name, () => {
    test.use({ viewport: { width, height } })
    const isUpright = height > width

    test('shows what is being answered, and the whole composer, above the keyboard', async ({ page, service }) => {
      await service.dev('/dev/incoming', { from: '(555) 010-2213', text: question })
      // Gives every conversation the four tags. The last of them later tells whether the tags are
      // in view.
      await changeReply(page, /getCustomerConversations/, (reply) => ({
        ...reply,
        customerConversations: (reply.customerConversations as object[]).map((row) => ({ ...row, tags })),
      }))
      await openChat(page, 'Ines Halvard')
      const lastTag = page.getByText('Extension filed').last()
      await expect(lastTag).toBeInViewport()
      await page.setViewportSize({ width, height: aboveKeyboard })
      await answer(page)
      // Of the devices above, only the phone on its side, with 172 pixels, is left out. It still
      // has to show the whole composer.
      if (aboveKeyboard > 200) await expect.poll(() => visibleEnd(page)).toBeGreaterThan(15)
      await expect(button(page, 'Newer messages')).not.toBeInViewport()

      // The keyboard closes. This must not cost the user the focus or the text.
      await page.setViewportSize({ width, height })
      await expect(lastTag).toBeInViewport()
      await expect(message(page)).toBeFocused()
      await expect(message(page)).toHaveValue(/six$/)

      await goBack(page)
      await press(page, 'New Message')
      const recipient = field(page, 'Enter name or phone number')
      await expect(recipient).toBeFocused()
      await page.setViewportSize({ width, height: aboveKeyboard })
      await recipient.fill('555')
      const results = button(page, /\(555\) 010-\d+$/)
      // An upright device must show at least two results in full, and one on its side at least
      // one.
      await expect(results.nth(isUpright ? 1 : 0)).toBeInViewport({ ratio: 1 })
      await recipient.fill('Ines')
      await press(page, /^Ines Halvard/)
      await answer(page)
      // The limit is higher than in the chat: besides the phone on its side, it leaves out the
      // smallest phone with its 295 pixels.
      if (aboveKeyboard > 300) await expect.poll(() => visibleEnd(page)).toBeGreaterThan(15)
    })
  })
}

test.describe('above the keyboard of a small phone', () => {
  test.use({ viewport: { width: 360, height: 336 } })

  test('a pasted answer leaves the end of the customer’s text in view', async ({ page, service }) => {
    await service.dev('/dev/incoming', { from: '(555) 010-2213', text: question })
    await signIn(page, 'owner')
    // Several times, because what scrolls last after the opening is a matter of chance.
    for (let time = 0; time < 4; time++) {
      await row(page, 'Ines Halvard').click()
      // `fill` sets all three lines at once, like pasting, so the field grows in one jump and not
      // line by line.
      await message(page).fill('Yes, please.\nBring them on Thursday.\nWe are open until six')
      await expect.poll(() => visibleEnd(page)).toBeGreaterThan(15)
      // Empties the field, so that the next round starts with a low composer again.
      await message(page).fill('')
      await goBack(page)
    }
  })
})

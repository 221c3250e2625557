/*
 * Tests the list of conversations in a browser: swiping and holding rows, deleting, marking,
 * tagging, searching, filtering, and recovering from failed loads. A test signs in, finds rows by
 * the customer's name, acts through the page as a user would, and checks what the list shows
 * afterwards. What happens on the server's side, such as an incoming text, an outage or a failing
 * reply, is set off with `service.dev`. Where a new text has to reach the open list, the test
 * waits with `expectLive` before it sends one. Expected rows and counts rely on the data that the
 * service starts with.
 */
import type { Page } from '@playwright/test'
import {
  addClient,
  button,
  changeReply,
  expect,
  expectLive,
  expectText,
  expectToast,
  hold,
  onTabletToo,
  press,
  requestsTo,
  row,
  signIn,
  signInAsSupport,
  swipe,
  tab,
  test,
  withoutLiveConnection,
} from './fixtures'

/**
 * A negative `by` reveals the blocking buttons, as -120 does below, and a positive one reveals the
 * read mark and the tags, as 90 does. A caller can't use this on a row that is open, because the
 * wait for `Close` to disappear would time out.
 */
async function swipeRow(page: Page, name: string, by: number) {
  // Wait until a row that was swiped open before has closed.
  await expect(page.getByRole('button', { name: 'Close' })).toHaveCount(0)
  await swipe(page, row(page, name), by)
}

/**
 * Goes through the quick menu to the advanced sheet, and returns once `Apply` is visible, so that
 * callers can use the controls of the sheet straight away. The pattern `^Filters` also finds the
 * button when more text follows that word, such as the number of active filters.
 */
const openFilter = async (page: Page) => {
  await page.getByRole('button', { name: /^Filters/ }).click()
  await press(page, 'Advanced')
  await expect(page.getByRole('button', { name: 'Apply' })).toBeVisible()
}

// The steps build on each other. The block is cleared before the row's icon is used under the name
// `Do Not Text`, and the wrong number is cleared before the pause, so a step that leaves its mark
// behind makes the next one fail.
test(
  'a number is paused by a swipe, set to "Do Not Text" by its icon, and cleared in the sheet',
  onTabletToo,
  async ({ page }) => {
    await signIn(page, 'owner')
    const tobias = row(page, 'Tobias Renn')
    await expect(tobias).toBeVisible()
    // The only match is Hana's icon, because the buttons behind the rows don't exist before a swipe.
    await expect(page.getByRole('button', { name: 'Pause' })).toHaveCount(1)

    await swipeRow(page, 'Tobias Renn', -120)
    await press(page, 'Block This Number')
    await expectToast(page, 'successfully added to Block Number List')
    // The icon in the row takes the name of the number's current state. This shows that the list
    // itself has changed, and not just that a toast appeared.
    await expect(tobias.getByRole('button', { name: 'Block This Number' })).toBeVisible()
    await swipeRow(page, 'Tobias Renn', -120)
    await press(page, 'Clear from Blocked Number')
    await expectToast(page, 'successfully removed')

    await tobias.getByRole('button', { name: 'Do Not Text' }).click()
    await press(page, 'Change to Wrong Number')
    await expectToast(page, 'marked as a wrong number')
    await hold(row(page, 'Tobias Renn'))
    await press(page, 'Clear Wrong Number')
    await expectToast(page, 'no longer a wrong number')

    await hold(row(page, 'Tobias Renn'))
    // Without `exact`, `getByText` would also match longer texts that contain this word, in upper
    // or lower case.
    await page.getByText('Pause', { exact: true }).click()
    await press(page, '7 Days')
    await expectToast(page, 'gets no texts for 7 days')
    await expect(tobias.getByRole('button', { name: 'Pause' })).toBeVisible()
  },
)

test(
  'the chosen conversation is deleted, even if new texts move its row in the meantime',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'owner')
    await hold(row(page, 'Marguerite Okonkwo-Fitzwarren'))
    await press(page, 'Delete')
    // The first `Delete` has opened a question that stays unanswered while the two texts arrive.
    // The live connection has to be up by then, so that they change the list behind the question.
    await expectLive(service)
    await service.dev('/dev/incoming', { from: '(555) 010-2290', text: 'One more thing' })
    await service.dev('/dev/incoming', { from: '(555) 010-7777', name: 'Petra Quist', text: 'Hello?' })
    // The rows have moved once this one is visible. Confirming earlier could delete the right
    // conversation simply because nothing had changed yet.
    await expect(row(page, 'Petra Quist')).toBeVisible()
    await press(page, 'Delete')
    await expectToast(page, 'Conversation deleted successfully.')
    await expect(row(page, 'Marguerite Okonkwo-Fitzwarren')).toBeHidden()
    // A deletion by position instead of by conversation would have removed one of the neighbours.
    for (const name of ['Petra Quist', 'Tobias Renn', 'Ines Halvard']) await expect(row(page, name)).toBeVisible()
  },
)

test('a support user is warned that a number’s conversation with another client may be deleted too', async ({
  page,
}) => {
  await signInAsSupport(page)
  await addClient(page, 'Bright Paws')
  await page.getByPlaceholder('Search contact').fill('5550103316')
  await page.getByPlaceholder('Search contact').press('Enter')
  // The same number has a conversation with each of the two clients. Waiting for exactly two links
  // makes sure that the search results have replaced the full list before a row is held.
  await expect(page.getByRole('link')).toHaveCount(2)
  await hold(row(page, 'Priya & Biscuit'))
  await press(page, 'Delete')
  await expect(page.getByText('Both may be deleted.')).toBeVisible()
  await press(page, 'Delete')
  await expectToast(page, 'Conversation deleted successfully.')
  // The local service has deleted the conversation with the other client.
  await expect(row(page, 'Priya Castellanos')).toBeHidden()
  // The two expectations cover the case that the warning is about: the row that was held stays,
  // and the one of the other client goes.
  await expect(row(page, 'Priya & Biscuit')).toBeVisible()
})

test('a row is marked as read and unread, and tagged', onTabletToo, async ({ page }) => {
  await signIn(page, 'owner')
  await hold(row(page, 'Ines Halvard'))
  await press(page, 'Mark as Read')
  // An unread row has `, Unread` after the customer's name in its accessible name, so this locator
  // finds the row in that state only.
  await expect(row(page, 'Ines Halvard, Unread')).toBeHidden()
  await swipeRow(page, 'Ines Halvard', 90)
  await press(page, 'Mark as Unread')
  await expect(row(page, 'Ines Halvard, Unread')).toBeVisible()

  await swipeRow(page, 'Tobias Renn', 90)
  // Wait until the first row has closed, which has the same button.
  await expect(page.getByRole('button', { name: 'Customer Tags' })).toHaveCount(1)
  await press(page, 'Customer Tags')
  await page.getByPlaceholder('Search Tags...').fill('vip')
  await page.getByRole('checkbox', { name: 'VIP' }).click()
  await press(page, 'Save')
  // The toast lists the customer's tags together, the one from before and the one just ticked,
  // joined by a comma without a space.
  await expectToast(page, 'Tobias Renn added to Form 1040,VIP tag list successfully.')
  await expect(row(page, 'Tobias Renn')).toContainText('VIP')
})

test(
  'new texts appear at the top, and don’t move the rows for a user who has scrolled down',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'owner')
    // Gives a row's distance from the top of the window, rounded so that fractions of a pixel
    // don't matter. A row without a box gives `NaN`, which is neither less than 600 nor equal to a
    // real position, so the polls below go on waiting.
    const top = async (name: string) => Math.round((await row(page, name).boundingBox())?.y ?? NaN)
    await expect(row(page, 'Ines Halvard')).toBeVisible()
    const first = await top('Ines Halvard')
    await expectLive(service)
    await service.dev('/dev/incoming', { from: '(555) 010-7777', name: 'Petra Quist', text: 'Hello?' })
    // The new row has to take the very place that the first row had before.
    await expect.poll(() => top('Petra Quist')).toBe(first)

    // The wheel acts on whatever is under the pointer, so the pointer has to be over the list
    // first.
    await row(page, 'Owen Tarrick').hover()
    await page.mouse.wheel(0, 600)
    await expect.poll(() => top('Walter Brandvold')).toBeLessThan(600)
    const place = await top('Walter Brandvold')
    await service.dev('/dev/incoming', { from: '(555) 010-7778', name: 'Otis Bell', text: 'Me too!' })
    // The count on the tab shows that the second text has arrived. Without this wait, the position
    // could be compared before there was a reason for it to change. It is then read once, without
    // polling, because a row that jumps and comes back is not wanted either.
    await expect(tab(page, 'Dialog')).toContainText('12')
    expect(await top('Walter Brandvold')).toBe(place)
  },
)

test('conversations are found by number or name, and one tap shows the unread ones', onTabletToo, async ({ page }) => {
  await signIn(page, 'owner')
  const search = page.getByPlaceholder('Search contact')
  await expect(row(page, 'Ines Halvard')).toBeVisible()
  // Digits without punctuation have to find a number that is displayed as `(555) 010-4477`. Enter
  // isn't pressed here, so typing alone must start the search.
  await search.fill('0104477')
  await expect(row(page, 'Ines Halvard')).toBeHidden()
  // The name becomes part of a pattern, so the parentheses of the number have to be escaped.
  await expect(row(page, '\\(555\\) 010-4477')).toBeVisible()
  await search.fill('nobody')
  await search.press('Enter')
  await expect(page.getByText('No conversations found')).toBeVisible()
  await press(page, 'Show All')
  await expect(row(page, 'Tobias Renn')).toBeVisible()
  // `Show All` has to empty the field too, or the text in it would no longer fit the rows below.
  await expect(search).toHaveValue('')

  await page.getByRole('button', { name: /^Filters/ }).click()
  await press(page, 'Scheduled')
  await expect(row(page, 'Ines Halvard')).toBeHidden()
  await page.getByRole('button', { name: /^Filters/ }).click()
  // The second quick choice replaces the first. If both applied, the unread row would stay hidden
  // and the button would count 2 instead of 1.
  await press(page, 'Unread')
  await expect(row(page, 'Tobias Renn')).toBeHidden()
  await expect(row(page, 'Ines Halvard')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Filters' })).toContainText('1')
})

test('typing shows at once that a search will follow', async ({ page, service }) => {
  // The clock is replaced before the page is opened, so that the app's timers run on it from the
  // start.
  await page.clock.install()
  await signIn(page, 'owner')
  await expect(row(page, 'Ines Halvard')).toBeVisible()
  // The clock can only be paused at a time that is still ahead, hence the ten seconds on top of
  // the page's own time. While it stands still, the delay between typing and searching can't run
  // out, so the indicator has to appear before any request is made.
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 10_000))
  await page.getByPlaceholder('Search contact').fill('T')
  await expect(page.getByRole('progressbar', { name: 'Searching' })).toBeVisible()
  expect(await requestsTo(service, 'searchCustomerConversations')).toEqual([])
  await page.clock.resume()
  await expect(row(page, 'Ines Halvard')).toBeHidden()
  await expect(page.getByRole('progressbar', { name: 'Searching' })).toBeHidden()
})

test('the list shows what was searched last, even if that failed at first', async ({ page, service }) => {
  const search = async (text: string) => {
    await page.getByPlaceholder('Search contact').fill(text)
    await page.getByPlaceholder('Search contact').press('Enter')
  }
  // The pattern matches loads of the full list but not `searchCustomerConversations`, so the
  // search below gets through while the list itself keeps failing.
  await page.route(/getCustomerConversations/, (route) => route.abort())
  await signIn(page, 'owner')
  await expect(button(page, 'Try Again')).toBeVisible()
  await search('Tobias')
  // From here on, a repeated load of the full list could succeed. It must not replace the results
  // of the search, which was made later.
  await page.unroute(/getCustomerConversations/)
  await expect(row(page, 'Tobias Renn')).toBeVisible()
  await expect(row(page, 'Ines Halvard')).toBeHidden()

  await service.dev('/dev/offline')
  await search('')
  await expectText(page, 'Something went wrong')
  // Nothing is pressed after the service is back, so the app has to repeat the failed load by
  // itself.
  await service.dev('/dev/online')
  await expect(row(page, 'Ines Halvard')).toBeVisible()

  // The first reply to this search is an error, yet the rows of the full list must not stay as if
  // they were its results.
  await service.dev('/dev/fault', { path: 'mossgate/searchCustomerConversations.json', status: 502 })
  await search('Tobias')
  await expect(row(page, 'Ines Halvard')).toBeHidden()
})

test('the filter searches on the server, and cancelling it changes nothing', onTabletToo, async ({ page }) => {
  await signIn(page, 'owner')
  await expect(row(page, 'Ines Halvard')).toBeVisible()
  await openFilter(page)
  await press(page, 'Select Tag')
  await page.getByRole('checkbox', { name: 'New client' }).click()
  // All three offices are selected at first. Unticking one leaves two, which is the number that
  // the sheet shows when it is opened again.
  await press(page, '3 Office selected')
  await page.getByRole('checkbox', { name: 'Harbor Lane' }).click()
  await page.getByRole('button', { name: /^From, / }).click()
  await press(page, 'Previous month')
  // The space before the 1 and the comma after it tell the first day of the month from days such
  // as 11, 21 and 31.
  await page.getByRole('radio', { name: / 1, / }).click()
  await press(page, 'Select')
  await press(page, 'Apply')
  await expect(row(page, 'Joon-ho Seabright')).toBeVisible()
  await expect(row(page, 'Ines Halvard')).toBeHidden()
  // The tag, the offices and the start date count as one filter each, which makes 3.
  await expect(page.getByRole('button', { name: 'Filters' })).toContainText('3')

  await openFilter(page)
  await press(page, '2 Office selected')
  await page.getByRole('checkbox', { name: 'Mill Street' }).click()
  // This and the changed office are thrown away by `Cancel`. The sheet has to open with the
  // applied values again, still with two offices.
  await press(page, 'Incoming')
  await press(page, 'Cancel')
  await openFilter(page)
  for (const kept of ['1 tags selected', '2 Office selected']) await expect(page.getByText(kept)).toBeVisible()
  await press(page, 'Clear')
  // `Clear` takes effect at once, without `Apply`.
  await expect(row(page, 'Ines Halvard')).toBeVisible()
})

test(
  'a list that failed to load can be loaded again, and so can its next page',
  onTabletToo,
  async ({ page, service }) => {
    // Keeps live updates out of this test, so that the rows have to come from the two loads that
    // are tested.
    await withoutLiveConnection(page)
    await service.dev('/dev/fault', { path: 'mossgate/getCustomerConversations.json', status: 500 })
    await service.dev('/dev/fault', { path: 'mossgate/loadMoreConversations.json', drop: 'before' })
    await signIn(page, 'owner')
    await press(page, 'Try Again')
    // Bringing the button into view is enough to request the next page. That request is the one
    // that gets dropped, so the button has to remain and work when it is pressed.
    await page.getByRole('button', { name: 'Show More' }).scrollIntoViewIfNeeded()
    await expect.poll(() => requestsTo(service, 'loadMoreConversations')).not.toEqual([])
    await press(page, 'Show More')
    await expect(row(page, 'Harlan Mbeki')).toBeVisible()
  },
)

test('dragging an open row to the other side shows the buttons of that side', async ({ page }) => {
  await signIn(page, 'owner')
  await swipeRow(page, 'Tobias Renn', 90)
  await expect(button(page, 'Customer Tags')).toBeVisible()
  // Calls `swipe` directly, because `swipeRow` would wait for the open row to close. The drag is
  // much longer than the usual 120, since it first has to undo the opening to one side and then
  // open the other.
  await swipe(page, button(page, 'Close'), -290)
  await expect(button(page, 'Block This Number')).toBeVisible()
  await expect(button(page, 'Customer Tags')).toHaveCount(0)
})

test('a swiped row that was scrolled out of view is closed again, and opens its chat at the first tap', async ({
  page,
  service,
}) => {
  // With this many conversations, a row that is scrolled far enough away is removed from the page,
  // which is the case that is tested.
  await service.dev('/dev/reset', { conversations: 200, messages: 5 })
  await signIn(page, 'owner')
  const ines = row(page, 'Ines Halvard')
  await swipeRow(page, 'Ines Halvard', -120)
  await expect(button(page, 'Close')).toBeVisible()

  // Turns the wheel again and again, every 50 milliseconds, until the row exists `rows` times: 0
  // once the list has removed it, 1 once it is back. One turn of a fixed size might not be enough
  // for either.
  const scrollUntil = (by: number, rows: number) =>
    expect(async () => {
      await page.mouse.wheel(0, by)
      expect(await ines.count()).toBe(rows)
    }).toPass({ intervals: [50] })
  await scrollUntil(200, 0)
  await scrollUntil(-200, 1)
  await expect(button(page, 'Close')).toHaveCount(0)
  // A single click has to reach the chat. On a row that still counted as open, it would be spent
  // on closing it.
  await ines.click()
  await expect(page.getByRole('log')).toBeVisible()
})

test.describe('on a wide phone, which has larger text', () => {
  test.use({ viewport: { width: 440, height: 956 } })

  test('a long name leaves enough space for the whole day', async ({ page }) => {
    const longName = 'Marguerite Okonkwo-Fitzwarren and Daughters'
    // Has to be in place before signing in, which loads the list. Every conversation gets the same
    // name and time, so the first match is as good as any other.
    await changeReply(page, /getCustomerConversations/, (reply) => ({
      ...reply,
      customerConversations: (reply.customerConversations as object[]).map((conversation) => ({
        ...conversation,
        customerFullName: longName,
        sentReceiveDatetime: '2026-05-25T15:00:00.000+00:00',
      })),
    }))
    await signIn(page, 'owner')
    const time = row(page, longName).first().getByText('Mon, May 25')
    // A range has one rectangle for each line that its text is on, so 1 means that the day isn't
    // broken. The range ends after the 11 characters of the day, so a line break between day and
    // time is allowed. Missing text gives 0, which fails the test as well.
    const linesOfDay = await time.evaluate(({ firstChild: text }) => {
      const day = document.createRange()
      if (!text) return 0
      day.setStart(text, 0)
      day.setEnd(text, 'Mon, May 25'.length)
      return day.getClientRects().length
    })
    expect(linesOfDay).toBe(1)
  })
})

/*
 * Drives the app through bad conditions: an expired session, late or failed list requests, sparse
 * records, a reply that can't be rendered, and a save whose lists are slow to come back. The tests
 * arm the trouble through `service.dev`, `changeReply`, `delayReply`, `holdBack` or a route before
 * the step that meets it, because a fault armed later would miss its request. They then judge the
 * outcome mostly by the rows, tabs and fields a user sees. Two helpers run code inside the page
 * for what locators can't observe or trigger.
 */
import type { Locator, Page } from '@playwright/test'
import {
  button,
  changeReply,
  delayReply,
  expect,
  expectLive,
  expectText,
  field,
  goBack,
  holdBack,
  listRow,
  logIn,
  message,
  onTabletToo,
  openTab,
  press,
  requestsTo,
  row,
  signIn,
  signOut,
  swipe,
  tab,
  test,
} from './fixtures'

const setVisibility = (page: Page, state: 'hidden' | 'visible') =>
  page.evaluate((value) => {
    // Shadows the browser's read-only getter with an own property of the document. It has to stay
    // configurable, or the second call in a test (hidden, then visible) would throw. Defining it
    // fires no event, hence the dispatch by hand.
    Object.defineProperty(document, 'visibilityState', { value, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, state)

test('an unsent text is never shown to the next user', onTabletToo, async ({ page, service }) => {
  await signIn(page, 'owner')
  await row(page, 'Ines Halvard').click()
  await message(page).fill('Between us')
  await service.dev('/dev/expire', { refresh: true })
  await setVisibility(page, 'visible')
  await expectText(page, 'Session Expired')
  await logIn(page, 'staff')
  await row(page, 'Ines Halvard').click()
  await expect(message(page)).toHaveValue('')
  // An empty field doesn't prove that the draft is gone, so the whole storage is searched as well.
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain('Between us')
})

test('a text that arrives during the first load stays, on top of the list', async ({ page, service }) => {
  const letListArrive = await delayReply(page, /getCustomerConversations/)
  await signIn(page, 'owner')
  await expectLive(service)
  await service.dev('/dev/incoming', { from: '5550107777', name: 'Petra Quist', text: 'Hello?' })
  // The digit shows that the text was counted while the list's reply is still held. Releasing the
  // list earlier would remove the overlap that this test is about.
  await expect(tab(page, 'Dialog')).toContainText(/\d/)
  await letListArrive()
  await expect(row(page, 'Ines Halvard')).toBeVisible()
  await expect(row(page, 'Petra Quist')).toBeInViewport()
})

test('messages that were missed in the background are requested until they arrive', async ({ page, service }) => {
  await signIn(page, 'owner')
  await expect(row(page, 'Ines Halvard')).toBeVisible()
  await expectLive(service)
  await setVisibility(page, 'hidden')
  // Waits until the service reports no live connection. A text sent sooner could still be pushed
  // to the page, and the refetch would go untested.
  await expect.poll(() => service.dev('/dev/live')).toEqual([])
  await service.dev('/dev/incoming', { from: '5550107777', name: 'Petra Quist', text: 'Hello?' })
  // Armed before the app returns to the foreground, so its request for the list meets a 503 and
  // the row can only appear through a later attempt.
  await service.dev('/dev/fault', { path: 'mossgate/getCustomerConversations.json', status: 503 })
  await setVisibility(page, 'visible')
  await expect(row(page, 'Petra Quist')).toBeVisible()
})

test('search results load no further pages, but the whole list does so again afterwards', async ({ page }) => {
  const search = page.getByPlaceholder('Search contact')
  await signIn(page, 'owner')
  await expect(row(page, 'Ines Halvard')).toBeVisible()
  // The search reply claims that there are more pages. Without this flag, the missing "Show More"
  // would prove nothing.
  await changeReply(page, /searchCustomer/, (reply) => ({ ...reply, loadMoreConversations: true }))
  await search.fill('tobias')
  await search.press('Enter')
  await expect(row(page, 'Ines Halvard')).toBeHidden()
  await expect(page.getByRole('link')).toHaveCount(1)
  await expect(page.getByRole('button', { name: 'Show More' })).toBeHidden()

  // Cuts the reply to one conversation, so that the row expected below depends on loading further
  // pages.
  await changeReply(page, /searchCustomer/, ({ customerConversations, ...reply }) => ({
    ...reply,
    customerConversations: (customerConversations as object[]).slice(0, 1),
  }))
  await page.getByRole('button', { name: /^Filters/ }).click()
  await press(page, 'All')
  await expect(row(page, 'Marguerite Okonkwo-Fitzwarren')).toBeVisible()
})

test('a user whose record has hardly any fields can sign in and out', async ({ page }) => {
  // Puts null at each depth: whole lists, the name of a menu entry, and the submenus of a named
  // one.
  await changeReply(page, /welcome/, (user) => ({
    ...user,
    userDetail: { userId: 1, firstName: 'Nora', lastName: null, customSignature: null },
    userList: null,
    tabList: null,
    menuList: [{ name: null }, { name: 'Billing', subMenus: null }],
    outstandingBalance: null,
    terminology: null,
  }))
  await signIn(page, 'owner')
  await press(page, 'Profile')
  await expect(page.getByRole('heading', { name: 'Nora', exact: true })).toBeVisible()
  await page.reload()
  await signOut(page)
})

test('a maintenance page instead of a new token keeps the session, and offers to sign out', async ({
  page,
  service,
}) => {
  await signIn(page, 'owner')
  await expect(row(page, 'Ines Halvard')).toBeVisible()
  // Leaves the app, so that it can't ask for a token between the next two calls and use up the
  // fault too early.
  await page.goto('about:blank')
  await service.dev('/dev/expire')
  await service.dev('/dev/fault', { path: 'oauth/token', body: '<h1>Back soon</h1>' })
  await page.goto('/')
  await press(page, 'Try Again')
  await expect(row(page, 'Ines Halvard')).toBeVisible()

  // This route stays in place, so trying again can't succeed and "Login" has to be the way out.
  await page.route('**/validateAccessToken', (route) => route.abort())
  await page.reload()
  await press(page, 'Login')
  await expect(page.getByPlaceholder('Username')).toBeVisible()
})

// React logs the errors that a boundary catches. The `page` fixture fails on such logs, so this test uses another page.
test('an error in one screen leaves the others usable', onTabletToo, async ({ page: _sampleData, context }) => {
  // The fixture is still set up by being requested under another name, but the test works in a
  // second page of the same context.
  const page = await context.newPage()
  // React throws when it is given a plain object as text, which is what reaches the error
  // boundary.
  const broken = { customerConversations: [{ messageId: 1, customerPhoneNumber: '1', messageText: { is: 'no text' } }] }
  const failed = page.getByText('This screen couldn’t be shown')
  await changeReply(page, /getConversationHistory/, (reply) => ({ ...reply, ...broken }))
  await signIn(page, 'owner')
  await row(page, 'Ines Halvard').click()
  await expect(failed).toBeVisible()
  await press(page, 'Back')
  await expect(row(page, 'Tobias Renn')).toBeVisible()

  await changeReply(page, /getCustomerConversations/, (reply) => ({ ...reply, ...broken }))
  await page.reload()
  await expect(failed).toBeVisible()
  await signOut(page)
})

/** Resolves when the busy overlay goes: to whether the row, which is still the old one, is locked by then. */
const isLockedInTime = (oldRow: Locator) =>
  oldRow.evaluate(
    (element) =>
      new Promise<boolean>((resolve) => {
        // Makes the observer wait for the overlay to appear before its absence counts: false to
        // true is ignored, true to false resolves. Otherwise the first unrelated change would
        // resolve the promise at once.
        let wasCovered = false
        const onChange = (_changes: unknown, observer: MutationObserver) => {
          const isCovered = document.querySelector('[aria-label="Please wait"]') !== null
          if (wasCovered && !isCovered) {
            observer.disconnect()
            // Read in the same callback that sees the overlay go, so a lock that is set any later
            // counts as too late.
            resolve(element.closest('[aria-busy=true]') !== null)
          }
          wasCovered = isCovered
        }
        new MutationObserver(onChange).observe(document.body, { childList: true, subtree: true })
      }),
  )

test(
  'after a save, only the lists that are still being refetched wait for the line',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'owner')
    await openTab(page, 'Contacts')
    const contact = listRow(page, 'Alasdair Finch')
    await swipe(page, contact, 140)
    await press(page, 'Edit')
    await field(page, 'Last Name').fill('Marsh')
    const letListsArrive = await holdBack(page, /allContacts|mossgate\/contacts\.json/)
    // Not awaited yet: the observer has to be watching before "Save" brings up the overlay. The
    // row is behind the edit screen by then, hence `includeHidden`.
    const isLocked = isLockedInTime(page.getByRole('link', { name: 'Alasdair Finch', includeHidden: true }).first())
    await press(page, 'Save')
    await expectText(page, 'Contact updated successfully')
    expect(await isLocked).toBe(true)
    await expect(field(page, 'Last Name')).toHaveCount(0)
    // The row still has the old name, and can't be opened.
    await contact.click({ force: true })
    await contact.press('Enter')
    await expect(button(page, 'New Contact')).toBeVisible()
    await expect(page.getByRole('heading', { name: 'Contact', exact: true })).toHaveCount(0)

    // The contact lists are still held here, so sending a message shows that the other tab doesn't
    // wait for them.
    await openTab(page, 'Dialog')
    await row(page, 'Ines Halvard').click()
    await message(page).fill('See you at nine')
    await press(page, 'Send')
    await expect.poll(() => requestsTo(service, 'sendMessage')).toHaveLength(1)
    await goBack(page)
    await openTab(page, 'Contacts')
    letListsArrive()
    await listRow(page, 'Alasdair Marsh').click()
    await expect(page.getByText('Contact Information')).toBeVisible()
  },
)

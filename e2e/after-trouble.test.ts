/*
 * Plays through lost replies, broken or slow lines, and changes by colleagues, and checks that the
 * app neither presents old data as current nor invites the user to repeat something that may have
 * been done. The helpers let a write reach the service and then hide its outcome from the page,
 * optionally taking the service offline in between. Colleagues' changes bypass the page and go
 * straight to the service under a separate sign-in. Interceptors have to be in place before the
 * press that sends the request. Recorded requests show how often the app really wrote or reloaded
 * something.
 */
import type { Page, Request } from '@playwright/test'
import { signInUser, type Fields } from '../local-service/testClient'
import {
  button,
  choose,
  chooser,
  delayReply,
  expect,
  expectNotShown,
  expectText,
  field,
  goBack,
  hold,
  holdBack,
  letTimePass,
  listRow,
  manage,
  onTabletToo,
  openEditor,
  openMenu,
  openTab,
  press,
  pressInSheet,
  requestsTo,
  row,
  shown,
  signIn,
  swipe,
  switchTo,
  test,
  type Service,
} from './fixtures'

/** Lets the next write to this endpoint through, but loses its reply. `meanwhile` runs before the app notices. */
const loseReply = (page: Page, endpoint: RegExp, meanwhile?: () => Promise<unknown>) =>
  page.route(
    endpoint,
    async (route) => {
      // The order matters. The service first carries out the write, then the surroundings are
      // changed, and only then does the page see a network error. If the request were aborted
      // first, the app could start refetching before the line is down.
      await route.fetch()
      await meanwhile?.()
      await route.abort()
    },
    { times: 1 },
  )

/** Like `loseReply`, but the connection stays down afterwards. */
const loseConnection = (page: Page, service: Service, endpoint: RegExp) =>
  loseReply(page, endpoint, () => service.dev('/dev/offline'))

/** Sends a write as a colleague who uses the app at the same time. */
async function asColleague(service: Service, endpoint: string, query: Fields, body?: object) {
  // Signs in separately from the page, so the write doesn't pass through the app and the app can't
  // know of it.
  const { post } = await signInUser(service.url, 'owner')
  // Stops the test if the colleague's write was refused, since the checks that follow would
  // otherwise run without the change they are about.
  expect((await post(endpoint, query, body)).data).toMatchObject({ status: 'success' })
}

/**
 * The argument becomes the "push" part of the message, so a notification needs no more than the
 * customer's number here.
 */
const openNotification = (page: Page, customerNumber: string) =>
  page.evaluate((push) => window.postMessage({ quillory: { push } }, location.origin), { customerNumber })

/**
 * This user is met by a notice that has to be skipped first. The amount of $149.00 is the basis of
 * the later checks: a payment of 100 leaves $49.00.
 */
async function openBilling(page: Page) {
  await signIn(page, 'expiring')
  await press(page, 'Skip for Now')
  await manage(page, 'Billing', 'History')
  await expectText(page, 'Due: $149.00')
}

/**
 * Expects the warning about an uncertain charge, so it works only after the reply of the payment
 * has been set up to be lost.
 */
async function pay100(page: Page) {
  await press(page, 'Pay Now')
  await field(page, '0.00').fill('100')
  await press(page, 'Pay')
  await expectText(page, 'may have charged it')
  await press(page, 'Ok')
}

test(
  'while the line is down after a payment, the amount due is unknown and nothing can be paid',
  onTabletToo,
  async ({ page, service }) => {
    await openBilling(page)
    await loseConnection(page, service, /chargeCard/)
    const isForDue = (request: Request) => /PaymentDue/.test(request.url())
    // Registered before paying, because the refetch can start and fail while the payment's message
    // is still being closed.
    const failedRefetch = page.waitForEvent('requestfailed', isForDue)
    await pay100(page)
    await failedRefetch
    await expect(shown(page, /^Due: –$/)).toBeVisible()
    // A further attempt has to fail as well, and the amount must stay unknown instead of falling
    // back to $149.00.
    await page.waitForEvent('requestfailed', isForDue)
    await expect(shown(page, /^Due: –$/)).toBeVisible()
    await expect(button(page, 'Pay Now')).toBeDisabled()
    await service.dev('/dev/online')
    // The charge went through before the line broke, so the new amount appears without any action
    // by the user.
    await expectText(page, 'Due: $49.00')
    await expect(button(page, 'Pay Now')).toBeEnabled()
  },
)

test('on a slow line, the old amount due can’t be paid again', async ({ page }) => {
  await openBilling(page)
  // Replaced by the real function while the payment's reply is being lost. Holding back the amount
  // due from that moment on catches the refetch after the payment, not the load that showed
  // $149.00.
  let release = () => {}
  await loseReply(page, /chargeCard/, async () => (release = await holdBack(page, /PaymentDue/)))
  await pay100(page)
  await expect(shown(page, /^Due: –$/)).toBeVisible()
  await expect(button(page, 'Pay Now')).toBeDisabled()
  release()
  await expectText(page, 'Due: $49.00')
  await expect(button(page, 'Pay Now')).toBeEnabled()
})

// Runs the same scenario for an account with a balance in dollars and one with credits. The last
// two values include the purchase: 98.47 + 50 = 148.47, and 12498 + 5000 = 17498.
for (const [username, buy, amount, endpoint, before, after] of [
  ['owner', 'Add Funds', '50', /addTextBlastFunds/, '$98.47', '$148.47'],
  ['credits', 'Buy Credits', '5000', /purchaseCredits/, '12498', '17498'],
] as const) {
  test(`while the line is down after "${buy}", the balance is unknown and nothing more can be bought`, async ({
    page,
    service,
  }) => {
    await signIn(page, username)
    await openTab(page, 'My Campaigns')
    await expectText(page, before, { exact: true })
    await loseConnection(page, service, endpoint)
    await press(page, buy)
    // Matches any placeholder that starts with 0, so the same line serves both accounts.
    await page.getByPlaceholder(/^0/).fill(amount)
    await press(page, 'Make Payment')
    await expectText(page, 'may have charged it')
    await press(page, 'Ok')
    await expect(shown(page, '–', { exact: true })).toBeVisible()
    // Counts only enabled buttons, so the check holds whether the button is disabled or not shown
    // at all.
    await expect(page.getByRole('button', { name: buy, exact: true, disabled: false })).toHaveCount(0)
    await service.dev('/dev/online')
    await expectText(page, after, { exact: true })
    await expect(button(page, buy)).toBeEnabled()
  })
}

test('a balance that couldn’t be refetched after a payment is unknown during the next attempt too', async ({
  page,
}) => {
  await signIn(page, 'owner')
  await openTab(page, 'My Campaigns')
  await expectText(page, '$98.47', { exact: true })
  await press(page, 'Add Funds')
  await page.getByPlaceholder(/^0/).fill('50')
  const release = await holdBack(page, /getAvailableFunds/)
  // Playwright tries the route that was added last first. This one aborts the first refetch and is
  // then used up, so the second attempt is the one that is held back.
  await page.route(/getAvailableFunds/, (route) => route.abort(), { times: 1 })
  let attempts = 0
  // Listening starts after the balance has been shown, so the first load isn't counted. The
  // expected 2 are the aborted refetch and the waiting one.
  page.on('request', (request) => void (attempts += Number(/getAvailableFunds/.test(request.url()))))
  await press(page, 'Make Payment')
  await expect.poll(() => attempts).toBe(2)
  await expect(shown(page, '–', { exact: true })).toBeVisible()
  await expect(button(page, 'Add Funds')).toBeDisabled()
  release()
  await expectText(page, '$148.47', { exact: true })
  await expect(button(page, 'Add Funds')).toBeEnabled()
})

test('a balance is known again after a payment, even if the phone’s clock has been set back', async ({ page }) => {
  await signIn(page, 'owner')
  await openTab(page, 'My Campaigns')
  await expectText(page, '$98.47', { exact: true })
  await page.evaluate(() => {
    // Keeps the real clock before replacing it, then runs one hour behind (3,600,000 ms). A
    // balance fetched after the payment now seems older than the one from before, and must be
    // accepted anyway.
    const now = Date.now.bind(Date)
    Date.now = () => now() - 3_600_000
  })
  await press(page, 'Add Funds')
  await page.getByPlaceholder(/^0/).fill('50')
  await press(page, 'Make Payment')
  await expectText(page, '$148.47', { exact: true })
})

test(
  'a list whose change is unconfirmed says that it may be out of date, until the line is back',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'owner')
    await openTab(page, 'My Campaigns')
    await press(page, 'New Text Blast')
    await field(page, 'Title').fill('Payroll moves to Thursday')
    await chooser(page, 'Send to').click()
    await page.getByRole('checkbox', { name: 'Payroll', exact: true }).click()
    await press(page, 'Submit')
    await choose(page, 'Office Name', 'Mill Street')
    await press(page, 'Next')
    await loseConnection(page, service, /createTextBlast/)
    await press(page, 'Send')
    await expectText(page, 'may have created it')
    await press(page, 'Ok')
    // The form is still open after the warning, with its entries unsaved as far as the app knows.
    // Leaving it takes two steps back and a "Discard".
    await press(page, 'Back')
    await press(page, 'Back')
    await press(page, 'Discard')
    await expectText(page, 'This may be out of date')
    await service.dev('/dev/online')
    // The text blast was created before the line broke. It has to appear by itself, and the note
    // about old data must go with it.
    await expect(listRow(page, 'Payroll moves to Thursday')).toBeVisible()
    await expect(page.getByText('This may be out of date')).toHaveCount(0)
  },
)

test('a save doesn’t look as if it had failed when the line breaks right after it', onTabletToo, async ({ page }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await listRow(page, 'Alasdair Finch').click()
  await press(page, 'Edit')
  await field(page, 'Last Name').fill('Marsh')
  // Set only after the editor has opened, so that the contact could still be loaded. The patterns
  // match the reloads but not the save, and they stay in force for "Try Again" as well.
  await page.route(/allContacts|mossgate\/contacts\.json|getAllCustomFields/, (route) => route.abort())
  await press(page, 'Save')
  await expectText(page, 'Contact updated successfully')
  await expect(shown(page, 'This contact couldn’t be loaded')).toBeVisible()
  // The failed reload is shown in place of the contact. A general error next to the success
  // message would make the save look doubtful.
  await expectNotShown(page, 'Something went wrong')
  // This time the user has asked for the reload, so its failure has to be reported.
  await press(page, 'Try Again')
  await expectText(page, 'Something went wrong')
})

test('a record that a colleague has changed opens with their values after its save was refused', async ({
  page,
  service,
}) => {
  const record = page.getByRole('link', { name: /Halvard/ })
  await signIn(page, 'owner')
  await openTab(page, 'Data Files')
  await listRow(page, 'Tax Returns').click()
  await record.click()
  await press(page, 'Edit')
  const status = field(page, 'Return Status')
  // The editor was opened while the status was "On hold". After the colleague's write this old
  // value is no longer true, and the save is refused instead of overwriting "Accepted".
  const change = { dataRecordId: 1001, fieldName: 'RETURN_STATUS', oldValue: 'On hold', newValue: 'Accepted' }
  await asColleague(service, 'dataFiles/updateCells', { fileTypeId: 1 }, { dataCells: [change] })
  await status.fill('Filed')
  await press(page, 'Save')
  await expectText(page, 'Please open it again')
  await goBack(page)
  await expect(status).toHaveValue('Accepted')
  await openEditor(page)
  // The same change now starts from "Accepted" and goes through.
  await status.fill('Filed')
  await press(page, 'Save')
  await expect(button(page, 'Save')).toHaveCount(0)
  await expect(status).toHaveValue('Filed')
})

test('a row that turns out to be gone disappears, without reloading what isn’t in view', async ({ page, service }) => {
  await signIn(page, 'owner')
  await openTab(page, 'My Campaigns')
  // Loads the text blasts once. The final count of 1 shows that losing the tag didn't make the app
  // reload this list while it was out of view.
  await expect(listRow(page, 'Saturday hours')).toBeVisible()
  await openTab(page, 'Contacts')
  await switchTo(page, 'All Contacts', 'Customer Tags')
  const tag = listRow(page, 'VIP')
  await swipe(page, tag, -100)
  // The colleague deletes the tag with id 3, "VIP", after its row has been swiped open. The app
  // still shows it and learns that it is gone only when the deletion is confirmed.
  await asColleague(service, 'deleteTag', { tagId: 3 })
  await press(page, 'Delete')
  await press(page, 'Yes')
  await expectText(page, 'This tag no longer exists.')
  await expect(tag).toHaveCount(0)
  expect(await requestsTo(service, 'getTextBlastList')).toHaveLength(1)
})

test('a row that is gone doesn’t come back with a reply from before', async ({ page, service }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await switchTo(page, 'All Contacts', 'Customer Tags')
  const tag = listRow(page, 'VIP')
  await expect(tag).toBeVisible()
  // Lets the list grow old enough that returning to the tab asks for it again. That request is the
  // one whose reply is held back.
  await letTimePass(page)
  await openTab(page, 'Data Files')
  const letOldReplyArrive = await delayReply(page, /getUserDefinedTagsForClient/)
  const answered = page.waitForRequest(/getUserDefinedTagsForClient/)
  await openTab(page, 'Contacts')
  // The request has to be on its way before the colleague deletes the tag, because its reply must
  // still contain "VIP".
  await answered
  await swipe(page, tag, -100)
  await press(page, 'Delete')
  await asColleague(service, 'deleteTag', { tagId: 3 })
  await press(page, 'Yes')
  await expectText(page, 'This tag no longer exists.')
  await expect(tag).toHaveCount(0)
  await letOldReplyArrive()
  // The late reply still lists the tag, but the app already knows better and must not bring it
  // back.
  await expect(tag).toHaveCount(0)
})

test('a campaign whose reset has lost its reply shows its default values', async ({ page, service }) => {
  const text = page.getByPlaceholder('Write your message...')
  await signIn(page, 'owner')
  await openTab(page, 'Campaigns')
  // A changed text is saved first, because otherwise the default values would look the same as the
  // stored ones and the reset would show nothing.
  await text.fill('Many happy returns')
  await press(page, 'Save')
  await press(page, 'Yes')
  await expectText(page, 'Campaign saved successfully')
  await loseReply(page, /resetCampaignToDefault/)
  await press(page, 'Reset')
  await press(page, 'Yes')
  // Confirms that the reset has reached the service and was sent only once. Its lost reply must
  // lead to showing the default text, not the saved one.
  await expect.poll(() => requestsTo(service, 'resetCampaignToDefault')).toHaveLength(1)
  await expect(text).toHaveValue(/^Happy birthday/)
})

test('a campaign that was switched off just before the line broke shows so when the line is back', async ({
  page,
  service,
}) => {
  const status = page.getByRole('switch')
  await signIn(page, 'owner')
  await openTab(page, 'Campaigns')
  await expect(status).toBeChecked()
  // Written to match names with a capital or a small letter, so "Deactivate" is covered as well as
  // "Activate".
  await loseConnection(page, service, /[aA]ctivate/)
  await status.click()
  await expectText(page, 'may have gone through')
  await press(page, 'Ok')
  await expectText(page, 'This may be out of date')
  await service.dev('/dev/online')
  // The service had already switched the campaign off, so the switch must show this after
  // reloading, not the state before the press.
  await expect(status).not.toBeChecked()
  await expect(page.getByText('This may be out of date')).toHaveCount(0)
})

test('a password change that has lost its reply isn’t suggested again', async ({ page }) => {
  await signIn(page, 'staff')
  await openMenu(page, 'Change Password')
  await page.getByLabel('Current Password').fill('quillory')
  for (const label of ['New Password', 'Confirm Password']) await page.getByLabel(label).fill('Harbor-Lane-7')
  await loseReply(page, /changePassword/)
  await press(page, 'Submit')
  await expectText(page, /may (already|have)/)
  // If the change went through, the current password entered here is no longer valid, and the same
  // attempt would be refused.
  await expectNotShown(page, /try again/i)
})

test('a cancelled appointment isn’t shown as confirmed again, even if the calendar fails to load twice', async ({
  page,
  service,
}) => {
  const entry = button(page, /Ines Halvard - - Tax return/).first()
  await signIn(page, 'owner')
  await openTab(page, 'Appointments')
  await entry.click()
  await press(page, 'Edit')
  await choose(page, 'Status', 'Cancelled')
  // Only reading fails, twice, so the update itself can still be saved. The calendar is then left
  // with its old entry unless the app corrects or hides it.
  await service.dev('/dev/fault', { path: 'api/v1/appointment', method: 'GET', status: 500, times: 2 })
  await press(page, 'Update')
  await expect(button(page, 'Status, Cancelled')).toBeDisabled()
  await goBack(page)
  // More than two requests means at least two besides the first load, so the calendar has tried to
  // reload before it is judged.
  await expect.poll(async () => (await requestsTo(service, 'api/v1/appointment', 'GET')).length).toBeGreaterThan(2)
  // Either outcome is acceptable: an error instead of the calendar, or the entry marked as
  // cancelled. An entry still shown as confirmed satisfies neither.
  await expect(page.getByText('The calendar couldn’t be loaded').or(entry.getByText('Cancelled'))).toBeVisible()
})

test('an "Edit" that finds that the session has ended says so', async ({ page, service }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await page.getByRole('searchbox').fill('Halvard')
  await swipe(page, listRow(page, 'Ines Halvard'), 140)
  await letTimePass(page)
  await service.dev('/dev/expire', { refresh: true })
  await press(page, 'Edit')
  await expectText(page, 'Session Expired')
  await expect(page.getByPlaceholder('Username')).toBeVisible()
  // The contact couldn't be fetched because the session had ended, which must not be mistaken for
  // a change by somebody else.
  await expectNotShown(page, 'changed in the meantime')
})

test(
  'a contact that is opened in a second editor can’t be saved by the first one',
  onTabletToo,
  async ({ page, service }) => {
    const notes = page.getByLabel('Notes')
    await signIn(page, 'owner')
    await openTab(page, 'Contacts')
    await page.getByRole('searchbox').fill('Halvard')
    await swipe(page, listRow(page, 'Ines Halvard'), 140)
    await press(page, 'Edit')
    await notes.fill('Calls back')
    // Leads to the same contact by a second path while the first editor is still open underneath
    // with an unsaved note.
    await openNotification(page, '(555) 010-2213')
    await press(page, 'Contact info')
    await press(page, 'Edit')
    // The question comes before the second editor can be used. Discarding has to close the first
    // editor, so that its older values can't overwrite the new email later.
    await expect(button(page, 'Discard')).toBeVisible()
    await press(page, 'Discard')
    await field(page, 'Email').fill('ines@halvard.example')
    await press(page, 'Save')
    await expectText(page, 'Contact updated successfully')
    // This counts covered screens too.
    await expect(notes).toHaveCount(0)
    expect(await requestsTo(service, 'updateContact')).toHaveLength(1)
  },
)

test('a message template that is opened in a second editor can’t be saved by the first one', async ({
  page,
  service,
}) => {
  const title = page.getByLabel('Title')
  // Takes the same path to the template from whichever conversation is open, so the second call
  // reaches it while the first editor is still waiting with a changed title.
  const edit = async () => {
    await press(page, 'Message Templates')
    await press(page, 'Settings')
    await listRow(page, 'Office hours').click()
    await pressInSheet(page, 'Edit')
  }
  await signIn(page, 'owner')
  await row(page, 'Ines Halvard').click()
  await edit()
  await title.fill('Opening hours')
  await openNotification(page, '(555) 010-2290')
  await edit()
  await expect(button(page, 'Discard')).toBeVisible()
  await press(page, 'Discard')
  await field(page, 'Message').fill('We open at nine.')
  await press(page, 'Update')
  await expect.poll(() => requestsTo(service, 'cannedMessage/update')).toHaveLength(1)
  await expect(title).toHaveCount(0)
})

test(
  'a tag that is added to a conversation leaves those that a colleague has added',
  onTabletToo,
  async ({ page, service }) => {
    const customer = { customerFirstName: 'Tobias', customerLastName: 'Renn', phoneNumber: '(555) 010-2290' }
    // Ids and names are comma-separated lists in the same order: 3 belongs to "VIP".
    const tags = { tagId: '1,3', tagNames: 'Form 1040,VIP', tagList: [] }
    await signIn(page, 'owner')
    // The list loads its newest rows once more when the live connection has opened, and then counts the unread ones.
    await expect.poll(() => requestsTo(service, 'unReadMessageCount')).toHaveLength(2)
    const body = { ...customer, ...tags, name: 'Tobias Renn' }
    await asColleague(service, 'assignTagForCustomer', { checkSpeedToLeadWarning: true }, body)
    await hold(row(page, 'Tobias Renn'))
    await press(page, 'Customer Tags')
    await page.getByRole('checkbox', { name: 'Payroll' }).click()
    await press(page, 'Save')
    await expect(row(page, 'Tobias Renn')).toContainText('Payroll')
    await expect(row(page, 'Tobias Renn')).toContainText('VIP')
    // The first recorded request is the colleague's, so it is skipped. Ours must contain "VIP"
    // although the user ticked only "Payroll", since sending just the new tag would remove the
    // others.
    const [, ours] = await requestsTo(service, 'assignTagForCustomer')
    expect(ours?.body).toMatchObject({ tagNames: expect.stringContaining('VIP') })
  },
)

test(
  'a number that a colleague has just saved as a contact is edited as this contact',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'owner')
    await listRow(page, '(555) 010-4477').click()
    await press(page, 'Contact info')
    // Waits until the number has been looked up while it still has no contact. The colleague saves
    // one only afterwards, so "Edit" has to notice it by itself.
    await expect(button(page, 'Edit')).toBeEnabled()
    const name = { contactFirstName: 'Petra', contactLastName: 'Quist', phoneMobile: '(555) 010-4477' }
    const phones = { phoneHome: '', phoneWork: '', phoneAlternate: '' }
    const contact = { ...name, ...phones, email: '', notes: '', tags: [], customFields: {} }
    await asColleague(service, 'contacts', { checkSpeedToLeadWarning: true }, contact)
    await press(page, 'Edit')
    await expect(field(page, 'First Name')).toHaveValue('Petra')
    await field(page, 'Notes').fill('New client')
    await press(page, 'Save')
    await expectText(page, 'Contact updated successfully')
    // The save must update the colleague's contact instead of creating another. The pattern
    // requires an id that starts with 1 to 9, so neither an empty one nor 0 is accepted.
    expect(await requestsTo(service, 'updateContact')).toMatchObject([
      { body: { customerId: expect.stringMatching(/^[1-9]/) } },
    ])
  },
)

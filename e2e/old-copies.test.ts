/*
 * Checks that the app neither shows nor saves outdated copies of contacts, blocked numbers,
 * records and appointments. Most tests load something, change it behind the page's back through a
 * colleague's requests, an altered reply or a second window, and let time pass so that the loaded
 * copy counts as old. They then return to the app, scroll or open an editor, and expect the new
 * values. Where the order of replies matters, a reply is held back and released at a chosen
 * moment. The change has to come after the first load, because otherwise there is no old copy to
 * test.
 */
import type { Page } from '@playwright/test'
import { send, signInUser } from '../local-service/testClient'
import {
  button,
  changeReply,
  choose,
  expect,
  field,
  delayReply,
  hold,
  holdBack,
  letTimePass,
  listRow,
  openEditor,
  openTab,
  pickDate,
  press,
  requestsTo,
  expectText,
  signIn,
  swipe,
  switchTo,
  test,
  type Service,
} from './fixtures'

/** Puts the app into the background for that long. */
async function whileInBackground(page: Page, meanwhile: () => Promise<unknown>) {
  // An own property on the document hides the browser's built-in visibilityState. It has to be
  // configurable, since going from hidden to visible defines it a second time, which would throw
  // otherwise. The event is sent by hand because the browser doesn't know of the change.
  const setVisibility = (state: 'hidden' | 'visible') =>
    page.evaluate((value) => {
      Object.defineProperty(document, 'visibilityState', { value, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, state)
  await setVisibility('hidden')
  // The change is made and time passes while the page is still hidden, so the copy is already old
  // at the moment the app becomes visible.
  await meanwhile()
  await letTimePass(page)
  await setVisibility('visible')
}

type Contacts = { data: { contacts: Record<string, unknown>[] } }

/** As a colleague, gives the contact another number and a note. */
async function moveAlasdair(service: Service) {
  const colleague = await signInUser(service.url, 'staff')
  const search = { searchKey: 'Alasdair', pageNum: '1', pageSize: '50' }
  const { data: found } = await colleague.get<Contacts>('searchContacts', search)
  const [{ id, officeId } = {}] = found.data.contacts
  const texts = { phoneHome: '', phoneWork: '', phoneAlternate: '', email: '', notes: 'Has moved' }
  const name = { contactFirstName: 'Alasdair', contactLastName: 'Finch', phoneMobile: '(555) 010-7777' }
  // The update carries the contact's whole form, so the email and the other phone numbers are sent
  // empty along with the new number and note.
  const { code } = await send(service.url, 'mossgate/updateContact.json', {
    method: 'PUT',
    query: { tokenId: colleague.tokenId, checkSpeedToLeadWarning: true },
    body: { customerId: String(id), officeId, tags: [], customFields: {}, ...name, ...texts },
    headers: colleague.headers,
  })
  // A refused change would otherwise look as if the app had failed to notice it.
  expect(code).toBe(200)
}

test('an open card follows its contact to a new number', async ({ page, service }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await listRow(page, 'Alasdair Finch').click()
  await expect(button(page, 'Edit')).toBeEnabled()
  await whileInBackground(page, () => moveAlasdair(service))
  // Waits for the new note on the card before Edit is pressed, so the editor is opened from the
  // refreshed contact.
  await expectText(page, 'Has moved')
  await press(page, 'Edit')
  await expect(field(page, 'Mobile Phone')).toHaveValue('(555) 010-7777')
})

test('loading the next page of a stale list doesn’t make its first rows count as fresh', async ({ page, service }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  const alasdair = listRow(page, 'Alasdair Finch')
  // Wheel events go to wherever the mouse is, so the pointer has to be over the list before it can
  // be scrolled.
  await alasdair.hover()
  await moveAlasdair(service)
  await letTimePass(page)
  // Starts listening before the scroll, as a quick reply could otherwise be missed.
  const nextPage = page.waitForResponse(/allContacts/)
  await page.mouse.wheel(0, 3000)
  await nextPage
  await page.mouse.wheel(0, -9000)
  // The first rows were loaded before the colleague's change and the next page after it. If the
  // newer page made the whole list count as fresh, the editor would open with the old note.
  await swipe(page, alasdair, 140)
  await press(page, 'Edit')
  await expect(field(page, 'Notes')).toHaveValue('Has moved')
})

test('a list whose request was sent before the app went to the background is fetched again', async ({
  page,
  service,
}) => {
  await signIn(page, 'owner')
  const release = await delayReply(page, /allContacts/)
  // Makes sure that the request has left before the app is hidden. Its reply arrives after the
  // return, yet it was asked for before the change, so its arrival alone must not make the list
  // count as fresh.
  const request = page.waitForRequest(/allContacts/)
  await openTab(page, 'Contacts')
  await request
  await whileInBackground(page, () => moveAlasdair(service))
  await release()
  await swipe(page, listRow(page, 'Alasdair Finch'), 140)
  await press(page, 'Edit')
  await expect(field(page, 'Notes')).toHaveValue('Has moved')
})

test('an open view keeps following its list after its own editor has saved', async ({ page }) => {
  const reason = page.getByRole('textbox', { name: 'Reason' }).last()
  let onServer = 'Abusive texts'
  // Runs for each matching reply and reads onServer at that moment, so assigning the variable
  // decides what the app gets next. Every entry receives the same reason, which makes it
  // unimportant which one is opened.
  const answer = (reply: Record<string, unknown>) => ({
    ...reply,
    data: (reply.data as object[]).map((entry) => ({ ...entry, reason: onServer })),
  })
  await changeReply(page, /getAllDoNotReceiveNumbers/, answer)
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await switchTo(page, 'All Contacts', 'Blocked Numbers')
  await page.getByRole('link').first().click()
  // The second round is the real check: by then the view has saved once itself and must still take
  // over changes from the list. The reason goes from "Rude texts" to "Rude texts, again", then to
  // "Spam" and "Spam, again".
  for (const change of ['Rude texts', 'Spam']) {
    await whileInBackground(page, async () => void (onServer = change))
    await expect(reason).toHaveValue(change)
    await openEditor(page)
    // Sets the altered reply together with the field. Without this, a fetch after the save would
    // bring back the reason from before it.
    await reason.fill((onServer = `${change}, again`))
    await press(page, 'Update')
    await press(page, 'YES')
    await expect(button(page, 'Edit')).toBeVisible()
    await expect(reason).toHaveValue(onServer)
  }
})

test('editing a contact keeps what a colleague has changed in the meantime', async ({ page, service }) => {
  const colleague = await signInUser(service.url, 'staff')
  const { data: found } = await colleague.get<Contacts>('searchContacts', {
    searchKey: 'Alasdair',
    pageNum: '1',
    pageSize: '50',
  })
  const [alasdair] = found.data.contacts
  // Changes a single field of this one contact, so everything else stays as the page has loaded
  // it.
  const change = (values: object) =>
    colleague.post('updateFieldForCustomers', { customerIds: String(alasdair?.id) }, values)

  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await listRow(page, 'Alasdair Finch').click()
  await expect(button(page, 'Edit')).toBeEnabled()
  await whileInBackground(page, () => change({ 'Filing status': 'Widower' }))
  await expectText(page, 'Widower')
  await press(page, 'Edit')
  await field(page, 'Email').fill('alasdair@finch.example')
  await press(page, 'Save')
  await expectText(page, 'Contact updated successfully')
  // Matches part of the body but the full list, so there must be exactly one save. It has to
  // contain the user's new email and the colleague's "Widower" together.
  expect(await requestsTo(service, 'updateContact')).toMatchObject([
    { body: { email: 'alasdair@finch.example', customFields: { 'Filing status': 'Widower' } } },
  ])
})

const taxReturn = (page: Page) => button(page, /Ines Halvard - - Tax return/).first()

/**
 * A page of the same browser context shares its cookies and local storage, so this window needs no
 * sign-in of its own.
 */
async function cancelInOtherWindow(page: Page) {
  const other = await page.context().newPage()
  await other.goto('/')
  await openTab(other, 'Appointments')
  await taxReturn(other).click()
  await press(other, 'Edit')
  await choose(other, 'Status', 'Cancelled')
  await press(other, 'Update')
  // The locked status shows that the editor has closed after the update. Closing the window
  // earlier could cut the save off.
  await expect(button(other, 'Status, Cancelled')).toBeDisabled()
  await other.close()
}

test('editing an appointment doesn’t undo its cancellation in another window', async ({ page, service }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Appointments')
  await taxReturn(page).click()
  await whileInBackground(page, () => cancelInOtherWindow(page))
  await expect(button(page, 'Status, Cancelled')).toBeDisabled()
  await openEditor(page)
  await field(page, 'City').fill('Alder Bay')
  await press(page, 'Update')
  await expect(field(page, 'City')).not.toBeEditable()
  // The first PUT is the cancellation from the other window, so it is skipped and the second one
  // is checked. The body is searched as text, which keeps the test independent of where the fields
  // sit in it.
  const [, ours] = await requestsTo(service, 'api/v1/appointment', 'PUT')
  expect(JSON.stringify(ours?.body)).toMatch(/Cancelled/)
  expect(JSON.stringify(ours?.body)).toMatch(/Alder Bay/)
})

test('an appointment that is moved twice keeps its last day', async ({ page, today }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Appointments')
  await taxReturn(page).click()
  // There is nothing to release in the first round. From then on it holds the release for the days
  // that the previous save has left loading.
  let letDaysArrive = async () => {}
  for (const years of [1, 2]) {
    const day = today.add(years, 'year')
    // Also used in the pattern of the replies to hold. With 2031-05-04, a request from that day to
    // the same day passes, while one from that day to 2031-05-10 is held, because the lookahead
    // rejects an equal end date.
    const date = day.format('YYYY-MM-DD')
    await press(page, 'Edit')
    // The late days arrive when the editor is already open for the second move. They must neither
    // close it nor bring back an earlier day.
    await letDaysArrive()
    await expect(button(page, 'Update')).toBeVisible()
    await press(page, /^Start Date/)
    await pickDate(page, { day: date })
    // The save takes the calendar to the new day. The days around it are still loading when the user goes on.
    letDaysArrive = await delayReply(page, new RegExp(`start_date=${date}&end_date=(?!${date})`))
    await press(page, 'Update')
    await expect(button(page, 'Edit')).toBeEnabled()
    await expect(button(page, new RegExp(`^Start Date.* ${day.format('MM/DD/YYYY')}`))).toBeDisabled()
  }
})

for (const [isOld, status] of [
  [false, 'Confirmed'],
  [true, 'Cancelled'],
] as const) {
  test(`while a tapped day loads, "Edit" ${isOld ? 'waits if the calendar is old' : 'opens at once'}`, async ({
    page,
    today,
  }) => {
    await signIn(page, 'owner')
    await openTab(page, 'Appointments')
    await expect(taxReturn(page)).toBeVisible()
    // Only this case makes the calendar old and changes the appointment, so the expected status
    // tells which copy the editor was opened with.
    if (isOld) {
      await cancelInOtherWindow(page)
      await letTimePass(page)
    }
    // Set before the tap, so that the load it causes is still pending when Edit is pressed.
    const release = await holdBack(page, /start_date=/)
    await button(page, today.format('dddd, MMMM D, YYYY')).first().click()
    await hold(taxReturn(page))
    await press(page, 'Edit')
    // In the other case the reply stays held, which proves that a fresh calendar doesn't make the
    // editor wait for it.
    if (isOld) release()
    await expect(button(page, 'Update')).toBeVisible()
    await expect(button(page, `Status, ${status}`)).toBeEnabled()
  })
}

test('a record that no longer matches the search after its own save can be edited again', async ({ page, today }) => {
  const name = field(page, 'Last Name')
  await signIn(page, 'owner')
  await openTab(page, 'Data Files')
  await listRow(page, 'Tax Returns').click()
  await page.getByRole('searchbox').fill('halvard')
  const records = page.getByRole('link', { name: String(today.year() - 1) })
  // A single link means that the search has narrowed the list, so the click can't hit a record
  // that is about to disappear.
  await expect(records).toHaveCount(1)
  await records.click()
  // "Quist" no longer matches the search for "halvard", so the second round edits a record that
  // its own list has lost. "Halvard-Quist" would match again.
  for (const married of ['Quist', 'Halvard-Quist']) {
    await openEditor(page)
    await name.fill(married)
    await press(page, 'Save')
    await expect(button(page, 'Save')).toHaveCount(0)
    await expect(name).toHaveValue(married)
  }
})

test('an appointment is up to date when its editor opens, even if the last days to be loaded have failed', async ({
  page,
  service,
  today,
}) => {
  await signIn(page, 'owner')
  await openTab(page, 'Appointments')
  await expect(taxReturn(page)).toBeVisible()
  await cancelInOtherWindow(page)
  await letTimePass(page)
  // Makes loads of the calendar fail, so that the latest attempt is an error while the days loaded
  // earlier are still old.
  await service.dev('/dev/fault', { path: 'api/v1/appointment', method: 'GET', status: 500, times: 2 })
  await press(page, today.format('MMMM'))
  await press(page, 'Previous month')
  await press(page, 'Previous month')
  // The 15th exists in every month, so the day can be found whatever today's date is.
  await button(page, today.subtract(2, 'month').date(15).format('dddd, MMMM D, YYYY')).click()
  await expectText(page, 'Something went wrong')
  await hold(taxReturn(page))
  await press(page, 'Edit')
  // The failed load must not be taken for a recent one: the editor has to fetch the appointment
  // again to learn that it was cancelled.
  await expect(button(page, 'Status, Cancelled')).toBeVisible()
})

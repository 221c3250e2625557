/*
 * Drives the owner's administration screens in a browser through Playwright and checks both what
 * is displayed and what the server is sent. Each test signs in, reaches a screen through the tabs
 * and the screen switcher, then edits and in most cases saves; the body of the saving request is
 * the main evidence. Several tests open the same record again and save it untouched, so that a
 * value lost or reformatted on its way through the form shows up as a difference between two
 * bodies. Failing, late or unusual replies are arranged before the step that triggers the request.
 */
import type { Page } from '@playwright/test'
import {
  button,
  choose,
  expect,
  expectAccessible,
  field,
  delayReply,
  holdBack,
  listRow,
  onTabletToo,
  openEditor,
  openTab,
  pick,
  pickDate,
  pickFile,
  press,
  requestsTo,
  expectText,
  signIn,
  swipe,
  switchTo,
  test,
  type Service,
} from './fixtures'

type Entry = { name: string; value: unknown }

/**
 * A click toggles, so this also clears a box that is already checked: that is how the working
 * hours test turns Friday off.
 */
const tick = (page: Page, name: string) => page.getByRole('checkbox', { name, exact: true }).click()
/**
 * The email text lives in a frame of its own. The locator is resolved anew at each use, so it
 * still works after the frame has loaded another email.
 */
const editor = (page: Page) => page.frameLocator('iframe').getByRole('textbox')

/**
 * Signing in leads to the Calendar, which is why `switchTo` gets that name as the screen to leave.
 * Tests that must arrange a settings reply before the screen reads it do these steps by hand.
 */
async function enter(page: Page, ...rows: string[]) {
  await signIn(page, 'owner')
  await openTab(page, 'Appointments')
  await switchTo(page, 'Calendar', ...rows)
}

/**
 * Refused requests are included, so a test can read what was sent even when the save failed.
 * Callers take the last element as the latest save.
 */
const bodies = async (service: Service, method: string, resource: string) =>
  (await requestsTo(service, `api/v1/${resource}`, method)).map(({ body }) => body as Record<string, unknown>)

/** Presses the button `name`, and resolves to the request body that the server has accepted. */
async function save(page: Page, name: string, resource: string) {
  // Start waiting before the press, or a quick reply could be missed. GET is left out because the
  // screen also reads the same resource again. `endsWith` skips addresses with a query: for `link`
  // it takes `v1/link` but not `v1/link?search=he`.
  const answered = page.waitForResponse(
    (one) => one.url().endsWith(`v1/${resource}`) && one.request().method() !== 'GET',
  )
  await press(page, name)
  const response = await answered
  // The reply carries a status flag of its own, so the HTTP status alone wouldn't prove that the
  // change was accepted.
  expect(await response.json()).toMatchObject({ status: true })
  // More than one message can match, for instance after a logo upload, and a strict locator would
  // then throw; hence `first()`.
  await expect(page.getByText(/(added|updated|saved) successfully/).first()).toBeVisible()
  return response.request().postDataJSON()
}

/** Saves twice, opening the screen again in between. Both requests must be equal. Resolves to the values by name. */
async function saveTwice(page: Page, screen: string) {
  // The settings screen must have been opened from the Calendar, because "Back" has to end there
  // for `switchTo` to find its way.
  const body = await save(page, 'Save', 'setting')
  await press(page, 'Back')
  await switchTo(page, 'Calendar', 'Settings', screen)
  // Entries are compared as an array, so their order must stay the same too, not only their
  // values.
  expect(await save(page, 'Save', 'setting')).toEqual(body)
  return Object.fromEntries((body.settings as Entry[]).map(({ name, value }) => [name, value]))
}

/**
 * Turns `{ company_name: 'Harbor' }` into the list form `[{ name: 'company_name', value: 'Harbor'
 * }]` that the server uses. A setting left out here is absent from the reply, not empty. Call this
 * right before the screen that should get the reply is opened, since an earlier read would use it
 * up.
 */
const settingsReply = (service: Service, settings: Record<string, unknown>) =>
  service.dev('/dev/fault', {
    path: '/api/v1/setting',
    method: 'GET',
    body: {
      status: true,
      data: { client_id: 1, system_settings: Object.entries(settings).map(([name, value]) => ({ name, value })) },
    },
  })

test('a provider gets a Monday with a lunch break', onTabletToo, async ({ page }) => {
  await enter(page, 'Users')
  await expect(listRow(page, /^Nora Pell/)).toBeVisible()
  await expectAccessible(page)
  await page.getByRole('searchbox').fill('odette')
  await listRow(page, /^Odette Laurent/).click()
  // The view has the same controls as the editor, but disabled until "Edit" is pressed.
  await expect(button(page, 'Timezone, Eastern Time')).toBeDisabled()
  await press(page, 'Edit')

  await press(page, 'Can Access Calendars for:, Select Provider')
  // Everything is selected first and one provider is then taken out. The "all" box must clear
  // itself, and 23 of 24 remain, which the request has to confirm below.
  await tick(page, '- Select All -')
  await tick(page, 'Sam Idris')
  await expect(page.getByRole('checkbox', { name: '- Select All -' })).not.toBeChecked()
  await expect(button(page, /23 Provider Selected/)).toBeVisible()

  await pick(page, 'Working Plan')
  await tick(page, 'Monday')
  await press(page, 'Monday End, 6:00 PM')
  await pickDate(page, { time: '4:30 PM' })
  await press(page, 'Add Break')
  await press(page, 'Monday Break Start, 9:00 AM')
  await pickDate(page, { time: '12:00 PM' })
  // The button's name includes its current time: the end now reads 12:00 PM, equal to the start
  // that was just picked.
  await press(page, 'Monday Break End, 12:00 PM')
  await pickDate(page, { time: '12:45 PM' })
  await press(page, 'Confirm Monday Break')
  await expectAccessible(page)
  const body = await save(page, 'Update', 'provider')
  expect(body.providers).toHaveLength(23)
  // The plan travels as a JSON string inside the JSON body, so it needs a second parse. Times turn
  // into 24-hour form, 4:30 PM into "16:30", and a day off is null.
  expect(JSON.parse(body.settings.working_plan)).toMatchObject({
    sunday: null,
    monday: { start: '09:00', end: '16:30', breaks: [{ start: '12:00', end: '12:45' }] },
  })

  // A swipe to the right offers "Edit" directly from the list, without passing through the view.
  // Saving without a change must send the same body again.
  await swipe(page, listRow(page, /^Odette Laurent/), 100)
  await press(page, 'Edit')
  expect(await save(page, 'Update', 'provider')).toEqual(body)
})

test('a provider keeps services and time zone when their lists fail or load late', async ({ page, service }) => {
  await enter(page, 'Users')
  // Nine failures rather than one, so that a repeated request for the services fails as well.
  await service.dev('/dev/fault', { path: '/api/v1/service', status: 500, times: 9 })
  // The delay has to be in place before the editor opens and asks for the time zones.
  const release = await delayReply(page, /getSupportedTimezones/)
  await swipe(page, listRow(page, /^Alma Reyes/), 100)
  await press(page, 'Edit')
  // Typed while the time zones are still on their way. When the list arrives, it must not reset
  // the form, so 42 has to reach the request.
  await field(page, 'Display Sequence on Booking Page').fill('42')
  await release()
  await expect(button(page, 'Timezone, Eastern Time')).toBeVisible()
  const body = await save(page, 'Update', 'provider')
  // The button shows "Eastern Time", but the stored code "EST" is what must be sent back.
  expect(body).toMatchObject({ display_sequence: '42', settings: { timezone: 'EST', working_plan: 'default' } })
  // The list of services never arrived, yet the provider's four services must still be in the
  // request. Otherwise a failed load would quietly remove them on save.
  expect(body.services).toHaveLength(4)
})

test('a secretary’s view shows what its editor saved', onTabletToo, async ({ page }) => {
  await enter(page, 'Users')
  await openTab(page, 'Secretaries')
  await listRow(page, /^Walt Ferris/).click()
  await press(page, 'Edit')
  await page.getByRole('switch', { name: 'Receive Notifications' }).click()
  await press(page, /1 Provider Selected/)
  await tick(page, 'Maya Fenn')
  // `save` looks for this resource name at the end of the address, so it has to keep exactly this
  // spelling.
  const body = await save(page, 'Update', 'secretory')
  // One provider was selected before and one was ticked, which makes two ids, both sent as
  // strings.
  expect(body).toMatchObject({ notifications: true, provider_ids: [expect.any(String), expect.any(String)] })
  // Disabled means that the view is back, and it must already show the new count.
  await expect(button(page, /2 Provider Selected/)).toBeDisabled()

  // The editor is opened once from the view and once from the list. Both ways must start from the
  // saved values and not from those loaded earlier.
  await press(page, 'Edit')
  expect(await save(page, 'Update', 'secretory')).toEqual(body)
  await expect(button(page, 'Edit')).toBeVisible()
  await press(page, 'Cancel')
  await swipe(page, listRow(page, /^Walt Ferris/), 100)
  await press(page, 'Edit')
  expect(await save(page, 'Update', 'secretory')).toEqual(body)
})

test(
  'a link shows its address while it is edited, and is opened and deleted',
  onTabletToo,
  async ({ page, context }) => {
    // The route is set on the context because the link opens in a new page, which a route on
    // `page` wouldn't cover. It also keeps the test off the network.
    await context.route(/book\.quillory\.example/, (route) => route.fulfill({ body: 'The booking page' }))
    await enter(page, 'Links')
    await press(page, 'Add New')
    // Saving the empty form must be stopped by the form itself, with a message.
    await press(page, 'Save')
    await expectText(page, 'Please fill required fields.')
    await choose(page, 'Service', 'Tax return')
    await choose(page, 'Provider', 'Sam Idris')
    await field(page, 'Identifier').fill(' early birds ')
    await choose(page, 'Language', 'German')
    // The identifier was typed as " early birds ". The address must end in "early%20birds": outer
    // spaces trimmed, the inner one encoded.
    const address = await page.getByRole('link', { name: /\/early%20birds$/ }).innerText()
    await expectAccessible(page)
    const body = await save(page, 'Save', 'link')

    // Listen before the click, since the new page may open at once. The promise is awaited twice
    // below and gives the same page both times.
    const popup = context.waitForEvent('page')
    await page.getByRole('link', { name: address, exact: true }).click()
    await expect(await popup).toHaveURL(address)
    await (await popup).close()
    await expectAccessible(page)

    await page.getByText('early birds (German)').click()
    await press(page, 'Edit')
    // An update sends what the creation sent, plus the id that the link has received in the
    // meantime.
    expect(await save(page, 'Update', 'link')).toEqual({ id: expect.any(String), ...body })
    await openEditor(page)
    await field(page, 'Identifier').fill('larks')
    await save(page, 'Update', 'link')
    await expect(button(page, 'Edit')).toBeVisible()
    await expect(field(page, 'Identifier')).toHaveValue('larks')
    await press(page, 'Cancel')

    // A negative distance swipes the other way, which offers "Delete" instead of "Edit".
    await swipe(page, listRow(page, /^larks/), -100)
    await press(page, 'Delete')
    await press(page, 'Yes')
    await expectText(page, 'Link deleted successfully.')
    await expect(listRow(page, /^larks/)).toBeHidden()
  },
)

test('a search right after a change never shows the links as they were before', async ({ page }) => {
  await enter(page, 'Links')
  // The arrow key opens the row's actions from the keyboard, as a swipe does by touch.
  await listRow(page, /^welcome/).press('ArrowRight')
  await press(page, 'Edit')
  await field(page, 'Identifier').fill('hello')
  // The question mark limits this to reads of the list. The update itself has no query and goes
  // through, while the list that should follow it is kept waiting.
  const letLinksArrive = await holdBack(page, /v1\/link\?/)
  await press(page, 'Update')
  // The search must really have been sent before the next check, or that check would say nothing
  // about the time after it.
  const searching = page.waitForRequest(/search=he/)
  await page.getByRole('searchbox').fill('he')
  await searching
  // The list replies are still held back here. An empty list is acceptable at this point, but the
  // row under its old name is not.
  await expect(listRow(page, /^welcome/)).toHaveCount(0)
  letLinksArrive()
  await expect(listRow(page, /^hello/)).toBeVisible()
})

test('a link keeps its address when the providers fail to load, and a failed save shows the server’s reason', async ({
  page,
  service,
}) => {
  // Arranged before signing in, so that the failure is in place when the links screen asks for the
  // providers.
  await service.dev('/dev/fault', { path: '/api/v1/provider', status: 500, times: 9 })
  await enter(page, 'Links')
  const address = page.getByRole('link', { name: /^https:/ })
  const stored = await address.first().innerText()
  await listRow(page, /English/)
    .first()
    .click()
  // On a tablet or after opening the record, several links can match, and the last one belongs to
  // the record. The address must be the same in the list, the view and the editor, although no
  // provider could be looked up.
  await expect(address.last()).toHaveText(stored)
  await openEditor(page)
  await expect(address.last()).toHaveText(stored)

  const body = { message: 'The links are being moved.' }
  // Limited to PUT, so that reading the links goes on working and only the save fails.
  await service.dev('/dev/fault', { path: '/api/v1/link', method: 'PUT', status: 503, body })
  await press(page, 'Update')
  await expectText(page, /The links are being moved/)
  // The editor must stay open after a failed save, so that nothing typed is lost.
  await expect(button(page, 'Update')).toBeVisible()
})

test(
  'a status and an override are added, and settings with a refused email domain aren’t saved',
  onTabletToo,
  async ({ page, service }) => {
    await enter(page, 'Settings', 'General')
    await press(page, /^Manage Appointment Statuses/)
    await press(page, 'New Status')
    await field(page, 'Status').fill('Waiting for papers')
    await press(page, 'Add')
    // Only this status gets published. The one added next stays as it is, which the saved list
    // shows as true and false.
    await press(page, 'Publish Waiting for papers')
    await expectAccessible(page)
    // "Submit" adds a typed status too.
    await field(page, 'Status').fill('Waiting for a refund')
    await press(page, 'Submit')

    await press(page, /^Overrides/)
    await choose(page, 'Service', 'Tax return')
    await choose(page, 'Provider', 'Sam Idris')
    await field(page, 'Text').fill(' Bring last year’s return. ')
    await press(page, 'Add Override')
    await expect(page.getByRole('dialog').getByText('Provider: Sam Idris')).toBeVisible()
    await press(page, 'Close')

    // Two spaces count as an empty address, so the required field keeps the form from being saved.
    await field(page, 'Company Email').fill('  ')
    await expect(button(page, 'Save')).toBeDisabled()
    await field(page, 'Company Email').fill('office@strict.example')
    await press(page, 'Save')
    await expectText(page, /DMARC policy of strict\.example/)
    // The domain is checked before the settings are sent: no save request may have reached the
    // server by now.
    expect(await bodies(service, 'POST', 'setting')).toEqual([])

    await field(page, 'Company Email').fill('desk@quillory.example')
    await expectAccessible(page)
    const saved = await saveTwice(page, 'General')
    // The screen sends all eleven of its settings, not just the changed ones.
    expect(Object.keys(saved)).toHaveLength(11)
    // New statuses go behind the existing ones, in the order in which they were added.
    expect((saved.appointment_statuses as object[]).slice(-2)).toEqual([
      { name: 'Waiting for papers', published: true },
      { name: 'Waiting for a refund', published: false },
    ])
    // Overrides are saved as JSON text. The pattern also proves the trimming, as the text was
    // typed with a space at both ends.
    expect(saved.appointment_confirmation_text_overrides).toMatch(/^\[{"provider_id".*:"Bring last year’s return\."}]$/)

    await press(page, 'Back')
    await press(page, 'Add New')
    await page.getByRole('dialog').getByRole('button', { name: 'New Appointment' }).click()
    await choose(page, 'Status', 'Waiting for papers')
  },
)

test('a new business starts with empty settings', async ({ page }) => {
  await signIn(page, 'solo')
  await openTab(page, 'Appointments')
  await switchTo(page, 'Calendar', 'Settings', 'General')
  // Each field gets its own label as text, so a value saved under the wrong name would be noticed.
  for (const name of ['Company Name', 'Company Link', 'Appointment Confirmation Text'])
    await field(page, name).fill(name)
  await expect(button(page, 'Save')).toBeDisabled()
  await field(page, 'Company Email').fill('desk@quillory.example')
  // The whole result is fixed here. Untouched switches are sent as "0" and missing overrides as
  // the text "[]", whereas the statuses are a real empty array.
  expect(await saveTwice(page, 'General')).toEqual({
    company_name: 'Company Name',
    company_email: 'desk@quillory.example',
    company_link: 'Company Link',
    appointment_statuses: [],
    appointment_confirmation_text: 'Appointment Confirmation Text',
    google_analytics_code: '',
    date_format: '',
    short_base_url: '',
    customer_notifications: '0',
    require_captcha: '0',
    appointment_confirmation_text_overrides: '[]',
  })
})

test('settings that fail to load can’t be saved, and overrides keep unknown ids', async ({ page, service }) => {
  // This first visit reads the settings successfully, so the failure below hits a later read.
  await enter(page, 'Settings', 'Appearance')
  await expect(button(page, 'Save')).toBeVisible()
  await press(page, 'Back')
  await service.dev('/dev/fault', { path: '/api/v1/setting', status: 500 })
  await switchTo(page, 'Calendar', 'Settings', 'General')
  await expect(page.getByText('This couldn’t be loaded')).toBeVisible()
  // Both replies report success but hold no settings. They must count as a failed load, because a
  // blank form could otherwise be saved over the stored values.
  for (const data of [null, { client_id: null, system_settings: null }]) {
    await service.dev('/dev/fault', { path: '/api/v1/setting', body: { status: true, data } })
    // The error text is already on the page from the previous attempt. Without waiting for the new
    // reply, the check would pass before the retry had any effect.
    const answered = page.waitForResponse(/setting/)
    await press(page, 'Try Again')
    await answered
    await expect(page.getByText('This couldn’t be loaded')).toBeVisible()
  }
  await expect(button(page, 'Save')).toBeHidden()

  // One id is a number and the other a string. The text must come back character for character, so
  // neither may be converted or dropped.
  const overrides = '[{"provider_id":7,"service_id":"8","confirmation_text":"Ring twice."}]'
  await settingsReply(service, {
    company_name: 'Harbor',
    company_email: 'desk@quillory.example',
    company_link: 'quillory.example',
    appointment_confirmation_text: 'Thanks',
    appointment_confirmation_text_overrides: overrides,
  })
  await press(page, 'Try Again')
  await press(page, 'Save')
  // The server refuses this save, so `save` can't be used and the body is read from the recorded
  // requests.
  await expectText(page, 'These settings don’t belong to your account.')
  const [body] = await bodies(service, 'POST', 'setting')
  expect(body?.settings).toContainEqual({
    name: 'appointment_confirmation_text_overrides',
    value: overrides,
    client_id: 1,
  })
})

test('the company’s working hours are changed, with a break', onTabletToo, async ({ page }) => {
  await enter(page, 'Settings', 'Business Logic')
  // Friday is a working day at first, so this click takes it out of the plan.
  await tick(page, 'Friday')
  await expect(page.getByText(/^Friday is no working day/)).toBeVisible()
  await field(page, 'Timeout (Minutes)').fill(' 45 ')
  await press(page, 'Add Break')
  // A new break has no day yet and can't be confirmed until one is chosen.
  await expect(button(page, 'Confirm Break')).toBeDisabled()
  await press(page, 'Break Day')
  await pick(page, 'Saturday')
  await press(page, 'Submit')
  await press(page, 'Saturday Break Start')
  await pickDate(page, { time: '10:00 AM' })
  await press(page, 'Saturday Break End')
  await pickDate(page, { time: '10:15 AM' })
  await press(page, 'Confirm Saturday Break')
  await expectAccessible(page)
  const saved = await saveTwice(page, 'Business Logic')
  expect(saved.book_advance_timeout).toBe('45')
  // The plan is JSON text, so this compares its exact spelling, including the order of the days.
  // The timeout above was typed as " 45 " and is saved trimmed.
  expect(saved.company_working_plan).toContain(
    '"friday":null,"saturday":{"start":"09:00","end":"13:00","breaks":[{"start":"10:00","end":"10:15"}]}',
  )
})

test('a company plan without days is saved unchanged until a day is ticked', async ({ page, service }) => {
  await enter(page, 'Links')
  await settingsReply(service, { book_advance_timeout: '30' })
  await switchTo(page, 'Links', 'Settings', 'Business Logic')
  await press(page, 'Save')
  // The reply had no plan, and the single entry shows that none is made up on save. An array must
  // match in length, so a second entry would fail.
  await expect.poll(() => bodies(service, 'POST', 'setting')).toMatchObject([{ settings: [{ value: '30' }] }])
  // The settings are read again after the save. That must not take the next reply.
  await expect.poll(() => requestsTo(service, 'api/v1/setting', 'GET')).toHaveLength(2)
  await press(page, 'Back')

  await settingsReply(service, { company_working_plan: 'default' })
  await switchTo(page, 'Links', 'Settings', 'Business Logic')
  // "default" names no days, so all seven boxes start unticked.
  await expect(page.getByRole('checkbox', { checked: false })).toHaveCount(7)
  await press(page, 'Save')
  // The plan goes back as "default", not as seven days off. The timeout was absent from this reply
  // and is sent as empty text.
  await expect
    .poll(async () => (await bodies(service, 'POST', 'setting')).at(-1))
    .toMatchObject({ settings: [{ value: '' }, { value: 'default' }] })

  await page.getByRole('checkbox', { name: 'Monday' }).click()
  await press(page, 'Save')
  // One tick replaces "default" with a full plan. Polling passes over the previous save, whose
  // value can't contain this text.
  await expect
    .poll(async () => (await bodies(service, 'POST', 'setting')).at(-1))
    .toMatchObject({ settings: [{}, { value: expect.stringContaining('{"sunday":null,"monday":{') }] })
})

test('the logo and a colour are changed', onTabletToo, async ({ page }) => {
  await enter(page, 'Settings', 'Appearance')
  await pickFile(page, 'Company Logo', 'docs/quillory.png')
  const logo = button(page, 'Company Logo').locator('img')
  // The chosen picture is previewed before anything has been uploaded.
  await expect(logo).toBeVisible()
  await press(page, /^Primary Color/)
  await page.getByLabel('Color wheel').click({ position: { x: 60, y: 60 } })
  // Once the old colour has gone from the dialog, the click on the wheel has taken effect.
  await expect(page.getByRole('dialog').getByText('#2E86C1')).toBeHidden()
  await press(page, 'Select')
  await choose(page, 'Booking Page', 'Time Zone Enhanced')
  await expectAccessible(page)

  await press(page, 'Save')
  // The first save also uploads the logo and joins both messages, so it is checked apart from
  // `saveTwice`.
  await expectText(page, /Logo uploaded successfully\.\s+Settings saved/)
  const saved = await saveTwice(page, 'Appearance')
  expect(saved).toMatchObject({ secondary_color: '#8FD3C7', booking_page: 'time_zone_enhanced' })
  // The exact colour depends on the wheel's drawing. It only has to be six upper-case hex digits
  // and differ from the old one.
  expect(saved.primary_color).toMatch(/^#(?!2E86C1)[\dA-F]{6}$/)
  // The number after the question mark gives a replaced logo a new address, so the browser doesn't
  // show a cached one.
  await expect(logo).toHaveAttribute('src', /\/files\/.*\.png\?\d+$/)
  // A picture that failed to load would have a natural width of 0.
  await expect(logo).toHaveJSProperty('naturalWidth', 400)
})

test(
  'bold text in one email is saved as HTML, and the other two emails stay unchanged',
  onTabletToo,
  async ({ page }) => {
    await enter(page, 'Settings', 'Email Templates')
    await expect(editor(page)).toContainText('See you soon')
    await editor(page).click()
    await page.keyboard.press('Control+End')
    await page.keyboard.type(' Thanks')
    // Changing to another email and back must keep the unsaved text. The click in the second email
    // gives it focus without editing it.
    await pick(page, 'Updated')
    await expect(editor(page)).toContainText('new time')
    await editor(page).click()
    await pick(page, 'Added')
    await expect(editor(page)).toContainText('Thanks')

    await editor(page).click()
    await page.keyboard.press('Control+End')
    // Selects the last word, "Thanks", for both the bold and the link command.
    await page.keyboard.press('Control+Shift+ArrowLeft')
    await press(page, 'Bold')
    await expect(editor(page).locator('b')).toHaveText('Thanks')
    await expect(button(page, 'Bold')).toHaveAttribute('aria-pressed', 'true')
    await press(page, 'Insert link')
    await field(page, 'Address').fill('quillory.example')
    await press(page, 'Insert')
    await expect(editor(page).locator('a')).toHaveText('Thanks')
    await editor(page).click()
    await page.keyboard.press('Control+Home')
    await page.keyboard.type('Hi! ')

    // The second email has an upper-case tag, single quotes and an unclosed paragraph. Parsing and
    // writing it out again would change all three, so equality shows that an email that was only
    // visited is sent as stored.
    expect(await saveTwice(page, 'Email Templates')).toMatchObject({
      email_added_confirmation_content: expect.stringMatching(/^<h2>Hi!.*<b>.*Thanks.*<\/b>/),
      email_updated_confirmation_content:
        "<P class='note'>Your appointment has a <i>new time</i>.<br/>Please check it.",
      email_deleted_confirmation_content: '<p>We&#39;re sorry to miss you. You can book again at any time.</p>',
    })
    // The address was typed without a scheme, and the editor has put https in front.
    await expect(editor(page).locator('a')).toHaveAttribute('href', 'https://quillory.example')
  },
)

test('an edited email keeps the document around its text', async ({ page, service }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Appointments')
  const before = `<!DOCTYPE html><html lang="en"><head><style>p { color: rgb(0, 128, 0) }</style></head>
    <body style="background: rgb(250, 240, 230)">`
  // The reply must be ready before the settings screen opens, which is why this test doesn't go
  // through `enter`.
  await settingsReply(service, {
    ...Object.fromEntries(
      ['added', 'updated', 'deleted'].map((event) => [`email_${event}_confirmation_subject`, 'Hi']),
    ),
    email_added_confirmation_content: `${before}<p>See you</p></body></html>`,
  })
  await switchTo(page, 'Calendar', 'Settings', 'Email Templates')
  // The email's own styles must apply while it is edited, both the sheet in its head and the style
  // on its body.
  await expect(editor(page).locator('p')).toHaveCSS('color', 'rgb(0, 128, 0)')
  await expect(page.frameLocator('iframe').locator('body')).toHaveCSS('background-color', 'rgb(250, 240, 230)')
  await editor(page).click()
  await page.keyboard.press('Control+End')
  await page.keyboard.type(' soon')
  await press(page, 'Save')
  const sent = async () => JSON.stringify(await bodies(service, 'POST', 'setting'))
  // The expected text is escaped with `JSON.stringify` because it is searched for in JSON, where
  // its quotes and line break are escaped as well.
  await expect.poll(sent).toContain(JSON.stringify(`${before}<p>See you soon</p></body></html>`))
})

test('the scripts of a stored email never run', async ({ page, service }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Appointments')
  // The browser logs an error for each script that it blocks. Don't let these errors fail the test.
  page.removeAllListeners('console')
  // Leaves a mark on the body of whichever document runs it. The check for `data-ran` below looks
  // for that mark.
  const harm = `document.body.dataset.ran = 'yes'`
  // Collects several ways for an email to run code or leave the page: script tags, event handlers,
  // a refresh, a nested frame and a script link. The `name` attributes matter too: a form returns
  // its input instead of its method `closest`, and a named image can hide `document.execCommand`.
  // The editor has to work in spite of that.
  await settingsReply(service, {
    email_added_confirmation_content: `</script><script>${harm}</script><img src="data:," onerror="${harm}">
      <meta http-equiv="refresh" content="0;url=/"><iframe srcdoc="x"></iframe><img name="execCommand">
      <a href="javascript:${harm}" onclick="${harm}">Hello</a>
      <a contenteditable="false" href="/"><form>Bye<input type="hidden" name="closest"></form></a>
      <form><input type="hidden" name="getAttributeNames"></form>`,
  })
  await switchTo(page, 'Calendar', 'Settings', 'Email Templates')
  await editor(page).getByText('Hello').click()
  // Click by position: Playwright's `click` calls a DOM method that this email's form replaces.
  const { x, y } = (await editor(page).getByText('Bye').boundingBox()) ?? { x: 0, y: 0 }
  await page.mouse.click(x + 4, y + 4)
  // Inserting a line after those clicks shows that editing commands still work with the replaced
  // names in the document.
  await press(page, 'Horizontal line')
  await expect(editor(page).locator('hr')).toBeVisible()
  await expect(page.frameLocator('iframe').locator('body')).not.toHaveAttribute('data-ran')
  // The text "null" is the origin of a sandboxed document, which is thereby kept apart from the
  // page around it.
  expect(await editor(page).evaluate(() => window.origin)).toBe('null')
})

test('another page that gets into the email editor’s frame isn’t heard', async ({ page, service }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Appointments')
  await settingsReply(service, { email_added_confirmation_content: '<p>Hello</p>' })
  await switchTo(page, 'Calendar', 'Settings', 'Email Templates')
  await expect(editor(page).getByText('Hello')).toBeVisible()
  // Shaped like a report that the text has changed, so that its content alone gives no reason to
  // ignore it.
  const message = JSON.stringify({ is: 'changed', html: 'Goodbye' })
  await page.route('**/foreign', (route) =>
    route.fulfill({ contentType: 'text/html', body: `<script>parent.postMessage('${message}', '*')</script>` }),
  )
  await editor(page).evaluate((_, url) => location.assign(url), `${service.url}/foreign`)
  await page.waitForResponse('**/foreign')
  // The foreign page contains no text. Seeing "Hello" again means that the editor is back in the
  // frame, with its own content and not with "Goodbye".
  await expect(editor(page).getByText('Hello')).toBeVisible()
})

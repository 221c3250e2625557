/*
 * Drives the Campaigns tab in a browser through Playwright and checks both what the screen shows
 * and which requests reach the test service. Most tests sign in, open a campaign through its
 * title, edit the form, and then save, reset or switch it through small helpers that wait for the
 * screen to settle. One table of edits generates a round-trip test for each of its campaigns. The
 * other tests bend replies, either with faults queued on the service or by intercepting requests
 * in the page, to check that unsaved text, the on/off status and the chosen client survive
 * failures, empty data and late replies. Order matters throughout: a fault, route or delay has to
 * be in place before the action whose request it is meant to catch.
 */
import type { Locator, Page } from '@playwright/test'
import {
  addClient,
  button,
  choose,
  changeReply,
  chooser,
  expect,
  expectAccessible,
  expectNotShown,
  delayReply,
  onTabletToo,
  openTab,
  pickDate,
  pickFile,
  press,
  pressInSheet,
  requestsTo,
  row,
  sampleFile,
  expectText,
  signIn,
  signInAsSupport,
  tapTwice,
  test,
} from './fixtures'

/**
 * Without exact, Playwright matches names by substring and ignores case, so "Entry 1" would also
 * match "Entry 10". Groups can be nested: pass one group as the scope to find a numbered message
 * within its entry.
 */
const group = (within: Page | Locator, name: string) => within.getByRole('group', { name, exact: true })
/**
 * Matches every message box within the scope. Filling or checking a locator that matches several
 * elements is an error in Playwright, so campaigns with more than one box need first() or a
 * narrower group.
 */
const text = (within: Page | Locator) => within.getByPlaceholder('Write your message...')
/**
 * The part of the switch's name before "Status" is left open. The anchor at the end keeps out
 * other switches on the form, such as "Message Option #3".
 */
const status = (page: Page) => page.getByRole('switch', { name: /Status$/ })

/** The screen's title, which opens the list of campaigns. It is the next button after the avatar. */
const title = (page: Page) => page.getByRole('button', { name: 'Profile' }).locator('xpath=following::button[1]')

/**
 * Works only while the open form has no unsaved edits, because otherwise the app asks whether to
 * discard them and the title doesn't change. Some tests rely on this: reaching the next campaign
 * proves that nothing counted as unsaved.
 */
async function openCampaign(page: Page, name: string) {
  await title(page).click()
  await pressInSheet(page, name)
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(title(page)).toContainText(name)
}

/**
 * The status switch is the sign that a campaign has loaded, not just the tab. This therefore can't
 * be used where the first read of the list is meant to fail.
 */
async function openCampaigns(page: Page, as = 'owner') {
  await signIn(page, as)
  await openTab(page, 'Campaigns')
  await expect(status(page)).toBeVisible()
}

/**
 * Runs a command that asks for confirmation. The toast can be a success, a refusal or an error, as
 * validation messages also appear after "Yes". Without a toast, nothing here proves that the
 * request was answered, so the caller has to wait for that itself.
 */
async function agreeTo(page: Page, command: string, toast?: string) {
  await press(page, command)
  await press(page, 'Yes')
  if (toast) await expectText(page, toast)
  // The toast may still be that of the save before.
  await expect(page.getByRole('progressbar', { name: 'Please wait' })).toBeHidden()
}

const save = (page: Page) => agreeTo(page, 'Save', 'Campaign saved successfully')
const reset = (page: Page) => agreeTo(page, 'Reset', 'Campaign information successfully reset to default values')

/**
 * Two years ahead keeps the expiration date in the future whenever the tests run. In 2030, for
 * example, 2032-03-07 is picked and 3/7/2032 is expected on the screen.
 */
const laterYear = new Date().getFullYear() + 2

/**
 * Each key is a campaign's name as listed. The edit function changes the form, and shows returns
 * what has to be visible once the campaign has been saved, left and opened again. Each locator in
 * shows must match exactly one element, since it is checked with toBeVisible.
 */
const edits: Record<string, { edit: (page: Page) => Promise<void>; shows: (page: Page) => Locator[] }> = {
  'Birthday Greeting': {
    async edit(page) {
      await chooser(page, 'When To Start?').click()
      await pickDate(page, { time: '7:00 AM' })
      // A range takes two picks, from and to. Cancelling after the first must still leave a
      // complete range, which the next step proves by finding the chooser under the name "7:00 AM
      // - 5:00 PM".
      await press(page, 'Cancel')
      await chooser(page, 'When To Start?, 7:00 AM - 5:00 PM').click()
      await pickDate(page, { time: '8:15 AM' })
      await pickDate(page, { time: '1:45 PM' })
    },
    shows: (page) => [page.getByText('8:15 AM - 1:45 PM')],
  },
  'On-Hold Clients': {
    edit: (page) => press(page, 'Remove office-hours.png'),
    // The pattern has to match a single button, so this also checks that exactly one file is left
    // after the other was removed.
    shows: (page) => [page.getByRole('button', { name: /^Remove/ })],
  },
  'Speed to Lead': {
    async edit(page) {
      await chooser(group(page, 'Entry 1'), 'Select Tag').click()
      // Two tags are added to the one that the entry already has, which gives the "3 Selected"
      // expected below.
      for (const name of ['VIP', 'Form 1040']) await page.getByRole('checkbox', { name }).click()
      await press(page, 'Submit')
      await expectAccessible(page)
      await page.getByRole('switch', { name: 'Message Option #3' }).click()
      // The third option has just been switched on without times, so the save is refused after the
      // confirmation. The message has to be closed with "Ok" before the times can be picked.
      await agreeTo(page, 'Save', 'Please select from time for send on sunday.')
      await press(page, 'Ok')
      await chooser(group(page, 'Message Option #3'), 'From').click()
      await pickDate(page, { time: '1:05 PM' })
      await chooser(group(page, 'Message Option #3'), 'To').click()
      await pickDate(page, { time: '3:00 PM' })
    },
    shows: (page) => [page.getByText('3 Selected'), page.getByText('1:05 PM'), page.getByText('3:00 PM')],
  },
  'After-Hours Responder': {
    async edit(page) {
      await page.getByRole('checkbox', { name: 'Monday' }).click()
      await page.getByRole('checkbox', { name: 'Sunday' }).click()
      await chooser(page, 'Sunday Start').click()
      await pickDate(page, { time: '10:00 AM' })
      await chooser(page, 'Sunday End').click()
      await pickDate(page, { time: '1:00 PM' })
    },
    // One day is switched off and another on, so both directions are saved. The hour is picked as
    // "1:00 PM" but appears in the chooser's name as "01:00 PM".
    shows: (page) => [
      page.getByRole('checkbox', { name: 'Monday', checked: false }),
      chooser(page, 'Sunday End, 01:00 PM'),
    ],
  },
  'Missed Appt. Alert': {
    async edit(page) {
      await choose(page, 'Alert for appointments in status', 'Cancelled')
      // The number of alerts is raised to 3 before the steps below fill in the group "Alert #3".
      await choose(page, 'No of Alerts to send', '3')
      await choose(group(page, 'Alert #3'), 'Unit', 'Months')
      await group(page, 'Alert #3').getByRole('textbox', { name: 'Number' }).fill('2')
      await chooser(page, 'Send On').click()
      await page
        .getByRole('dialog', { name: 'Select day(s) of week' })
        .getByRole('checkbox', { name: 'Sunday' })
        .click()
      // A ticked day counts even if the dialog is closed with "Cancel".
      await press(page, 'Cancel')
    },
    shows: (page) => [
      page.getByText('Cancelled', { exact: true }),
      chooser(group(page, 'Alert #3'), 'Unit, Months'),
      chooser(page, 'Send On, Sunday, Monday'),
    ],
  },
  'Non-Returning Clients': {
    async edit(page) {
      await page.getByRole('radio', { name: '%' }).click()
      await chooser(page, 'Discount Expiration Date').click()
      await pickDate(page, { day: `${laterYear}-03-07` })
      await choose(group(page, 'NRC Offer #3'), 'Number of days since PY visit date', '22')
    },
    shows: (page) => [
      page.getByRole('radio', { name: '%', checked: true }),
      page.getByText(`3/7/${laterYear}`),
      group(page, 'NRC Offer #3').getByText('22', { exact: true }),
    ],
  },
  'Engagement Follow up': {
    async edit(page) {
      // Entry 3 is the blank one at the end. Once it has a type and is saved, the form offers a
      // new blank entry, which is why shows expects an Entry 4.
      const blank = group(page, 'Entry 3')
      await chooser(blank, 'Engagement type').click()
      await expect(blank.getByRole('radio', { name: 'Bookkeeping' })).toBeDisabled()
      await blank.getByRole('radio', { name: 'Payroll' }).click()
    },
    shows: (page) => [chooser(group(page, 'Entry 3'), 'Engagement type, Payroll'), group(page, 'Entry 4')],
  },
}

// Registers one test per key while the file is loaded, so a campaign added to the table gets its
// round trip without further code.
for (const [name, { edit, shows }] of Object.entries(edits)) {
  test(`${name} is edited, saved, opened again and switched on or off`, onTabletToo, async ({ page }) => {
    await openCampaigns(page)
    await openCampaign(page, name)
    // The accent, ampersand, colon and percent sign would come back changed if the text were
    // encoded wrongly on its way to the service or back.
    await text(page).first().fill('Café & co: 100% yours')
    await edit(page)
    await save(page)
    // Campaigns may start on or off, so the state is read first and the opposite is expected at
    // the end.
    const wasOn = await status(page).isChecked()
    await status(page).click()
    await expectText(page, 'Campaign status changed successfully')

    // Going through another campaign makes sure that the values below come from a form that was
    // opened again, not from the one that was just edited.
    await openCampaign(page, 'Return Acceptance')
    await openCampaign(page, name)
    await expect(text(page).first()).toHaveValue('Café & co: 100% yours')
    for (const part of shows(page)) await expect(part).toBeVisible()
    await expect(status(page)).toBeChecked({ checked: !wasOn })
    await expectAccessible(page)
  })
}

test('a new entry is saved with its service and all numbers, and left out again without the service', async ({
  page,
  service,
}) => {
  await openCampaigns(page)
  await openCampaign(page, 'Appointment Reminder')
  const entry = group(page, 'Entry 3')
  // A refused save shows its message after the confirmation and has to be closed with "Ok". That
  // nothing was sent is proved at the end, where just two saves are expected.
  const refuses = async (message: string) => {
    await agreeTo(page, 'Save', message)
    await press(page, 'Ok')
  }
  // Ticks the service on the first call and unticks it on the second.
  const toggleService = async () => {
    await chooser(entry, 'Select Service').click()
    await page.getByRole('checkbox', { name: 'Payroll review' }).click()
    await press(page, 'Submit')
  }
  await press(entry, 'Reminder for services')
  await choose(entry, 'No of messages to send', '1')
  await text(entry).fill('Please bring your payslips.')
  await refuses('Please select service')
  await toggleService()
  await choose(entry, 'Unit', 'Hours')
  // The service is now chosen, but the unit "Hours" still has no number, so a different message is
  // expected than before.
  await refuses('Please select send message require details')
  await choose(entry, 'Number', '3')
  await save(page)
  // A saved entry that loses its service can be saved and is then left out. New text typed into
  // the entry without a service is refused again, as the last steps check.
  await toggleService()
  await save(page)
  await text(entry).fill('Please bring your passport.')
  await refuses('Please select service')

  const reminder = { reminder1Lag: '3', reminder1Text: 'Please bring your payslips.' }
  // toMatchObject compares the lengths of arrays, though not the extra fields of objects. Each {}
  // is an entry whose content doesn't matter here, while three items and then two prove that the
  // new entry was added and later dropped.
  expect(await requestsTo(service, 'saveCampaign')).toMatchObject([
    { body: { appointmentReminderServices: [{}, {}, reminder] } },
    { body: { appointmentReminderServices: [{}, {}] } },
  ])
})

test('a campaign that is opened again never shows old cached data', async ({ page }) => {
  await openCampaigns(page)
  await openCampaign(page, 'After-Hours Responder')
  await text(page).first().fill('We are closed now.')
  await save(page)
  const wasOn = await status(page).isChecked()
  await status(page).click()
  await expectText(page, 'Campaign status changed successfully')

  // Holds back the replies that bring the campaign's data. The two checks before letReadArrive
  // therefore see just what the app already has, and that must include the saved text and the new
  // status.
  const letReadArrive = await delayReply(page, /CampaignInfo/)
  await openTab(page, 'Contacts')
  await openTab(page, 'Campaigns')
  await openCampaign(page, 'Return Acceptance')
  await openCampaign(page, 'After-Hours Responder')
  await expect(text(page).first()).toHaveValue('We are closed now.')
  await expect(status(page)).toBeChecked({ checked: !wasOn })
  await letReadArrive()
})

test('every campaign opens and has a preview', onTabletToo, async ({ page }) => {
  // Triples the timeout, because opening and previewing 19 campaigns in one test takes long.
  test.slow()
  await openCampaigns(page)
  await title(page).click()
  const rows = page.getByRole('dialog').locator('button[aria-label]:not([aria-label="Close"])')
  // Reading the names with evaluateAll doesn't wait for anything, so the full count has to be
  // reached first. Otherwise a half-filled list would silently shorten the loop.
  await expect(rows).toHaveCount(19)
  const names = await rows.evaluateAll((all) => all.map((each) => each.getAttribute('aria-label') ?? ''))
  // openCampaign opens the list itself, so the list is closed again before the loop.
  await press(page, 'Close')

  for (const name of names) {
    await openCampaign(page, name)
    await press(page, 'Full Preview')
    await expect(page.getByText('To: Ines Halvard')).toBeVisible()
    await expect(page.getByText('From: Harbor Lane')).toBeVisible()
    await press(page, 'Back')
  }
})

/**
 * The id is optional because one test adds an entry without it.
 */
type Listed = { campaignId?: number; campaignName: string; status: boolean }

/**
 * Fetches the real reply and passes its list through the given function. The route stays in place,
 * so later reads of the list are changed too, not just the next one.
 */
const changeList = (page: Page, change: (listed: Listed[]) => Listed[]) =>
  page.route(/getCamapignLefNavigation/, async (route) =>
    route.fulfill({ json: change(await (await route.fetch()).json()) }),
  )

test('a campaign with an unknown name can’t be edited, and one without an id isn’t listed', async ({ page }) => {
  // The entry without an id comes first, so the app would open it by default if it were listed.
  // The last one differs from the known "Speed to Lead" by a single capital letter, which is
  // enough to make its name unknown.
  await changeList(page, (listed) => [
    { campaignName: 'Return Acceptance', status: false },
    ...listed,
    { campaignId: 40, campaignName: 'Speed To Lead', status: false },
  ])
  await openCampaigns(page)
  await expect(title(page)).toContainText('Birthday Greeting')
  await openCampaign(page, 'Speed To Lead')
  await expect(page.getByText('This campaign can’t be edited in the app')).toBeVisible()
})

test('an open campaign keeps its unsaved text when the refetched list lacks it', onTabletToo, async ({ page }) => {
  await openCampaigns(page)
  await openCampaign(page, 'Return Acceptance')
  await text(page).fill('Not saved yet')
  // The list is changed only now, after the campaign was opened from it. Switching the status then
  // causes the refetch that lacks this campaign.
  await changeList(page, (listed) => listed.filter(({ campaignName }) => campaignName !== 'Return Acceptance'))
  // Waiting starts before the click so that a quick reply isn't missed. finished() then waits for
  // the whole body, not just the headers.
  const refetched = page.waitForResponse(/getCamapignLefNavigation/)
  await status(page).click()
  await (await refetched).finished()
  await expectText(page, 'Campaign status changed successfully')
  await expect(title(page)).toContainText('Return Acceptance')
  await expect(text(page)).toHaveValue('Not saved yet')

  // openCampaign can't be used here, since the unsaved text brings up the question that "Discard"
  // answers.
  await title(page).click()
  await pressInSheet(page, 'Birthday Greeting')
  await press(page, 'Discard')
  await expect(text(page)).toHaveValue(/^Happy birthday/)
})

test('a preview shows which messages have no text', async ({ page }) => {
  await openCampaigns(page)
  await changeReply(page, /preview\w*\.json/i, (reply) =>
    JSON.parse(JSON.stringify(reply, (key, value) => (/Text$|^TEXT$|MEDIA_FILE_IDS$/.test(key) ? '' : value))),
  )
  await openCampaign(page, 'Refund Disbursement')
  await press(page, 'Full Preview')
  await expect(page.getByText('this campaign has no text').first()).toBeInViewport()

  await press(page, 'Back')
  await openCampaign(page, 'On-Hold Clients')
  await press(page, 'Full Preview')
  await expect(page.getByRole('checkbox', { name: /No text$/ })).toHaveCount(6)
  await expectAccessible(page)
})

test(
  'a preview sends the ticked message as a test, or else the visible page',
  onTabletToo,
  async ({ page, service }) => {
    const number = page.getByPlaceholder('Mobile phone')
    const sendPreview = () => page.getByRole('button', { name: /^Send/ }).click()
    await openCampaigns(page)
    await press(page, 'Full Preview')
    await expect(page.getByText('Happy birthday, Ines!')).toBeVisible()
    // Scroll like a swipe that ends two pixels before the second page.
    await page.getByText('Happy birthday, Ines!').evaluate((words) => {
      let pager = words.parentElement
      while (pager && pager.scrollWidth < pager.clientWidth * 2) pager = pager.parentElement
      pager?.style.setProperty('scroll-snap-type', 'none')
      pager?.scrollBy({ left: pager.clientWidth - 2 })
    })
    await expect(page.getByText('From: Mill Street')).toBeVisible()
    // The number with dots is refused, while the one with brackets, a space and a hyphen is
    // accepted. The field is emptied after sending, which serves as the sign of success below.
    await number.fill('555.010.9000')
    await sendPreview()
    await expectText(page, 'Please enter mobile number')
    await number.fill('(555) 010-9000')
    await sendPreview()
    await expect(number).toHaveValue('')

    await press(page, 'Back')
    await openCampaign(page, 'Missed Appt. Alert')
    await press(page, 'Full Preview')
    // This preview lists several messages to tick, so sending without a tick is refused instead of
    // falling back to the visible page.
    await sendPreview()
    await expectText(page, 'Please select message')
    await page.getByRole('checkbox', { name: /^Alert 2: Hi Ines/ }).click()
    await expectAccessible(page)
    // The message was ticked on the first page. Moving on must not change what is sent: the second
    // request below carries office 11, while the first one, sent without a tick from the second
    // page, carries office 12.
    await press(page, 'Next page')
    await expect(page.getByText('From: Mill Street')).toBeVisible()
    await number.fill('5550109000')
    await sendPreview()
    await expectText(page, 'Message sent successfully')

    expect((await requestsTo(service, 'sendMessage')).map(({ query }) => query)).toMatchObject([
      { campaignId: '3', officeId: '12', mediaFileIds: '304', messageBody: expect.stringContaining('Marguerite') },
      { officeId: '11', mediaFileIds: '301', messageBody: 'Hi Ines, shall we find a new time?' },
    ])
  },
)

test(
  'a partner publishes, resets and loads a default, and the campaign stays switched on',
  onTabletToo,
  async ({ page, service }) => {
    await openCampaigns(page, 'partner')
    await openCampaign(page, 'After-Hours Responder')
    await expect(text(page)).toHaveValue(/^Harbor Lane is closed/)
    await expectNotShown(page, /not found/i)
    await text(page).fill('Back at nine.')
    await agreeTo(page, 'Publish As Default', 'Default template published successfully')
    // The text just published doesn't affect a reset, which brings back "We are closed". "Load
    // Default" is what fetches the published text, and that needs a separate command.
    await reset(page)
    await expect(text(page)).toHaveValue(/^We are closed/)

    // A reply that claims success but has no record must leave the form alone. The fault applies
    // to one request, so the same command works when it is repeated.
    const withoutRecord = { status: 'success', data: {} }
    await service.dev('/dev/fault', { path: 'mossgate/loadDefaultPartnerCampaign.json', body: withoutRecord })
    await agreeTo(page, 'Load Default', 'Something went wrong, Please try again')
    await expect(text(page)).toHaveValue(/^We are closed/)
    await agreeTo(page, 'Load Default', 'Default template loaded successfully')
    await expect(text(page)).toHaveValue('Back at nine.')
    await expect(page.getByText('Responder Status: ON')).toBeVisible()
    await save(page)
    // Neither the reset nor the loaded default may switch the campaign off, so the save has to
    // send status '1'.
    expect(await requestsTo(service, 'generic/saveCampaign')).toMatchObject([{ body: { status: '1' } }])
  },
)

test('a responder stays switched on if it is saved while the server returns it empty', async ({ page, service }) => {
  const record = /generic\/getCampaignInfo/
  await openCampaigns(page)
  await openCampaign(page, 'After-Hours Responder')
  await text(page).fill('Back at nine.')
  await page.route(record, (route) => route.fulfill({ json: { status: 'success', data: null } }))
  await service.dev('/dev/fault', { path: 'mossgate/generic/saveCampaign.json', status: 500 })
  await agreeTo(page, 'Save', 'Something went wrong')
  // Saving makes the app read the campaign again, and that read has to get the empty record.
  // Waiting for it before the route is removed makes sure that the last save starts from the empty
  // reply and not from a complete one.
  const answered = page.waitForResponse(record)
  await agreeTo(page, 'Save')
  await answered
  await page.unroute(record)
  await save(page)
  const saved = { body: { status: '1' } }
  expect(await requestsTo(service, 'generic/saveCampaign')).toMatchObject([saved, saved])
})

test('a responder stays switched on if the reply to a reset has no status', async ({ page, service }) => {
  await openCampaigns(page)
  await openCampaign(page, 'Always on Auto Response')
  await status(page).check()
  await expect(page.getByText('Response Status: ON')).toBeVisible()
  // This reply has the text but no status. The form must take over the new text and still keep the
  // switch on, as the saved body shows.
  const data = { campaignId: 1, messageDetails: [{ responseText: 'The default' }] }
  await service.dev('/dev/fault', { path: 'mossgate/generic/resetToDefault.json', body: { status: 'success', data } })
  await reset(page)
  await save(page)
  expect(await requestsTo(service, 'generic/saveCampaign')).toMatchObject([
    { body: { status: '1', campaignSpecificDetails: [{ responseText: 'The default' }] } },
  ])
})

test('after a reset whose reply has no data, the campaign is loaded again and the old form is never kept', async ({
  page,
  service,
}) => {
  const withoutData = { path: 'mossgate/resetCampaignToDefault.json', body: { status: 'success', data: null } }
  await openCampaigns(page)
  await text(page).fill('Not saved')
  await service.dev('/dev/fault', withoutData)
  await reset(page)
  // With no data in the reply, the form can come only from another read. Seeing the greeting
  // instead of "Not saved" proves that this read took place.
  await expect(text(page)).toHaveValue(/^Happy birthday/)

  await service.dev('/dev/fault', withoutData)
  // Now the read after the reset fails as well, so a message is expected in place of the old form.
  // Nothing is pressed after the route is removed, so the form has to come back by itself.
  await page.route(/getCampaignInfo/, (route) => route.abort())
  await agreeTo(page, 'Reset', 'This campaign couldn’t be loaded')
  await page.unroute(/getCampaignInfo/)
  await expect(text(page)).toHaveValue(/^Happy birthday/)
})

test(
  'a support user edits the chosen client’s campaign, even if the order of the clients changes',
  onTabletToo,
  async ({ page, service }) => {
    await signInAsSupport(page)
    await expect(row(page, 'Ines Halvard')).toBeVisible()
    await addClient(page, 'Juniper Street')
    await expect(row(page, 'Priya Castellanos').filter({ hasText: 'Could I come in today' })).toBeVisible()
    await openTab(page, 'Campaigns')
    await expect(page.getByText('Status: Inactive')).toBeVisible()
    await openCampaign(page, 'Speed to Lead')

    const juniper = page.getByText('Juniper Street Dental (48377)')
    // The first attempt to change clients fails, and the previous client must still be shown. The
    // second click on the same client then succeeds.
    await service.dev('/dev/fault', { path: 'mossgate/generic/getCampaignInfo.json', status: 500 })
    await juniper.click()
    await expectText(page, 'Something went wrong')
    await expect(page.getByText('Harbor Lane Tax & Books (48213)')).toBeVisible()
    await juniper.click()
    await chooser(group(page, 'Entry 1'), 'Select Tag').click()
    // An array given to toHaveText checks the number and the order of the elements too, so tags of
    // the other client mixed into this list would be noticed.
    await expect(page.getByRole('checkbox')).toHaveText([/Check-up due/, /Braces/, /Anxious patient/])
    await press(page, 'Cancel')
    await text(page).first().fill('Welcome to Juniper Street')

    // The chosen client, 48377, now comes first in the reply. A choice remembered by position
    // instead of id would jump to the other client. The different clientName has to leave the
    // shown name as it was.
    const data = [48377, 48213].map((clientId) => ({ clientId, clientName: 'Somebody', status: false }))
    await service.dev('/dev/fault', {
      path: 'mossgate/getCampaignDetailsForSelectedClients.json',
      body: { status: 'success', data },
    })
    await openTab(page, 'Dialog')
    await openTab(page, 'Campaigns')
    await expect(juniper).toBeVisible()
    await status(page).click()
    await save(page)
    await reset(page)

    for (const path of ['generic/getCampaignInfo', 'generic/activateDeactivateCampaign', 'resetCampaignToDefault'])
      expect((await requestsTo(service, path)).at(-1)?.query.clientId).toBe('48377')
    expect(await requestsTo(service, 'generic/saveCampaign')).toMatchObject([
      {
        body: {
          clientId: 48377,
          campaignSpecificDetails: [{ TAG_ID: '21', SEND_ON_WEEK_TEXT: 'Welcome to Juniper Street' }],
        },
      },
    ])
  },
)

test(
  'adding a file and a placeholder to one message changes only these two fields',
  onTabletToo,
  async ({ page, service }) => {
    await openCampaigns(page)
    await openCampaign(page, 'Engagement Follow up')
    // An unedited save records what the form sends by itself. The second save is compared with it.
    await save(page)
    await group(page, 'Entry 2').getByRole('button', { name: 'Followup for:' }).click()
    const slot = group(group(page, 'Entry 2'), 'FollowUp #3')
    // Entry 1 has the same file, which must not matter here.
    await slot.getByRole('button', { name: 'Media Library' }).click()
    await page.getByRole('dialog').getByRole('button', { name: 'office-hours.png' }).click()
    await expect(slot.getByRole('button', { name: 'Remove office-hours.png' })).toBeVisible()
    await slot.getByRole('button', { name: 'Insert Dynamic Text' }).click()
    await press(page, '<ENGAGEMENT_NAME>')
    await expect(text(slot)).toHaveValue(/<ENGAGEMENT_NAME>$/)
    await agreeTo(page, 'Save')

    // The toast can't be awaited, as the one from the first save may still be showing. Counting
    // the requests shows when the second has arrived.
    await expect.poll(() => requestsTo(service, 'generic/saveCampaign')).toHaveLength(2)
    const [before, after] = (await requestsTo(service, 'generic/saveCampaign')).map(
      ({ body }) => body as { campaignSpecificDetails: object[] },
    )
    const [first, second] = before?.campaignSpecificDetails ?? []
    const FOLLOWUP_3_TEXT = 'Hi <FIRST_NAME>, time for the quarterly review. <ENGAGEMENT_NAME>'
    // toEqual compares the whole body, unlike toMatchObject elsewhere, so a change to another
    // field, entry or campaign setting would be noticed. Just the text and the file ids of the
    // third follow-up in the second entry may differ.
    expect(after).toEqual({
      ...before,
      campaignSpecificDetails: [first, { ...second, FOLLOWUP_3_TEXT, FOLLOWUP_3_MEDIA_FILE_IDS: '301' }],
    })
  },
)

test('unsaved text survives an upload, the preview, another tab and a late reply', async ({ page, service }) => {
  await openCampaigns(page)
  await press(page, 'Full Preview')
  // The reply is released after the text has been typed, so it arrives when the form already has
  // an edit that it must not overwrite.
  const letArrive = await delayReply(page, /getCampaignInfo/)
  await press(page, 'Back')
  await text(page).fill('Not saved yet')
  await letArrive()

  await press(page, 'Media Library')
  await press(page, 'Add Media')
  await pickFile(page, 'Upload Image to Media Library', sampleFile('poodle.jpg'))
  await press(page, 'Upload')
  await expect(page.getByRole('dialog')).toBeHidden()
  await press(page, 'Full Preview')
  await press(page, 'Back')
  await openTab(page, 'Dialog')
  await openTab(page, 'Campaigns')
  await expect(text(page)).toHaveValue('Not saved yet')

  // Without unsaved edits, the form shows what a colleague has saved in the meantime.
  await save(page)
  // The record has a greeting but no times, so the form must also drop the old time range, which
  // is what "Add time range" shows.
  const campaignInfoList = [{ campaignId: 3, greeting_temp: 'By a colleague' }]
  await service.dev('/dev/fault', {
    path: 'mossgate/getCampaignInfo.json',
    body: { status: 'success', campaignInfoList },
  })
  await openTab(page, 'Dialog')
  await openTab(page, 'Campaigns')
  await expect(text(page)).toHaveValue('By a colleague')
  await expect(page.getByText('Add time range')).toBeVisible()
})

test('a value that is set back or chosen again doesn’t count as unsaved', async ({ page }) => {
  const hours = chooser(page, 'When To Send?')
  const setHours = async (from: string, to: string) => {
    await hours.click()
    await pickDate(page, { time: from })
    await pickDate(page, { time: to })
    await expect(hours).toContainText(`${from} - ${to}`)
  }
  await openCampaigns(page)
  await openCampaign(page, 'Engagement Follow up')
  await setHours('10:00 AM', '11:00 AM')
  // Returns to the hours that the campaign was loaded with. Comparing values, rather than noting
  // that something was touched, is what lets the next campaign open without a question.
  await setHours('9:00 AM', '5:30 PM')
  const unit = group(page, 'FollowUp #1')
  await choose(unit, 'Unit', 'Months')
  await choose(unit, 'Unit', 'Days')
  // This and the following would ask whether to discard changes.
  await openCampaign(page, 'On-Hold Clients')
  // Both this and the choice of '2' below pick the value that is already set.
  await choose(group(page, 'Request #2'), 'Number of days return On-Hold', 'OFF')
  await openCampaign(page, 'Refund Disbursement')
  await choose(group(page, 'Paper Check Disbursement'), 'Number', '2')
  await openCampaign(page, 'Birthday Greeting')
})

test('the user can go on typing while a saved campaign is read again', onTabletToo, async ({ page }) => {
  await openCampaigns(page)
  await openCampaign(page, 'Engagement Follow up')
  await chooser(page, 'When To Send?').click()
  await pickDate(page, { time: '8:15 AM' })
  await pickDate(page, { time: '1:45 PM' })
  await choose(group(page, 'FollowUp #1'), 'Unit', 'Months')
  await choose(group(page, 'Entry 3'), 'Engagement type', 'Payroll')
  await save(page)

  await openTab(page, 'Dialog')
  // The other tab is opened first, so that coming back starts a new read whose reply can be held
  // until the cursor is in the message.
  const letArrive = await delayReply(page, /getCampaignInfo/)
  await openTab(page, 'Campaigns')
  const message = text(group(page, 'FollowUp #1'))
  await message.click()
  await letArrive()
  // The new blank entry shows that the reply has been handled.
  await expect(group(page, 'Entry 4')).toBeVisible()
  // The keys go to whichever element has the focus, and the message isn't clicked again. The text
  // arrives there only if the reply has neither replaced the box nor taken its focus.
  await page.keyboard.press('Control+End')
  await page.keyboard.type(' Thank you!')
  await expect(message).toHaveValue(/ Thank you!$/)
})

test('an empty reply replaces neither the list nor the form, and the media library is refetched', async ({
  page,
  service,
}) => {
  const comeBack = async () => {
    await openTab(page, 'Dialog')
    await openTab(page, 'Campaigns')
  }
  const noRecord = { path: 'mossgate/getCampaignInfo.json', body: { status: 'success', campaignInfoList: [] } }
  await openCampaigns(page)
  await text(page).fill('Many happy returns')
  await service.dev('/dev/fault', { path: 'mossgate/getCamapignLefNavigation.json', body: [] })
  await status(page).click()
  await expectText(page, 'Campaign status changed successfully')
  // One read for opening the tab and one after the switch. Once the second has been made, the
  // edited text must still be there.
  await expect.poll(() => requestsTo(service, 'getCamapignLefNavigation')).toHaveLength(2)
  await expect(text(page)).toHaveValue('Many happy returns')

  // A failed refetch of the list stays silent, because the switch itself succeeded and the old
  // list is still usable.
  await service.dev('/dev/fault', { path: 'mossgate/getCamapignLefNavigation.json', status: 500 })
  const refetched = page.waitForResponse(/getCamapignLefNavigation/)
  await status(page).click()
  await (await refetched).finished()
  await expectText(page, 'Campaign status changed successfully')
  await expectNotShown(page, 'Something went wrong')

  await save(page)
  await service.dev('/dev/fault', noRecord)
  const librariesRead = (await requestsTo(service, 'getMediaFilesList')).length
  await comeBack()
  // The campaign is requested again, because its reply was empty.
  await expect.poll(() => requestsTo(service, 'getCampaignInfo')).toHaveLength(3)
  await expect.poll(() => requestsTo(service, 'getMediaFilesList')).toHaveLength(librariesRead + 1)
  await expect(text(page)).toHaveValue('Many happy returns')

  // The fault has to cover two reads, the one on opening the campaign and the one from "Try
  // Again", which takes the count from 3 to 5. Coming back to the tab afterwards gets a real
  // record.
  await service.dev('/dev/fault', { ...noRecord, times: 2 })
  await openCampaign(page, 'Missed Appt. Alert')
  const notSetUp = page.getByText('This campaign isn’t set up yet')
  await expect(notSetUp).toBeVisible()
  await press(page, 'Try Again')
  await expect.poll(() => requestsTo(service, 'getCampaignInfo')).toHaveLength(5)
  await expect(notSetUp).toBeVisible()
  await comeBack()
  await expect(text(page).first()).toBeVisible()

  // Here a missing record is null instead of an empty list, and both have to lead to the same
  // message.
  await service.dev('/dev/fault', {
    path: 'mossgate/generic/getCampaignInfo.json',
    body: { status: 'success', data: null },
  })
  await openCampaign(page, 'Appointment Preparedness')
  await expect(notSetUp).toBeVisible()
})

test('a reset needs no saving, and a deleted engagement type still shows its name', async ({ page, service }) => {
  await openCampaigns(page)
  await openCampaign(page, 'After-Hours Responder')
  await reset(page)
  // The default has no file of its own, so the reset keeps the message's file.
  await expect(button(page, 'Remove office-hours.png')).toBeVisible()
  await service.dev('/dev/fault', { path: 'mossgate/getEngagement.json', body: { status: 'success', data: [] } })
  // Opens without a question about unsaved changes, which proves that the reset needed no save.
  // The list of types is now empty, so the name "Tax return" can't come from it.
  await openCampaign(page, 'Engagement Follow up')
  await expect(chooser(group(page, 'Entry 1'), 'Engagement type, Tax return')).toBeVisible()
})

test('after failures, the list can be loaded again, a switch shows the server’s state, and tags can be chosen by id', async ({
  page,
  service,
}) => {
  await signIn(page, 'owner')
  await service.dev('/dev/fault', { path: 'mossgate/getCamapignLefNavigation.json', status: 500 })
  await openTab(page, 'Campaigns')
  await press(page, 'Try Again')
  // The service refuses the change with a message of its own. That text has to be shown, and the
  // switch must stay on.
  await service.dev('/dev/fault', {
    path: 'mossgate/activateDeactivateCampaign.json',
    body: { status: 'error', message: 'Not today' },
  })
  await status(page).click()
  await expectText(page, 'Not today')
  await expect(status(page)).toBeChecked()
  // The reply is lost although the change has taken effect. The app has to find out the real
  // state, so success and a switch that is off are expected rather than an error.
  await service.dev('/dev/fault', { path: 'mossgate/activateDeactivateCampaign.json', drop: 'after' })
  await status(page).click()
  await expectText(page, 'Campaign status changed successfully')
  await expect(status(page)).not.toBeChecked()

  // The status can't be read either, so the switch shows the old one until the user returns.
  await text(page).first().fill('Not saved yet')
  await service.dev('/dev/fault', { path: 'mossgate/activateDeactivateCampaign.json', drop: 'after' })
  await page.route(/getCampaignInfo/, (route) => route.abort())
  await status(page).click()
  await expectText(page, 'didn’t confirm this change')
  await press(page, 'Ok')
  await page.unroute(/getCampaignInfo/)
  await openTab(page, 'Contacts')
  await openTab(page, 'Campaigns')
  await expect(status(page)).toBeChecked()
  await expect(text(page).first()).toHaveValue('Not saved yet')
  // A fresh page has no unsaved text, so the next campaign opens without the question about
  // discarding it.
  await page.reload()
  await openTab(page, 'Campaigns')

  // Fails often enough to outlast repeated requests, so the tags have no names and are offered by
  // id. The exact match keeps '5' from also finding an id such as '15'.
  await service.dev('/dev/fault', { path: 'mossgate/getUserDefinedTagsForClient.json', status: 500, times: 9 })
  await openCampaign(page, 'Speed to Lead')
  await chooser(group(page, 'Entry 2'), 'Select Tag').click()
  await page.getByRole('checkbox', { name: '5', exact: true }).click()
  await press(page, 'Submit')
  await save(page)
  expect(await requestsTo(service, 'generic/saveCampaign')).toMatchObject([
    { body: { campaignSpecificDetails: [{ TAG_ID: '7' }, { TAG_ID: '4' }] } },
  ])
})

test('files that were deleted from the library stay in their campaign until they are removed there', async ({
  page,
  service,
}) => {
  await changeReply(page, /getMediaFilesList/, (reply) => ({ ...reply, mediaFilesList: [] }))
  await openCampaigns(page)
  await openCampaign(page, 'On-Hold Clients')
  await page
    .getByRole('button', { name: /^Remove/ })
    .first()
    .click()
  await save(page)
  // The library's reply lists no files at all, yet file 306 must still be sent. Dropping ids that
  // the library doesn't know would lose it on the next save.
  expect(await requestsTo(service, 'saveOnHoldReminder')).toMatchObject([{ query: { zemReminder1MediaFileId: '306' } }])
})

test('a double tap opens one dialog, and saves, resets or switches once', async ({ page, service }) => {
  await openCampaigns(page)
  for (const [command, toast] of [
    ['Save', 'saved successfully'],
    ['Reset', 'successfully reset'],
  ] as const) {
    // Both the command and its confirmation are tapped twice. A second dialog left behind would
    // fail the check that no dialog remains.
    await tapTwice(button(page, command))
    await tapTwice(button(page, 'Yes'))
    await expectText(page, toast)
    await expect(page.getByRole('dialog')).toBeHidden()
  }
  await tapTwice(status(page))
  await expectText(page, 'Campaign status changed successfully')

  // The toasts can't tell one request from two, so the requests are counted. The path is passed as
  // the message to name the one that fails.
  for (const path of ['saveBirthdayGreetingCampaignInfo', 'resetCampaignToDefault', 'activateDeactivateCampaign'])
    expect(await requestsTo(service, path), path).toHaveLength(1)
})

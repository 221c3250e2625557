/*
 * Takes text blasts, recurring blasts and drip campaigns through their whole life: writing,
 * previewing, paying, sending or scheduling, editing, templating and deleting. The helpers lead
 * from sign-in to a filled form or to a row's actions, and the tests continue from there. Many
 * checks compare requests recorded by the service with the screen, because a double tap or a lost
 * reply may look right and still have sent or charged twice. Replies are held and released in a
 * fixed order, so moving a step can make a test pass without testing anything.
 */
import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import {
  addClient,
  button,
  choose,
  chooser,
  delayReply,
  expect,
  expectAccessible,
  expectNotShown,
  expectText,
  field,
  hold,
  holdBack,
  listRow,
  onTabletToo,
  openTab,
  pickDate,
  press,
  pressInSheet,
  requestsTo,
  row,
  signIn,
  signInAsSupport,
  swipe,
  switchTo,
  tapTwice,
  test,
} from './fixtures'

/**
 * Clicks the box rather than checking it, so calling this for a name that is already ticked
 * removes it. The exact name keeps it from matching a longer one that contains it.
 */
async function tick(page: Page, label: string, name: string) {
  await chooser(page, label).click()
  await page.getByRole('checkbox', { name, exact: true }).click()
  await press(page, 'Submit')
}

/**
 * Expects the dashboard to show Text Blasts, as it does when first opened: the button with that
 * name opens the switch to the other families. Once another family is shown, use `switchTo`
 * instead.
 */
async function openDashboard(page: Page, family = 'Text Blasts') {
  await openTab(page, 'My Campaigns')
  if (family === 'Text Blasts') return
  await press(page, 'Text Blasts')
  await press(page, family)
}

/**
 * Stops on the form before "Next" and picks no office. A user with several offices still has to
 * choose one, or the form refuses to go on.
 */
async function compose(page: Page, username: string, title: string, tag: string) {
  await signIn(page, username)
  await openDashboard(page)
  await press(page, 'New Text Blast')
  await field(page, 'Title').fill(title)
  await tick(page, 'Send to', tag)
}

/**
 * Takes the first match, since a copy or a repeated title can give several rows.
 */
async function actOn(page: Page, name: string, action: string) {
  await hold(listRow(page, name).first())
  await pressInSheet(page, action)
}

test(
  'a blast is written, previewed, tested and sent only once, and the list and the balance are updated',
  onTabletToo,
  async ({ page, service }) => {
    await compose(page, 'owner', 'Payroll moves to Thursday', 'Payroll')
    await chooser(page, 'Suppress').click()
    // A tag that the blast is sent to can't be suppressed as well.
    await expect(page.getByRole('checkbox', { name: 'Payroll' })).toBeDisabled()
    await page.getByRole('dialog', { name: 'Select supress tag' }).getByRole('checkbox', { name: 'VIP' }).click()
    // A ticked tag counts immediately, even if the dialog is closed with "Cancel".
    await press(page, 'Cancel')
    await press(page, 'Next')
    await expectText(page, 'Please select office')
    await choose(page, 'Office Name', 'Mill Street')
    await expectAccessible(page)
    // Both taps together may request one preview and one check of the daily limit, which is
    // counted further down.
    await tapTwice(button(page, 'Next'))

    await expectText(page, 'From: Mill Street')
    await press(page, 'Next page')
    // Turns "To: Ann Lee" into "Ann Lee". The first word is used later for the greeting in the
    // preview, and the whole name to find the recipient's row.
    const [, name = ''] = (await page.getByText(/^To: /).innerText()).split(': ')
    // The spaces around the number have to be trimmed: the recorded request has the ten digits
    // alone.
    await field(page, 'Mobile phone').fill(' 5550109999 ')
    await press(page, 'Send Preview')
    await expectText(page, 'Message sent successfully')
    await expectAccessible(page)
    // Reads the price from the screen, for example 0.06 from "$0.06", so that the expected balance
    // follows it: 98.47 less 0.06 would be $98.41.
    const charge = Number((await page.getByText(/^\$0\.\d+$/).innerText()).slice(1))

    // Holds the reply so that the second tap and the Escape key both fall into the time while the
    // blast is being created. Neither may create another one or lose the result.
    const letCreateArrive = await delayReply(page, /createTextBlast/)
    await tapTwice(button(page, 'Send'))
    await page.keyboard.press('Escape')
    await letCreateArrive()
    await expectText(page, 'Text Blast created successfully.')
    await expect(listRow(page, 'Payroll moves to Thursday')).toContainText('SENDING')
    await expectText(page, `$${(98.47 - charge).toFixed(2)}`)

    const previews = await requestsTo(service, 'previewTextBlast')
    expect([previews.length, (await requestsTo(service, 'dailyTextBlastLimit')).length]).toEqual([1, 1])
    // What is sent must be exactly what was previewed, plus the 10DLC flag. Comparing the whole
    // array also proves that there was one request.
    expect((await requestsTo(service, 'createTextBlast')).map(({ body }) => body)).toEqual([
      { ...Object(previews[0]?.body), tenDlcVerification: true },
    ])
    expect(await requestsTo(service, 'sendMessage')).toMatchObject([
      { query: { customerNumber: '5550109999', messageBody: expect.stringContaining(`Hi ${name.split(' ')[0]},`) } },
    ])
    await openTab(page, 'Dialog')
    await expect(row(page, name)).toContainText("it's Nora at Harbor Lane")
  },
)

test.describe('with a phone in Los Angeles', () => {
  // The form suggests the time zone of the browser, so this setting is what makes the blast
  // Pacific.
  test.use({ timezoneId: 'America/Los_Angeles' })

  test('a blast is scheduled in Pacific Time, and its edit warns that the contact lists must be chosen again', async ({
    page,
  }) => {
    // Held from before sign-in, so the form is complete except for its time zones. "Next" must
    // stay disabled until they arrive, as a scheduled time means nothing without a zone.
    const letZonesArrive = await delayReply(page, /getSupportedTimezones/)
    await compose(page, 'owner', 'Payroll moves to Thursday', 'Payroll')
    await tick(page, 'Contact List(s)', 'Current Clients')
    await choose(page, 'Office Name', 'Mill Street')
    await page.getByRole('switch', { name: 'Schedule' }).check()
    await expect(button(page, 'Next')).toBeDisabled()
    await letZonesArrive()
    await press(page, 'Next')
    await expectText(page, /[AP]M PST$/)
    // A locator is looked up anew at each use, so this one serves for the first preview, the edit
    // and the corrected edit.
    const warning = page.getByText('Contact lists aren’t kept.')
    await expect(warning).toHaveCount(0)
    await press(page, 'Schedule')
    await expect(listRow(page, 'Payroll moves to Thursday')).toContainText('SCHEDULED')

    await actOn(page, 'Payroll moves to Thursday', 'Edit')
    await press(page, 'Next')
    await expect(warning).toBeVisible()
    await press(page, 'Back')
    await tick(page, 'Contact List(s)', 'Current Clients')
    await press(page, 'Next')
    // Waits for the preview before checking that the warning is absent. Without this, the check
    // could pass while the screen is still changing.
    await expect(button(page, 'Schedule')).toBeVisible()
    await expect(warning).toHaveCount(0)
  })
})

test('a draft and a template warn that the contact lists must be chosen again', async ({ page, service }) => {
  const warning = page.getByText('Contact lists aren’t kept.')
  await signIn(page, 'owner')
  await openDashboard(page)
  await actOn(page, 'Bring your documents', 'Edit')
  await press(page, 'Save Draft')
  await pressInSheet(page, 'Save as a draft')
  await expect(warning).toBeVisible()
  await expectText(page, 'As a draft, this text won’t be sent until you schedule it again.')
  // Goes back without saving, since the warnings in the sheet are all that is tested here.
  await press(page, 'Cancel')
  await press(page, 'Back')
  await press(page, 'Discard')

  await openTab(page, 'Templates')
  await actOn(page, 'Documents are missing', 'Edit')
  await expect(warning).toBeVisible()
  await tick(page, 'Contact List(s)', 'Current Clients')
  await expect(warning).toHaveCount(0)
  await press(page, 'Update')
  await expectText(page, 'Tamplate updated successfully')
  // Choosing the list again has to reach the service: "Current Clients" is stored by its short
  // name.
  expect(await requestsTo(service, 'updateMyCampaignTemplate')).toMatchObject([{ body: { listShortName: 'CURRENT' } }])

  await switchTo(page, 'Text Blasts', 'Drip Campaigns')
  await openTab(page, 'Templates')
  await actOn(page, 'Countdown', 'Edit')
  // The form must have opened before a missing warning means anything. Templates of drip campaigns
  // get none.
  await expect(button(page, 'Update')).toBeVisible()
  await expect(warning).toHaveCount(0)
})

test('the 10DLC warning lets the user cancel, get certified or send anyway', onTabletToo, async ({ page, service }) => {
  await signIn(page, 'unverified')
  // This user is met by two notices at sign-in, and both have to be dismissed before the tabs can
  // be used.
  await press(page, 'Skip for Now')
  await press(page, 'Agree to Pay Penalties')
  await openDashboard(page)
  await press(page, 'New Text Blast')
  await field(page, 'Title').fill('Fresh rolls')
  await tick(page, 'Contact List(s)', 'All Contacts')
  await press(page, 'Next')
  await press(page, 'Send')
  await press(page, 'Cancel')
  await press(page, 'Send')
  await press(page, 'Complete 10DLC Certification Now')
  await expect(page.getByRole('heading', { name: /10DLC/ })).toBeVisible()
  await press(page, 'Back')
  await press(page, 'Send')
  await tapTwice(button(page, 'Agree to Pay Penalties'))
  await expect(listRow(page, 'Fresh rolls')).toBeVisible()
  const creates = await requestsTo(service, 'createTextBlast')
  // Each of the three presses on "Send" asks with the check on and is stopped by the warning.
  // Agreeing repeats the request with the check off, and the double tap must add one such request,
  // not two.
  expect(creates.map(({ query }) => query.tenDlcVerification)).toEqual(['true', 'true', 'true', 'false'])
})

test('a draft and a first template are saved and used, and a blast waits for funds', onTabletToo, async ({ page }) => {
  await compose(page, 'solo', 'Recital on Sunday', 'Pupil')
  await press(page, 'Back')
  // Looks inside the dialog, because the form behind it has a "Save Draft" button too.
  await page.getByRole('dialog').getByRole('button', { name: 'Save Draft' }).click()
  await expectText(page, 'Are you sure?')
  // The blast was never scheduled, so the notice about scheduling it again would be wrong here.
  await expectNotShown(page, 'this text won’t be sent')
  await press(page, 'Ok')
  await expect(listRow(page, 'Recital on Sunday')).toContainText('DRAFT')

  await actOn(page, 'Recital on Sunday', 'Edit')
  const schedule = page.getByRole('switch', { name: 'Schedule' })
  // Switched on just to see which time zone is suggested, and off again so that the blast remains
  // a draft without a date.
  await schedule.check()
  await expect(chooser(page, 'Timezone')).toContainText('Eastern Time')
  await schedule.uncheck()
  await press(page, 'Save Draft')
  await press(page, 'Save as a Template')
  await field(page, 'Text Blast Template Name').fill('Recital')
  await press(page, 'Save')
  await expectText(page, 'Please select permission')
  await choose(page, 'Permissions', 'Private')
  await press(page, 'Save')
  await expectText(page, 'Tamplate created successfully')
  // The draft is deleted before its template is used, which shows that the template doesn't depend
  // on it.
  await actOn(page, 'Recital on Sunday', 'Delete')
  await press(page, 'Yes')
  await expectText(page, 'No text blasts yet')

  await openTab(page, 'Templates')
  await listRow(page, 'Recital').click()
  await press(page, 'Create new Text Blast using this Template')
  await press(page, 'Yes')
  await press(page, 'Next')
  await press(page, 'Send')
  await expectText(page, 'Text Blast created successfully.')
  await openTab(page, 'Text Blasts')
  await expect(listRow(page, 'Recital')).toContainText('WAITING_ON_FUNDS')

  await press(page, 'Add Funds')
  // A misplaced comma must not be read as a thousand or a million, so the payment stays disabled.
  await page.getByPlaceholder('0.00').fill('1000,000')
  await expect(page.getByRole('button', { name: 'Make Payment' })).toBeDisabled()
  await page.getByPlaceholder('0.00').fill('50')
  await tapTwice(button(page, 'Make Payment'))
  await expect(listRow(page, 'Recital')).toContainText('SENDING')
  // One payment of 50 less 0.06 for the waiting blast. If both taps had paid, $99.94 would be
  // left.
  await expectText(page, '$49.94')
})

test(
  'credits are sold at their current price, also after a declined payment',
  onTabletToo,
  async ({ page, service }) => {
    const creditRateDetails = [{ credits: '1000', amount: 0.06 }]
    // Answers the first request alone with an outdated price; later ones reach the service.
    await page.route(/getCreditRates/, (route) => route.fulfill({ json: { data: { creditRateDetails } } }), {
      times: 1,
    })
    await signIn(page, 'credits')
    // Waiting starts together with opening the dashboard, as a reply that came before the wait
    // would be missed. The old price is then known to have been loaded.
    await Promise.all([page.waitForResponse(/getCreditRates/), openDashboard(page)])
    const letPricesArrive = await delayReply(page, /getCreditRates/)
    await press(page, 'Buy Credits')
    await field(page, 'Credits').fill('5000')
    // While the current price is on its way, the app may show neither an amount based on the old
    // one nor a button to pay it.
    await expectText(page, 'Amount: –')
    await expect(button(page, 'Make Payment')).toBeDisabled()
    await letPricesArrive()
    await expectText(page, 'Amount: $200')
    await expectAccessible(page)
    await service.dev('/dev/fault', {
      path: 'mossgate/purchaseCreditsByClient.json',
      body: { status: 'error', message: 'Declined.' },
    })
    await press(page, 'Make Payment')
    await expectText(page, 'Declined.')
    // Nothing is typed again: the 5000 credits have to survive the declined payment, and the final
    // balance includes them.
    await press(page, 'Buy Credits')
    await press(page, 'Make Payment')
    await expectText(page, '17498')
  },
)

test('after a lost reply to a payment or a blast, the app doesn’t suggest trying again', async ({ page }) => {
  // The service handles the request, but the browser sees a broken connection. Trying again could
  // therefore charge or send a second time.
  await page.route(/addTextBlastFunds|createTextBlast/, async (route) => {
    await route.fetch()
    await route.abort()
  })
  await signIn(page, 'solo')
  await openDashboard(page)
  await press(page, 'Add Funds')
  await page.getByPlaceholder('0.00').fill('50')
  await press(page, 'Make Payment')
  await expectText(page, 'may have charged it')
  await press(page, 'Ok')
  // The new balance appears although the reply was lost, so it was loaded again after the error.
  await expectText(page, '$50.00')
  await press(page, 'Add Funds')
  await expect(page.getByPlaceholder('0.00')).toHaveValue('50')
  await press(page, 'Cancel')

  await press(page, 'New Text Blast')
  await field(page, 'Title').fill('Recital on Sunday')
  await tick(page, 'Send to', 'Pupil')
  await press(page, 'Next')
  await press(page, 'Send')
  await expectText(page, 'may have created it')
  await expectNotShown(page, 'Please try again')
  await press(page, 'Ok')
  await press(page, 'Back')
  await press(page, 'Back')
  await press(page, 'Discard')
  // The lost reply left the form open, yet the blast exists. It must be listed, and just once.
  await expect(listRow(page, 'Recital on Sunday')).toHaveCount(1)
})

test('a blast shows its performance, and can be stopped from its row', async ({ page, service }) => {
  await signIn(page, 'owner')
  await openDashboard(page)
  await actOn(page, 'W-2s are ready', 'Performance')
  // Requires a count above zero, as an empty report would also have this label.
  await expect(page.getByLabel(/^Messages Sent: [1-9]/)).toBeVisible()
  await expectAccessible(page)
  await press(page, 'Close')
  const [metrics] = await requestsTo(service, 'getCampaignPerformanceMetrics')
  expect(metrics?.query).not.toHaveProperty('clientId')

  await swipe(page, listRow(page, 'Saturday hours'), -100)
  // This blast can be stopped but not deleted, so the swipe must not offer both.
  await expect(page.getByRole('button', { name: 'Delete' })).toHaveCount(0)
  await press(page, 'Stop')
  await press(page, 'Yes')
  await expect(listRow(page, 'Saturday hours')).toContainText('STOPPED')
})

test('a weekly blast is created, viewed, edited and deleted', onTabletToo, async ({ page }) => {
  await signIn(page, 'nolists')
  await openDashboard(page, 'Recurring Text Blasts')
  await press(page, 'New Recurring Text Blast')
  await field(page, 'Title').fill('Oil your chain')
  await expect(chooser(page, 'Contact List(s)')).toHaveCount(0)
  await tick(page, 'Send to', 'Service due')
  await chooser(page, 'From Time & To Time').click()
  await pickDate(page, { time: '9:15 AM' })
  await pickDate(page, { time: '11:00 AM' })
  // The second visit picks a new start and cancels the choice of the end. The window keeps its
  // length: 9:15 to 11:00 AM is 1 hour 45 minutes, so a start at 2:00 PM gives an end at 3:45 PM.
  await chooser(page, 'From Time & To Time').click()
  await pickDate(page, { time: '2:00 PM' })
  await press(page, 'Cancel')
  await choose(page, 'Recurring Interval', 'Weeks')
  await choose(page, 'Recurring Day Of Week', 'Friday')
  const end = dayjs().add(3, 'month')
  await chooser(page, 'End Date').click()
  await pickDate(page, { day: end.format('YYYY-MM-DD') })
  await press(page, 'Next')
  // The last run is shown as the end date together with the end of the window, not its start.
  await expectText(page, `${end.format('MM/DD/YYYY')} 03:45 PM EST`)
  await press(page, 'Schedule')
  await expectText(page, 'Recurring Text Blast created successfully.')

  await listRow(page, 'Oil your chain').click()
  await expectText(page, '2:00 PM - 3:45 PM')
  await expectAccessible(page)
  await press(page, 'Edit')
  await expect(chooser(page, 'Recurring Day Of Week')).toContainText('Friday')
  await field(page, 'Recurring Number').fill('2')
  await press(page, 'Next')
  await press(page, 'Schedule')
  await expectText(page, 'Recurring Text Blast updated successfully.')

  await listRow(page, 'Oil your chain').click()
  await expectText(page, 'Repeat every 2 Weeks')
  await press(page, 'Delete')
  await press(page, 'Yes')
  await expectText(page, 'No recurring text blasts yet')
  // The details that were open for this blast have to go along with its row.
  await expect(page.getByText('Repeat every')).toHaveCount(0)
})

test(
  'a drip campaign of two steps is created, switched on and off, edited and deleted',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'owner')
    await openDashboard(page, 'Drip Campaigns')
    await press(page, 'New Drip Campaign')
    await field(page, 'Title').fill('Open house')
    await field(page, 'Description').fill('Before and after')
    await tick(page, 'Send to', 'VIP')
    await choose(page, 'Office Name', 'Old Town')
    await chooser(page, 'Select Event Date').click()
    // No month starts with 4 and no day with 5, so each digit is complete by itself and gets a
    // zero in front: 452099 becomes 04/05/2099.
    await field(page, 'Enter Event Date').pressSequentially('452099')
    await page.getByRole('radio', { name: '04/05/2099' }).click()
    await press(page, 'Add New Message')
    // Each round first presses "Next" with a message still empty. The second round shows that one
    // finished message isn't enough and that every step is checked.
    for (const [step, side] of [
      ['Drip Message 1', 'Before'],
      ['Drip Message 2', 'After'],
    ] as const) {
      await press(page, 'Next')
      await expectText(page, 'Please enter drip message detail')
      await field(page, step).fill(`${side} the party`)
      await field(page, `Number of ${step}`).fill('2')
      await choose(page, `Unit of ${step}`, 'Days')
      await choose(page, `Timing of ${step}`, side)
    }
    const attached = page.getByRole('button', { name: 'Remove parking-map.png' })
    // The same file may be attached twice. Removing one of the two must leave the other, which is
    // why the preview below carries the file's id once.
    for (const count of [1, 2]) {
      await page.getByRole('group', { name: 'Drip Message 2' }).getByRole('button', { name: 'Media Library' }).click()
      await page.getByRole('dialog').getByText('parking-map.png').click()
      await expect(page.getByRole('dialog')).toHaveCount(0)
      await expect(attached).toHaveCount(count)
    }
    await attached.last().click()
    await expectAccessible(page)
    await press(page, 'Next')

    await field(page, 'Mobile phone').fill('5550109999')
    await press(page, 'Send Preview')
    await expectText(page, 'Please select message')
    // With two messages, the preview has to know which one to send. The request must have the text
    // and file of the second, and the office that was chosen.
    await page.getByRole('checkbox', { name: 'Message #2' }).click()
    await expectAccessible(page)
    await press(page, 'Send Preview')
    await expectText(page, 'Message sent successfully')
    expect(await requestsTo(service, 'sendMessage')).toMatchObject([
      { query: { messageBody: 'After the party', mediaFileIds: '302', officeId: '13' } },
    ])
    await press(page, 'Save')
    await expect(listRow(page, 'Open house')).toContainText(/Status: ACTIVE\s+Step: 2/)

    await listRow(page, 'Open house').click()
    await expectText(page, 'Message #1 (BEFORE 2 Days)')
    const status = page.getByRole('switch', { name: 'Campaign Status' })
    // When the change fails, the switch has to return to the state that the service still has.
    await service.dev('/dev/fault', { path: 'mossgate/activateDeactivateCampaign.json', status: 500 })
    await status.click()
    await expectText(page, 'Something went wrong')
    await expect(status).toBeChecked()
    // Unlike the failure above, this fault must stay unnoticed: the change is reported as done and
    // the switch reads OFF.
    await service.dev('/dev/fault', { path: 'mossgate/activateDeactivateCampaign.json', drop: 'after' })
    await status.click()
    await expectText(page, 'Drip Campaign status change successfully')
    await expectText(page, 'Campaign Status: OFF')
    await status.click()
    await expectText(page, 'Campaign Status: ON')

    await press(page, 'Edit')
    await press(page, 'Delete Drip Message 2')
    await press(page, 'YES')
    await press(page, 'Next')
    await press(page, 'Update')
    // Deleting a message lowers the number of steps but doesn't switch the campaign off.
    await expect(listRow(page, 'Open house')).toContainText(/Status: ACTIVE\s+Step: 1/)
    await actOn(page, 'Open house', 'Delete')
    await press(page, 'Yes')
    await expect(listRow(page, 'Open house')).toHaveCount(0)
  },
)

test('a drip campaign that is switched off and on again shows that it is on, however late its list is', async ({
  page,
}) => {
  await signIn(page, 'owner')
  await openDashboard(page, 'Drip Campaigns')
  // Opening the campaign loads the list again. That reply has to be in before the next one is
  // delayed, or the delay would catch the wrong request.
  const loadingAgain = page.waitForResponse(/getAllDripCampaigns/)
  await listRow(page, 'First weeks with us').click()
  await loadingAgain
  const status = page.getByRole('switch', { name: 'Campaign Status' })
  // Sets up the overlap: the list requested after switching off is held, the campaign is switched
  // on, and the reply to that is held too. The late list, which still says off, is then let in
  // between.
  const letListArrive = await delayReply(page, /getAllDripCampaigns/)
  await status.uncheck()
  await expectText(page, 'Drip Campaign status change successfully')
  const letSwitchArrive = await holdBack(page, /activateDeactivateCampaign/)
  await status.check()
  await letListArrive()
  // Lets the app show the reply, which still has the status from before the second switch.
  await page.evaluate(() => new Promise((resolve) => requestIdleCallback(resolve)))
  // Holds the refetch that follows the second switch. The switch must already be on at this point,
  // without help from a fresh list.
  const letNextArrive = await holdBack(page, /getAllDripCampaigns/)
  const refetching = page.waitForRequest(/getAllDripCampaigns/)
  letSwitchArrive()
  await refetching
  await expect(status).toBeChecked()
  letNextArrive()
})

test(
  'a support user with two clients must choose one for a new blast, and is offered only its tags',
  onTabletToo,
  async ({ page }) => {
    await signInAsSupport(page)
    await addClient(page, 'Bright Paws')
    await openDashboard(page)
    await press(page, 'New Text Blast')
    await page.getByRole('radio', { name: 'Bright Paws' }).click()
    await press(page, 'Submit')
    await field(page, 'Title').fill('Summer cuts')
    await chooser(page, 'Send to').click()
    // Ticking a tag of the chosen client first makes sure that the tags are loaded, so the missing
    // "VIP" isn't just a list that is still empty.
    await page.getByRole('checkbox', { name: 'Dog' }).click()
    await expect(page.getByRole('checkbox', { name: 'VIP' })).toHaveCount(0)
    await press(page, 'Submit')
    await press(page, 'Next')
    await press(page, 'Send')
    await expect(listRow(page, 'Summer cuts')).toContainText('48590: Bright Paws Grooming')
  },
)

test(
  'with two clients selected, a copy belongs to the same client, and a published template asks for a client',
  onTabletToo,
  async ({ page, service }) => {
    await signInAsSupport(page)
    await addClient(page, 'Bright Paws')
    await openDashboard(page)
    // Matches the original but not its copy, whose title begins with the same words and ends in
    // "-copy".
    const original = /^Our holiday hours(?!-copy)/
    await hold(listRow(page, original))
    await pressInSheet(page, 'Duplicate')
    // The copy takes over the schedule, which would keep it from being sent right away.
    await page.getByRole('switch', { name: 'Schedule' }).uncheck()
    await press(page, 'Next')
    await press(page, 'Send')
    await expect(listRow(page, 'Our holiday hours-copy')).toContainText('48590: Bright Paws Grooming')

    await listRow(page, original).click()
    await press(page, 'Duplicate')
    await press(page, 'Save Draft')
    await pressInSheet(page, 'Save as a Template')
    await choose(page, 'Permissions', 'Private')
    await press(page, 'Save')
    // Nothing on the screen is awaited after "Save", so the recorded requests are polled until the
    // template's arrives.
    await expect
      .poll(() => requestsTo(service, 'createMyCampaignTemplate'))
      .toMatchObject([{ query: { clientId: '48590' } }])

    await openTab(page, 'Templates')
    await actOn(page, 'Tax season opens', 'Create new Text Blast using this Template')
    await press(page, 'Yes')
    // A published template belongs to neither client, so both of those selected must be offered.
    await expect(page.getByRole('radio')).toHaveCount(2)
    await page.getByRole('radio', { name: 'Bright Paws' }).click()
    await press(page, 'Submit')
    await press(page, 'Next')
    await expect
      .poll(async () => (await requestsTo(service, 'previewTextBlast')).at(-1))
      .toMatchObject({ body: { clientId: '48590', fromOfficeId: '31' } })
  },
)

test.describe('saving without changes stores the same data', () => {
  // Puts the browser in another zone than the Eastern Time seen elsewhere, so that a time wrongly
  // converted on its way through the form would come out changed.
  test.use({ timezoneId: 'America/Los_Angeles' })

  const sideLists = /getAllTags|getOffices|getSupportedTimezones|getAllContactLists|getMediaFilesList/
  // Holds, for each family, the address of its list, an entry with the button that saves it, and a
  // template with the campaign id that its request carries.
  const families = [
    ['Text Blasts', /getTextBlastList/, 'Bring your documents', 'Schedule', 'Documents are missing', 6],
    ['Recurring Text Blasts', /recurringTextBlast\/getAll/, 'Bank statements', 'Schedule', 'Monthly reminder', 11],
    ['Drip Campaigns', /getAllDripCampaigns/, 'First weeks with us', 'Update', 'Countdown', 15],
  ] as const

  for (const [family, blasts, blast, submit, template, campaignId] of families)
    for (const lists of ['in time', 'late', 'failing'])
      test(`${family}, with the lists of choices ${lists}`, async ({ page }) => {
        const templates = new RegExp(`getMyCampaignTemplates.*campaignId=${campaignId}`)
        // Sees replies that come after the call, so it has to be started before the step that
        // causes them, hence each `Promise.all` below.
        const nextReply = async (address: RegExp) => (await page.waitForResponse(address)).json()
        await signIn(page, 'owner')
        await expect(row(page, 'Ines Halvard')).toBeVisible()
        // In the late case the handler does nothing, so those requests stay unanswered for the
        // whole test. Sign-in comes first and is not affected.
        if (lists !== 'in time') await page.route(sideLists, (route) => lists === 'failing' && route.abort())
        const [stored, storedTemplates] = await Promise.all([
          nextReply(blasts),
          nextReply(templates),
          openDashboard(page, family),
        ])

        await actOn(page, blast, 'Edit')
        await press(page, 'Next')
        await expect(page.getByRole('heading', { name: 'Preview' })).toBeVisible()
        // The first result is the list as loaded again after saving. Equality with the earlier
        // reply means that the form returned each stored value, even those whose choices it
        // couldn't load.
        expect((await Promise.all([nextReply(blasts), press(page, submit)]))[0]).toEqual(stored)
        await expectText(page, 'updated successfully')

        await openTab(page, 'Templates')
        await actOn(page, template, 'Edit')
        expect((await Promise.all([nextReply(templates), press(page, 'Update')]))[0]).toEqual(storedTemplates)
      })
})

/*
 * Checks that a second tap doesn't press a control that has just appeared under the finger, and
 * that repeated taps still count where users may mean them. Tables of screens are turned into
 * tests, and the requests that the service received mostly decide whether a tap counted. Some
 * tests tap twice in real time with `doubleTap`. Others install the page's clock before loading
 * the app and then use `tapsAt`, which stops that clock and taps one fixed point after exact
 * pauses. From then on the app's timers run only when a test or helper advances the clock.
 */
import type { Locator, Page } from '@playwright/test'
import {
  attach,
  button,
  choose,
  chooser,
  delayReply,
  doubleTap,
  expect,
  expectNotShown,
  expectText,
  field,
  fileOf,
  hold,
  listRow,
  manage,
  message,
  openChat,
  openEditor,
  openMenu,
  openTab,
  press,
  requestsTo,
  row,
  send,
  signIn,
  swipe,
  switchTo,
  tab,
  tapTwice,
  test,
  type Service,
} from './fixtures'

async function composeBlast(page: Page, family: string) {
  await openTab(page, 'My Campaigns')
  // The page opens with the text blasts, so that family needs no switch. Others are reached by
  // their plural, which is formed by adding an "s" to the name.
  if (family !== 'Text Blast') await switchTo(page, 'Text Blasts', `${family}s`)
  await press(page, `New ${family}`)
  await field(page, 'Title').fill('Open house')
  await chooser(page, 'Send to').click()
  await page.getByRole('checkbox', { name: 'VIP', exact: true }).click()
  await press(page, 'Submit')
  await choose(page, 'Office Name', 'Mill Street')
}

/**
 * The members are functions of a page because the tables are built before any test has one.
 * `mustNotCall` is about writes: the tests leave out GET requests, so a screen may load its data
 * from the same endpoint.
 */
type Place = {
  title: string
  /** Opens the screen with the control that is tapped twice, and resolves to the control. */
  open: (page: Page) => Promise<Locator>
  /** The control that replaces it after the first tap */
  opens: (page: Page) => Locator
  /** The endpoint that the second tap must not call */
  mustNotCall: string
}

/**
 * Has a name of its own, outside the list, because the test with the slowly loading calendar needs
 * this one entry.
 */
const appointment: Place = {
  title: '"Edit" doesn’t save the appointment, which would notify the customer',
  async open(page) {
    await openTab(page, 'Appointments')
    await button(page, /Ines Halvard - - Tax return/)
      .first()
      .click()
    return button(page, 'Edit')
  },
  opens: (page) => button(page, 'Update'),
  mustNotCall: 'api/v1/appointment',
}

const places: Place[] = [
  {
    title: '"Next" doesn’t send the blast',
    async open(page) {
      await composeBlast(page, 'Text Blast')
      return button(page, 'Next')
    },
    opens: (page) => button(page, 'Send').first(),
    mustNotCall: 'createTextBlast',
  },
  {
    title: '"Edit" doesn’t save the contact',
    async open(page) {
      await openTab(page, 'Contacts')
      await listRow(page, 'Alasdair Finch').click()
      return button(page, 'Edit')
    },
    opens: (page) => button(page, 'Save'),
    mustNotCall: 'updateContact',
  },
  {
    title: '"Edit" doesn’t save the user',
    async open(page) {
      await manage(page, 'Users')
      await listRow(page, 'Sam Idris').click()
      return button(page, 'Edit')
    },
    opens: (page) => button(page, 'Update'),
    mustNotCall: 'updateUser',
  },
  appointment,
]

/**
 * Stops the page's clock, so that the pauses between taps are exact on a busy machine too. Returns a function that taps
 * the place where the control is now, after a pause.
 */
async function tapsAt(control: Locator) {
  const page = control.page()
  // A trial run waits until the control is visible, at rest and not covered, and scrolls it into
  // view, but doesn't tap. The position read next is therefore the one at which the taps will
  // land.
  await control.tap({ trial: true })
  const { x = 0, y = 0, width = 0, height = 0 } = (await control.boundingBox()) ?? {}
  // The clock can be paused only at a time that isn't already past, so the target lies ten seconds
  // ahead by the page's own time. Ten seconds also pass for the app before the first tap.
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 10_000))
  return async (pauseMs = 0) => {
    await page.clock.runFor(pauseMs)
    // Taps a point and not a locator. A locator would follow its control or wait for it, whereas
    // here the tap has to hit whatever is at this place by now.
    await page.touchscreen.tap(x + width / 2, y + height / 2)
  }
}

/** The writes that an endpoint has received, once the app waits for no reply. */
async function writesTo(page: Page, service: Service, endpoint: string) {
  // The busy overlay goes one frame after the reply, and the page's clock makes no frames by itself.
  const isWaiting = async () => {
    // Every check advances the page's time by 100 ms, and that time adds to the pause before the
    // next tap. Allow for it when choosing pauses around a call to `writesTo`.
    await page.clock.runFor(100)
    return page.getByRole('progressbar', { name: 'Please wait' }).isVisible()
  }
  await expect.poll(isWaiting).toBe(false)
  return (await requestsTo(service, endpoint)).filter(({ method }) => method !== 'GET')
}

for (const { title, open, opens, mustNotCall } of places) {
  test(`a tap on a button that has just appeared in the header: ${title}`, async ({ page, service }) => {
    await page.clock.install()
    await signIn(page, 'owner')
    const tap = await tapsAt(await open(page))
    await tap()
    await expect(opens(page)).toBeVisible()
    // The page's clock stood still while the test waited for the new control, so exactly 700 ms
    // lie between the two taps, however slow the machine is. At this distance the second must not
    // count.
    await tap(700)
    expect(await writesTo(page, service, mustNotCall)).toEqual([])
    // At least 1100 ms of page time have passed since the last tap, 1000 from this pause and 100
    // or more from `writesTo`. The same place must work now, which also proves that the earlier
    // tap had really hit the new button.
    await tap(1000)
    await expect.poll(() => writesTo(page, service, mustNotCall)).toHaveLength(1)
  })
}

test('impatient taps on "Edit" while the appointment is loading don’t save it', async ({ page, service }) => {
  await page.clock.install()
  await signIn(page, 'owner')
  const { open, opens, mustNotCall } = appointment
  const edit = await open(page)
  await expect(edit).toBeVisible()
  // The calendar is then so old that it is refetched before the editor opens.
  await page.clock.fastForward(90_000)
  // Set up before the first tap on "Edit", which is what starts the loading. The editor can't open
  // until the reply is let through, so the four taps that follow all meet the old screen.
  const letCalendarArrive = await delayReply(page, /v1\/appointment/)
  const tap = await tapsAt(edit)
  for (const pauseMs of [0, 400, 400, 400]) await tap(pauseMs)
  await letCalendarArrive()
  await expect(opens(page)).toBeVisible()
  // These two taps fall on "Update", 400 and 950 ms of page time after the editor has appeared.
  // The second follows the first by just 550 ms and belongs to the same run of impatient taps.
  for (const pauseMs of [400, 550]) await tap(pauseMs)
  expect(await writesTo(page, service, mustNotCall)).toEqual([])
})

/**
 * In both places a failure leaves "Send" where it was. A further tap then repeats what the user
 * wanted, unlike the taps above, which hit a button with another meaning.
 */
const sendButtons = [
  {
    title: 'a conversation',
    async open(page: Page) {
      await openChat(page, 'Tobias Renn')
      await message(page).fill('Hello')
    },
  },
  {
    title: 'a preview',
    async open(page: Page) {
      await signIn(page, 'owner')
      await openTab(page, 'Campaigns')
      await press(page, 'Full Preview')
      await page.getByPlaceholder('Mobile Phone').fill('5550100999')
    },
  },
]

for (const { title, open } of sendButtons) {
  test(`whoever keeps tapping "Send" in ${title} after a failure sends again`, async ({ page, service }) => {
    await page.clock.install()
    await open(page)
    const body = { status: 'error', message: 'Not now.' }
    await service.dev('/dev/fault', { path: 'mossgate/sendMessage.json', body })
    const tap = await tapsAt(send(page))
    await tap()
    await expectText(page, 'Not now.')
    // The taps come 400 ms apart, 1600 ms in all. They must lead to one more request, so two with
    // the failed one: not none, because the first tap still counts as recent, and not one for each
    // tap.
    for (let count = 0; count < 4; count++) await tap(400)
    await expect.poll(() => requestsTo(service, 'sendMessage')).toHaveLength(2)
  })
}

test('"Send" works soon after "Stop recording", which it replaces', async ({ page, service }) => {
  await page.clock.install()
  await openChat(page, 'Tobias Renn')
  // Started by keyboard, so that the tap on "Stop recording" is the first one and no earlier tap
  // influences the pause that is tested.
  await button(page, 'Record voice note').press('Enter')
  await expect(page.getByRole('timer')).not.toHaveText('00:00')
  const tap = await tapsAt(button(page, 'Stop recording'))
  await tap()
  await expect(send(page)).toBeVisible()
  // A pause of 600 ms is enough here, although the header buttons above still ignore a tap after
  // 700 ms. A general delay for all new buttons would break this.
  await tap(600)
  await expect.poll(() => requestsTo(service, 'sendMessage')).toHaveLength(1)
})

test('each quick tap on "Next month" counts', async ({ page, today }) => {
  await page.clock.install()
  await openChat(page, 'Tobias Renn')
  await message(page).fill('Later')
  await hold(send(page), button(page, 'Schedule for Later'))
  await press(page, 'Schedule for Later')
  const tap = await tapsAt(button(page, 'Next month'))
  for (let count = 0; count < 5; count++) await tap(100)
  // Five taps must move the calendar by five months. dayjs limits the day to the end of the month,
  // so 30 September plus five months is still February and the comparison holds on any date.
  await expect(page.getByRole('button', { name: /choose a year$/ })).toContainText(
    today.add(5, 'month').format('MMMM YYYY'),
  )
})

for (const pauseMs of [120, 300]) {
  for (const { title, open, opens, mustNotCall } of places) {
    test(`a double tap of ${pauseMs} ms: ${title}`, async ({ page, service }) => {
      await signIn(page, 'owner')
      const control = await open(page)
      await doubleTap(control, pauseMs)
      // Waits for the replacing button to be enabled as well as visible, so that the screen has
      // settled before the requests are counted.
      await expect(opens(page)).toBeEnabled()
      const writes = (await requestsTo(service, mustNotCall)).filter(({ method }) => method !== 'GET')
      expect(writes).toEqual([])
    })
  }

  test(`three taps, ${pauseMs} ms apart: a row’s "Delete" doesn’t also confirm the deletion`, async ({
    page,
    service,
  }) => {
    await page.clock.install()
    await signIn(page, 'owner')
    await openTab(page, 'Contacts')
    const row = listRow(page, 'Alasdair Finch')
    await swipe(page, row, -100)
    const remove = button(page, 'Delete')
    await remove.click()
    // Opens the dialog once just to learn where its "Yes" appears, and leaves it with "No". The
    // position is needed to place it over the row's button below.
    const yes = await button(page, 'Yes').boundingBox()
    await press(page, 'No')
    // The dialog is centred in the window. Change the height so that its "Yes" appears exactly at the row's button.
    const at = await row.boundingBox()
    const { width = 0, height = 0 } = page.viewportSize() ?? {}
    // The dialog is centred, so a window that is lower by twice a distance moves it up by that
    // distance. With "Yes" at 400 and the row at 250, the height shrinks by 300 and "Yes" moves up
    // by 150, to 250.
    await page.setViewportSize({ width, height: height - 2 * ((yes?.y ?? 0) - (at?.y ?? 0)) })
    await swipe(page, row, -100)
    const tap = await tapsAt(remove)
    // The first tap presses the row's "Delete" and opens the dialog. The second and third then
    // land on its "Yes", which must ignore both and leave the dialog open.
    for (const pause of [0, pauseMs, pauseMs]) await tap(pause)
    await expect(button(page, 'Yes')).toBeVisible()
    expect(await requestsTo(service, 'contacts')).toEqual([])
  })

  test(`a double tap of ${pauseMs} ms on a tab opens only that one, also if the bar scrolls in between`, async ({
    page,
  }) => {
    await signIn(page, 'owner')
    // The first and the last one are tapped at the same place, which would be a double tap too without another between.
    for (const name of ['Appointments', 'Contacts', 'Campaigns']) {
      await doubleTap(tab(page, name), pauseMs, 0.9)
      await expect(page.getByRole('tab', { selected: true }).first()).toHaveAccessibleName(name)
    }
  })

  test(`a double tap of ${pauseMs} ms: "Send" doesn’t start the microphone`, async ({ page, service }) => {
    await openChat(page, 'Tobias Renn')
    await message(page).fill('Once')
    await doubleTap(send(page), pauseMs)
    await expect(button(page, 'Record voice note')).toBeVisible()
    // The microphone takes the place of "Send" once the message is gone. A visible timer would
    // mean that the second tap had started a recording.
    await expect(page.getByRole('timer')).toHaveCount(0)
    expect(await requestsTo(service, 'sendMessage')).toHaveLength(1)
    // The button has just appeared at the place of the last tap, but the user has typed since.
    await message(page).fill('And once more')
    // Typing has to lift the protection, or the first of these taps would be ignored. The second
    // one must still not send again, so the total is 2 and not 3.
    await doubleTap(send(page), pauseMs)
    await expect.poll(() => requestsTo(service, 'sendMessage')).toHaveLength(2)
  })
}

// Times, because some of the lists consist of times. They are so many that the lists have to be scrolled: after a
// deletion at the top the next entry moves up to its place, and after one at the end the last entry moves down.
const entries = Array.from({ length: 20 }, (_, minute) => `10:${minute + 10}`)

/**
 * Shows the settings with `list` stored under `name`, together with the other values of the form.
 * Both the reply and the page to open depend on `name`, since the working plan is on a page of its
 * own.
 */
async function openSettings(page: Page, service: Service, name: string, list: unknown) {
  const settings = {
    company_name: 'Harbor Lane',
    company_email: 'desk@quillory.example',
    company_link: 'quillory.example',
    appointment_confirmation_text: 'Thanks',
    [name]: list,
  }
  const system_settings = Object.entries(settings).map((each) => ({ name: each[0], value: each[1] }))
  const body = { status: true, data: { client_id: 1, system_settings } }
  // Replaces just the reply to the GET request. The POST that saves the form still reaches the
  // service, where the test reads it.
  await service.dev('/dev/fault', { path: '/api/v1/setting', method: 'GET', body })
  await switchTo(page, 'Calendar', 'Settings', name === 'company_working_plan' ? 'Business Logic' : 'General')
}

/**
 * `open` ends on the list with its "Delete" buttons, `save` names the buttons that lead from there
 * to the request, in the order of pressing, and `savedBy` holds the method and the endpoint,
 * separated by a space.
 */
const editedLists = [
  {
    title: 'status of appointments',
    async open(page: Page, service: Service) {
      await openSettings(
        page,
        service,
        'appointment_statuses',
        entries.map((name) => ({ name })),
      )
      await press(page, /^Manage Appointment Statuses/)
    },
    save: ['Submit', 'Save'],
    savedBy: 'POST api/v1/setting',
  },
  {
    title: 'override of the confirmation text',
    async open(page: Page, service: Service) {
      const overrides = entries.map((confirmation_text) => ({ confirmation_text }))
      await openSettings(page, service, 'appointment_confirmation_text_overrides', overrides)
      await press(page, /^Overrides/)
    },
    save: ['Close', 'Save'],
    savedBy: 'POST api/v1/setting',
  },
  {
    title: 'break of the working plan',
    async open(page: Page, service: Service) {
      // The breaks differ in their start alone. Their common end, "12:00", is not one of the
      // entries, which run from 10:10 to 10:29, so it can't be mistaken for one.
      const breaks = entries.map((start) => ({ start, end: '12:00' }))
      const plan = JSON.stringify({ monday: { start: '09:00', end: '18:00', breaks } })
      await openSettings(page, service, 'company_working_plan', plan)
    },
    save: ['Save'],
    savedBy: 'POST api/v1/setting',
  },
  {
    title: 'override of a service',
    async open(page: Page, service: Service) {
      const overrides = JSON.stringify(entries.map((start) => ({ start })))
      const numbers = { duration: 20, min_attendees: 1, max_attendees: 1, attendants_number: 1 }
      const data = [{ id: 5, name: 'Notary', ...numbers, attendants_number_overrides: overrides }]
      // The invented service has to be there again if the list is loaded once more before saving.
      // `times` therefore keeps the reply for nine requests.
      await service.dev('/dev/fault', {
        path: '/api/v1/service',
        method: 'GET',
        body: { status: true, data },
        times: 9,
      })
      await switchTo(page, 'Calendar', 'Services')
      await listRow(page, /^Notary/).click()
      await openEditor(page)
    },
    save: ['Update'],
    savedBy: 'PUT api/v1/service',
  },
]

for (const { title, open, save, savedBy } of editedLists) {
  test(`a double tap on "Delete" removes one ${title}`, async ({ page, service }) => {
    await signIn(page, 'owner')
    await openTab(page, 'Appointments')
    await open(page, service)
    const remove = page.getByRole('button', { name: /^Delete/ })
    await doubleTap(remove.first(), 200)
    await doubleTap(remove.last(), 200)
    for (const name of save) await press(page, name)
    const [method, endpoint = ''] = savedBy.split(' ')
    // Finds the entries by searching the request as text, so it works for every form in which the
    // lists are sent, including JSON inside a JSON string. Digits and colons aren't changed by
    // escaping.
    const left = async () => {
      const sent = JSON.stringify(await requestsTo(service, endpoint, method))
      return entries.filter((entry) => sent.includes(entry))
    }
    // Of the 20 entries 18 must be left, 10:11 to 10:28. Had the second tap at the top counted
    // too, 10:11 would be missing, and at the end 10:28.
    await expect.poll(left).toEqual(entries.slice(1, -1))
  })
}

test('a double tap on a day leaves the time that the next page shows in its place', async ({ page }) => {
  await openChat(page, 'Tobias Renn')
  await message(page).fill('Later')
  await hold(send(page), button(page, 'Schedule for Later'))
  await press(page, 'Schedule for Later')
  const time = page.getByRole('radio', { name: /^Time,/ })
  const before = await time.innerText()
  await time.click()
  // Measures the half of the day that is not chosen at present. A stray tap on the chosen one
  // would change nothing and go unnoticed.
  const other = await page.getByRole('radio', { name: before.endsWith('AM') ? 'PM' : 'AM', exact: true }).boundingBox()
  await page.getByRole('radio', { name: /^Date,/ }).click()
  // The next month lies wholly in the future, so none of its days has already passed.
  await press(page, 'Next month')
  const days = page.getByRole('radio', { name: /^\w+ \d+, \d{4}$/ })
  const boxes = await Promise.all((await days.all()).map((day) => day.boundingBox()))
  const apart = boxes.map((box) => Math.hypot((box?.x ?? 0) - (other?.x ?? 0), (box?.y ?? 0) - (other?.y ?? 0)))
  // Picks the day whose corner is nearest to the measured button. The first tap chooses the day
  // and brings the time page, and the second then falls on or close to the button that would
  // change the time.
  await doubleTap(days.nth(apart.indexOf(Math.min(...apart))), 300)
  await expect(days).toHaveCount(0)
  await expect(time).toHaveText(before)
})

test('a double tap on "Send Preview" ends with the success of the first', async ({ page, service }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Campaigns')
  await press(page, 'Full Preview')
  await page.getByPlaceholder('Mobile Phone').fill('5550100999')
  await doubleTap(send(page), 450)
  await expectText(page, 'Message sent successfully')
  // The count of requests alone would miss a second tap that was handled but rejected for want of
  // a number. That would replace the success message with this error.
  await expectNotShown(page, 'Please enter mobile number')
  expect(await requestsTo(service, 'sendMessage')).toHaveLength(1)
})

test('a double tap counts as two taps where users may mean it', async ({ page }) => {
  await signIn(page, 'owner')
  await manage(page, 'Users')
  await listRow(page, 'Sam Idris').click()
  await expect(button(page, 'Edit')).toBeVisible()
  // Both taps must count: the first returns from the user to the list of users, and the second
  // leaves that list for the conversations.
  await doubleTap(button(page, 'Back').last(), 200)
  await expect(listRow(page, 'Tobias Renn')).toBeInViewport()

  await openTab(page, 'Contacts')
  await hold(listRow(page, 'Alasdair Finch'), page.getByRole('checkbox').first())
  const box = page.getByRole('checkbox', { name: 'Alasdair Finch' })
  await expect(box).not.toBeChecked()
  // Two counted taps cancel each other out, while a single one would leave the box checked. The
  // same is tried below from the checked state.
  await doubleTap(box, 200)
  await expect(box).not.toBeChecked()
  await press(page, 'Select All')
  await doubleTap(box, 200)
  await expect(box).toBeChecked()

  await page.goto('/')
  await press(page, 'New Message')
  await field(page, 'Enter name or phone number').fill('5550102213, 5550102290, 5550107193')
  const crosses = page.getByRole('button', { name: /^Remove/ })
  await expect(crosses).toHaveCount(3)
  // After the first cross is tapped, the next one moves into its place and is hit by the second
  // tap. Three recipients therefore become one.
  await doubleTap(crosses.first(), 250)
  await expect(crosses).toHaveCount(1)
  for (const name of ['a.pdf', 'b.pdf']) await attach(page, 'Select File', fileOf(name, 0.1))
  await doubleTap(button(page, 'Remove a.pdf'), 250)
  await expect(button(page, 'Remove b.pdf')).toBeHidden()
})

/** Holds a control by touch until `opens` is there, and then lifts the finger. */
async function holdByTouch(control: Locator, opens: Locator) {
  await control.tap({ trial: true })
  const { x = 0, y = 0 } = (await control.boundingBox()) ?? {}
  // The finger has to go down and up in two separate steps, with the opening of the sheet in
  // between. `tap` does both at once, so the events are sent through Chromium's debugging
  // protocol.
  const device = await control.page().context().newCDPSession(control.page())
  await device.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 20, y: y + 20 }] })
  // This waits until it rests.
  await opens.hover()
  await device.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

test('in a low window, lifting the finger that holds "Send" doesn’t press the "Close" that has appeared there', async ({
  page,
}) => {
  // In a window this low, the sheet reaches over the place where the finger rests, so lifting it
  // happens above "Close".
  await page.setViewportSize({ width: 360, height: 336 })
  await openChat(page, 'Tobias Renn')
  await message(page).fill('Later')
  await holdByTouch(send(page), button(page, 'Close'))
  // This entry belongs to the sheet. It can be pressed only if lifting the finger has not closed
  // it.
  await press(page, 'Schedule for Later')
  await expect(button(page, 'Select')).toBeVisible()
})

test('a press counts even if the page scrolls by itself in the meantime', async ({ page }) => {
  await signIn(page, 'owner')
  await button(page, 'New Message').hover()
  await page.mouse.down()
  // Just the event is sent, and nothing moves under the pointer. An app that took any scroll event
  // for the start of a swipe would drop the press at this point.
  await page.evaluate(() => document.dispatchEvent(new Event('scroll')))
  await page.mouse.up()
  await expect(field(page, 'Enter name or phone number')).toBeVisible()
})

test('lifting the finger that holds a conversation presses nothing in the sheet that has opened over it', async ({
  page,
}) => {
  await page.setViewportSize({ width: 360, height: 640 })
  await signIn(page, 'owner')
  await holdByTouch(row(page, 'Hana Sorrelby'), button(page, 'Block This Number'))
  // Being able to press this entry shows that the sheet is still open and that lifting the finger
  // has not chosen something else in it.
  await press(page, 'Customer Tags')
  await expect(page.getByRole('checkbox').first()).toBeVisible()
})

test('pressing twice before the reply arrives sends one request', async ({ page, service }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await listRow(page, 'Alasdair Finch').click()
  await tapTwice(button(page, 'Edit'))
  // One "Cancel" must lead back to the contact. If both taps had opened an editor, the second one
  // would still cover the "Edit" button.
  await press(page, 'Cancel')
  await expect(button(page, 'Edit')).toBeVisible()
  await press(page, 'Back')

  await page.goto('/')
  await expect(listRow(page, 'Tobias Renn')).toBeVisible()
  await openMenu(page, 'Change Password')
  await page.getByLabel('Current Password').fill('wrong')
  await page.getByLabel('New Password').fill('Harbor-Lane-7')
  await page.getByLabel('Confirm Password').fill('Harbor-Lane-7')
  // The password is wrong, so the form stays open with its button. A second request could
  // therefore be sent if the button didn't ignore the tap while the first is running.
  await tapTwice(button(page, 'Submit'))
  await expect(page.getByText('Your current password is not right.')).toBeVisible()
  expect(await requestsTo(service, 'changePassword')).toHaveLength(1)
})

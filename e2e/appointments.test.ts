/*
 * Browser tests for the appointments tab, covering the calendar, its editors, and the lists of
 * services and categories reached from it. A test signs in, acts through accessible names as a
 * user would, then checks both the screen and the requests that the app sent. The `service`
 * fixture is the link between the two: its recorded requests are read with `requestsTo`, and
 * `service.dev` makes it fail or answer differently. Faults, routes and delays must be set up
 * before the action whose request they are to meet. Dates are worked out from the `today` fixture,
 * so expectations move along with it.
 */
import type { Page } from '@playwright/test'
import type { Dayjs } from 'dayjs'
import {
  button,
  changeReply,
  choose,
  confirmCode,
  expect,
  expectAccessible,
  expectSignedIn,
  expectNotShown,
  field,
  hold,
  holdBack,
  delayReply,
  onTabletToo,
  openEditor,
  openMenu,
  openTab,
  pick,
  pickDate,
  press,
  pressInSheet,
  requestsTo,
  expectText,
  signIn,
  signInAsSupport,
  swipe,
  switchTo,
  test,
} from './fixtures'

/**
 * The text goes into the pattern unescaped, so callers may use `.*` or `(A|B)`, and a literal dot
 * or bracket would need escaping. The match isn't anchored and may find several cards, hence the
 * `first()` and `last()` in the tests. `Ines Halvard - - Tax return` doesn't match a card for
 * `Ines Halvard-Moss`, so the new name proves that an edit was shown.
 */
const card = (page: Page, text: string) => page.getByRole('button', { name: new RegExp(`${text}`) })

/** Today's team lunch. There was one yesterday too, which the agenda may render in advance, above the visible area. */
const lunchToday = (page: Page) => card(page, 'Team lunch').last()

async function openCalendar(page: Page, username = 'owner') {
  await signIn(page, username)
  await openTab(page, 'Appointments')
}

async function display(page: Page, choice: string) {
  await choose(page, 'Display Calendar', choice)
  await press(page, 'Submit')
}

/**
 * The second click is limited to the dialog, so that a button with the same name elsewhere on the
 * page can't be hit.
 */
async function add(page: Page, what: string) {
  await press(page, 'Add New')
  await page.getByRole('dialog').getByRole('button', { name: what }).click()
}

/** Opens the next month in the calendar. Returns its 20th, on which the sample data has no appointments. */
async function findEmptyDay(page: Page, today: Dayjs) {
  // The caller is left with the next month open, which the returned cell needs in order to be
  // found.
  await press(page, today.format('MMMM'))
  await press(page, 'Next month')
  // The month is added before the date is set. Day.js shortens a date that doesn't exist, so 31
  // January becomes the last day of February and then 20 February. The 20th exists in every month,
  // so the result is never in the wrong one.
  const day = today.add(1, 'month').date(20)
  return { day, cell: button(page, day.format('dddd, MMMM D, YYYY')) }
}

test(
  'a first visit shows today and tomorrow, and a chosen provider stays chosen',
  onTabletToo,
  async ({ page, service, today }) => {
    await openCalendar(page)
    await expect(card(page, 'Ines Halvard - - Tax return').first()).toBeInViewport()
    await expect(button(page, today.format('[Add to] dddd, MMMM D'))).toBeInViewport()
    await expect(button(page, today.format('dddd, MMMM D, YYYY'))).toHaveAttribute('aria-pressed', 'true')
    const tomorrow = today.add(1, 'day')
    // On some days of the week, today has more appointments than the agenda renders in advance.
    const nextDay = button(page, tomorrow.format('[Add to] dddd, MMMM D'))
    // The wheel acts on whatever is under the mouse, so the pointer has to be over the agenda
    // before scrolling.
    await card(page, 'Ines Halvard - - Tax return').first().hover()
    // Each try scrolls another 300 pixels and then gives the next day 300 ms to be rendered. The
    // short timeout matters: with the default one, a single try would use up the time meant for
    // further scrolling.
    await expect(async () => {
      await page.mouse.wheel(0, 300)
      await expect(nextDay).toBeAttached({ timeout: 300 })
    }).toPass()
    // Attached doesn't mean visible. Scrolling the date itself into view makes tomorrow the day
    // being looked at, which the month view has to follow by marking tomorrow as pressed.
    await nextDay.evaluate((date) => date.scrollIntoView())
    await expect(card(page, 'Open hour for walk-ins')).toBeInViewport()
    await expect(button(page, tomorrow.format('dddd, MMMM D, YYYY'))).toHaveAttribute('aria-pressed', 'true')
    // For an array, `toMatchObject` also compares the length. So this proves that there was a
    // single request, for all providers and up to five months ahead, and that scrolling to
    // tomorrow caused no other.
    expect(await requestsTo(service, 'api/v1/appointment', 'GET')).toMatchObject([
      { query: { record_id: 'all', end_date: today.add(5, 'month').format('YYYY-MM-DD') } },
    ])

    await display(page, 'Sam Idris')
    await expect(card(page, 'Provider: Sam Idris').first()).toBeVisible()
    // The choice has to reach the server before the reload, which could otherwise cut off the
    // request and bring back the old provider.
    await expect.poll(() => requestsTo(service, 'api/v1/setting/config', 'POST')).toHaveLength(1)
    await page.reload()
    await openTab(page, 'Appointments')
    await expect(button(page, 'Display Calendar, Sam Idris')).toBeVisible()
    await expect(card(page, 'Provider: Sam Idris').first()).toBeVisible()
    await expect(card(page, 'Provider: Nora Pell')).toHaveCount(0)
  },
)

test('the loaded days stay visible when a tapped day can’t be loaded', async ({ page, service, today }) => {
  await openCalendar(page)
  const booked = card(page, 'Ines Halvard - - Tax return').first()
  await expect(booked).toBeInViewport()
  await press(page, today.format('MMMM'))
  await press(page, 'Previous month')
  await press(page, 'Previous month')
  // The delay lets both days be tapped before the first reply. All four requests fail: those for the tapped days, and
  // those that try to load the earlier days again.
  await service.dev('/dev/fault', { path: 'api/v1/appointment', status: 500, delayMs: 1000, times: 4 })
  // The 15th and 16th exist in every month, and two months back they are outside what the first
  // load has brought in.
  for (const day of [15, 16])
    await button(page, today.subtract(2, 'month').date(day).format('dddd, MMMM D, YYYY')).click()
  await expectText(page, 'Something went wrong')
  await expect(booked).toBeInViewport()
  // The selection must return to today, since neither of the tapped days has anything to show.
  await expect(button(page, today.format('dddd, MMMM D, YYYY'))).toHaveAttribute('aria-pressed', 'true')
  // The app goes on trying, so there may be more requests by the time they are counted.
  await expect.poll(async () => (await requestsTo(service, 'api/v1/appointment', 'GET')).length).toBeGreaterThan(4)
  await expect(booked).toBeInViewport()
})

test('the calendar shows the last chosen provider, even if saving the choice fails', async ({ page, service }) => {
  await openCalendar(page)
  await expect(card(page, 'Provider: Nora Pell').first()).toBeVisible()
  // The schedule for Sam Idris is held back until Maya Fenn has been chosen. His reply then
  // arrives late, and must not replace her appointments.
  const release = await delayReply(page, /v1\/appointment\?/)
  await display(page, 'Sam Idris')
  // The first save must have been received before the fault is set, or the fault could hit the
  // choice of Sam Idris instead of the one of Maya Fenn.
  await expect.poll(() => requestsTo(service, 'api/v1/setting/config', 'POST')).toHaveLength(1)
  await service.dev('/dev/fault', { path: 'api/v1/setting/config', method: 'POST', status: 500 })
  await display(page, 'Maya Fenn')
  await expectText(page, 'Something went wrong')
  await release()
  await expect(card(page, 'Provider: Maya Fenn').first()).toBeVisible()
  await expect(card(page, 'Provider: Sam Idris')).toHaveCount(0)

  // After a failed write the schedule is fetched again, but not the saved choice, which is older than the user's.
  await service.dev('/dev/fault', { path: 'api/v1/appointment', method: 'DELETE', status: 500 })
  await hold(card(page, 'Provider: Maya Fenn').first())
  await pressInSheet(page, 'Delete')
  // The wait starts before the press and is awaited after it. If it started afterwards, a quick
  // reply could be missed and the test would hang until its timeout.
  const refetched = page.waitForResponse(/v1\/appointment\?/)
  await press(page, 'Yes')
  await refetched
  // One read of the setting in the whole test means that the failed delete didn't fetch it again.
  // A second read would bring back Sam Idris, the last choice that was saved.
  expect(await requestsTo(service, 'api/v1/setting/config', 'GET')).toHaveLength(1)
  await expect(button(page, 'Display Calendar, Maya Fenn')).toBeVisible()
})

test('a manager can see only the saved provider’s calendar, even if the list of providers fails to load', async ({
  page,
  service,
}) => {
  const path = 'api/v1/setting/config'
  // Both faults are set before signing in, so that no early request for the providers or the
  // setting can get past them.
  await service.dev('/dev/fault', { path: 'api/v1/provider', status: 500, times: 5 })
  await service.dev('/dev/fault', { path, status: 500 })
  await signIn(page, 'mfa')
  await confirmCode(page, 'mobile number')
  await openTab(page, 'Appointments')
  await expect(page.getByText('The calendar couldn’t be loaded')).toBeVisible()
  // Without the saved provider, the app can't know whose calendar a manager may see, so it must
  // not ask for any appointments at all.
  expect(await requestsTo(service, 'api/v1/appointment', 'GET')).toEqual([])

  // This time the fault supplies a successful reply with a chosen provider, so Try Again can get
  // past the setting while the list of providers is still failing.
  await service.dev('/dev/fault', { path, body: { status: true, data: { filterType: 'provider', filterItem: 7 } } })
  await press(page, 'Try Again')
  // With no list to look the name up in, the label falls back to the number from the setting. The
  // button is disabled because a manager can't switch to another provider.
  await expect(button(page, 'Display Calendar, Provider 7')).toBeDisabled()
  await expect
    .poll(() => requestsTo(service, 'api/v1/appointment', 'GET'))
    .toMatchObject([{ query: { record_id: '7' } }])
})

test(
  'an appointment is booked by a long press, viewed, edited twice and deleted',
  onTabletToo,
  async ({ page, service, today }) => {
    await openCalendar(page)
    const { day, cell } = await findEmptyDay(page, today)
    await hold(cell, button(page, 'Save'))
    // The long press fills in the times as well as the day. The card below shows 12:15 AM, so this
    // end is an hour after the start.
    await expect(button(page, `End Date / Time, ${day.format('MM/DD/YYYY')} 01:15 AM`)).toBeVisible()
    // Saving without a provider must be refused with a message and leave the form open, because
    // the test goes on filling it in.
    await press(page, 'Save')
    await expectText(page, 'Please select provider')
    await choose(page, 'Provider', 'Sam Idris')
    // The button's name also contains its current value after the comma, so only the beginning is
    // matched.
    await press(page, /^Customer Details, /)
    await page.getByRole('searchbox', { name: 'Customer Search' }).fill('okafor')
    // Waiting for a single row makes sure that the search has taken effect before a customer is
    // picked.
    await expect(page.getByRole('radio')).toHaveCount(1)
    await page.getByRole('radio', { name: 'Anselm Okafor' }).click()
    await expect(field(page, 'Phone (Mobile)')).toHaveValue('(555) 010-7716')
    await expectAccessible(page)
    await press(page, 'Save')

    const booked = card(page, 'Anselm Okafor - - .*12:15 AM')
    await expect(booked).toBeInViewport()
    await booked.click()
    await press(page, 'Edit')
    await choose(page, 'Service', 'Tax planning')
    await field(page, 'City').fill('Millbrook')
    await press(page, 'Update')
    // A field that can no longer be edited shows that the update has finished and the page is back
    // to viewing. Without this wait, the next step could still act on the old editor.
    await expect(field(page, 'City')).not.toBeEditable()
    await expect(field(page, 'City')).toHaveValue('Millbrook')
    await openEditor(page)
    await choose(page, 'Status', 'Confirmed')
    await press(page, 'Update')
    await expect(button(page, 'Status, Confirmed')).toBeDisabled()
    await press(page, 'Back')
    await expect(booked).toContainText(/Tax planning.*Confirmed/)
    const [created] = await requestsTo(service, 'api/v1/appointment', 'POST')
    // The first update is skipped. The second one changed only the status, so finding the city and
    // the customer's id in it proves that the second editor started from the saved data, and that
    // the appointment still belongs to the customer created with it.
    const [, second] = await requestsTo(service, 'api/v1/appointment', 'PUT')
    const { customer_id } = (created as { body: { customer_data: { customer_id: string } } }).body.customer_data
    expect(second?.body).toMatchObject({ customer_data: { city: 'Millbrook', customer_id } })

    await hold(booked)
    await press(page, 'Delete')
    await press(page, 'Yes')
    await expect(button(page, day.format('[Nothing on] dddd, MMMM D'))).toBeInViewport()
  },
)

test(
  'edits made while the statuses and customers are still loading are saved',
  onTabletToo,
  async ({ page, service, today }) => {
    await openCalendar(page)
    let release = () => {}
    // A promise runs its callback at once, so `release` is already the real function when this
    // line is done. The empty function above only gives the variable a value until then.
    const released = new Promise<void>((resolve) => (release = resolve))
    // The server sends only the first 20 customers. In a business with more, Ines may not be among them.
    await changeReply(page, /v1\/customer\?/, ({ data, ...reply }) => ({
      ...reply,
      data: (data as { first_name: string }[]).filter(({ first_name }) => first_name !== 'Ines'),
    }))
    // Playwright tries the handler that was registered last first, and `fallback` passes the
    // request on to earlier ones. So replies are held here and any earlier handling still applies.
    // The pattern needs the question mark right after `setting`, which leaves `setting/config`
    // alone.
    await page.route(/v1\/(setting|customer)\?/, (route) => released.then(() => route.fallback()))
    await hold(card(page, 'Ines Halvard - - Tax return').first())
    await press(page, 'Edit')
    await field(page, 'Last Name').fill('Halvard-Moss')
    await press(page, /^End Date/)
    await pickDate(page, { time: '11:45 AM' })
    release()
    await press(page, /^Customer Details, Ines Halvard/)
    // Another customer in view proves that the list has loaded. Ines was filtered out of the
    // reply, so she can only be offered because the appointment already has her as its customer.
    await expect(page.getByRole('radio', { name: 'Tobias Renn' })).toBeVisible()
    await pick(page, 'Ines Halvard')
    // The list has to be closed before going on, and a row of it that has disappeared shows that.
    await expect(page.getByRole('radio', { name: 'Tobias Renn' })).toBeHidden()
    await expect(button(page, 'Status, Confirmed')).toBeVisible()
    await press(page, 'Update')

    await expect(card(page, 'Ines Halvard-Moss - - Tax return.*11:45 AM')).toBeVisible()
    // The status was never touched, and its options arrived only after editing had begun. The
    // update must still contain it, together with some customer id, or saving would lose both.
    expect(await requestsTo(service, 'api/v1/appointment', 'PUT')).toMatchObject([
      { body: { appointment_data: { status: 'Confirmed' }, customer_data: { customer_id: expect.anything() } } },
    ])
    // After a save, only the appointment's day is loaded again, also when the calendar is back in view.
    await card(page, 'Ines Halvard-Moss - - Tax return').click()
    await expect(button(page, 'Edit')).toBeVisible()
    const day = today.format('YYYY-MM-DD')
    // The empty object matches the first load, whatever it asked for. The second entry has the
    // same start and end, and the array's length rules out a third request.
    expect(await requestsTo(service, 'api/v1/appointment', 'GET')).toMatchObject([
      {},
      { query: { start_date: day, end_date: day } },
    ])
  },
)

test(
  'a free period keeps its type, and opens in the editor for periods',
  onTabletToo,
  async ({ page, service, today }) => {
    await openCalendar(page)
    const { day, cell } = await findEmptyDay(page, today)
    await cell.click()
    await press(page, day.format('[Nothing on] dddd, MMMM D'))
    await press(page, 'New Busy Time')
    await choose(page, 'Provider', 'Maya Fenn')
    await choose(page, 'Type', 'Free')
    await press(page, 'Save')

    await card(page, 'Type: Free').click()
    await press(page, 'Edit')
    // The type is Free, yet the editor is the one for busy times. Choosing the editor by type
    // alone would open the wrong one.
    await expect(page.getByRole('heading', { name: 'Edit Busy Time' })).toBeVisible()
    await field(page, 'Notes').fill('Back from leave')
    await press(page, 'Update')
    await expect(button(page, 'Type, Free')).toBeDisabled()
    await press(page, 'Back')
    await expect(card(page, 'Type: Free')).toContainText('Back from leave')
    // A period must not be saved through the endpoint for appointments, so no update may show up
    // there.
    expect(await requestsTo(service, 'api/v1/appointment', 'PUT')).toEqual([])
  },
)

test('a saved appointment and a long absence stay visible if the server leaves them out of a single day', async ({
  page,
}) => {
  await openCalendar(page)
  await expect(lunchToday(page)).toBeInViewport()
  // The route is added after the first load, which covers several months and has filled the
  // agenda. From here on, a request whose start and end are the same day gets an empty reply, and
  // longer ranges go through.
  await page.route(/v1\/appointment\?/, (route) => {
    const { searchParams: days } = new URL(route.request().url())
    const isOneDay = days.get('start_date') === days.get('end_date')
    return isOneDay
      ? route.fulfill({ json: { status: true, data: { appointments: [], unavailables: [] } } })
      : route.fallback()
  })
  await hold(card(page, 'Ines Halvard - - Tax return').first())
  await press(page, 'Edit')
  await field(page, 'Last Name').fill('Halvard-Moss')
  await press(page, 'Update')
  // The reply for the day after saving has no entries, so this card can only come from what the
  // app kept of the save itself.
  await expect(card(page, 'Ines Halvard-Moss - - Tax return')).toBeVisible()
  await expect(lunchToday(page)).toBeInViewport()
})

test('an appointment that is moved to another day keeps its length, until its end is changed too', async ({
  page,
  service,
  today,
}) => {
  await openCalendar(page)
  await hold(card(page, 'Ines Halvard - - Tax return').first())
  await press(page, 'Edit')
  const [day, nextDay] = [3, 4].map((days) => today.add(days, 'day'))
  await press(page, /^Start Date/)
  await pickDate(page, { day: day?.format('YYYY-MM-DD'), time: '11:30 PM' })
  // The appointment lasts an hour, so moving its start to 11:30 PM pushes the end past midnight to
  // 12:30 AM on the following day.
  await press(page, `End Date / Time, ${nextDay?.format('MM/DD/YYYY')} 12:30 AM`)
  // Only the time is picked, so the end stays on the following day. It is now 75 minutes after the
  // start, and the app must not set it back to an hour.
  await pickDate(page, { time: '12:45 AM' })
  await press(page, 'Update')
  // The message shows that the save is done, so the request is sure to have been recorded before
  // it is read.
  await expectText(page, 'Appointment updated successfully.')
  const start_datetime = day?.format('YYYY-MM-DD 23:30:00')
  const end_datetime = nextDay?.format('YYYY-MM-DD 00:45:00')
  expect(await requestsTo(service, 'api/v1/appointment', 'PUT')).toMatchObject([
    { body: { appointment_data: { start_datetime, end_datetime } } },
  ])
})

test('a busy time that is moved to a day that isn’t loaded selects that day, and keeps its length', async ({
  page,
  today,
}) => {
  await openCalendar(page)
  const day = today.add(1, 'year')
  await hold(card(page, 'Team lunch').first())
  await press(page, 'Edit')
  await press(page, /^Start Date/)
  await pickDate(page, { day: day.format('YYYY-MM-DD') })
  // Only the day was changed, so the end has to move along by the same year and keep its time.
  await expect(button(page, `End Date / Time, ${day.format('MM/DD/YYYY')} 12:30 PM`)).toBeVisible()
  await press(page, 'Update')
  await expect(button(page, day.format('dddd, MMMM D, YYYY'))).toHaveAttribute('aria-pressed', 'true')
  // There is no `first()` here, so this also fails if more than one lunch is rendered.
  await expect(card(page, 'Team lunch')).toBeInViewport()
})

test('a second edit right after a save waits only for the appointment’s day', async ({ page, service, today }) => {
  await openCalendar(page)
  await card(page, 'Ines Halvard - - Tax return').first().click()
  await press(page, 'Edit')
  await field(page, 'Last Name').fill('Halvard-Moss')
  // The first load ends five months ahead, so an end date of today matches just the reload of the
  // appointment's day that follows the save.
  const letDayArrive = await delayReply(page, new RegExp(today.format('[end_date=]YYYY-MM-DD')))
  await press(page, 'Update')
  // Edit is pressed while that reload is still held back. The editor may open only once the day
  // has arrived, or it could start from the old name.
  await press(page, 'Edit')
  await letDayArrive()
  await expect(button(page, 'Update')).toBeVisible()
  await expect(field(page, 'Last Name')).toHaveValue('Halvard-Moss')
  // The first load and the one for the day make two. A third would mean that the second edit had
  // waited for more than it needs.
  expect(await requestsTo(service, 'api/v1/appointment', 'GET')).toHaveLength(2)
})

test('after two changes in a row, the calendar waits until it has both', async ({ page, today }) => {
  await openCalendar(page)
  const letDayArrive = await delayReply(page, new RegExp(today.format('[end_date=]YYYY-MM-DD')))
  const addBusyTime = async (notes: string) => {
    await add(page, 'New Busy Time')
    await choose(page, 'Provider', 'Maya Fenn')
    await field(page, 'Notes').fill(notes)
    await press(page, 'Save')
    // The editor has closed once Save is gone. Without this, the next call could press buttons of
    // the editor that is still open.
    await expect(button(page, 'Save')).toHaveCount(0)
  }
  await addBusyTime('Stocktaking')
  // The first reload is already waiting at this point. The requests after the second change are
  // held separately, so the older reply can be let through on its own.
  const letAllArrive = await holdBack(page, /v1\/appointment\?/)
  await addBusyTime('Fire drill')
  await letDayArrive()
  // This day still lacks the second change, so its entries can't be opened.
  await lunchToday(page).click({ force: true })
  await press(page, 'Add New')
  await press(page, 'Close')
  letAllArrive()
  await expect(card(page, 'Fire drill')).toBeVisible()
})

test('a new service with a weekly override is offered for appointments', onTabletToo, async ({ page, service }) => {
  await openCalendar(page)
  await switchTo(page, 'Calendar', 'Services')
  await expect(button(page, 'Services')).toBeVisible()
  await add(page, 'New Service')
  await field(page, 'Name').fill('Saturday clinic')
  await press(page, 'Save')
  await expectText(page, 'Please fill required fields.')
  // All four numbers are required. The earlier attempt with just a name was refused.
  for (const name of [
    'Duration (Minutes)',
    'Minimum Attendees',
    'Maximum Attendees',
    'Number of Simultaneous Appointments',
  ])
    await field(page, name).fill('2')

  await press(page, 'Add Override')
  const dialog = page.getByRole('dialog', { name: 'Simultaneous Appointments Override' })
  await dialog.getByRole('button', { name: /^Availabilities Type/ }).click()
  await dialog.getByRole('radio', { name: 'Monday' }).click()
  await press(page, 'Start time')
  await pickDate(page, { time: '9:00 AM' })
  await press(page, 'End time')
  await pickDate(page, { time: '5:00 PM' })
  await dialog.getByRole('textbox').fill('3')
  // The form behind the dialog has a button with the same name, the one that opened it, so the
  // search is limited to the dialog.
  await dialog.getByRole('button', { name: 'Add Override' }).click()
  await expect(dialog).toBeHidden()
  await press(page, 'Edit')
  await dialog.getByRole('textbox').fill('4')
  await dialog.getByRole('button', { name: 'Update' }).click()
  await press(page, 'Save')
  await expectText(page, 'Service added successfully.')
  // The overrides are sent as one JSON string, so the order of keys and the spacing count,
  // including the two spaces before the end time. The number is 4 rather than 3 because the
  // override was edited before the service was saved.
  const attendants_number_overrides =
    '[{"start":"Monday 09:00 AM","end":"Monday  05:00 PM","attendants_number":"4","is_day":true}]'
  expect(await requestsTo(service, 'api/v1/service', 'POST')).toMatchObject([{ body: { attendants_number_overrides } }])

  await switchTo(page, 'Services', 'Calendar')
  await expect(button(page, 'Calendar')).toBeVisible()
  await add(page, 'New Appointment')
  await choose(page, 'Service', 'Saturday clinic')
  // The new service can be chosen without a page reload, so the appointment form must not rely on
  // a list of services from before it was added.
  await expect(button(page, 'Service, Saturday clinic')).toBeVisible()
})

test('an edited service keeps its category and unknown fields of its override when the categories fail to load', async ({
  page,
  service,
}) => {
  await openCalendar(page)
  await expect(card(page, 'Provider: Nora Pell').first()).toBeVisible()
  const override = {
    start: 'Friday 01:00 PM',
    end: 'Friday  03:00 PM',
    attendants_number: '2',
    is_day: true,
    room: 'B',
  }
  const numbers = { duration: 20, min_attendees: 1, max_attendees: 1, attendants_number: 1 }
  const stored = {
    id: 5,
    name: 'Notary',
    ...numbers,
    category_id: 77,
    attendants_number_overrides: JSON.stringify([override]),
  }
  // Only the list is replaced, so the service exists on the screen but not on the server. That is
  // why the update is refused further down, while its body can still be read.
  await page.route(/v1\/service\?.*page=1/, (route) => route.fulfill({ json: { status: true, data: [stored] } }))
  await service.dev('/dev/fault', { path: 'api/v1/service_category', status: 500, times: 9 })
  await switchTo(page, 'Calendar', 'Services')
  await expect(button(page, 'Services')).toBeVisible()
  await swipe(page, page.getByRole('link', { name: /^Notary/ }), 120)
  await press(page, 'Edit')
  // With no categories to look up, the number is shown as the label. It must still be sent, or
  // saving would take the service out of its category.
  await expect(button(page, 'Category, 77')).toBeVisible()
  // This Edit belongs to the override, as the form for the service is already open.
  await press(page, 'Edit')
  await page.getByRole('dialog').getByRole('textbox').fill('6')
  await page.getByRole('dialog').getByRole('button', { name: 'Update' }).click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await press(page, 'Update')

  await expectText(page, 'This service no longer exists.')
  await expect(field(page, 'Name')).toHaveValue('Notary')
  // Spreading first and then overwriting keeps the key in its place, so the string has the
  // original order and `room` is still at the end.
  const attendants_number_overrides = JSON.stringify([{ ...override, attendants_number: '6' }])
  expect(await requestsTo(service, 'api/v1/service', 'PUT')).toMatchObject([
    { body: { id_service_categories: '77', attendants_number_overrides } },
  ])
})

test('the list of services loads all pages, with no row missing after a delete', onTabletToo, async ({ page }) => {
  await openCalendar(page)
  await switchTo(page, 'Calendar', 'Services')
  await expect(button(page, 'Services')).toBeVisible()
  // A negative distance uncovers Delete, while the positive one in the test before uncovers Edit.
  await swipe(page, page.getByRole('link', { name: /^Joint tax return/ }), -120)
  await press(page, 'Delete')
  await press(page, 'Yes')
  await expectText(page, 'Service deleted successfully.')

  // Names are gathered over many scrolls, because rows outside the visible area may not be
  // rendered. The set ignores rows that are seen twice. If pages held ten rows, a delete on the
  // first would move the old eleventh to tenth place, and a second page loaded from the server's
  // new order would skip it. The total of 24 would then not be reached.
  const seen = new Set<string>()
  await page.getByText('15 Minutes').first().hover()
  await expect
    .poll(async () => {
      const rows = await page.getByRole('link', { name: /Minutes$/ }).allInnerTexts()
      for (const row of rows) seen.add(row.split('\n')[0] ?? '')
      await page.mouse.wheel(0, 400)
      return seen.size
    })
    .toBe(24)
  expect(seen).not.toContain('Joint tax return')
})

test('a refused request for a page past the end keeps the rows, even just after a delete', async ({
  page,
  service,
}) => {
  await openCalendar(page)
  await switchTo(page, 'Calendar', 'Services')
  const rows = page.getByRole('link', { name: /Minutes$/ })
  await page.getByRole('searchbox').fill('et')
  await expect(rows).toHaveCount(11)
  await swipe(page, page.getByRole('link', { name: /^Amended return/ }), -120)
  await press(page, 'Delete')
  await press(page, 'Yes')
  await expectText(page, 'Service deleted successfully.')
  await expect(rows).toHaveCount(10)
  await expect(button(page, 'Show More')).toHaveCount(0)
  await expectNotShown(page, 'There are no more entries.')

  await page.getByRole('searchbox').fill('in')
  // Both searches give ten rows, so the count can't tell them apart. `Tax planning` contains `in`
  // but not `et`, which makes it proof that the new results are on the screen.
  await expect(rows.filter({ hasText: 'Tax planning' })).toBeVisible()
  const searches = async () => (await requestsTo(service, 'api/v1/service')).map(({ query }) => query)
  // A first page of ten rows doesn't reveal whether there are more, so the app asks for page 2.
  // The checks below mean something only after that request has been made.
  await expect.poll(searches).toContainEqual(expect.objectContaining({ search: 'in', page: '2' }))
  await expect(rows).toHaveCount(10)
  await expect(button(page, 'Show More')).toHaveCount(0)
  await expectNotShown(page, 'There are no more entries.')
})

test('a category is added, found and changed, while the other tab keeps its search', async ({ page, service }) => {
  await openCalendar(page)
  await switchTo(page, 'Calendar', 'Services')
  await expect(button(page, 'Services')).toBeVisible()
  await page.getByRole('searchbox').fill('payroll')
  await add(page, 'New Categories')
  // The spaces around the name are typed on purpose, as the category must still be found by its
  // plain name.
  await field(page, 'Name').fill(' Estates ')
  await press(page, 'Save')
  await page.getByRole('searchbox').fill('est')
  await page.getByRole('link', { name: 'Estates' }).click()
  await press(page, 'Edit')
  await field(page, 'Name').fill('Estates and trusts')
  await press(page, 'Update')
  // With an array, `toHaveText` checks the number of links too, so no other category may be left
  // in the results.
  await expect(page.getByRole('link')).toHaveText(['Estates and trusts'])
  const [update] = await requestsTo(service, 'api/v1/service_category', 'PUT')
  // Unlike `toMatchObject`, `toEqual` allows no further fields, so the update consists of exactly
  // the id, as a string, and the name.
  expect(update?.body).toEqual({ id: expect.any(String), name: 'Estates and trusts' })

  await openTab(page, 'Services')
  // These two rows are the result for `payroll`, typed before the category was added. The search
  // for `est` in the other tab must not have replaced it.
  await expect(page.getByRole('link')).toHaveText([/Payroll set-up/, /Payroll review/])
})

test(
  'a support user who selects two clients sees only the calendar of the first',
  onTabletToo,
  async ({ page, service }) => {
    await signInAsSupport(page)
    await openTab(page, 'Appointments')
    await display(page, 'Sam Idris')
    await expect(card(page, 'Provider: Sam Idris').first()).toBeVisible()

    await openMenu(page, 'Select Clients (1 Selected)')
    await press(page, 'Select All')
    // The search narrows the list after everything was selected, so Deselect All is meant to drop
    // just the matching clients and leave the others selected.
    await page.getByPlaceholder('Search Clients...').fill('Harbor')
    await press(page, 'Deselect All')
    await press(page, 'Submit')
    await expectSignedIn(page)
    await openTab(page, 'Appointments')
    // Any of the three providers will do, since the test doesn't depend on whose appointment comes
    // first.
    await expect(card(page, 'Provider: (Amara Voss|Tomas Ekberg|Lena Okoro)').first()).toBeVisible()
    // Sam Idris was chosen under the previous client, and that choice must not carry over to the
    // new one.
    await expect(page.getByText(/Sam Idris/)).toHaveCount(0)
    await add(page, 'New Appointment')
    await expect(button(page, 'Service, Check-up')).toBeVisible()
    // The requests are turned into text so that the name is found wherever it might appear in
    // them.
    expect(JSON.stringify(await requestsTo(service, 'api/v1/appointment', 'GET'))).not.toMatch(/clientId/)
  },
)

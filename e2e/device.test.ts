/*
 * Drives the app in a browser with what a phone would hand it: notifications, quick actions, voice
 * shortcuts and shared content. A record reaches the app either at its start, in the `launch`
 * parameter of the address, or through `fromOutside` while a page is already open. What the app
 * hands back to the device is read from an object on the window, and what it asked of the server
 * from the requests that the service has kept. Faults and delayed replies must be set up before
 * the step that causes the request, and request counts include what signing in has sent.
 */
import { readFileSync } from 'node:fs'
import type { Locator, Page } from '@playwright/test'
import dayjs from 'dayjs'
import type { system } from '../src/platform/toSystem.web'
import {
  addClient,
  bubble,
  delayReply,
  expect,
  expectAccessible,
  expectSignedIn,
  expectText,
  fromOutside,
  goBack,
  heading,
  logIn,
  message,
  onTabletToo,
  openChat,
  openMenu,
  openTab,
  press,
  pressInSheet,
  requestsTo,
  row,
  signIn,
  signInAsSupport,
  signOut,
  tab,
  test,
  tobias,
  voice,
} from './fixtures'

/**
 * The JSON has to be percent-encoded because names, numbers and base64 pictures contain `&`, `+`
 * and `=`, which would otherwise end or change the parameter. `goto` loads the page anew, so this
 * is a cold start, unlike `fromOutside`.
 */
const launchWith = (page: Page, record: object) => page.goto(`/?launch=${encodeURIComponent(JSON.stringify(record))}`)

/**
 * `evaluate` returns a serialized copy, so the result is a snapshot that doesn't follow later
 * changes. Callers that wait for a change therefore call this again inside `expect.poll`. The
 * import of `system` is type-only and serves just this cast.
 */
const handedOver = (page: Page) =>
  page.evaluate(() => (window as unknown as { quillorySystem: typeof system }).quillorySystem)

/**
 * Sends just the event. The page was not hidden before, so `document.visibilityState` keeps its
 * value, and a listener runs as if the user had come back to a visible app.
 */
const returnToApp = (page: Page) => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))

/**
 * The tags are deliberately not JSON, while another test below passes a JSON array as a string.
 * The tests that use this record thus also need the app to open a conversation whose tags can't be
 * parsed.
 */
const ines = { push: { customerNumber: '(555) 010-2213', customerFullName: 'Ines Halvard', tags: 'no list' } }

const pushSwitch = (page: Page) => page.getByRole('switch', { name: 'Notifications' })
const reminder = (page: Page) => page.getByRole('dialog', { name: 'Turn on Notifications for Quillory' })

/**
 * Waits for the signed-in screen before it returns, so that a record sent right afterwards meets a
 * running session and not the login form.
 */
async function start(page: Page, as = 'owner') {
  await signIn(page, as)
  await expectSignedIn(page)
}

test(
  'a notification that starts the app opens its conversation, but not again after a reload',
  onTabletToo,
  async ({ page }) => {
    await start(page)
    await launchWith(page, ines)
    await expect(heading(page, 'Ines Halvard')).toBeVisible()
    await expect(message(page)).toBeVisible()
    await page.reload()
    // The list has to be there first. On a page that is still blank after the reload, the next
    // check for a hidden field would pass at once and prove nothing.
    await expect(row(page, 'Ines Halvard')).toBeVisible()
    await expect(message(page)).toBeHidden()
  },
)

test('a notification replaces the open conversation, which keeps its draft', onTabletToo, async ({ page }) => {
  await openChat(page, 'Ines Halvard')
  await message(page).fill('Half a thought')
  // This record has no number, so there is no conversation to open. The valid one after it shows
  // that the app still handles notifications.
  await fromOutside(page, { push: { customerFullName: 'Nobody' } })
  await fromOutside(page, tobias)
  await expect(heading(page, 'Tobias Renn')).toBeVisible()
  // An empty field shows that the draft stayed with its own conversation instead of moving along
  // into the one that replaced it.
  await expect(message(page)).toHaveValue('')
  await fromOutside(page, ines)
  await expect(message(page)).toHaveValue('Half a thought')
  // Three conversations have been opened in a row by now, yet a single step back must reach the
  // list. It would end in another conversation if they were stacked instead of replaced.
  await goBack(page)
  await expect(row(page, 'Ines Halvard')).toBeVisible()
  await expect(message(page)).toBeHidden()
})

test('the name and tags in a notification are shown only until the server’s reply arrives', async ({ page }) => {
  await start(page)
  // Has to be in place before the notification arrives, because opening the conversation requests
  // the history. Until `release` is called, the screen has nothing but the notification's own data
  // to show.
  const release = await delayReply(page, /getConversationHistory/)
  const tags = '[{"tagId":1,"tagName":"Trusted"}]'
  await fromOutside(page, { push: { customerNumber: '(555) 010-9999', customerFullName: 'Your Bank', tags } })
  await expect(heading(page, 'Your Bank')).toBeVisible()
  await expect(page.getByText('Trusted')).toBeVisible()
  await release()
  await expect(heading(page, 'Your Bank')).toBeHidden()
  await expect(page.getByText('Trusted')).toBeHidden()
  // The number is what remains of the notification after the reply: name and tags give way to the
  // server's data, but the conversation is still the one for this number.
  await expect(page.getByRole('button', { name: 'Call (555) 010-9999' })).toBeVisible()
})

test(
  'a notification opens its conversation from another tab, a sheet and a full-screen page',
  onTabletToo,
  async ({ page }) => {
    await start(page)
    await openTab(page, 'Campaigns')
    await press(page, 'Profile')
    // Makes sure that the sheet is open before the notification comes. Otherwise the later check
    // that no dialog is visible could pass without anything having been closed.
    await expect(pushSwitch(page)).toBeVisible()
    await fromOutside(page, ines)
    await expect(heading(page, 'Ines Halvard')).toBeVisible()
    await expect(page.getByRole('dialog')).toBeHidden()

    await goBack(page)
    await openMenu(page, 'Add to Siri')
    await expect(heading(page, 'Add to Siri')).toBeVisible()
    await fromOutside(page, tobias)
    await expect(heading(page, 'Tobias Renn')).toBeVisible()
  },
)

test('for support users, a notification’s office determines its client', async ({ page, service }) => {
  await signInAsSupport(page)
  await expect.poll(() => requestsTo(service, 'subscribe')).toHaveLength(1)
  // The fallback to an empty object lets a missing request fail in the comparison below, with both
  // values undefined, instead of as a TypeError here.
  const { loginForClient, clientIds } = (await requestsTo(service, 'subscribe'))[0]?.query ?? {}
  expect([loginForClient, clientIds]).toEqual(['48213', '48213'])

  // An office that belongs to none of the selected clients must open nothing. The array in the
  // last check of this test has one entry, and `toMatchObject` also compares lengths, so a history
  // request caused by this record would make it fail.
  await fromOutside(page, { push: { ...ines.push, officeId: 999 } })
  await expectText(page, 'belongs to a client that isn’t selected')
  await fromOutside(page, { push: { ...ines.push, officeId: 11 } })
  await expect
    .poll(() => requestsTo(service, 'getConversationHistory'))
    .toMatchObject([{ query: { clientId: '48213' } }])
})

test(
  'a notification without an office opens its number’s conversation, or lists them if there are several',
  onTabletToo,
  async ({ page, service }) => {
    await signInAsSupport(page)
    await addClient(page, 'Bright Paws')
    await expect(row(page, 'Ines Halvard')).toBeVisible()
    await fromOutside(page, ines)
    await expect(heading(page, 'Ines Halvard')).toBeVisible()
    await expect
      .poll(() => requestsTo(service, 'getConversationHistory'))
      .toMatchObject([{ query: { clientId: '48213' } }])

    // The number arrives with country code and punctuation, and the search field must show its ten
    // digits: "+1 (555) 010-3316" becomes "5550103316". The absence of the other row then shows
    // that the list is really filtered.
    await fromOutside(page, { push: { customerNumber: '+1 (555) 010-3316' } })
    await expect(page.getByPlaceholder('Search contact')).toHaveValue('5550103316')
    await expect(row(page, 'Ines Halvard')).toBeHidden()
    await expect(row(page, 'Priya Castellanos')).toBeVisible()
    await row(page, 'Priya & Biscuit').click()
    // The history of the first conversation was requested earlier in this test, under client
    // 48213, so just the latest request is compared. It must carry the client of the row that was
    // clicked.
    await expect
      .poll(async () => (await requestsTo(service, 'getConversationHistory')).at(-1))
      .toMatchObject({ query: { clientId: '48590' } })
  },
)

test('the shortcut to a new text blast asks support users to choose the client', async ({ page }) => {
  await signInAsSupport(page)
  await addClient(page, 'Bright Paws')
  await fromOutside(page, voice('NewTextBlast'))
  await page.getByRole('radio', { name: 'Bright Paws' }).click()
  await press(page, 'Submit')
  await press(page, 'Send to')
  // Waiting for a tag of the chosen client first gives the count of zero below its meaning, since
  // an unfinished list would contain no "VIP" either.
  await expect(page.getByRole('checkbox', { name: 'Dog' })).toBeVisible()
  await expect(page.getByRole('checkbox', { name: 'VIP' })).toHaveCount(0)
})

test('signing out removes the user’s data from the device', onTabletToo, async ({ page, service }) => {
  await start(page)
  // The badge has to be above zero before signing out. If it were zero all along, the check for
  // `badge: 0` further down would pass without anything having been cleared.
  await expect.poll(async () => (await handedOver(page)).badge).toBeGreaterThan(0)
  await expect.poll(() => requestsTo(service, 'subscribe')).toHaveLength(1)
  await signOut(page)
  const [subscribed] = await requestsTo(service, 'subscribe')
  // Unsubscribing must name the same device token that was subscribed, or the server would go on
  // sending notifications to this device.
  await expect
    .poll(() => requestsTo(service, 'unsubscribe'))
    .toMatchObject([{ query: { deviceToken: subscribed?.query.deviceToken } }])
  await expect.poll(() => handedOver(page)).toMatchObject({ quickActions: [], badge: 0 })

  // Two records arrive while nobody is signed in, one at the start and one at the login form.
  // Neither may be kept and opened for the next user, who is a different one here.
  await launchWith(page, ines)
  await expect(page.getByPlaceholder('Username')).toBeVisible()
  await fromOutside(page, tobias)
  await logIn(page, 'staff')
  await expect(row(page, 'Ines Halvard')).toBeVisible()
  await expect(message(page)).toBeHidden()
})

test('quick actions and voice shortcuts open their screens', onTabletToo, async ({ page }) => {
  await start(page)
  await expect.poll(async () => (await handedOver(page)).donatedShortcuts).toHaveLength(5)
  await expect
    .poll(async () => (await handedOver(page)).quickActions.map(({ title }) => title))
    .toEqual(['New Message', 'Unread Messages', 'Calendar'])

  // `and` requires both conditions of the same element: the tab has this name and is the selected
  // one. A tab that is merely present in the bar doesn't match.
  const selected = (name: string) => tab(page, name).and(page.getByRole('tab', { selected: true }))
  // Neighbouring steps have different goals. This order matters when steps are added: if two in a
  // row had the same goal, it would already be visible and the second step would pass without
  // doing anything.
  const steps = [
    [{ quickAction: 'quillory.calendar' }, selected('Appointments')],
    [{ quickAction: 'quillory.compose' }, heading(page, 'New Message')],
    [voice('GoTextBlast'), selected('My Campaigns')],
    [{ quickAction: 'quillory.unread' }, selected('Dialog')],
    [voice('NewTextBlast'), heading(page, 'Compose')],
    [voice('GoCampaign'), selected('Campaigns')],
    [voice('NewMessage'), heading(page, 'New Message')],
    [{ quickAction: 'quillory.calendar' }, selected('Appointments')],
    [voice('GoDialog'), selected('Dialog')],
  ] as const
  for (const [record, goal] of steps) {
    await fromOutside(page, record)
    await expect(goal).toBeVisible()
  }

  await launchWith(page, { quickAction: 'quillory.calendar' })
  await expect(selected('Appointments')).toBeVisible()
  // The calendar is already open from the launch, and the next shortcut follows without a wait in
  // between. The count at the end includes hidden buttons because the screen of a tab that isn't
  // selected stays in the document.
  await fromOutside(page, { quickAction: 'quillory.calendar' })
  await fromOutside(page, voice('GoDialog'))
  await expect(selected('Dialog')).toBeVisible()
  // Each of the two tabs has one "Profile" button. A third would mean that the calendar was opened twice.
  await expect(page.getByRole('button', { name: 'Profile', includeHidden: true })).toHaveCount(2)
})

test('a shortcut asks before it closes an editor with unsaved changes', onTabletToo, async ({ page }) => {
  await start(page)
  await fromOutside(page, voice('NewTextBlast'))
  const text = page.getByRole('textbox', { name: /message/i })
  await text.fill('Half an offer')
  await fromOutside(page, { quickAction: 'quillory.calendar' })
  // Declining must keep the text and also forget the shortcut. The same shortcut is then sent once
  // more, and has to ask again before "Discard" lets it through.
  await press(page, 'Keep Editing')
  await expect(text).toHaveValue('Half an offer')
  await fromOutside(page, { quickAction: 'quillory.calendar' })
  await press(page, 'Discard')
  await expect(tab(page, 'Appointments')).toHaveAttribute('aria-selected', 'true')
})

test('a shortcut asks before it discards a half-typed password, or the contacts selected for import', async ({
  page,
}) => {
  await start(page)
  // Sends a shortcut, declines to leave, and checks that the given control is still there. It
  // leaves the screen open, so the caller has to go back before opening the next one.
  const isKept = async (entered: Locator) => {
    await fromOutside(page, { quickAction: 'quillory.calendar' })
    await press(page, 'Keep Editing')
    await expect(entered).toBeVisible()
  }
  await openMenu(page, 'Change Password')
  await page.getByLabel('Current Password').fill('quillory')
  await isKept(page.getByLabel('Current Password'))
  await goBack(page)
  await openMenu(page, /^Import Contact/)
  await page.getByRole('checkbox', { name: 'Grandma' }).click()
  // `checked: true` is part of the locator, so this being visible shows that the selection itself
  // survived and not just the list.
  await isKept(page.getByRole('checkbox', { name: 'Grandma', checked: true }))
})

test('a notification waits until a running save is done and its screen has closed', async ({ page }) => {
  await start(page)
  await openMenu(page, 'Notification Tone')
  const letReplyArrive = await delayReply(page, /syncNotificationSound/)
  await press(page, 'Update')
  await expect(page.getByLabel('Please wait')).toBeVisible()
  // The save is still waiting for its delayed reply here. If the notification opened its
  // conversation at once, the closing of the tone screen afterwards could take the conversation
  // away instead.
  await fromOutside(page, ines)
  await letReplyArrive()
  await expect(heading(page, 'Ines Halvard')).toBeVisible()
  // One step back has to reach the list. If the tone screen had remained underneath the
  // conversation, it would appear here.
  await goBack(page)
  await expect(row(page, 'Ines Halvard')).toBeVisible()
})

test('a shortcut to a tab that the user doesn’t have does nothing', async ({ page }) => {
  await start(page, 'staff')
  await fromOutside(page, voice('NewTextBlast'))
  await fromOutside(page, voice('GoCampaign'))
  // There is no event to wait for when nothing happens. Opening a conversation and going back
  // shows instead that the two shortcuts left the app on its list and usable.
  await row(page, 'Ines Halvard').click()
  await goBack(page)
  await expect(tab(page, 'Dialog')).toBeVisible()
})

test(
  'the push switch returns to its state if the server refuses, and stays off after a restart',
  onTabletToo,
  async ({ page, service }) => {
    // Makes the service answer with an error for one request. The test relies on the fault being
    // used up: the click that follows each refusal succeeds without anything being reset.
    const refuse = (path: string) =>
      service.dev('/dev/fault', {
        path: `/mossgate/push/${path}.json`,
        body: { status: 'error', message: `No ${path}` },
      })
    await start(page)
    await press(page, 'Profile')
    await expect(pushSwitch(page)).toBeChecked()
    await refuse('unsubscribe')
    await pushSwitch(page).click()
    await expectText(page, 'No unsubscribe')
    await expect(pushSwitch(page)).toBeChecked()
    await pushSwitch(page).click()
    await expect.poll(() => page.evaluate(() => localStorage.getItem('IS_PUSH'))).toBe('false')

    await page.reload()
    await press(page, 'Profile')
    // Coming back to the app is a moment at which it may subscribe by itself, as the test without
    // the permission shows. With the switch turned off it must not, which the count at the end
    // confirms.
    await returnToApp(page)
    await refuse('subscribe')
    await pushSwitch(page).click()
    await expectText(page, 'No subscribe')
    await expect(pushSwitch(page)).not.toBeChecked()
    await pushSwitch(page).click()
    await expect.poll(() => page.evaluate(() => localStorage.getItem('IS_PUSH'))).toBe('true')
    // The three are the one after signing in, the refused one and the last one. Neither the reload
    // nor the return to the app may add a fourth while the switch is off.
    expect(await requestsTo(service, 'subscribe')).toHaveLength(3)
  },
)

test(
  'the owner of a single office is asked to turn off forwarding until it is off',
  onTabletToo,
  async ({ page, service }) => {
    await start(page, 'solo')
    await press(page, 'Profile')
    // "No" comes first because it must leave the forwarding on, so that the second round asks
    // again. The switch itself is turned on either way, as the check at the start of the second
    // round requires.
    for (const answer of ['No', 'Yes']) {
      await expect(pushSwitch(page)).toBeChecked()
      await pushSwitch(page).click()
      await expect(pushSwitch(page)).not.toBeChecked()
      await pushSwitch(page).click()
      await expect(page.getByText('Turn off forwarded messages?')).toBeVisible()
      await press(page, answer)
    }
    // One entry in the array means that "No" has sent nothing. The setting travels as a JSON
    // string inside the query, hence the search for a piece of text instead of a comparison of
    // objects.
    await expect
      .poll(() => requestsTo(service, 'updateOfficeSetting'))
      .toMatchObject([{ query: { officeSetting: expect.stringContaining('"messageForwardingOption":"DNTFWD"') } }])
  },
)

test.describe('without the permission', () => {
  test.use({ permissions: [] })

  test(
    'the user is reminded once a day, and subscribed when the permission is granted',
    onTabletToo,
    async ({ page, context, service }) => {
      // The clock must be installed before the app loads, so that it sees this date from the
      // start. Months count from zero: (2031, 2, 20, 12) is noon on 20 March.
      await page.clock.install({ time: new Date(2031, 2, 20, 12) })
      await signIn(page, 'owner')
      await expect(reminder(page)).toBeVisible()
      await expectAccessible(page)
      await press(page, 'Go To Settings')
      await expect(reminder(page)).toBeHidden()
      await expect.poll(async () => (await handedOver(page)).settingsOpened).toBe(1)

      // A new start on the same day. The reminder must stay away, even after the user has tried
      // the switch and got the message about the missing permission.
      await page.reload()
      await openTab(page, 'Appointments')
      await press(page, 'Profile')
      await pushSwitch(page).click()
      await expectText(page, 'Please allow notifications')
      await expect(pushSwitch(page)).not.toBeChecked()
      await expect(reminder(page)).toBeHidden()
      await press(page, 'Close')

      // Moves the date to the next day but runs no timers. It is the return to the app on the next
      // line that gives it the occasion to compare the dates.
      await page.clock.setSystemTime(new Date(2031, 2, 21, 12))
      await returnToApp(page)
      await expect(reminder(page)).toBeVisible()
      expect(await requestsTo(service, 'subscribe')).toEqual([])
      // The permission changes while the app is open, as it would in the system's settings. The
      // app is expected to notice when the user returns, and to subscribe without another press on
      // the switch.
      await context.grantPermissions(['notifications'])
      await returnToApp(page)
      await expect.poll(() => requestsTo(service, 'subscribe')).toHaveLength(1)
    },
  )
})

/**
 * Clicks as soon as a matching entry exists, without waiting for the search to answer. A number
 * that belongs to no contact works too, because the sheet offers the typed digits as an entry of
 * their own.
 */
async function pickRecipient(page: Page, searchText: string, name: RegExp) {
  await page.getByPlaceholder('Search Name or Phone Number...').fill(searchText)
  await page.getByRole('radio', { name }).click()
}

test(
  'a shared text is sent to a typed number, and not to the open conversation',
  onTabletToo,
  async ({ page, service }) => {
    await openChat(page, 'Ines Halvard')
    await fromOutside(page, { share: { mimeType: 'text/plain', data: 'a'.repeat(1601) } })
    await expectText(page, 'The shared text has 1601 characters')
    // The text contains `&`, `?` and `=`, so it would be cut short or split if it were put into a
    // request without encoding.
    await fromOutside(page, { share: { mimeType: 'text/plain', data: 'Parking & more: https://example.com/?a=1' } })
    await page.getByPlaceholder('Search Name or Phone Number...').fill('Zebulon')
    await expect(page.getByText('No contacts found')).toBeVisible()
    await pickRecipient(page, '555 010 9911', /5550109911/)
    await expectAccessible(page)
    // The first attempt fails on the server. The sheet must stay open with its text and recipient,
    // because "Send" is pressed again below without filling in anything.
    await service.dev('/dev/fault', { path: '/mossgate/sendMessage.json', status: 500 })
    await pressInSheet(page, 'Send')
    await expectText(page, 'Something went wrong')

    const letReplyArrive = await delayReply(page, /sendMessage/)
    await pressInSheet(page, 'Send')
    await expect(page.getByRole('button', { name: 'Sending...' })).toBeDisabled()
    await letReplyArrive()
    await expect(page.getByRole('button', { name: 'Call (555) 010-9911' })).toBeVisible()
    await expect(bubble(page, 'Parking & more')).toHaveCount(1)
    // The conversation that was open when the text was shared is visited last, to make sure that
    // the text went to the chosen number alone.
    await fromOutside(page, ines)
    await expect(heading(page, 'Ines Halvard')).toBeVisible()
    await expect(bubble(page, 'Parking & more')).toHaveCount(0)
  },
)

test('a shared picture that starts the app is sent to a typed number', onTabletToo, async ({ page, service }) => {
  const data = `data:image/png;base64,${readFileSync('src/assets/images/notification.png', 'base64')}`
  await start(page)
  // A path into the app's own folders must be refused, since sharing it would send out the app's
  // private files.
  await fromOutside(page, { share: { mimeType: 'image/png', data: 'file:///data/data/com.app.quillory/drafts' } })
  await expectText(page, 'own folders can’t be shared')

  await launchWith(page, { share: { mimeType: 'image/png', data } })
  await pickRecipient(page, '5550109911', /5550109911/)
  await pressInSheet(page, 'Send')
  await expect(page.getByRole('button', { name: 'Call (555) 010-9911' })).toBeVisible()
  await expect(page.getByRole('log').getByRole('img').first()).toBeVisible()
  // The requests are searched as text: a field `file1` has to occur, and after it a name ending in
  // "test.png".
  expect(JSON.stringify(await requestsTo(service, 'sendMessage'))).toMatch(/file1.*test\.png/)
})

test('a shared text whose reply was lost is found in its conversation, and not sent again', async ({
  page,
  service,
}) => {
  await start(page)
  await fromOutside(page, { share: { mimeType: 'text/plain', data: 'Our new address' } })
  await pickRecipient(page, 'Ines', /Ines Halvard/)
  // `fetch` passes the request on to the service, and `abort` then drops the reply. The service
  // has the message while the app sees a network failure, which is the case in which sending again
  // would create a duplicate.
  await page.route(/sendMessage/, (route) => route.fetch().then(() => route.abort()))
  await pressInSheet(page, 'Send')
  await expect(bubble(page, 'Our new address')).toHaveCount(1)
  await expect(page.getByRole('dialog')).toBeHidden()
  expect(await requestsTo(service, 'sendMessage')).toHaveLength(1)
})

test('a contact who is picked before the search has answered stays picked', async ({ page }) => {
  await start(page)
  await fromOutside(page, { share: { mimeType: 'text/plain', data: 'Our new address' } })
  const contact = page.getByRole('radio', { name: 'Aurelio Banks' })
  const other = page.getByRole('radio', { name: 'Anselm Okafor' })
  // This contact has to be visible before the search starts. Its disappearance is then the sign
  // that the answer has arrived, and the picked contact can be checked after that.
  await expect(other).toBeVisible()
  await pickRecipient(page, 'Aurelio', /Aurelio Banks/)
  await expect(other).toBeHidden()
  await expect(contact).toBeChecked()
})

test('a shared picture that was never sent is not confused with the one before it', async ({ page, service }) => {
  const share = async (file: string) => {
    const data = `data:image/png;base64,${readFileSync(file, 'base64')}`
    await fromOutside(page, { share: { mimeType: 'image/png', data } })
    await pickRecipient(page, 'Ines', /Ines Halvard/)
    await pressInSheet(page, 'Send')
  }
  await start(page)
  await share('src/assets/images/notification.png')
  await expect(page.getByRole('dialog')).toBeHidden()
  // The first picture is already in the conversation when the second one fails. If the app merely
  // looked for a recent picture there, it would take the first for the second and report success.
  await service.dev('/dev/fault', { path: '/mossgate/sendMessage.json', status: 502 })
  await share('local-service/files/letter.jpg')
  await expectText(page, /Please try again|may have gone through/)
  await expect(page.getByText('Select Contact')).toBeVisible()
})

test('sharing without an office to send from shows an error', async ({ page, service }) => {
  await start(page)
  await fromOutside(page, { share: { mimeType: 'text/plain', data: 'Hello' } })
  await pickRecipient(page, '5550109911', /5550109911/)
  // Set up as late as this, so that the fault meets a request made by "Send" and not one from
  // signing in. The reply is a success without data, a different case from a failed request.
  await service.dev('/dev/fault', {
    path: '/mossgate/getDialogFilterSettings.json',
    body: { status: 'success', data: null },
  })
  await pressInSheet(page, 'Send')
  await expectText(page, 'There is no office to send from')
})

test(
  'each tone plays, and the chosen one is kept even if the server refuses it',
  onTabletToo,
  async ({ page, service }) => {
    await start(page)
    // The set lives in the page, and the test holds a handle to it, so sources added later can be
    // counted. A reload would discard both the set and the replaced `play`, which is why this test
    // doesn't reload.
    const played = await page.evaluateHandle(() => {
      const sources = new Set<string>()
      const { play } = HTMLMediaElement.prototype
      HTMLMediaElement.prototype.play = function () {
        // The source is added once the promise of `play` has resolved, that is when playback has
        // really begun. A tone whose file can't be played is not counted.
        return play.call(this).then(() => void sources.add(this.src))
      }
      return sources
    })
    const openTones = async () => {
      await openMenu(page, 'Notification Tone')
    }
    await openTones()
    await expect(page.getByRole('radio', { name: 'Note (Default)' })).toBeChecked()
    await expectAccessible(page)
    // Wait until each tone has started before choosing the next one, which stops it.
    const tones = await page.getByRole('radio').filter({ hasNotText: 'None' }).all()
    expect(tones).toHaveLength(12)
    for (const [before, tone] of tones.entries()) {
      await tone.click()
      // The set ignores duplicates, so the size grows by one just when the tone has a source of
      // its own: 1 after the first tone, 12 after the last.
      await expect.poll(() => played.evaluate(({ size }) => size)).toBe(before + 1)
    }
    await press(page, 'Update')

    await openTones()
    await expect(page.getByRole('radio', { name: 'Synth' })).toBeChecked()
    await page.getByRole('radio', { name: 'None' }).click()
    const path = '/mossgate/syncNotificationSoundForUser.json'
    await service.dev('/dev/fault', { path, body: { status: 'error', message: 'No tones today' } })
    await press(page, 'Update')
    await expectText(page, 'No tones today')
    await openTones()
    await expect(page.getByRole('radio', { name: 'None' })).toBeChecked()
    const sent = await requestsTo(service, 'syncNotificationSoundForUser')
    // There are three requests for two presses on "Update": the default tone was sent before the
    // first of them. The refused choice is the third, and the radio button above shows that the
    // app kept it nevertheless.
    expect(sent.map(({ query }) => query.soundName)).toEqual(['note.mp3', 'synth.mp3', ''])
  },
)

test('the system’s dialog for adding a voice shortcut is opened', async ({ page }) => {
  await start(page)
  await openMenu(page, 'Add to Siri')
  await press(page, 'New Mesage on Quillory App')
  await expect.poll(async () => (await handedOver(page)).presentedShortcuts).toEqual(['com.app.quillory.NewMessage'])
})

test(
  'the app asks for a review after seven days of use in a row, and not again the next day',
  onTabletToo,
  async ({ page }) => {
    // At 17:00 UTC the date is the same in the time zones from UTC-12 up to just below UTC+7. The
    // day formatted by the test therefore agrees with the one that the page writes.
    const first = dayjs('2031-03-01T17:00:00Z')
    await page.clock.install({ time: first.toDate() })
    await start(page)
    const requests = []
    for (let day = 0; day < 9; day++) {
      const today = first.add(day, 'day')
      await page.clock.setSystemTime(today.toDate())
      await page.reload()
      // Waits until the app has recorded the day. Going on earlier could skip a day in its record
      // and break the row of seven.
      await expect
        .poll(() => page.evaluate(() => localStorage.getItem('APP_ACTIVITY')))
        .toContain(today.format('DD/MM/YYYY'))
      requests.push((await handedOver(page)).reviewRequests)
    }
    // Index 0 is 1 March, so the seven days are complete after index 6, and the request comes at
    // the start on 8 March, index 7. Each reload begins with a new count, so the last 0 means that
    // 9 March brought no further request.
    expect(requests).toEqual([0, 0, 0, 0, 0, 0, 0, 1, 0])
  },
)

test('a shared text file is sent as a file, not as a message text', async ({ page, service }) => {
  await start(page)
  // The type is the same as for a shared text. What marks this as a file is the `data:` address,
  // which must be turned into an attachment and not appear in the message.
  await fromOutside(page, { share: { mimeType: 'text/plain', data: 'data:text/plain,Bring%20your%20W-2' } })
  await pickRecipient(page, 'Ines', /Ines Halvard/)
  await pressInSheet(page, 'Send')
  await expect(heading(page, 'Ines Halvard')).toBeVisible()
  const sent = JSON.stringify(await requestsTo(service, 'sendMessage'))
  expect(sent).toContain('file1')
  expect(sent).not.toContain('data:text')
})

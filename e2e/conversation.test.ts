/*
 * Tests an open chat in a browser: receiving and sending texts, drafts, deleting a message, and
 * what happens when replies are slow, refused or lost. Most tests open one customer's chat, type
 * into the composer and check both the page and the requests that the service recorded.
 * `service.dev` causes incoming texts, faults and outages, and `delayReply` holds a reply back
 * until the function it returns is called. An emptied composer is the sign that a text was
 * accepted, while a text that wasn't sent has to stay in it.
 */
import {
  bubble,
  delayReply,
  expect,
  expectLive,
  expectText,
  goBack,
  hold,
  message,
  onTabletToo,
  openChat,
  press,
  requestsTo,
  row,
  send,
  signIn,
  test,
} from './fixtures'

test(
  'a customer’s new text appears in the open chat, and other customers’ texts in the list',
  onTabletToo,
  async ({ page, service }) => {
    await openChat(page, 'Ines Halvard')
    await service.dev('/dev/incoming', { from: '(555) 010-2213', text: 'One more question' })
    // The text can be in the page more than once, since the customer's row in the list previews it
    // too.
    await expect(page.getByText('One more question').last()).toBeVisible()
    await service.dev('/dev/incoming', {
      from: '(555) 010-7777',
      name: 'Petra Quist',
      text: 'Hello, is this the tax office?',
    })
    await goBack(page)
    // A smaller value means higher up. The expected order is by latest text: the new customer,
    // then the one who wrote just before, then a customer who sent nothing during the test.
    const height = async (name: string) => (await row(page, name).boundingBox())?.y ?? NaN
    await expect(row(page, 'Ines Halvard')).toContainText('One more question')
    await expect.poll(async () => (await height('Petra Quist')) < (await height('Ines Halvard'))).toBe(true)
    await expect.poll(async () => (await height('Ines Halvard')) < (await height('Tobias Renn'))).toBe(true)
  },
)

test(
  'a text reaches the server exactly as typed, and its delivery status is shown',
  onTabletToo,
  async ({ page, service }) => {
    await openChat(page, 'Ines Halvard')
    // Contains what is easily lost on the way: `&`, `#`, `%` and `+` have a meaning in a query,
    // and there are a line break and an emoji.
    await message(page).fill('  Tom & Co #1 100%+\nsecond line 🙂 ')
    // Holds the status back, because `Queued` could otherwise be replaced before the test sees it.
    const letStatusArrive = await delayReply(page, /getMessageDeliveryStatus/)
    await send(page).click()
    await expect(page.getByText('Queued: Nora Pell')).toBeVisible()
    await expect(message(page)).toHaveValue('')
    await letStatusArrive()
    await expect(page.getByText('Queued: Nora Pell')).toBeHidden()
    const sent = await requestsTo(service, 'sendMessage')
    expect(sent).toHaveLength(1)
    // Only the outer spaces are removed, the two at the start and the one at the end. The
    // signature follows after an empty line.
    expect(sent[0]?.query.messageBody).toBe('Tom & Co #1 100%+\nsecond line 🙂\n\nNora Pell, Harbor Lane Tax & Books')
  },
)

test(
  'a refused or lost text stays in the composer, and two taps send it once',
  onTabletToo,
  async ({ page, service }) => {
    await openChat(page, 'Ines Halvard')
    await message(page).fill('Please bring your ID')
    await service.dev('/dev/fault', { path: 'mossgate/sendMessage.json', drop: 'before' })
    await send(page).click()
    await expectText(page, 'Something went wrong, Please try again')
    // A fault is used up by one request. The first attempt was lost on the way, this second one is
    // answered with a refusal, and the third one succeeds.
    await service.dev('/dev/fault', {
      path: 'mossgate/sendMessage.json',
      body: { status: 'error', message: 'No funds left.' },
    })
    await send(page).click()
    await expectText(page, 'No funds left.')
    await expect(message(page)).toHaveValue('Please bring your ID')

    // While the reply is held back, the second click of the double click falls into the time when
    // the text is still being sent.
    const letReplyArrive = await delayReply(page, /sendMessage/)
    await send(page).dblclick()
    await letReplyArrive()
    await expect(message(page)).toHaveValue('')
    await expect(page.getByText('Please bring your ID').filter({ visible: true }).last()).toBeVisible()
    const sent = await requestsTo(service, 'sendMessage')
    // One lost, one refused and one from the double click. A fourth request would mean that the
    // second tap had sent the text again.
    expect(sent).toHaveLength(3)
  },
)

test(
  'yesterday’s texts show their day, even if the app has been open since',
  onTabletToo,
  async ({ page, service }) => {
    const times = (form: RegExp) => page.getByRole('log').getByText(form)
    // Matches a time alone, such as `3:05 PM`. A locator is evaluated anew whenever it is used, so
    // the same one finds today's texts now and must find none after a day has passed.
    const withoutDay = times(/^\d+:\d\d [AP]M$/)
    await page.clock.install()
    await openChat(page, 'Ines Halvard')
    await service.dev('/dev/incoming', { from: '(555) 010-2213', text: 'See you tomorrow' })
    await expect(withoutDay.last()).toBeVisible()
    // The draft shows at the end that the app has stayed open, and that updating the times didn't
    // reset the composer.
    await message(page).fill('Until then')
    await page.clock.fastForward('24:00:00')
    await expect(times(/^\w{3}, \w{3} \d+, .+ [AP]M$/).last()).toBeVisible()
    await expect(withoutDay).toHaveCount(0)
    await expect(message(page)).toHaveValue('Until then')
    await goBack(page)
    await expect(row(page, 'Ines Halvard')).toContainText(/\w{3},\s\w{3}\s\d+/)
  },
)

test('the 10DLC warning lets the user cancel, send anyway or get certified', onTabletToo, async ({ page, service }) => {
  // Passed to the service again before each attempt, because one request uses it up.
  const warning = {
    path: 'mossgate/sendMessage.json',
    body: { status: 'warning', message: 'Your business is not certified.' },
  }
  await openChat(page, 'Ines Halvard')
  await message(page).fill('See you tomorrow')
  await service.dev('/dev/fault', warning)
  await send(page).click()
  await page.getByRole('button', { name: 'Cancel' }).click()
  await expect(message(page)).toHaveValue('See you tomorrow')

  await service.dev('/dev/fault', warning)
  await send(page).click()
  await page.getByRole('button', { name: 'Agree to Pay Penalties' }).click()
  await expect(message(page)).toHaveValue('')
  // The last request is the one made by agreeing. Those before it were answered with the warning.
  const agreed = (await requestsTo(service, 'sendMessage')).at(-1)
  // Values in a query are strings, so this is the text `'false'` and not a boolean.
  expect(agreed?.query.tenDlcVerification).toBe('false')

  await message(page).fill('And on Friday')
  await service.dev('/dev/fault', warning)
  await send(page).click()
  await page.getByRole('button', { name: 'Complete 10DLC Certification Now' }).click()
  await expect(page.getByText('Telecom (10DLC) Certification')).toBeVisible()
})

test('each conversation keeps its own draft, even after a restart', onTabletToo, async ({ page }) => {
  await openChat(page, 'Ines Halvard')
  await message(page).fill('Dear Ines')
  await goBack(page)
  await row(page, 'Tobias Renn').click()
  // Makes sure that the second chat is really shown. Otherwise, the empty composer could be
  // checked too early.
  await expect(page.getByText('Your return was accepted this morning').last()).toBeVisible()
  await expect(message(page)).toHaveValue('')
  await message(page).fill('Dear Tobias')
  await goBack(page)
  // Reloading stands for a restart: what was just kept in memory is gone, so the draft must have
  // been stored.
  await page.reload()
  await row(page, 'Ines Halvard').click()
  await expect(message(page)).toHaveValue('Dear Ines')
})

test(
  'a slow conversation never shows its messages under another customer’s name',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'owner')
    // Set after signing in and before the first chat is opened, so that the history of this chat
    // is the reply that is held back. The history of the second chat isn't delayed.
    const release = await delayReply(page, /getConversationHistory/)
    await row(page, 'Ines Halvard').click()
    await expect(message(page)).toBeVisible()
    await goBack(page)
    await row(page, 'Tobias Renn').click()
    await expect(page.getByText('Your return was accepted this morning').last()).toBeVisible()
    // The first customer's history arrives now, while the second customer's chat is open.
    await release()
    // Wait for a later message. Once it is rendered, the delayed reply has been handled too.
    await expectLive(service)
    await service.dev('/dev/incoming', { from: '(555) 010-7777', name: 'Petra Quist', text: 'Hello?' })
    await expect(page.getByText('Petra Quist')).toBeAttached()
    await expect(page.getByText('Your return was accepted this morning').last()).toBeVisible()
    // Copies of the text that are in the page but hidden don't count, because only what the user
    // sees matters here.
    await expect(page.getByText('Just uploaded both W-2s.').filter({ visible: true })).toHaveCount(0)
  },
)

test(
  'after the server was offline, missed texts are loaded, the draft is kept and there is one live connection',
  onTabletToo,
  async ({ page, service }) => {
    await openChat(page, 'Ines Halvard')
    await message(page).fill('Half a sen')
    await service.dev('/dev/offline')
    // Arrives while the app can't be reached, so it has to be loaded once the connection is back.
    await service.dev('/dev/incoming', { from: '(555) 010-2213', text: 'Are you there?' })
    await service.dev('/dev/online')
    await expect(page.getByText('Are you there?').filter({ visible: true }).last()).toBeVisible()
    await expect(message(page)).toHaveValue('Half a sen')
    await expectLive(service)
  },
)

test('a token that expires during a chat doesn’t interrupt the user', onTabletToo, async ({ page, service }) => {
  await openChat(page, 'Ines Halvard')
  await message(page).fill('Still here')
  // The token expires between typing and sending, so the app has to renew it and still deliver the
  // text, without asking the user to sign in.
  await service.dev('/dev/expire')
  await send(page).click()
  await expect(message(page)).toHaveValue('')
  // The live connection has to work again as well, or the next text wouldn't appear.
  await expectLive(service)
  await service.dev('/dev/incoming', { from: '(555) 010-2213', text: 'Good to know' })
  await expect(page.getByText('Good to know').last()).toBeVisible()
})

test(
  'the chosen message is deleted, even if a new text moves it in the meantime',
  onTabletToo,
  async ({ page, service }) => {
    await openChat(page, 'Ines Halvard')
    const unwanted = page.getByText('Just uploaded both W-2s.')
    await hold(unwanted)
    await page.getByRole('button', { name: 'Delete' }).click()
    // The question about deleting is open at this moment. The new text changes the positions of
    // the messages, so `Yes` has to refer to the message that was held and not to a place in the
    // list.
    await service.dev('/dev/incoming', { from: '(555) 010-2213', text: 'A new text moves all others' })
    await expect(page.getByText('A new text moves all others').last()).toBeVisible()
    await page.getByRole('button', { name: 'Yes' }).click()
    await expect(unwanted).toBeHidden()
    await expect(page.getByText('A new text moves all others').last()).toBeVisible()
  },
)

test(
  'a text is sent from the chosen office, and without the signature if that is off',
  onTabletToo,
  async ({ page, service }) => {
    await openChat(page, 'Ines Halvard')
    await page.getByRole('button', { name: 'Select office, Harbor Lane' }).click()
    await page.getByRole('radio', { name: 'Mill Street' }).click()
    await press(page, 'Submit')
    await expect(page.getByRole('button', { name: 'Select office, Mill Street' })).toBeVisible()
    // Turns the signature off, which is why the recorded body below is just the typed text.
    await press(page, 'Signature')
    await message(page).fill('From the mill')
    await send(page).click()
    await expect(message(page)).toHaveValue('')
    const [sent] = await requestsTo(service, 'sendMessage')
    // Compares these two values and ignores the other parameters of the request.
    expect(sent?.query).toMatchObject({ messageBody: 'From the mill', officeId: '12' })
  },
)

test('a conversation that is open in two screens has one draft', onTabletToo, async ({ page }) => {
  await openChat(page, 'Ines Halvard')
  await message(page).fill('Dear')
  await press(page, 'Contact info')
  // Opens the same conversation a second time, on top of the contact's details and the first chat.
  await press(page, 'Text (555) 010-2213')
  await expect(message(page)).toHaveValue('Dear')
  // The draft is changed in the upper screen. The first screen still exists below and must not
  // store its older `Dear` over it when the user goes back.
  await message(page).fill('Dear Ines')
  await goBack(page)
  await page.reload()
  await row(page, 'Ines Halvard').click()
  await expect(message(page)).toHaveValue('Dear Ines')
})

test('a screen reader can follow a chat, and the next text can be typed right after a click on Send', async ({
  page,
  service,
}) => {
  await openChat(page, 'Ines Halvard')
  await expect(bubble(page, 'Just uploaded both W-2s.')).toBeVisible()
  // Checks that the order in the document, which a screen reader follows, is also the order on the
  // screen from top to bottom. Tops of 40, 120 and 200 are in order, while 200 before 120 is not.
  // More than five cells are required, because an empty or nearly empty list would pass without
  // proving anything.
  const isInOrder = () =>
    page.getByRole('log').evaluate((log) => {
      const tops = [...log.querySelectorAll('[data-place]')].map((cell) => cell.getBoundingClientRect().top)
      return tops.length > 5 && tops.every((top, index) => index === 0 || top > (tops[index - 1] ?? 0))
    })
  await expect.poll(isInOrder).toBe(true)
  await page.getByRole('log').hover()
  // Scrolls up twice and then back down, checking after each turn that cells which the list adds
  // or moves end up in order too.
  for (const by of [-900, -900, 1500]) {
    await page.mouse.wheel(0, by)
    await expect.poll(isInOrder).toBe(true)
  }

  await service.dev('/dev/incoming', { from: '(555) 010-2213', text: 'One more question' })
  await expect(page.locator('[aria-live=polite]', { hasText: 'Ines Halvard: One more question' })).toBeAttached()
  // The label with sender and time is directly followed by the text in the document, hence `PMOne`
  // without a space.
  await expect(page.getByRole('log')).toContainText(/Ines Halvard, \d+:\d+ [AP]MOne more question/)
  await expect.poll(isInOrder).toBe(true)

  await message(page).pressSequentially('Go ahead')
  await send(page).click()
  await expect(bubble(page, 'Go ahead')).toBeVisible()
  // Types into whatever has the focus. The text ends up in the composer only if the click on Send
  // hasn't left the focus on the button.
  await page.keyboard.type('I am listening')
  await expect(message(page)).toHaveValue('I am listening')
})

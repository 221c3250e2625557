/*
 * Drives the app in a browser to check which office a text is sent from and what becomes of it
 * when sending is slow, is refused or goes on after the user has left the screen. The tests hold
 * replies back with delayReply, act while the app is waiting, and then call the returned function
 * to let the reply through. Refusals and outages come from the service's /dev/fault. A delay or
 * fault has to be in place before the step that causes the request, or the moment under test is
 * missed. The outcome is checked on the screen and often in the requests that the service has
 * recorded as well.
 */
import type { Page } from '@playwright/test'
import {
  bubble,
  button,
  delayReply,
  expect,
  expectLive,
  expectNotShown,
  expectText,
  field,
  fromOutside,
  goBack,
  message,
  onTabletToo,
  press,
  requestsTo,
  row,
  send,
  type Service,
  signIn,
  test,
} from './fixtures'

const sendMessage = 'mossgate/sendMessage.json'
const history = 'mossgate/getConversationHistory.json'

/** Priya Castellanos texts with the second of the three offices. */
const priya = '(555) 010-3316'
const millStreet = '12'

const recipientField = (page: Page) => field(page, 'Enter name or phone number')
const sending = (page: Page) => page.getByRole('progressbar', { name: 'Sending' })
/**
 * Gives one office id per recorded text, so a single comparison checks both how many texts have
 * gone out and from where. An empty list means that none has been sent yet.
 */
const officesOfTexts = async (service: Service) =>
  (await requestsTo(service, 'sendMessage')).map(({ query }) => query.officeId)

/**
 * Stops short of sending, so that a test can first change the office or look at the buttons. The
 * recipient becomes part of a regular expression, so pass plain names or digits; a number written
 * with brackets would not match itself.
 */
async function newMessage(page: Page, to: string, text: string) {
  await press(page, 'New Message')
  await recipientField(page).fill(to)
  await press(page, new RegExp(`^${to}`))
  await message(page).fill(text)
}

/**
 * The button is matched by the start of its label because the label ends with the current office,
 * as in "Select office, Mill Street".
 */
async function chooseOffice(page: Page, name: string) {
  await press(page, /^Select office/)
  await page.getByRole('radio', { name }).click()
  await press(page, 'Submit')
}

// The first way in already writes the text, while the notification just opens the conversation.
// That is why the shared test fills in the message again.
for (const { from, open } of [
  { from: 'a new message', open: (page: Page) => newMessage(page, 'Priya Castellanos', 'About your kiln') },
  { from: 'a notification', open: (page: Page) => fromOutside(page, { push: { customerNumber: priya } }) },
]) {
  test(`a text from ${from} waits until it’s known which office the customer texts with`, async ({ page, service }) => {
    await signIn(page, 'owner')
    await expectLive(service)
    await expect(row(page, 'Priya Castellanos')).toBeVisible()
    // Held back before the conversation opens, so that the text is sent at a moment when the app
    // can't know the customer's office yet.
    const release = await delayReply(page, /getConversationHistory/)
    await open(page)
    await message(page).fill('About your kiln')
    await send(page).click()
    await expect(sending(page)).toBeVisible()
    // The progress bar shows while no request has gone out, which proves that the text waits in
    // the app and isn't sent from a guessed office. After the release the same list becomes
    // ['12'].
    expect(await officesOfTexts(service)).toEqual([])
    await release()
    await expect(bubble(page, 'About your kiln')).toBeVisible()
    await expect(button(page, 'Select office, Mill Street')).toBeVisible()
    expect(await officesOfTexts(service)).toEqual([millStreet])
  })
}

test('a text doesn’t wait for a conversation that fails to load, and a chosen office is used in any case', async ({
  page,
  service,
}) => {
  await signIn(page, 'owner')
  await expectLive(service)
  await service.dev('/dev/fault', { path: history, status: 502 })
  await newMessage(page, 'Priya Castellanos', 'From the office that is shown')
  // With no conversation to tell the office, the text goes out from the one that the button shows,
  // which the last check expects as '11'.
  await expect(button(page, 'Select office, Harbor Lane')).toBeVisible()
  await send(page).click()
  await expect(message(page)).toHaveValue('')
  await press(page, 'Cancel')

  // This time the reply is late and Send is clicked before the office is chosen. The text is still
  // expected to go out from Old Town, '13', so a choice made while the text waits has to count.
  const release = await delayReply(page, /getConversationHistory/)
  await newMessage(page, 'Priya Castellanos', 'From the old town')
  await send(page).click()
  await chooseOffice(page, 'Old Town')
  await release()
  await expect(bubble(page, 'From the old town')).toBeVisible()
  expect(await officesOfTexts(service)).toEqual(['11', '13'])
})

test('the office that was used last sends the next text, also before the conversation has loaded again', async ({
  page,
  service,
}) => {
  await signIn(page, 'owner')
  await row(page, 'Ines Halvard').click()
  await chooseOffice(page, 'Mill Street')
  await message(page).fill('From the mill')
  await send(page).click()
  await expect(bubble(page, 'From the mill')).toBeVisible()
  await goBack(page)
  // The history stays held until the second text has been recorded. Its office can therefore only
  // come from what the app remembers of the first text, not from the reloaded conversation.
  const release = await delayReply(page, /getConversationHistory/)
  await row(page, 'Ines Halvard').click()
  await message(page).fill('Once more')
  await send(page).click()
  // Polls because the request goes out some time after the click, and the test has no bubble to
  // wait for while the history is held.
  await expect.poll(() => officesOfTexts(service)).toEqual([millStreet, millStreet])
  await release()
})

test('the recipients of a new message can’t be changed while it is being sent', async ({ page, service }) => {
  await signIn(page, 'owner')
  await newMessage(page, 'Ines Halvard', 'Dear Ines')
  // Pressing a key on the field focuses it, so the plain keyboard input that follows lands there.
  // "Tobias" is left as a half-typed search with an open suggestion, which must disappear during
  // sending and come back afterwards.
  await recipientField(page).press('Enter')
  await page.keyboard.type('Tobias')
  await expect(button(page, /^Tobias Renn/)).toBeVisible()
  await service.dev('/dev/fault', { path: sendMessage, status: 502 })
  // Holding the refusal keeps the message in its sending state long enough to check that the
  // recipients are locked.
  const release = await delayReply(page, /sendMessage/)
  await send(page).click()
  await expect(button(page, /^Remove Ines/)).toBeDisabled()
  await expect(recipientField(page)).not.toBeEditable()
  await expect(button(page, /^Tobias Renn/)).toBeHidden()
  await release()
  await expectText(page, 'Please try again')
  await expect(message(page)).toHaveValue('Dear Ines')
  // Once sending has failed, the recipients can be changed again, and the suggestion for the
  // half-typed name is back without typing it anew.
  await press(page, /^Remove Ines/)
  await expect(button(page, /^Tobias Renn/)).toBeVisible()
})

test(
  'a new message that fails after its screen was left is the draft of its conversation',
  onTabletToo,
  async ({ page, service }) => {
    // On a wide screen the test reaches other conversations without going back first, so the steps
    // that leave a screen run on narrow ones only. An unknown viewport size counts as 0 and
    // therefore as narrow.
    const isTablet = (page.viewportSize()?.width ?? 0) > 1000
    await signIn(page, 'owner')
    await row(page, 'Ines Halvard').click()
    await message(page).fill('Half a thought')
    await goBack(page)
    await service.dev('/dev/fault', { path: sendMessage, body: { status: 'error', message: 'No funds left.' } })
    const release = await delayReply(page, /sendMessage/)
    await newMessage(page, 'Ines Halvard', 'Dear Ines')
    await send(page).click()
    if (!isTablet) await press(page, 'Cancel')
    await row(page, 'Ines Halvard').click()
    await expectNotShown(page, 'isn’t saved yet')
    await expect(sending(page)).toBeVisible()
    if (!isTablet) await goBack(page)
    // Another conversation is open when the refusal arrives. The notice must then name Ines
    // Halvard, and the failed text must not end up in the message field of Tobias Renn.
    await row(page, 'Tobias Renn').click()
    await release()
    await expectText(page, 'Not sent to Ines Halvard: No funds left.')
    await expect(message(page)).toHaveValue('')
    if (!isTablet) await goBack(page)
    await row(page, 'Ines Halvard').click()
    // The failed text and the older draft are both kept: the failed one comes first, then a blank
    // line, then "Half a thought".
    await expect(message(page)).toHaveValue('Dear Ines\n\nHalf a thought')
  },
)

// One recipient goes through sendMessage and two go through sendGroupText, so the fault, the delay
// and the count of requests all have to follow the endpoint of the case.
for (const { what, endpoint, to } of [
  { what: 'first message', endpoint: 'sendMessage', to: ['5550109876'] },
  { what: 'group text', endpoint: 'sendGroupText', to: ['5550109876', '5550109877'] },
]) {
  test(`a ${what} that fails after its screen was left is there when its recipients are chosen again`, async ({
    page,
    service,
  }) => {
    // Waits until the message can be edited, so that the app has taken in this recipient before
    // the next one is added or the text is read.
    const choose = async (number: string) => {
      await recipientField(page).fill(number)
      await press(page, number)
      await expect(message(page)).toBeEditable()
    }
    await signIn(page, 'owner')
    const refusal = { status: 'error', message: 'No funds left.' }
    await service.dev('/dev/fault', { path: `mossgate/${endpoint}.json`, body: refusal })
    const release = await delayReply(page, new RegExp(endpoint))
    await press(page, 'New Message')
    for (const number of to) await choose(number)
    await message(page).fill('Hello stranger')
    await send(page).click()
    await press(page, 'Cancel')
    await release()
    await expectText(page, 'Not sent to 5550109876')

    // The reload empties the page's memory, so the text can come back only if it was stored.
    await page.reload()
    await press(page, 'New Message')
    await choose('5550109878')
    await expect(message(page)).toHaveValue('')
    await press(page, 'Remove 5550109878')
    // Reversed on purpose: the group was written to as 9876, 9877 and is now chosen as 9877, 9876.
    // The text belongs to the set of recipients, whatever their order.
    for (const number of to.toReversed()) await choose(number)
    await expect(message(page)).toHaveValue('Hello stranger')
    // One more recipient makes it a different set, so the text goes away, and it returns when that
    // recipient is removed.
    await choose('5550109879')
    await expect(message(page)).toHaveValue('')
    await press(page, 'Remove 5550109879')
    await expect(message(page)).toHaveValue('Hello stranger')
    await message(page).fill('Hello again')
    await press(page, 'Cancel')

    await press(page, 'New Message')
    for (const number of to) await choose(number)
    await expect(message(page)).toHaveValue('Hello again')
    await send(page).click()
    // The first request is the refused one and the second is this one. The empty field afterwards
    // shows that the kept text was used up by sending it.
    await expect.poll(() => requestsTo(service, endpoint)).toHaveLength(2)
    await expect(message(page)).toHaveValue('')
  })
}

test('agreeing to the carriers’ penalties sends only the text that they are for', async ({ page, service }) => {
  await signIn(page, 'owner')
  await row(page, 'Ines Halvard').click()
  await message(page).fill('Half a thought')
  await goBack(page)
  const body = { status: 'warning', message: 'Your business is not certified.' }
  await service.dev('/dev/fault', { path: sendMessage, body })
  // The warning is held until the new message has been left, so the agreement is given when that
  // screen is no longer open.
  const release = await delayReply(page, /sendMessage/)
  await newMessage(page, 'Ines Halvard', 'Dear Ines')
  await send(page).click()
  await press(page, 'Cancel')
  await release()
  await press(page, 'Agree to Pay Penalties')
  await row(page, 'Ines Halvard').click()
  await expect(message(page)).toHaveValue('Half a thought')
  // One bubble for "Dear Ines" and none for the draft: the agreement must send the text that
  // caused the warning, not whatever the conversation's message field holds.
  await expect(bubble(page, /^Dear Ines/)).toHaveCount(1)
  await expect(bubble(page, 'Half a thought')).toHaveCount(0)
})

test('a new message whose reply is lost after its screen was left isn’t sent twice', async ({ page, service }) => {
  await signIn(page, 'owner')
  await expectLive(service)
  await newMessage(page, '5550109876', 'Hello stranger')
  let loseReply = () => {}
  // A promise runs its callback at once, so loseReply is already the real resolver when the route
  // is set up.
  const isLeft = new Promise<void>((resolve) => (loseReply = resolve))
  await page.route(/sendMessage/, async (route) => {
    // The request is passed on first, so the service does receive the text. Aborting afterwards
    // loses the reply alone, which the app can't tell from a text that never arrived.
    await route.fetch()
    await isLeft
    await route.abort()
  })
  await send(page).click()
  await press(page, 'Cancel')
  // The app can't check whether the text has arrived.
  await service.dev('/dev/fault', { path: history, status: 502 })
  loseReply()
  await expectText(page, 'Not sent to 5550109876')
  // The incoming text gives the stranger a conversation to open. Once that shows "Hello stranger"
  // as sent, the app must not offer it as a draft too, or the user would send it twice.
  await service.dev('/dev/incoming', { from: '(555) 010-9876', text: 'Who is this?' })
  await page.getByRole('link', { name: /010-9876/ }).click()
  await expect(bubble(page, 'Hello stranger')).toHaveCount(1)
  await expect(message(page)).toHaveValue('')
})

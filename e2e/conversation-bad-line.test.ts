/*
 * Checks that a conversation neither loses a message nor sends it twice when replies are lost,
 * late or broken, and that incoming messages are shown and marked as read at the right time. The
 * tests set a fault with `/dev/fault` or hold a reply back, send something, and then compare three
 * things: the composer, the bubbles and the requests that reached the server. When a send is in
 * doubt, the app looks in the conversation's history, so many tests decide whether that lookup
 * works. A fault has to be set before the request it is meant for, and after earlier requests to
 * the same path are over.
 */
import type { Page } from '@playwright/test'
import {
  attach,
  bubble,
  button,
  changeReply,
  delayReply,
  expect,
  expectNotShown,
  expectText,
  field,
  fileOf,
  goBack,
  message,
  openChat,
  press,
  requestsTo,
  row,
  sampleFile,
  send,
  type Service,
  signIn,
  test,
} from './fixtures'

const ines = '(555) 010-2213'
const sendMessage = 'mossgate/sendMessage.json'
const history = 'mossgate/getConversationHistory.json'

/** Sends a message whose reply is lost. The app can't look it up in the history either, so it stays in the composer. */
async function sendUnconfirmed(page: Page, service: Service, text?: string) {
  // The server takes the message but its reply is dropped, and the lookup that follows gets a 502.
  // These faults are used up by one request each, so the next try works normally, which the tests
  // below rely on.
  await service.dev('/dev/fault', { path: sendMessage, drop: 'after' })
  await service.dev('/dev/fault', { path: history, status: 502 })
  // Without `text`, whatever the composer already holds is sent, such as a picture.
  if (text !== undefined) await message(page).fill(text)
  await send(page).click()
  await expectText(page, 'Please try again')
}

test('a text that is being sent is still shown so when its conversation is opened again', async ({ page, service }) => {
  await openChat(page, 'Ines Halvard')
  await message(page).fill('Only once')
  const release = await delayReply(page, /sendMessage/)
  await send(page).click()
  await goBack(page)
  await row(page, 'Ines Halvard').click()
  await expect(page.getByRole('progressbar', { name: 'Sending' })).toBeVisible()
  await expect(send(page)).toBeHidden()
  await release()
  await expect(message(page)).toHaveValue('')
  await expect(bubble(page, 'Only once')).toHaveCount(1)
  expect(await requestsTo(service, 'sendMessage')).toHaveLength(1)
})

test('a text whose reply was lost is shown, and not confused with an earlier one with the same words', async ({
  page,
  service,
}) => {
  await openChat(page, 'Ines Halvard')
  await service.dev('/dev/fault', { path: sendMessage, drop: 'after' })
  await message(page).fill('See you')
  await send(page).click()
  await expect(message(page)).toHaveValue('')
  await expect(bubble(page, 'See you')).toHaveCount(1)
  await expectNotShown(page, 'Please try again')

  await service.dev('/dev/fault', { path: sendMessage, body: '<html>Maintenance</html>' })
  await message(page).fill('See you')
  await send(page).click()
  // The history can be read this time, but it holds only the first “See you”. The app has to tell
  // that one apart from the second, which therefore stays in the composer.
  await expectText(page, 'Please try again')
  await expect(message(page)).toHaveValue('See you')
  expect(await requestsTo(service, 'sendMessage')).toHaveLength(2)
})

test('a text that the server accepts without returning it is shown all the same, and nobody waits for it', async ({
  page,
}) => {
  await openChat(page, 'Ines Halvard')
  await changeReply(page, /sendMessage/, ({ status }) => ({ status }))
  await message(page).fill('See you')
  // Hold back the history too. The composer has to be empty before `answer` lets it through, so
  // the app can't have waited for it.
  const answer = await delayReply(page, /getConversationHistory/)
  await send(page).click()
  await expect(message(page)).toHaveValue('')
  await answer()
  await expect(bubble(page, 'See you')).toBeVisible()
  await goBack(page)
  await expect(row(page, 'Ines Halvard')).toContainText('See you')
})

test('trying again after a lost reply that couldn’t be checked doesn’t text the customer twice', async ({
  page,
  service,
}) => {
  await openChat(page, 'Ines Halvard')
  // Wait until the history has loaded. Otherwise the request that opens the conversation could use
  // up the 502 that is meant for the lookup after the send.
  await expect(bubble(page, /mortgage interest/)).toBeVisible()
  await sendUnconfirmed(page, service, 'See you')
  // This press finds the message in the history instead of sending it again, which is why one
  // request is expected in the end.
  await send(page).click()
  await expect(message(page)).toHaveValue('')
  await expect(bubble(page, 'See you')).toHaveCount(1)
  expect(await requestsTo(service, 'sendMessage')).toHaveLength(1)
})

test('a text whose reply was lost is listed once its conversation shows it', async ({ page, service }) => {
  await openChat(page, 'Tobias Renn')
  await expect(bubble(page, /accepted this morning/)).toBeVisible()
  await sendUnconfirmed(page, service, 'See you')
  await goBack(page)
  // Opening the conversation loads its history. The app finds the text there and empties the
  // composer without another press of Send.
  await row(page, 'Tobias Renn').click()
  await expect(bubble(page, 'See you')).toHaveCount(1)
  await expect(message(page)).toHaveValue('')
  await goBack(page)
  await expect(row(page, 'Tobias Renn')).toContainText('See you')
  expect(await requestsTo(service, 'sendMessage')).toHaveLength(1)
})

test('a picture that was never sent is not confused with the one before it', async ({ page, service }) => {
  const sendPicture = async () => {
    await attach(page, 'Select Image', sampleFile('letter.jpg'))
    await send(page).click()
  }
  // Set this before the conversation opens, so that even its first loading fails. With 99 repeats,
  // later lookups in this test fail as well.
  await service.dev('/dev/fault', { path: history, status: 502, times: 99 })
  await openChat(page, 'Ines Halvard')
  await expectText(page, 'The conversation couldn’t be loaded')
  await sendPicture()
  await expect(button(page, 'Open image')).toBeInViewport()

  // Without the history, the app can't know whether the second picture was sent or only the first one.
  await service.dev('/dev/fault', { path: sendMessage, status: 502 })
  await sendPicture()
  await expectText(page, /may have gone through. Check the conversation/)
  await press(page, 'Ok')
  await expect(button(page, 'Remove letter.jpg')).toBeVisible()
  expect(await requestsTo(service, 'sendMessage')).toHaveLength(2)
})

test('a picture whose reply was lost is recognised when it is picked again, and confused with no other', async ({
  page,
  service,
}) => {
  const pickPicture = (name: string) => attach(page, 'Select Image', sampleFile(name))
  const loseReply = async () => {
    await sendUnconfirmed(page, service)
    await press(page, 'Remove letter.jpg')
  }
  await openChat(page, 'Ines Halvard')
  await expect(bubble(page, /mortgage interest/)).toBeVisible()
  await pickPicture('letter.jpg')
  await loseReply()
  await pickPicture('letter.jpg')
  await send(page).click()
  await expect(button(page, 'Remove letter.jpg')).toBeHidden()
  expect(await requestsTo(service, 'sendMessage')).toHaveLength(1)

  await pickPicture('letter.jpg')
  await loseReply()
  await pickPicture('mileage.jpg')
  // The history now holds a letter whose reply was lost, while mileage.jpg gets a 502. The app
  // must not take the one for the other, so mileage.jpg stays in the composer.
  await service.dev('/dev/fault', { path: sendMessage, status: 502 })
  await send(page).click()
  await expectText(page, 'Please try again')
  await expect(button(page, 'Remove mileage.jpg')).toBeVisible()
})

test('a file that was never sent doesn’t count as sent, however alike it is to the one before it', async ({
  page,
  service,
}) => {
  // The files have the same type and the same size of 2000 bytes. They differ in their name and in
  // their content, which is the name repeated.
  const pick = (name: string) =>
    attach(page, 'Select File', { name, mimeType: 'application/pdf', buffer: Buffer.alloc(2000, name) })
  const uploads = async () =>
    (await requestsTo(service, 'sendMessage')).map(({ parts }) => parts?.map(({ fileName }) => fileName))
  await openChat(page, 'Ines Halvard')
  await expect(bubble(page, /mortgage interest/)).toBeVisible()

  await pick('one.pdf')
  await sendUnconfirmed(page, service)
  await pick('two.pdf')
  // The composer holds both files here. The history shows that one.pdf has arrived, so two.pdf is
  // uploaded by itself.
  await send(page).click()
  await expect(button(page, 'Remove two.pdf')).toBeHidden()
  expect(await uploads()).toEqual([['one.pdf'], ['two.pdf']])

  await pick('three.pdf')
  await sendUnconfirmed(page, service)
  await press(page, 'Remove three.pdf')
  await pick('four.pdf')
  await send(page).click()
  await expect(button(page, 'Remove four.pdf')).toBeHidden()
  expect((await uploads()).slice(2)).toEqual([['three.pdf'], ['four.pdf']])

  // Both have arrived, so the one that is left isn't sent again.
  await pick('five.pdf')
  await pick('six.pdf')
  await sendUnconfirmed(page, service)
  await press(page, 'Remove five.pdf')
  await send(page).click()
  await expect(button(page, 'Remove six.pdf')).toBeHidden()
  // Only one upload follows the first four. six.pdf arrived in the same request as five.pdf, so
  // pressing Send just clears it from the composer.
  expect((await uploads()).slice(4)).toEqual([['five.pdf', 'six.pdf']])
})

test('a group text whose reply was lost stays in doubt if the conversation doesn’t show it', async ({
  page,
  service,
}) => {
  // This server keeps group texts only under the group's own number.
  await changeReply(page, /getConversationHistory/, (reply) => ({ ...reply, customerConversations: [] }))
  await signIn(page, 'owner')
  await press(page, 'New Message')
  for (const number of ['5550107788', '5550107799']) {
    await field(page, 'Enter name or phone number').fill(number)
    await press(page, new RegExp(number))
  }
  await service.dev('/dev/fault', { path: 'mossgate/sendGroupText.json', drop: 'after' })
  await message(page).fill('We are closed on Friday.')
  await send(page).click()
  // With `customerConversations` empty, the app can neither confirm nor rule out that the group
  // text was sent. So it asks the user to check and keeps the text.
  await expectText(page, /may have gone through. Check the conversations/)
  await press(page, 'Ok')
  await expect(message(page)).toHaveValue('We are closed on Friday.')
})

test('what is added to a text or picture that has arrived although its reply was lost is sent alone', async ({
  page,
  service,
}) => {
  await openChat(page, 'Ines Halvard')
  await expect(bubble(page, /mortgage interest/)).toBeVisible()
  await sendUnconfirmed(page, service, 'See you at five.')
  await message(page).fill('See you at five. Bring your W-2.')
  // While the app can't check whether the first part has arrived, it sends nothing.
  await service.dev('/dev/fault', { path: history, status: 502 })
  await send(page).click()
  await expectText(page, 'Please try again')
  // Now the history answers and shows the first sentence. Of `See you at five. Bring your W-2.`
  // the app sends just the rest, `Bring your W-2.`, as a message of its own.
  await send(page).click()
  await expect(message(page)).toHaveValue('')
  await expect(bubble(page, /^See you at five/)).toHaveCount(1)
  await expect(bubble(page, /^Bring your W-2/)).toHaveCount(1)

  await attach(page, 'Select Image', sampleFile('letter.jpg'))
  await sendUnconfirmed(page, service)
  await message(page).fill('Your letter')
  await send(page).click()
  await expect(bubble(page, /^Your letter/)).toBeVisible()
  // The filter keeps the requests with `parts`, which are the uploads. There is one, so the
  // picture didn't go out again with its text.
  expect((await requestsTo(service, 'sendMessage')).filter(({ parts }) => parts)).toHaveLength(1)
})

test('a stalled upload is cancelled after a minute, and its file stays in the composer', async ({ page }) => {
  await openChat(page, 'Ines Halvard')
  await attach(page, 'Select File', fileOf('scan.pdf', 3))
  // Install the clock before sending, so that the upload's time limit runs on it and needn't be
  // waited for.
  await page.clock.install()
  // The handler neither answers nor continues the request, so it stays open.
  await page.route(/sendMessage/, () => undefined)
  const request = page.waitForRequest(/sendMessage/)
  await send(page).click()
  // Wait until the request has gone out before moving the clock, or the time limit might not be
  // running yet. The 61 seconds go just past the minute.
  await request
  await page.clock.fastForward(61_000)
  await expectText(page, 'Please try again')
  await expect(button(page, 'Remove scan.pdf')).toBeVisible()
})

test('a text that was sent just before the app closed is not restored as a draft', async ({ page, service }) => {
  await openChat(page, 'Ines Halvard')
  // `fetch` passes the request on to the server, but without `fulfill` the page gets no reply. The
  // server thus has the text while the app is still waiting.
  await page.route(/sendMessage/, (route) => route.fetch())
  await message(page).fill('Gone already')
  await send(page).click()
  // Reload only once the server has the text, or the request could be lost with the page.
  await expect.poll(() => requestsTo(service, 'sendMessage')).toHaveLength(1)
  await page.reload()
  await row(page, 'Ines Halvard').click()
  await expect(bubble(page, 'Gone already')).toBeVisible()
  await expect(message(page)).toHaveValue('')
})

test('a send that fails after its conversation was left names its customer and keeps the text', async ({
  page,
  service,
}) => {
  await openChat(page, 'Ines Halvard')
  await service.dev('/dev/fault', { path: sendMessage, body: { status: 'error', message: 'No funds left.' } })
  const release = await delayReply(page, /sendMessage/)
  await message(page).fill('Dear Ines')
  await send(page).click()
  await goBack(page)
  await row(page, 'Tobias Renn').click()
  await release()
  await expectText(page, 'Not sent to Ines Halvard: No funds left.')
  await goBack(page)
  await row(page, 'Ines Halvard').click()
  await expect(message(page)).toHaveValue('Dear Ines')
})

test('an office that is chosen while the history loads stays chosen', async ({ page, service }) => {
  await signIn(page, 'owner')
  // The office is changed while the history is held back, and `release` then lets it arrive late.
  // It must not put the former office back.
  const release = await delayReply(page, /getConversationHistory/)
  await row(page, 'Ines Halvard').click()
  await press(page, 'Select office, Harbor Lane')
  await page.getByRole('radio', { name: 'Mill Street' }).click()
  await press(page, 'Submit')
  await release()
  await expect(bubble(page, /mortgage interest/)).toBeVisible()
  await message(page).fill('From the mill')
  await send(page).click()
  await expect.poll(() => requestsTo(service, 'sendMessage')).toMatchObject([{ query: { officeId: '12' } }])
})

test('new texts come into view, also above a scheduled one, and are read only while their chat is shown', async ({
  page,
  service,
}) => {
  const devan = '(555) 010-8804'
  const scrollUp = async () => {
    await page.getByRole('log').hover()
    await page.mouse.wheel(0, -1500)
    await expect(bubble(page, /we meet on/)).not.toBeInViewport()
  }
  await openChat(page, 'Devan Mallory')
  await expect(bubble(page, /we meet on/)).toBeInViewport()
  await scrollUp()
  await message(page).fill('One more thing')
  await send(page).click()
  await expect(bubble(page, 'One more thing')).toBeInViewport()
  await scrollUp()
  await service.dev('/dev/incoming', { from: devan, text: 'Which one?' })
  await expect(bubble(page, 'Which one?')).toBeInViewport()
  // The first request came from opening the conversation, and the second marks the new text as
  // read.
  await expect.poll(() => requestsTo(service, 'getConversationHistory')).toHaveLength(2)

  await press(page, 'Attachments')
  await service.dev('/dev/incoming', { from: devan, text: 'Nobody sees this' })
  // This message is sent after the text, so its toast shows that the text has had its turn as
  // well. Only then does the unchanged count of 2 mean that the text wasn't marked as read.
  await service.dev('/dev/live', { message: 'All frames have arrived' })
  await expectText(page, 'All frames have arrived')
  expect(await requestsTo(service, 'getConversationHistory')).toHaveLength(2)
  await press(page, 'Back')
  await expect(bubble(page, 'Nobody sees this')).toBeInViewport()
  await expect.poll(() => requestsTo(service, 'getConversationHistory')).toHaveLength(3)
})

test('catching up is repeated until it succeeds, and reaches back past a scheduled text', async ({ page, service }) => {
  await openChat(page, 'Devan Mallory')
  await expect(bubble(page, /we meet on/)).toBeVisible()
  await service.dev('/dev/fault', { path: history, status: 502, times: 2 })
  await service.dev('/dev/offline')
  await service.dev('/dev/incoming', { from: '(555) 010-8804', text: 'Are you there?' })
  await service.dev('/dev/online')
  await expect(bubble(page, 'Are you there?')).toBeVisible({ timeout: 30_000 })
  // More than 3 means the request that opened the conversation, two that failed with 502 and at
  // least one that succeeded.
  await expect.poll(async () => (await requestsTo(service, 'getConversationHistory')).length).toBeGreaterThan(3)
  const { fromDate, toDate } = (await requestsTo(service, 'getConversationHistory')).at(-1)?.query ?? {}
  // The scheduled text lies in the future. If catching up started from it, `fromDate` would come
  // after `toDate`. Missing dates fail here too, because the string `undefined` isn't smaller than
  // itself.
  expect(String(fromDate) < String(toDate)).toBe(true)
})

test('messages with missing or unusual fields are still shown', async ({ page, service }) => {
  await openChat(page, 'Ines Halvard')
  await expect(bubble(page, /mortgage interest/)).toBeVisible()
  const frame = { customerPhoneNumber: ines, messageDirection: null, attachmentUrls: null, sentReceiveDatetime: null }
  await service.dev('/dev/live', { ...frame, messageId: 900_001, messageText: 'See \u202Emoc.knab.evil.com' })
  const link = page.getByRole('log').getByRole('link')
  await expect(link.last()).toHaveText(/evil\.com/)
  // U+202E makes the letters after it run from right to left, so a link could look as if it led to
  // another host. The character must not reach the shown text.
  expect(await bubble(page, /^See /).innerText()).not.toContain('\u202E')
  // With no direction given, the message is treated as a received one and sits at the left edge.
  expect((await bubble(page, /^See /).boundingBox())?.x).toBeLessThan(40)

  const messageStatusText = 'Not delivered, the carrier has filtered this message as unwanted'
  const failed = { messageDirection: 'OUTG', messageText: 'Hello', messageStatusText, username: 'Nora Pell' }
  await service.dev('/dev/live', {
    ...frame,
    ...failed,
    messageId: 900_002,
    sentReceiveDatetime: new Date().toISOString(),
  })
  await expect(bubble(page, `${messageStatusText}: Nora Pell`)).toHaveCSS('color', 'rgb(193, 59, 87)')
})

test('a text that arrives during a drag is shown and marked as read only after the drag', async ({
  page,
  context,
  service,
}) => {
  await openChat(page, 'Ines Halvard')
  await expect(bubble(page, /mortgage interest/)).toBeInViewport()
  const device = await context.newCDPSession(page)
  // Without `y` there are no touch points, which is what `touchEnd` needs. `timestamp` is in
  // seconds, hence the division of `Date.now()` by 1000 below.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number, timestamp?: number) =>
    device.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 350, y }] : [], timestamp })
  await touch('touchStart', 200)
  // The finger moves down by 450 pixels, from 200 to 650, which pulls older messages into view and
  // the newest out of it. It isn't lifted yet, so the drag goes on.
  for (const y of [230, 300, 450, 650]) await touch('touchMove', y)
  await service.dev('/dev/incoming', { from: ines, text: 'Wait for me' })
  await service.dev('/dev/live', { message: 'All frames have arrived' })
  await expectText(page, 'All frames have arrived')
  await expect(bubble(page, 'Wait for me')).not.toBeInViewport()
  // The one request is from opening the conversation. Marking the text as read adds the second
  // after the finger is lifted.
  expect(await requestsTo(service, 'getConversationHistory')).toHaveLength(1)

  // Set the time as if the finger had rested for a second. Otherwise the list would keep scrolling after the touch.
  await touch('touchEnd', undefined, Date.now() / 1000 + 1)
  await expect(bubble(page, 'Wait for me')).toBeInViewport()
  await expect.poll(() => requestsTo(service, 'getConversationHistory')).toHaveLength(2)
})

/*
 * Drives the message composer in a browser against the local service, from voice notes and
 * templates to scheduled texts, forwarding and the client a support user writes for. The tests act
 * through roles and labels, then check what the page shows and often also what reached an
 * endpoint, read back with requestsTo. Faults, held replies and incoming texts are put in place
 * just before the step they have to hit, so moving such a line changes what is tested. The helpers
 * at the top leave the page in a state that the caller continues from: a recorded but unsent note,
 * or an empty recipient field with the focus.
 */
import type { Page } from '@playwright/test'
import {
  addClient,
  attach,
  bubble,
  button,
  delayReply,
  expect,
  expectAccessible,
  expectLive,
  expectText,
  fileOf,
  goBack,
  hold,
  message,
  onTabletToo,
  openChat,
  pickDate,
  press,
  requestsTo,
  row,
  sampleFile,
  send,
  signIn,
  signInAsSupport,
  test,
} from './fixtures'

/**
 * Stands after a blank line at the end of a scheduled text, in the request as well as in the
 * bubble. The composer itself shows the text without it, as the check for “We meet at 10” proves.
 */
const signature = 'Nora Pell, Harbor Lane Tax & Books'

const recipientField = (page: Page) => page.getByRole('textbox', { name: 'Enter name or phone number' })
/**
 * Records by holding the mouse button down on the record button until the timer has moved, then
 * letting go. Needs a composer that is on screen and empty enough to offer recording, and leaves
 * the note in it unsent.
 */
async function record(page: Page) {
  await expect(button(page, 'Record voice note')).toBeEnabled()
  await button(page, 'Record voice note').hover()
  await page.mouse.down()
  await expect(page.getByText('Swipe up to Lock')).toBeVisible()
  // The lookahead refuses 0:00, so the wait goes on until the timer shows 0:01 or later. Letting
  // go before that could leave nothing worth playing.
  await expect(page.getByRole('timer')).toHaveText(/0:(?!00)\d\d/)
  await page.mouse.up()
  await expect(button(page, 'Play voice note')).toBeVisible()
}

/**
 * Waits for the focus so that the screen is ready before the caller types a recipient.
 */
async function newMessage(page: Page, as = 'owner') {
  await signIn(page, as)
  await press(page, 'New Message')
  await expect(recipientField(page)).toBeFocused()
}

test('a voice note, a photo and a PDF are sent, and can be opened', onTabletToo, async ({ page, service }) => {
  // Triples the timeout, as recording takes real seconds and the test opens six attachments.
  test.slow()
  await openChat(page, 'Tobias Renn')
  await record(page)
  // Play the note in a loop. It lasts a second and could be over before the test checks it.
  await page.evaluate(() => {
    // The native method is kept so that playback still happens. The replacement is a plain
    // function and not an arrow, since it needs the audio element as its “this”. It stays in place
    // until the page is loaded anew.
    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = function () {
      this.loop = true
      return play.call(this)
    }
  })
  await press(page, 'Play voice note')
  // The button is named Pause while the note plays, so being able to press it is the proof that
  // playback began.
  await press(page, 'Pause voice note')
  await attach(page, 'Select Image', sampleFile('letter.jpg'))
  await attach(page, 'Select File', sampleFile('report.pdf'))
  await expect(button(page, 'Remove report.pdf')).toBeVisible()
  await expectAccessible(page)

  // Makes the next send fail with an answer that carries an error. The second click below sends
  // without attaching again, so the composer must have kept all three attachments after the
  // refusal.
  await service.dev('/dev/fault', {
    path: 'mossgate/sendMessage.json',
    body: { status: 'error', message: 'No funds.' },
  })
  await send(page).click()
  await expectText(page, 'No funds.')
  await send(page).click()
  // The record button returns when the composer is empty, which shows that the second send is
  // finished before the requests are read.
  await expect(button(page, 'Record voice note')).toBeVisible()
  // The refused attempt may be in the list too, so the last request is the one to check. An array
  // in toMatchObject must also match in length and order: three parts, in the order they were
  // added.
  expect((await requestsTo(service, 'sendMessage')).at(-1)?.parts).toMatchObject([
    { name: 'file1', fileName: 'audio-message.mp3', type: 'audio/mp3' },
    { name: 'file2', fileName: 'letter.jpg' },
    { name: 'file3', fileName: 'report.pdf' },
  ])

  // Runs once in the conversation and once on the Attachments screen. It takes the last button of
  // a kind, because older messages may have attachments as well.
  const openAll = async () => {
    await button(page, 'Open image').last().click()
    await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
    for (const kind of ['PDF', 'audio']) {
      // The wait starts before the click and is awaited after it. Were it started afterwards, the
      // popup could open before anything listens, and the test would hang.
      const opened = page.waitForEvent('popup')
      await button(page, `Open ${kind}`).last().click()
      await (await opened).close()
    }
  }
  await openAll()
  await press(page, 'Attachments')
  await expect(page.getByRole('heading', { name: 'Attachments' })).toBeVisible()
  await openAll()
})

test('a swipe up locks the recording, and leaving the conversation discards it', async ({ page }) => {
  await openChat(page, 'Tobias Renn')
  await expect(button(page, 'Record voice note')).toBeEnabled()
  await button(page, 'Record voice note').hover()
  await page.mouse.down()
  await expect(page.getByText('Swipe up to Lock')).toBeVisible()
  // Moves in five steps with the button still down, so that the page sees a drag and not one jump.
  // After this, releasing the button must not end the recording: the timer runs on and a Stop
  // button is there.
  await page.mouse.move(350, 600, { steps: 5 })
  await page.mouse.up()
  await expect(page.getByRole('timer')).toHaveText(/0:(?!00)\d\d/)
  await expect(button(page, 'Stop recording')).toBeVisible()
  await goBack(page)
  await row(page, 'Tobias Renn').click()
  await expect(message(page)).toBeVisible()
  await expect(page.getByRole('timer')).toBeHidden()

  // From here on the page gets the same rejection as when a user refuses the microphone. The
  // recording is then started by keyboard, and a hidden Send button shows that no half-made note
  // stayed behind.
  await page.evaluate(() => {
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  })
  await button(page, 'Record voice note').press('Enter')
  await expectText(page, /to use your microphone/)
  await expect(message(page)).toBeVisible()
  await expect(send(page)).toBeHidden()
})

test(
  'files that are too large are refused, and the composer keeps its text',
  onTabletToo,
  async ({ page, service }) => {
    test.slow()
    await openChat(page, 'Tobias Renn')
    await message(page).fill('Your papers')
    await attach(page, 'Select File', fileOf('large.pdf', 4))
    await expect(page.getByText('File size is greater than 3.5 MB')).toBeVisible()
    await press(page, 'Ok')
    // Each file is below the limit of 3.5 MB, but 3 × 3.375 = 10.125 MB is just above the limit of
    // 10 MB for all. Two of them, 6.75 MB, would pass.
    for (const name of ['a.pdf', 'b.pdf', 'c.pdf']) await attach(page, 'Select File', fileOf(name, 3.375))
    await expect(button(page, /^Remove/)).toHaveCount(3)
    await send(page).click()
    await expect(page.getByText('File attachment size more then 10 MB.')).toBeVisible()
    await press(page, 'Ok')
    // A refusal must cost the user nothing: the files and the text are still there, and no request
    // has left.
    await expect(button(page, /^Remove/)).toHaveCount(3)
    await expect(message(page)).toHaveValue('Your papers')
    expect(await requestsTo(service, 'sendMessage')).toEqual([])
  },
)

test(
  'a canned message is inserted with its placeholders filled in and its picture, or not at all',
  onTabletToo,
  async ({ page, service }) => {
    const insertDirections = async () => {
      await press(page, 'Message Templates')
      await press(page, /^Directions/)
    }
    await openChat(page, 'Tobias Renn')
    // This fault is used up by the first insertion, so the second one succeeds. Send stays hidden
    // in between because neither the raw template nor its picture may get into the empty composer.
    await service.dev('/dev/fault', { path: 'mossgate/cannedMessage/getPlaceholderReplacedMessage.json', status: 500 })
    await insertDirections()
    await expectText(page, 'Please try again')
    await expect(send(page)).toBeHidden()

    await insertDirections()
    await expect(message(page)).toHaveValue(/^Hi Tobias, you can park right behind our Harbor Lane office/)
    await send(page).click()
    await expect(button(page, 'Open image')).toBeInViewport()
    // The one-element array also proves that a single request was made, and that it names both the
    // template and its picture.
    expect(await requestsTo(service, 'sendMessage')).toMatchObject([
      { query: { cannedMsgId: '401', mediaFileIds: '302' } },
    ])
  },
)

test(
  'a canned message is added to what was typed and attached, and is replaced by the next one unless it was changed',
  onTabletToo,
  async ({ page }) => {
    const insert = async (name: RegExp) => {
      await press(page, 'Message Templates')
      await press(page, name)
    }
    await openChat(page, 'Tobias Renn')
    await message(page).fill('Good news.')
    await attach(page, 'Select File', sampleFile('report.pdf'))
    await insert(/^Directions/)
    // The template follows the typed text after a space. Two attachments are the PDF added by hand
    // and the picture that came with the template.
    await expect(message(page)).toHaveValue(/^Good news\. Hi Tobias, .* map\.$/)
    await expect(button(page, /^Remove/)).toHaveCount(2)
    await insert(/^Documents received/)
    await expect(message(page)).toHaveValue(/^Good news\. Thanks, Tobias! .* two days\.$/)
    // Replacing a template takes its picture along: 2 − 1 leaves the PDF, which the user attached
    // and which must never be dropped here.
    await expect(button(page, /^Remove/)).toHaveCount(1)
    // Overwriting the text counts as a change, so the next template is added behind “Thanks!” and
    // replaces nothing. The count rises to two again, as Office hours brings an attachment of its
    // own.
    await message(page).fill('Thanks!')
    await insert(/^Office hours/)
    await expect(message(page)).toHaveValue(/^Thanks! We are open/)
    await expect(button(page, /^Remove/)).toHaveCount(2)

    // What was inserted last must be remembered with the draft. Directions replaces Office hours
    // after the conversation is reopened, and Documents received replaces Directions even after a
    // reload. If that were forgotten, the templates would pile up behind one another.
    await goBack(page)
    await row(page, 'Tobias Renn').click()
    await expect(message(page)).toHaveValue(/^Thanks! We are open/)
    await insert(/^Directions/)
    await expect(message(page)).toHaveValue(/^Thanks! Hi Tobias, .* map\.$/)
    await goBack(page)
    await page.reload()
    await row(page, 'Tobias Renn').click()
    await expect(message(page)).toHaveValue(/^Thanks! Hi Tobias/)
    await insert(/^Documents received/)
    await expect(message(page)).toHaveValue(/^Thanks! Thanks, Tobias! .* two days\.$/)
  },
)

test('an unsent canned message isn’t counted as used when another text is sent', async ({ page, service }) => {
  await openChat(page, 'Tobias Renn')
  await press(page, 'Message Templates')
  await press(page, /^Directions/)
  await expect(message(page)).toHaveValue(/^Hi Tobias/)
  // Leaving and returning makes this cover a restored draft, and not just a template inserted a
  // moment ago.
  await goBack(page)
  await row(page, 'Tobias Renn').click()
  await message(page).fill('My own words')
  await send(page).click()
  await expect(bubble(page, 'My own words')).toBeVisible()
  expect(await requestsTo(service, 'sendMessage')).toMatchObject([{ query: { cannedMsgId: '' } }])
})

test(
  'the text field has the focus after a conversation is opened, a message sent or a recipient chosen by keyboard',
  onTabletToo,
  async ({ page }) => {
    await signIn(page, 'owner')
    // Enter is used in place of clicks, because the focus has to be moved on from the row or
    // button that was activated by keyboard.
    await row(page, 'Ines Halvard').press('Enter')
    await expect(message(page)).toBeFocused()
    // Types into whatever has the focus, so the text would be lost if the field merely looked
    // focused.
    await page.keyboard.type('Hello')
    await send(page).press('Enter')
    await expect(bubble(page, 'Hello')).toBeVisible()
    await expect(message(page)).toBeFocused()

    await goBack(page)
    await press(page, 'New Message')
    await recipientField(page).fill('5550107788')
    await button(page, /5550107788/).press('Enter')
    await expect(message(page)).toBeFocused()
  },
)

test(
  'a text is scheduled, edited, rescheduled, moved to another customer and deleted while texts arrive',
  onTabletToo,
  async ({ page, service }) => {
    test.slow()
    // Two years ahead, 7 and 9 March lie in the future on whichever day the test runs.
    const year = new Date().getFullYear() + 2
    // Lets a text from Tobias arrive in the middle of a step. It waits for the text to be attached
    // and not visible, since a dialog or another screen may cover it.
    const interrupt = async (text: string) => {
      await service.dev('/dev/incoming', { from: '(555) 010-2290', text })
      await expect(page.getByText(text).last()).toBeAttached()
    }
    await openChat(page, 'Tobias Renn')
    await message(page).fill('We meet at 10')
    await hold(send(page), button(page, 'Schedule for Later'))
    await press(page, 'Schedule for Later')
    await pickDate(page, { day: `${year}-03-07`, time: '2:30 PM' })
    await expect(bubble(page, `Mar 7, ${year} 2:30 PM`).last()).toBeInViewport()

    // Puts a draft in the way. Editing has to set it aside, show the scheduled text, and bring the
    // draft back once the edit is saved.
    await message(page).fill('My draft')
    await press(page, 'Edit scheduled message')
    await expect(message(page)).toHaveValue('We meet at 10')
    await message(page).fill('We meet at 11')
    await interrupt('First interruption')
    await press(page, 'Delete scheduled message')
    // Refusing the deletion must leave the edit open with its new text, because the Send below is
    // what saves it.
    await press(page, 'No')
    await expectAccessible(page)
    await send(page).click()
    await expect(message(page)).toHaveValue('My draft')
    expect(await requestsTo(service, 'updatePendingMessage')).toMatchObject([
      { query: { textBody: `We meet at 11\n\n${signature}` } },
    ])

    await press(page, 'Reschedule')
    await interrupt('Second interruption')
    await pickDate(page, { day: `${year}-03-09`, time: '8:00 AM' })
    await expect(bubble(page, `Mar 9, ${year} 8:00 AM`).last()).toBeVisible()

    await press(page, 'Change recipient')
    await page.getByRole('dialog').getByRole('searchbox').fill('ines')
    await expect(page.getByRole('dialog').getByRole('radio')).toHaveCount(1)
    await page.getByRole('radio', { name: /^Ines Halvard/ }).click()
    await interrupt('Third interruption')
    await press(page, 'Update')
    await expect(page.getByRole('heading', { name: 'New Message' })).toBeVisible()
    await expect(bubble(page, /mortgage interest/)).toBeVisible()
    // The third interruption came from Tobias, so it must not appear now that the text, and with
    // it the conversation shown, has moved to Ines.
    await expect(bubble(page, 'Third interruption')).toBeHidden()

    await press(page, 'Edit scheduled message')
    await message(page).fill('Ines, we meet at 12')
    await send(page).click()
    await expect(bubble(page, 'Ines, we meet at 12')).toHaveText(`Ines, we meet at 12\n\n${signature}`)
    await press(page, 'Delete scheduled message')
    await press(page, 'Yes')
    await expect(bubble(page, 'we meet at 12')).toBeHidden()
    // Scheduling was the one step that used sendMessage. A second request would mean that an edit
    // or a move had sent the text again.
    expect(await requestsTo(service, 'sendMessage')).toHaveLength(1)
  },
)

test('a new message goes to a contact and to a typed number', onTabletToo, async ({ page, service }) => {
  await newMessage(page)
  await expect(message(page)).not.toBeEditable()
  await recipientField(page).fill('ren')
  // Hovering first lets the accessibility check see the suggestion in its highlighted state.
  await button(page, /^Tobias Renn/).hover()
  await expectAccessible(page)
  await press(page, /^Tobias Renn/)
  await expect(bubble(page, /accepted this morning/)).toBeVisible()
  await message(page).fill('Hello Tobias')
  await send(page).click()
  await expect(bubble(page, 'Hello Tobias')).toBeVisible()

  await press(page, /^Remove Tobias/)
  await expect(bubble(page, 'Hello Tobias')).toBeHidden()
  await recipientField(page).fill('(555) 010-9876')
  await press(page, '5550109876')
  // This message is higher than the screen. The conversation must scroll to its end.
  await message(page).fill(`Hello stranger${'\nand more'.repeat(60)}`)
  await send(page).click()
  await expect(bubble(page, /^(Queued|Sent|Delivered)/)).toBeInViewport()
  await expectLive(service)
  await service.dev('/dev/incoming', { from: '(555) 010-9876', text: 'Who is this?' })
  await expect(bubble(page, 'Who is this?')).toBeVisible()
  await press(page, 'Cancel')
  // The text sent and the reply belong to one number, so they must share one row in the list.
  await expect(page.getByRole('link', { name: /010-9876/ })).toHaveCount(1)
})

test(
  'two pasted numbers get one group text, without a signature, a customer’s name or a voice note',
  onTabletToo,
  async ({ page, service }) => {
    test.slow()
    await newMessage(page)
    // Three notations, but the first and the last are the same number, 5550102213, so two
    // recipients remain.
    await recipientField(page).fill('555.010.2213, 555 010 2290, 5550102213')
    await expect(button(page, /^Remove 555/)).toHaveCount(2)
    await record(page)
    await send(page).click()
    await expectText(page, 'A voice note can’t be sent to a group.')
    await press(page, 'Discard voice note')

    await message(page).fill('News:')
    await press(page, 'Message Templates')
    await press(page, /^Directions/)
    // One text goes to several people, so the placeholder stays as it is; in a chat with Tobias
    // the same template says “Hi Tobias”.
    await expect(message(page)).toHaveValue(/^News: Hi <FIRST_NAME>, /)
    await send(page).click()
    await expectText(page, 'Group text has been sent successfully')
    // The pattern ends with the template’s last words, so it fails if a signature follows.
    await expect(bubble(page, /^News:/)).toHaveText(/Here is a map\.$/)
    await press(page, 'Cancel')

    await page.getByRole('link', { name: /^Ines Halvard, Tobias Renn/ }).click()
    await expect(bubble(page, /^News:/)).toBeVisible()
    await expect(button(page, /^Select office/)).toBeHidden()
    await message(page).fill('Bye, ')
    await press(page, 'Insert Dynamic Text')
    await press(page, '<FIRST_NAME>')
    await expect(message(page)).toHaveValue('Bye, <FIRST_NAME>')
    await send(page).click()
    await expect(bubble(page, /^Bye, /)).toBeVisible()
    expect(await requestsTo(service, 'sendGroupText')).toHaveLength(2)
  },
)

test('a message is forwarded, from a conversation and from a new message alike', onTabletToo, async ({ page }) => {
  const forward = async (text: RegExp) => {
    await hold(bubble(page, text))
    await press(page, 'Forward')
  }
  await openChat(page, 'Ines Halvard')
  await forward(/mortgage interest/)
  // The header names the sender and the number, then a date such as 3/7/27, then a blank line
  // before the forwarded text.
  await expect(message(page)).toHaveValue(
    /^Fwd From: Ines Halvard \(555\) 010-2213\n\d+\/\d+\/\d\d\n\nDo you also need/,
  )
  await recipientField(page).fill('tobias')
  await press(page, /^Tobias Renn/)
  await expect(bubble(page, /accepted this morning/)).toBeVisible()
  await send(page).click()
  await expect(bubble(page, /^Fwd From: Ines/)).toBeVisible()
  await expect(message(page)).toHaveValue('')
  // Forwards from the New Message screen this time. This text came from the office, so the header
  // names Harbor Lane and not the customer.
  await forward(/accepted this morning/)
  await expect(message(page)).toHaveValue(/^Fwd From: Harbor Lane \(555\)/)
})

test('the customer’s number is copied from the call sheet', onTabletToo, async ({ page, context }) => {
  // Without this the browser could refuse to let the test read the clipboard.
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await openChat(page, 'Ines Halvard')
  await press(page, 'Call (555) 010-2213')
  await press(page, 'Copy')
  await expectText(page, 'Copied')
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/555.*2213/)
})

test('a support user’s new message is sent for the contact’s client, also after a failed search', async ({
  page,
  service,
}) => {
  await signInAsSupport(page)
  await addClient(page, 'all')
  // Waits until the live connection covers several clients, seen by the comma in their list. Going
  // on earlier would test the state before the change.
  await expect.poll(async () => (await service.dev('/dev/live'))[0]?.clients).toContain(',')
  await press(page, 'New Message')
  await service.dev('/dev/fault', { path: 'mossgate/searchContacts.json', status: 500 })
  await recipientField(page).fill('5550103316')
  await press(page, 'Try Again')
  await button(page, /Bright Paws/).hover()
  await press(page, /Bright Paws/)
  await expect(message(page)).toBeEditable()
  await message(page).fill('About your dog')
  await send(page).click()
  await expect(bubble(page, 'About your dog')).toBeVisible()
  await expect(bubble(page, 'piano')).toBeHidden()
  expect(await requestsTo(service, 'sendMessage')).toMatchObject([{ query: { clientId: '48590' } }])
})

test('a support user can write to a typed number only once its client is known', async ({ page, service }) => {
  await signInAsSupport(page)
  await addClient(page, 'Bright Paws')
  // Set up before the reload, so that loading the offices fails from the start. The word boundary
  // keeps longer names that begin alike out of it.
  await page.route(/getOffices\b/, (route) => route.abort())
  await page.reload()
  await press(page, 'New Message')
  await recipientField(page).fill('5550109876')
  await press(page, '5550109876')
  await expect(page.getByText('Offices couldn’t be loaded')).toBeVisible()
  await expect(message(page)).not.toBeEditable()
  // The block has to be lifted before the click on the error, since that click loads the offices
  // again and so unlocks the composer.
  await page.unrouteAll()
  await page.getByText('Offices couldn’t be loaded').click()
  await message(page).fill('Hello')
  await send(page).click()
  await expect.poll(() => requestsTo(service, 'sendMessage')).toMatchObject([{ query: { clientId: '48213' } }])
})

test('a support user is offered only the offices of the contact’s client', async ({ page, service }) => {
  await signInAsSupport(page)
  await addClient(page, 'all')
  await expect.poll(async () => (await service.dev('/dev/live'))[0]?.clients).toContain(',')
  await press(page, 'New Message')
  const officesOffered = async () => {
    await press(page, /^Select office/)
    await expect(page.getByRole('radio').first()).toBeVisible()
    // count() doesn’t wait, so the first radio button must be visible before it is called. The
    // dialog is then cancelled to leave the chosen office as it was.
    const count = await page.getByRole('dialog').getByRole('radio').count()
    await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click()
    return count
  }
  const ofAll = await officesOffered()
  await recipientField(page).fill('tobias')
  await press(page, /^Tobias Renn/)
  await expect(bubble(page, /accepted this morning/)).toBeVisible()
  expect(await officesOffered()).toBeLessThan(ofAll)
})

test('a text that is being sent while a support user changes clients is sent once and leaves no draft', async ({
  page,
  service,
}) => {
  await signInAsSupport(page)
  await row(page, 'Ines Halvard').click()
  // The reply is held back from before the send until the client list has changed. It then arrives
  // in an app whose conversations were loaded anew, where a careless match could show the text
  // twice or restore it as a draft.
  const letReplyArrive = await delayReply(page, /sendMessage/)
  await message(page).fill('Just once')
  await send(page).click()
  await goBack(page)
  await addClient(page, 'all')
  await expect.poll(async () => (await service.dev('/dev/live'))[0]?.clients).toContain(',')
  await letReplyArrive()
  await row(page, 'Ines Halvard').click()
  await expect(bubble(page, 'Just once')).toHaveCount(1)
  await expect(message(page)).toHaveValue('')
  expect(await requestsTo(service, 'sendMessage')).toHaveLength(1)
})

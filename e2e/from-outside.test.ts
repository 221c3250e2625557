/*
 * Checks what becomes of unfinished work when something arrives from outside the current screen: a
 * tapped notification, a voice shortcut, a share from another app or a late notice from the
 * service. Each test first brings a sheet, question, recording or editor into view, then lets the
 * interruption in. Open sheets and questions must give way to the new screen, while drafts have to
 * be there on return. Notifications mostly go through `lookAtTobias`, which ends by going back, so
 * a test carries on from where it was interrupted.
 */
import type { Page } from '@playwright/test'
import {
  bubble,
  button,
  chooser,
  delayReply,
  expect,
  expectText,
  expectToast,
  field,
  fromOutside,
  goBack,
  heading,
  hold,
  listRow,
  onTabletToo,
  openChat,
  openTab,
  press,
  pressInSheet,
  requestsTo,
  row,
  signIn,
  switchTo,
  test,
  tobias,
  voice,
} from './fixtures'

/**
 * Sheets, questions and pickers all have this role, so a count of 0 means that nothing lies over
 * the screen.
 */
const dialog = (page: Page) => page.getByRole('dialog')
const selectTag = (page: Page) => page.getByRole('dialog', { name: 'Select Tag' })

async function openTagsOf(page: Page, name: string) {
  await hold(row(page, name))
  await pressInSheet(page, 'Customer Tags')
  // The sheet has to be open before the interruption comes, or a test could pass without having
  // closed anything.
  await expect(selectTag(page)).toBeVisible()
}

/** Taps Tobias's notification, and checks that nothing covers his conversation. Then goes back. */
async function lookAtTobias(page: Page) {
  await fromOutside(page, tobias)
  // The heading shows that the conversation has opened. The count after it is retried, which gives
  // a closing sheet time to leave.
  await expect(heading(page, 'Tobias Renn')).toBeVisible()
  await expect(dialog(page)).toHaveCount(0)
  await goBack(page)
}

/** Starts a blast by voice, writes it and sends it. */
async function sendBlastByVoice(page: Page) {
  await fromOutside(page, voice('NewTextBlast'))
  // An empty title proves that this is a new form and not the half-written one that a test may
  // have left below it.
  await expect(field(page, 'Title')).toHaveValue('')
  await field(page, 'Title').fill('Recital on Sunday')
  await chooser(page, 'Send to').click()
  await page.getByRole('checkbox', { name: 'Pupil' }).click()
  await press(page, 'Submit')
  await press(page, 'Next')
  await press(page, 'Send')
  await expectText(page, 'Text Blast created successfully.')
}

test(
  'a notification cancels the question whether to delete another conversation',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'owner')
    const askToDelete = async () => {
      await hold(row(page, 'Ines Halvard'))
      await pressInSheet(page, 'Delete')
      await expectText(page, 'Would you like to delete this conversation?')
    }
    await askToDelete()
    await lookAtTobias(page)
    // Being interrupted counts as a no: nothing may have been sent. The question is then asked
    // again and answered, to show that deleting still works afterwards.
    expect(await requestsTo(service, 'deleteCustomerConversation')).toEqual([])
    await askToDelete()
    await press(page, 'Delete')
    await expectToast(page, 'Conversation deleted successfully.')
    await expect(row(page, 'Ines Halvard')).toHaveCount(0)
  },
)

test('a notification cancels the question whether to delete another customer’s message', async ({ page, service }) => {
  await signIn(page, 'owner')
  const askToDelete = async () => {
    await row(page, 'Ines Halvard').click()
    await hold(bubble(page, /mortgage interest/))
    await pressInSheet(page, 'Delete')
    await expectText(page, 'Are you sure want to delete message?')
  }
  await askToDelete()
  await lookAtTobias(page)
  // Read before the second question, whose "Yes" does send a request.
  expect(await requestsTo(service, 'deleteMessage')).toEqual([])
  await askToDelete()
  await press(page, 'Yes')
  await expect(bubble(page, /mortgage interest/)).toHaveCount(0)
})

test('a voice note that a notification has interrupted waits in its conversation', onTabletToo, async ({ page }) => {
  await openChat(page, 'Ines Halvard')
  // Started with a key press, the recording goes on without a pointer being held down while the
  // notification comes.
  await button(page, 'Record voice note').press('Enter')
  // The lookahead refuses "0:00" and accepts "0:01", so at least a second has been recorded before
  // the interruption.
  await expect(page.getByRole('timer')).toHaveText(/0:(?!00)\d\d/)
  await lookAtTobias(page)
  await expect(heading(page, 'Ines Halvard')).toBeVisible()
  await expect(button(page, 'Play voice note')).toBeVisible()
})

test('a notification closes another customer’s tags', async ({ page }) => {
  await signIn(page, 'owner')
  await openTagsOf(page, 'Ines Halvard')
  await lookAtTobias(page)
  // Opening the tags a second time shows that the forced closing has left the list usable.
  await openTagsOf(page, 'Ines Halvard')
})

test('a notification cancels a choice whose sheet is still closing', async ({ page }) => {
  await signIn(page, 'owner')
  await hold(row(page, 'Ines Halvard'))
  // The tap and the message happen in one call inside the page, so the notification arrives while
  // the sheet is still on its way out. Two separate calls from the test would leave it time to
  // close. `tobias` is passed as an argument because the function runs in the page and can't see
  // the test's variables.
  await button(dialog(page), 'Delete').evaluate((it: HTMLElement, quillory) => {
    it.click()
    window.postMessage({ quillory }, location.origin)
  }, tobias)
  await expect(heading(page, 'Tobias Renn')).toBeVisible()
  // Neither the sheet nor the question that "Delete" would have led to may turn up over the
  // conversation.
  await expect(dialog(page)).toHaveCount(0)
  await goBack(page)
})

test('a notification closes a date picker and the sheet below it', onTabletToo, async ({ page }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Dashboard')
  await press(page, 'Filters')
  await chooser(page, 'From').click()
  // Two dialogs are open, the filters and the date picker above them, and `lookAtTobias` expects
  // both to be gone.
  await expect(dialog(page)).toHaveCount(2)
  await lookAtTobias(page)
})

test('a group text that a notification has interrupted is sent once', onTabletToo, async ({ page, service }) => {
  const contact = page.getByRole('checkbox', { name: 'Alasdair Finch' })
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await hold(listRow(page, 'Alasdair Finch'), contact)
  await contact.click()
  await press(page, 'Send Group Text')
  await field(page, 'Message').fill('We are closed on Friday.')
  await hold(button(page, 'Send'))
  await pressInSheet(page, 'Schedule for Later')
  // Waits until the time picker is really open, so that the notification interrupts the scheduling
  // and not the sheet before it.
  await expect(button(page, 'Select')).toBeVisible()
  await lookAtTobias(page)
  // The text isn't filled in again, so the draft has to have survived the interruption.
  await press(page, 'Send')
  await expectText(page, 'Group text has been sent successfully')
  // Exactly one request: the abandoned scheduling must not have sent the text too.
  expect(await requestsTo(service, 'sendGroupText')).toHaveLength(1)
})

test(
  'an editor can still be saved after a notification has interrupted its question',
  onTabletToo,
  async ({ page }) => {
    await signIn(page, 'owner')
    await openTab(page, 'Contacts')
    await switchTo(page, 'All Contacts', 'Customer Tags')
    await press(page, 'New Tag')
    await field(page, 'Tag Name').fill('Early birds')
    await page.getByRole('checkbox', { name: /adequate consent/ }).click()
    await press(page, 'Save')
    await expect(button(page, 'Yes')).toBeVisible()
    await lookAtTobias(page)
    // The notification has taken away the question but not the editor, so saving starts over and
    // has to ask again. An editor still waiting for the first answer would be stuck here.
    await press(page, 'Save')
    await press(page, 'Yes')
    await expect(listRow(page, 'Early birds')).toBeVisible()
  },
)

test('what another app shares closes a customer’s tags', async ({ page }) => {
  await signIn(page, 'owner')
  await openTagsOf(page, 'Ines Halvard')
  await fromOutside(page, { share: { mimeType: 'text/plain', data: 'Our new address' } })
  await expect(page.getByRole('dialog', { name: 'Select Contact' })).toBeVisible()
  // One dialog is right here, unlike after a notification: the share opens its own choice of a
  // contact, and the tags must not remain beside it.
  await expect(dialog(page)).toHaveCount(1)
})

// Each row gives the word for the title, the request to answer, its data, the button to press and
// the heading it leads to. `as const` keeps the rows as tuples, so each part has its own type.
for (const [subject, request, data, answer, opens] of [
  ['card', 'getPaymentProfileExpiry', { cardExpiry: 5 }, 'Update Card', 'Payment Profile'],
  [
    'password',
    'getPasswordExpiryNotification',
    { passwordExpiryNotification: true, passwordExpiryMessage: 'Your password expires in 5 days.' },
    'Update Password',
    'Change Password',
  ],
] as const)
  test(`the notice of an expiring ${subject} closes a customer’s tags when it opens its screen`, async ({
    page,
    service,
  }) => {
    // A fault with a body in place of a status makes the service answer successfully with this
    // data, which is what brings up the notice.
    await service.dev('/dev/fault', { path: `/mossgate/${request}.json`, body: { status: 'success', data } })
    // Set up before signing in, so that the request can't slip past. The reply is held until the
    // tags are open, as the notice would otherwise come first and have nothing to close.
    const letNoticeArrive = await delayReply(page, new RegExp(request))
    await signIn(page, 'owner')
    await openTagsOf(page, 'Ines Halvard')
    await letNoticeArrive()
    await press(page, answer)
    await expect(heading(page, opens)).toBeVisible()
    // Both the notice and the tags below it have to be gone from the new screen.
    await expect(dialog(page)).toHaveCount(0)
  })

test(
  'a blast that was started by a voice shortcut leaves a half-written one below it open',
  onTabletToo,
  async ({ page }) => {
    await signIn(page, 'solo')
    await openTab(page, 'My Campaigns')
    await press(page, 'New Text Blast')
    await field(page, 'Title').fill('Summer break')
    await sendBlastByVoice(page)
    // The voice blast had the title "Recital on Sunday", so finding "Summer break" shows that the
    // first draft was neither overwritten nor closed when the second was sent.
    await expect(field(page, 'Title')).toHaveValue('Summer break')
  },
)

test('a blast that was started by a voice shortcut leaves a half-written contact below it open', async ({ page }) => {
  await signIn(page, 'solo')
  await openTab(page, 'Contacts')
  await press(page, 'New Contact')
  await field(page, 'Notes').fill('Calls back')
  // The blast opens above a different kind of editor this time, and finishing it must close only
  // its own screens.
  await sendBlastByVoice(page)
  await expect(field(page, 'Notes')).toHaveValue('Calls back')
})

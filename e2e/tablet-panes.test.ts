/*
 * Tests the cases in which the list and the screen opened from it, or two tabs, deal with the same
 * record. A typical test opens an editor or a preview, changes the record from somewhere else, and
 * checks what happens to the open screen. Unsaved text leads to a question before the other change
 * goes ahead, and discarding it closes the outdated editor. Screens that don't depend on the
 * change must keep what was entered.
 */
import type { Page } from '@playwright/test'
import {
  bubble,
  button,
  expect,
  expectLive,
  expectText,
  field,
  hold,
  holdBack,
  listRow,
  onTabletToo,
  openTab,
  press,
  pressInSheet,
  requestsTo,
  row,
  signIn,
  swipe,
  test,
} from './fixtures'

// On a tablet, users can still use the list beside the screen that they opened from it.
test.skip(({ viewport }) => (viewport?.width ?? 0) < 1000, 'A phone shows one of the two at a time')

/** Selects a contact in the list, and gives it the tag "VIP" as a bulk change. */
async function assignVip(page: Page, name: string) {
  const box = page.getByRole('checkbox', { name })
  // The checkboxes appear after a long press on a row. That press doesn't tick the row, which is
  // why the click follows.
  await hold(listRow(page, name), box)
  await box.click()
  await press(page, 'Assign Tags')
  // Looks in the dialog only, because the list and the editor beside it can contain the same tag.
  await page.getByRole('dialog').getByRole('checkbox', { name: 'VIP' }).click()
  await press(page, 'Submit')
}

test('a group text is sent to the contacts that are ticked at that moment', onTabletToo, async ({ page }) => {
  const box = (name: string) => page.getByRole('checkbox', { name })
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await hold(listRow(page, 'Alasdair Finch'), box('Alasdair Finch'))
  await box('Alasdair Finch').click()
  await press(page, 'Send Group Text')
  await field(page, 'Message').fill('We are closed on Friday.')
  // This second click removes the tick. The message is still filled in, so it is the lack of
  // recipients that disables "Send".
  await box('Alasdair Finch').click()
  await expect(button(page, 'Send')).toBeDisabled()
  await box('Anselm Okafor').click()
  // The search hides the ticked contact, who must get the message all the same. The next line
  // waits until the list is filtered, or "Send" might come too early to prove that.
  await page.getByRole('searchbox').fill('Finch')
  await expect(box('Anselm Okafor')).toHaveCount(0)
  await press(page, 'Send')
  await expectText(page, 'Group text has been sent successfully')
  await openTab(page, 'Dialog')
  await expect(row(page, 'Anselm Okafor')).toContainText('We are closed on Friday.')
  await expect(row(page, 'Alasdair Finch')).toHaveCount(0)
})

test(
  'a tag that was added to several contacts isn’t removed by the open editor of one of them',
  onTabletToo,
  async ({ page }) => {
    await signIn(page, 'owner')
    await openTab(page, 'Contacts')
    await swipe(page, listRow(page, 'Alasdair Finch'), 140)
    await press(page, 'Edit')
    // The unsaved note is what makes the app ask. The tag is assigned only after the note has been
    // discarded.
    await field(page, 'Notes').fill('Calls back')
    await assignVip(page, 'Alasdair Finch')
    await expectText(page, 'What you have entered here isn’t saved yet.')
    await press(page, 'Discard')
    await expectText(page, 'Tags assigned successfully.')
    await expect(field(page, 'Notes')).toHaveCount(0)
  },
)

test(
  'a tag that was added in the contact list isn’t removed by an editor that is open in another tab',
  onTabletToo,
  async ({ page }) => {
    await signIn(page, 'owner')
    await row(page, 'Ines Halvard').click()
    await press(page, 'Contact info')
    await press(page, 'Edit')
    await field(page, 'Notes').fill('Calls back')
    // Leaves the editor open with an unsaved note in the "Dialog" tab. The same contact is then
    // changed from the list of another tab, so the question names another screen.
    await openTab(page, 'Contacts')
    await page.getByRole('searchbox', { name: 'Search Contacts' }).fill('Halvard')
    await assignVip(page, 'Ines Halvard')
    await expectText(page, 'You are editing the same record on another screen')
    await press(page, 'Discard')
    await expectText(page, 'Tags assigned successfully.')
    // Back in the first tab, the new tag is shown and the outdated editor is gone. Saving that
    // editor could have written the old tags back.
    await openTab(page, 'Dialog')
    await expectText(page, 'VIP')
    await expect(field(page, 'Notes')).toHaveCount(0)
  },
)

test('a blast that is stopped in the list closes its open preview', onTabletToo, async ({ page }) => {
  await signIn(page, 'owner')
  await openTab(page, 'My Campaigns')
  const blast = listRow(page, 'Bring your documents this week')
  await hold(blast)
  await pressInSheet(page, 'Edit')
  // Opens the preview, whose "Schedule" button is used below to tell whether it is still there.
  await press(page, 'Next')
  await expect(button(page, 'Schedule')).toBeVisible()
  await hold(blast)
  await pressInSheet(page, 'Stop')
  await press(page, 'Yes')
  await expect(blast).toContainText('STOPPED')
  // The preview has to go, as it would still offer to schedule a blast that was just stopped.
  await expect(button(page, 'Schedule')).toHaveCount(0)
})

test('a saved contact’s card needs no reply to show the change', onTabletToo, async ({ page }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await listRow(page, 'Alasdair Finch').click()
  await press(page, 'Edit')
  await field(page, 'Last Name').fill('Marsh')
  // Holds back the contact list before saving. The row and the card can then get the new name only
  // from what was saved.
  await holdBack(page, /mossgate\/contacts\.json/)
  await press(page, 'Save')
  await expect(listRow(page, 'Alasdair Marsh')).toBeVisible()
  await expect(page.getByRole('heading', { name: 'Alasdair Marsh' })).toBeVisible()
})

test('a contact that is edited from its chat closes its editor in another tab', onTabletToo, async ({ page }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await page.getByRole('searchbox', { name: 'Search Contacts' }).fill('Halvard')
  await swipe(page, listRow(page, 'Ines Halvard'), 140)
  await press(page, 'Edit')
  await field(page, 'Notes').fill('Calls back')
  await openTab(page, 'Dialog')
  await row(page, 'Ines Halvard').click()
  await press(page, 'Contact info')
  await press(page, 'Edit')
  await expectText(page, 'You are editing the same record on another screen')
  await press(page, 'Discard')
  // The editor that opens after discarding starts from the stored notes. The "Calls back" from the
  // other editor must not show up in it.
  await expect(field(page, 'Notes')).toHaveValue(/^Prefers texts/)
  await openTab(page, 'Contacts')
  await expect(field(page, 'Notes')).toHaveCount(0)
})

test(
  'an open conversation that was marked as unread stays so when the user returns to the app',
  onTabletToo,
  async ({ page, service }) => {
    // The state is part of the row's accessible name, so this finds the row only while the
    // conversation is unread.
    const unread = row(page, 'Ines Halvard, Unread')
    await signIn(page, 'owner')
    await row(page, 'Ines Halvard').click()
    // Waits until the chat is open, because opening it is what makes the conversation count as
    // read.
    await expect(bubble(page, /mortgage interest/)).toBeVisible()
    await expect(unread).toBeHidden()
    await hold(row(page, 'Ines Halvard'))
    await pressInSheet(page, 'Mark as Unread')
    await expect(unread).toBeVisible()

    await expectLive(service)
    // Imitates the user's return to the app. The open chat must not take this as a reason to mark
    // the conversation as read again.
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
    await expect.poll(() => requestsTo(service, 'markAsUnread')).toHaveLength(2)
    // After a reload, the list is built anew, so the mark can't come from the memory of the page.
    await page.reload()
    await expect(unread).toBeVisible()
  },
)

test('a running blast can be stopped while a copy of it is being written', onTabletToo, async ({ page }) => {
  await signIn(page, 'owner')
  await openTab(page, 'My Campaigns')
  const blast = listRow(page, 'Saturday hours')
  await hold(blast)
  await pressInSheet(page, 'Duplicate')
  await field(page, 'Title').fill('Sunday hours')
  await hold(blast)
  await pressInSheet(page, 'Stop')
  // The question has to name the running blast and not the title that was just typed for the copy.
  await expectText(page, 'Do you want to stop Saturday hours?')
  await press(page, 'Yes')
  await expect(blast).toContainText('STOPPED')
  // Unlike a preview of the same blast, the copy is a separate record, so stopping the original
  // must leave its form alone.
  await expect(field(page, 'Title')).toHaveValue('Sunday hours')
})

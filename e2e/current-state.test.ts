/*
 * Tests that something can't be edited or opened in a state that it is no longer in. Each test
 * shows a list, changes the state of one entry after the list was loaded, and then tries to open
 * that entry. The app has to notice the new state and keep the editor closed.
 */
import type { Page } from '@playwright/test'
import { signInUser } from '../local-service/testClient'
import {
  button,
  changeReply,
  choose,
  delayReply,
  expect,
  expectText,
  hold,
  letTimePass,
  listRow,
  openTab,
  press,
  pressInSheet,
  signIn,
  switchTo,
  test,
} from './fixtures'

async function pressEditOf(page: Page, blast: string) {
  await hold(listRow(page, blast))
  await pressInSheet(page, 'Edit')
}

/** Waits until the app has said why no editor opens, and the list shows the blast's new state. */
async function expectNotEditable(page: Page, blast: string, status: string) {
  await expect(listRow(page, blast)).toContainText(status)
  await expectText(page, /can’t be edited|can no longer be edited/)
  // `Next` is a button of the editor, so its absence shows that no editor has opened.
  await expect(button(page, 'Next')).toHaveCount(0)
}

for (const age of ['just loaded', 'over a minute old'])
  test(`a blast that a colleague has stopped doesn’t open for editing, from a list that is ${age}`, async ({
    page,
    service,
  }) => {
    const blast = 'Bring your documents this week'
    await signIn(page, 'owner')
    await openTab(page, 'My Campaigns')
    await hold(listRow(page, blast))
    // Stops the blast through the service as another user, so the page under test still shows the
    // old state with its menu open.
    const colleague = await signInUser(service.url, 'partner')
    await colleague.post('stopRunningTextBlast', { textBlastId: 6101 })
    if (age !== 'just loaded') await letTimePass(page)
    await pressInSheet(page, 'Edit')
    await expectNotEditable(page, blast, 'STOPPED')
  })

test('a draft that was sent can’t be opened while its list is still loading', async ({ page }) => {
  const draft = 'Welcome to the office'
  await signIn(page, 'owner')
  await openTab(page, 'My Campaigns')
  await pressEditOf(page, draft)
  await choose(page, 'Office Name', 'Mill Street')
  await press(page, 'Next')
  // Set just before sending, so that the list still shows the draft when it is clicked.
  const letListArrive = await delayReply(page, /getTextBlastList/)
  await press(page, 'Send')
  await expectText(page, 'updated successfully')
  // `force` skips the checks that would make Playwright wait until the row can be clicked
  // normally, as the click has to happen before the list arrives.
  await listRow(page, draft).click({ force: true })
  await letListArrive()
  await expect(listRow(page, draft)).toContainText('SENDING')
  await expect(page.getByRole('heading', { name: 'Welcome to the office' })).toHaveCount(0)
})

test('a tag that was published while its list was open doesn’t open for editing', async ({ page }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await switchTo(page, 'All Contacts', 'Customer Tags')
  await listRow(page, /^New client/).press('ArrowRight')
  // The list was already loaded with the tag unpublished. Just the replies from here on say
  // otherwise.
  await changeReply(page, /getUserDefinedTagsForClient/, (reply) => ({
    ...reply,
    data: (reply.data as object[]).map((tag) => ({ ...tag, published: true })),
  }))
  await letTimePass(page)
  await press(page, 'Edit')
  await expectText(page, 'can no longer be edited')
  await expect(button(page, 'Update')).toHaveCount(0)
})

// Changes and unsaved edits in one part of the app while the user works in another one.
import type { Page } from '@playwright/test'
import {
  button,
  chooser,
  expect,
  expectAccessible,
  expectText,
  field,
  hold,
  listRow,
  manage,
  message,
  openChat,
  openMenu,
  openTab,
  press,
  pressInSheet,
  requestsTo,
  row,
  signIn,
  signInAsSupport,
  swipe,
  switchTo,
  test,
} from './fixtures'

const campaignText = (page: Page) => page.getByPlaceholder('Write your message...')

test.describe('on an upright tablet', () => {
  // The tests in this block tap list rows and conversations while an editor or a draft is open, so
  // the screen must be wide enough to show both side by side.
  test.use({ viewport: { width: 820, height: 1180 } })

  test('opening another row or leaving the list asks first if the editor has unsaved changes', async ({ page }) => {
    await signIn(page, 'owner')
    await manage(page, 'Users')
    await listRow(page, 'Sam Idris').click()
    await press(page, 'Edit')
    // Nothing has been changed yet, so this second tap must leave the editor without a question. A
    // question here would keep the next "Edit" from being reached.
    await listRow(page, 'Sam Idris').click()
    await press(page, 'Edit')
    await field(page, 'Last Name').fill('Idris-Vale')

    // Both locators are resolved only when they are clicked, so they can be listed up front. "Keep
    // Editing" has to preserve the typed name, because the next way out starts from the same
    // unsaved change.
    for (const tap of [listRow(page, 'Sam Idris'), button(page, 'Back').first()]) {
      await tap.click()
      await expectAccessible(page)
      await press(page, 'Keep Editing')
      await expect(field(page, 'Last Name')).toHaveValue('Idris-Vale')
    }
    await listRow(page, 'Sam Idris').click()
    await press(page, 'Discard')
    await expect(field(page, 'Last Name')).toHaveValue('Idris')
  })

  test('an unsent text stays in its conversation, and leaving an unsent picture asks first', async ({ page }) => {
    await openChat(page, 'Ines Halvard')
    await message(page).fill('Here is the map')
    // Switching with only typed text raises no question, because the draft comes back with its
    // conversation. The attached picture below does raise one.
    await row(page, 'Marguerite Okonkwo-Fitzwarren').click()
    await row(page, 'Ines Halvard').click()
    await expect(message(page)).toHaveValue('Here is the map')

    await press(page, 'Media Library')
    await pressInSheet(page, 'parking-map.png')
    await row(page, 'Marguerite Okonkwo-Fitzwarren').click()
    await press(page, 'Keep Editing')
    await expect(button(page, 'Remove parking-map.png')).toBeVisible()
  })

  test('conversations follow changes to their numbers and contacts, and close when they are deleted from the list', async ({
    page,
  }) => {
    await openChat(page, 'Ines Halvard')
    // The button is looked up from the parent element because it isn't part of the row itself. The
    // locator is evaluated anew at each use, so it can show later that the button is gone.
    const doNotText = button(row(page, 'Owen Tarrick').locator('..'), 'Do Not Text')
    await expect(doNotText).toBeVisible()
    await openTab(page, 'Contacts')
    await page.getByPlaceholder('Search Contacts...').fill('Halvard')
    await expect(listRow(page, 'Ines Halvard')).toBeVisible()
    // Once another contact has vanished, the search has been applied, and the swipe below can't
    // hit a list that is still changing.
    await expect(listRow(page, 'Alasdair Finch')).toBeHidden()
    // A negative distance uncovers "Delete". A positive one uncovers "Edit", as with the tag "New
    // client" in the last test.
    await swipe(page, listRow(page, 'Ines Halvard'), -120)
    await press(page, 'Delete')
    await press(page, 'Yes')
    await switchTo(page, 'All Contacts', 'Do Not Text')
    await swipe(page, listRow(page, '010-6120'), -120)
    await press(page, 'Delete')
    await press(page, 'YES')
    await expect(listRow(page, '010-6120')).toBeHidden()

    await openTab(page, 'Dialog')
    await expect(doNotText).toHaveCount(0)
    // With the contact deleted, the row must be named by its number. The pattern is anchored at
    // the start, so a row that still begins with "Ines Halvard" wouldn't match.
    await hold(listRow(page, /^\(555\) 010-2213,/))
    await pressInSheet(page, 'Delete')
    // Looking inside the named dialog keeps this press from hitting the "Delete" of the sheet.
    await press(page.getByRole('dialog', { name: 'Quillory' }), 'Delete')
    await expectText(page, 'Conversation deleted successfully.')
    await expect(message(page)).toHaveCount(0)
  })
})

test('"Back" after opening a notification returns to the editor that was open before', async ({ page }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await press(page, 'New Contact')
  await field(page, 'Notes').fill('Calls back on Monday')
  const push = { customerNumber: '(555) 010-2213', customerFullName: 'Ines Halvard' }
  // Stands in for a tapped notification. The page receives the customer as "push" inside
  // "quillory", posted by its own window to its own origin.
  await page.evaluate((quillory) => window.postMessage({ quillory }, location.origin), { push })
  await expect(page.getByRole('heading', { name: 'Ines Halvard' })).toBeVisible()
  await press(page, 'Back')
  await expect(field(page, 'Notes')).toHaveValue('Calls back on Monday')
})

test('a campaign with unsaved changes asks before another campaign or other clients are opened', async ({ page }) => {
  await signInAsSupport(page)
  await openTab(page, 'Campaigns')
  await campaignText(page).fill('Many happy returns')
  await press(page, 'Birthday Greeting')
  await pressInSheet(page, 'Return Acceptance')
  await press(page, 'Keep Editing')
  await openMenu(page, 'Select Clients (1 Selected)')
  await page.getByRole('checkbox', { name: 'Bright Paws' }).click()
  await press(page, 'Submit')
  await press(page, 'Keep Editing')
  // "Keep Editing" leaves the choice of clients open, so it has to be cancelled before the
  // campaign's text can be checked.
  await press(page, 'Cancel')
  await expect(campaignText(page)).toHaveValue('Many happy returns')

  await press(page, 'Save')
  await press(page, 'Yes')
  await expect(page.getByText('Campaign saved successfully')).toBeVisible()
  // Once the changes are saved, the same switch that was stopped above goes through without a
  // question.
  await switchTo(page, 'Birthday Greeting', 'Return Acceptance')
  await expect(chooser(page, 'Send On')).toBeVisible()
})

test('campaigns that are stored without rows are saved without rows', async ({ page, service }) => {
  // Changes one real reply so that its rows are null and everything else stays as the service sent
  // it. It works for a single request, so it must be called again before each switch.
  const withoutRows = () =>
    page.route(
      /generic\/getCampaignInfo/,
      async (route) => {
        const reply = await (await route.fetch()).json()
        await route.fulfill({ json: { ...reply, data: { ...reply.data, messageDetails: null } } })
      },
      { times: 1 },
    )
  await signIn(page, 'owner')
  await openTab(page, 'Campaigns')
  await withoutRows()
  await switchTo(page, 'Birthday Greeting', 'Refund Disbursement')
  await expect(chooser(page, 'Send On')).toBeVisible()
  await expect(campaignText(page)).toHaveCount(0)
  // Without rows there is nothing to edit here, so neither button may be offered. The responder
  // below still has its business hours and can be saved.
  await expect(button(page, /^(Save|Reset)$/)).toHaveCount(0)

  await withoutRows()
  await switchTo(page, 'Refund Disbursement', 'After-Hours Responder')
  await expect(page.getByRole('heading', { name: 'Business Hours' })).toBeVisible()
  await expect(page.getByRole('checkbox')).toHaveCount(0)
  await press(page, 'Save')
  await press(page, 'Yes')
  // The request may arrive after the press returns, hence the polling. The missing hours must be
  // sent as an empty object.
  await expect
    .poll(async () => JSON.stringify(await requestsTo(service, 'generic/saveCampaign')))
    .toContain('"officeHours":{}')
})

test('an open list follows changes that are made elsewhere', async ({ page }) => {
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await switchTo(page, 'All Contacts', 'Wrong Numbers')
  // The list has to be loaded before the change is made. Otherwise its first load would already
  // include Ines Halvard and prove nothing about following changes.
  await expect(listRow(page, 'Ezra Whitcombe')).toBeVisible()
  await openTab(page, 'Dialog')
  await hold(row(page, 'Ines Halvard'))
  await pressInSheet(page, 'Wrong Number')
  await openTab(page, 'Contacts')
  // The digits are typed without punctuation and must still find (555) 010-2213. The array with
  // one pattern also requires that exactly one link is left.
  await page.getByPlaceholder('Search Wrong Numbers...').fill('0102213')
  await expect(page.getByRole('link')).toHaveText([/Ines Halvard/])

  // Loads this list before the tag is renamed, so that the last check can tell whether a list that
  // was already loaded picks up the new name.
  await openTab(page, 'My Campaigns')
  await expect(listRow(page, 'Bring your documents')).toBeVisible()
  await openTab(page, 'Contacts')
  await switchTo(page, 'Wrong Numbers', 'Customer Tags')
  await manage(page, 'Short Code Keywords')
  await listRow(page, 'TAXTIME').click()
  await press(page, 'Edit')
  await field(page, 'Keyword').fill('REFUND')
  await press(page, 'Update')
  await expect(listRow(page, 'REFUND')).toBeVisible()
  await press(page, 'Back')

  await swipe(page, listRow(page, 'New client'), 250)
  await press(page, 'Edit')
  // The keyword was renamed on another screen after the list of tags had been opened, and the
  // tag's editor must show its new name.
  await expect(button(page, 'Short Code Keywords, REFUND')).toBeVisible()
  await field(page, 'Tag Name').fill('Newcomer')
  await page.getByRole('checkbox', { name: /^I certify/ }).click()
  await press(page, 'Update')
  await press(page, 'Yes')
  await expect(listRow(page, 'Newcomer')).toBeVisible()
  await openTab(page, 'My Campaigns')
  await expect(listRow(page, 'Newcomer').first()).toBeVisible()
})

/*
 * Runs the contact screens in a browser against the local service: the paged list with its search
 * and filter, bulk actions, the editor, the address book import and the lists of numbers. Many
 * tests go on from the contacts to a conversation, because a changed name or number has to reach
 * both. What the page shows is checked against the requests that arrived where the screen alone
 * can’t prove the result. Rows are worked as a user would, with a swipe to the right for Edit, one
 * to the left for Delete and a long press for selecting. Later steps often rely on what earlier
 * ones saved, so their order within a test matters.
 */
import type { Page } from '@playwright/test'
import {
  addClient,
  button,
  choose,
  chooser,
  delayReply,
  expect,
  expectAccessible,
  expectLive,
  expectSignedOut,
  expectText,
  expectToastClearOf,
  field,
  goBack,
  hold,
  holdBack,
  listRow,
  message,
  onTabletToo,
  openTab,
  pick,
  press,
  requestsTo,
  row,
  shown,
  signIn,
  signInAsSupport,
  swipe,
  switchTo,
  tab,
  test,
} from './fixtures'

const box = (page: Page, name: string) => page.getByRole('checkbox', { name })
/**
 * Replaces the whole search text, so an empty text brings the full list back.
 */
const search = (page: Page, text: string) => page.getByRole('searchbox').fill(text)

/**
 * Waits for a row near the top of the list, so callers can scroll, search or swipe at once.
 */
async function openContacts(page: Page) {
  await signIn(page, 'owner')
  await openTab(page, 'Contacts')
  await expect(listRow(page, 'Alasdair Finch')).toBeVisible()
}

async function scrollTo(page: Page, name: string) {
  // The wheel acts on what lies under the pointer, so the pointer must be over the list first.
  // This needs at least four links on the page.
  await page.getByRole('link').nth(3).hover()
  // Scrolls 2000 pixels per round until the row is on screen. The short timeout of 300 ms keeps a
  // round from waiting long for a row whose page hasn’t been loaded yet.
  await expect(async () => {
    await page.mouse.wheel(0, 2000)
    await expect(listRow(page, name)).toBeInViewport({ timeout: 300 })
  }).toPass()
}

test(
  'the list loads all pages, can be searched, and applies its filter to every page',
  onTabletToo,
  async ({ page, service }) => {
    await openContacts(page)
    await expectAccessible(page)
    await scrollTo(page, 'Zubaida Rahmani')
    await search(page, 'mail.example')
    // An array demands exactly as many links as it has patterns, so this also proves that the
    // search left one contact.
    await expect(page.getByRole('link')).toHaveText([/Ines Halvard/])
    await search(page, '')

    // The place counts from 1 and is part of the group’s name. Without an operator the preset one
    // stays, which the request below shows as CONTAINS.
    const addCriterion = async (place: number, type: string, key: string, operator?: string) => {
      await press(page, 'Add Filter')
      const criterion = page.getByRole('group', { name: `${place}. Filter Criteria` })
      await choose(criterion, 'Filter Type', type)
      if (operator) await choose(criterion, 'Operator', operator)
      await criterion.getByPlaceholder('Filter Key').fill(key)
    }
    await press(page, 'Filter Contacts')
    await addCriterion(1, 'Tag(s)', 'Form 1040')
    await addCriterion(2, 'Phone (Mobile)', '555', 'Starts with')
    await expectAccessible(page)
    await press(page, 'Apply')
    await press(page, 'Filter Contacts, 2 set')
    // Changes the open filter and then cancels. Both criteria must survive, which the request and
    // the reopened dialog prove. With the first one removed a single key field is left, so the
    // next line needs no further selection.
    await press(page, 'Remove 1. Filter Criteria')
    await page.getByPlaceholder('Filter Key').fill('999')
    await press(page, 'Cancel')
    await scrollTo(page, 'Yolanda Prewitt')
    await expect(listRow(page, 'Zubaida Rahmani')).toHaveCount(0)
    // Looks at the newest request for the second page, since a filter sent just with the first
    // page would let unfiltered contacts in further down.
    expect((await requestsTo(service, 'allContacts')).findLast(({ query }) => query.pageNum === '2')?.body).toEqual({
      tags: [{ operator: 'CONTAINS', value: 'Form 1040' }],
      mobile: [{ operator: 'STARTS_WITH', value: '555' }],
    })
    await press(page, 'Filter Contacts, 2 set')
    await expect(page.getByPlaceholder('Filter Key').last()).toHaveValue('555')
    // A criterion without a key is dropped on Apply, so the count on the button goes from 2 to 1.
    await page.getByPlaceholder('Filter Key').last().fill('')
    await press(page, 'Apply')
    await expect(button(page, 'Filter Contacts, 1 set')).toBeVisible()
  },
)

test(
  'three contacts selected in different searches get a custom field, tags and a text, and are deleted',
  onTabletToo,
  async ({ page, service }) => {
    // Selects one contact in the full list and two in a search, then clears the search: 1 + 2 must
    // still make three. The long press brings up the checkboxes, and the click after it does the
    // ticking. It is called again before each new action, because a finished action ends the
    // selection.
    async function tickThree() {
      await hold(listRow(page, 'Alasdair Finch'), box(page, 'Alasdair Finch'))
      await box(page, 'Alasdair Finch').click()
      await search(page, 'Achter')
      await box(page, 'Mirela Achterberg').click()
      await box(page, 'Rosalind Achterhof').click()
      await search(page, '')
      await expect(box(page, 'Alasdair Finch')).toBeChecked()
      await expect(page.getByText('3 selected')).toBeVisible()
    }
    await openContacts(page)
    await tickThree()
    await press(page, 'Set a Field')
    await expect(page.getByRole('button', { name: 'Save' })).toBeDisabled()
    await page.getByRole('button', { name: 'Field to be updated' }).click()
    await pick(page, 'Filing status')
    await field(page, 'Content to be set').fill('Single')
    await press(page, 'Save')
    await expect(page.getByText('Are you sure you want to update any for 3 contacts?')).toBeVisible()
    await press(page, 'Yes')
    await expectText(page, 'Filing status was updated for 3 contact(s).')
    // Opens the editor to see that the value was really stored and not just reported as updated.
    await swipe(page, listRow(page, 'Alasdair Finch'), 140)
    await press(page, 'Edit')
    await expect(field(page, 'Filing status')).toHaveValue('Single')
    await press(page, 'Cancel')

    await tickThree()
    await press(page, 'Assign Tags')
    await page.getByRole('dialog').getByRole('checkbox', { name: 'VIP' }).click()
    // The service makes the change, but its reply is lost, so the app can’t tell whether it worked
    // and has to say so. The tag on the row then shows the true state.
    await service.dev('/dev/fault', { path: '/mossgate/assignTagForCustomers.json', drop: 'after' })
    await press(page, 'Submit')
    await expectText(page, 'didn’t confirm this change')
    await press(page, 'Ok')
    await expect(box(page, 'Alasdair Finch')).toContainText('VIP')
    // The selection is still there after the unclear outcome, so the same action can be repeated
    // without ticking again.
    await press(page, 'Assign Tags')
    await press(page, 'Submit')
    await expectText(page, 'Tags assigned successfully.')

    await tickThree()
    await press(page, 'Send Group Text')
    await field(page, 'Message').fill('We are closed on Friday.')
    await press(page, 'Send')
    await expectText(page, 'Group text has been sent successfully')

    await tickThree()
    await press(page, 'Delete Contacts')
    await press(page, 'Yes')
    await expectText(page, 'Delete contacts successfully')
    await search(page, 'Achter')
    // The search that found Mirela and Rosalind before now finds just Sigrid, so the two are gone
    // and a contact that wasn’t selected stayed.
    await expect(page.getByRole('link')).toHaveText([/Sigrid/])
    await swipe(page, listRow(page, 'Sigrid'), -100)
    await press(page, 'Delete')
    await expect(page.getByText('Do you want to delete contact (555) 010-7864?')).toBeVisible()
    await press(page, 'Yes')
    await expect(shown(page, 'Nothing found')).toBeVisible()
  },
)

test(
  'a conversation continues with the new number when the contact’s number changes',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'owner')
    await row(page, 'Ines Halvard').click()
    await message(page).fill('Half a thought')
    // Holds the contact’s data back to show that Edit stays disabled until there is something to
    // edit.
    const arrive = await delayReply(page, /contacts\.json/)
    await press(page, 'Contact info')
    await expect(button(page, 'Edit')).toBeDisabled()
    await arrive()
    await expect(page.getByText('Married filing jointly')).toBeVisible()
    await expectAccessible(page)

    // The list of tags can’t be loaded while the editor is open. Saving must still send the
    // contact’s own tags, 1 and 2, or the edit would silently remove them.
    await service.dev('/dev/fault', { path: '/mossgate/getUserDefinedTagsForClient.json', status: 500, times: 9 })
    await press(page, 'Edit')
    // The heading later reads “Halvard Dale”, so the case is put right on the way.
    await field(page, 'Last Name').fill('halvard DALE')
    // Ten digits, but not a valid number: the check must look at more than the length.
    await field(page, 'Mobile Phone').fill('0055501099')
    await press(page, 'Save')
    await expectText(page, 'Please enter valid mobile phone.')
    await field(page, 'Mobile Phone').fill('5550109999')
    await press(page, 'Save')
    await expect(page.getByRole('button', { name: 'Text (555) 010-9999' })).toBeVisible()
    expect((await requestsTo(service, 'updateContact'))[0]?.body).toMatchObject({ tags: [1, 2], officeId: 11 })

    await goBack(page)
    await expect(page.getByRole('heading', { name: 'Ines Halvard Dale' })).toBeVisible()
    // The draft was written under the old number, and so were the earlier messages. Both have to
    // follow the contact to the new one.
    await expect(message(page)).toHaveValue('Half a thought')
    await expect(shown(page, 'Just uploaded both W-2s.')).toBeVisible()
    await press(page, 'Send')
    await expect(message(page)).toHaveValue('')
    // Searches the requests as text, so it holds wherever in the request the number is placed.
    await expect.poll(async () => JSON.stringify(await requestsTo(service, 'sendMessage'))).toContain('(555) 010-9999')
    await expectLive(service)
    await service.dev('/dev/incoming', { from: '5550109999', text: 'New phone works!' })
    await expect(shown(page, 'New phone works!')).toBeVisible()
    await goBack(page)
    // A second row would mean that the new number had started a conversation of its own.
    await expect(row(page, 'Ines Halvard Dale')).toHaveCount(1)
    await expect(row(page, 'Ines Halvard Dale')).toContainText('New phone works!')
  },
)

test('a draft is kept when the contact’s number changes, and a contact without a mobile phone can be opened', async ({
  page,
}) => {
  await signIn(page, 'owner')
  await row(page, 'Tobias Renn').click()
  await message(page).fill('Still to send')
  await goBack(page)
  await openTab(page, 'Contacts')
  await search(page, 'Oakes')
  await listRow(page, 'Winifred Oakes').click()
  await expect(page.getByText('Has no mobile phone.')).toBeVisible()
  await expect(page.getByRole('heading', { name: 'Custom Fields' })).toHaveCount(0)
  await goBack(page)
  await search(page, 'Renn')
  await swipe(page, listRow(page, 'Tobias Renn'), 140)
  await press(page, 'Edit')
  await field(page, 'Mobile Phone').fill('5550109998')
  await press(page, 'Save')
  // Waits for the new number on the row, so the reload doesn’t cut the saving short.
  await expect(listRow(page, 'Tobias Renn')).toContainText('(555) 010-9998')
  // After a reload the draft can come only from what was stored, and it must be found under the
  // new number.
  await page.reload()
  await row(page, 'Tobias Renn').click()
  await expect(message(page)).toHaveValue('Still to send')
})

test('opening a contact’s editor signs out if the session has expired', async ({ page, service }) => {
  await openContacts(page)
  // The answer reports the expired session in its body, as text and not as a boolean. The message
  // must be shown and the user signed out, though the request was made just to open an editor.
  await service.dev('/dev/fault', {
    path: 'mossgate/getUserDefinedTagsForClient.json',
    body: { status: 'error', sessionExpired: 'true', message: 'Please sign in again.' },
  })
  await press(page, 'New Contact')
  await expectText(page, 'Please sign in again.')
  await expectSignedOut(page)
})

test('a group shows its members, and an unknown number becomes a contact', async ({ page }) => {
  await signIn(page, 'owner')
  // A number without a contact is named by the number itself in the list. Saving a first name
  // turns it into a contact, and the open conversation takes that name, with a capital letter.
  await page.getByRole('link', { name: /^\(555\) 010-4477/ }).click()
  await press(page, 'Contact info')
  await press(page, 'Edit')
  await field(page, 'First Name').fill('odile')
  await press(page, 'Save')
  await expectText(page, 'Contact updated successfully')
  await goBack(page)
  await expect(page.getByRole('heading', { name: 'Odile' })).toBeVisible()
  await goBack(page)

  await search(page, 'Payroll customers')
  await row(page, 'Payroll customers').click()
  await press(page, 'Group Details')
  await page.getByRole('link').first().click()
  await expect(page.getByText('Contact Information')).toBeVisible()
})

test(
  'texting another number of a contact doesn’t change the open conversation',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'owner')
    await row(page, 'Tobias Renn').click()
    await message(page).fill('For Tobias')
    // On a tablet the tabs stay visible beside the chat; on a phone the chat covers them and must
    // be left first. The answer is kept, because the later steps have to follow the same layout.
    const isBeside = await tab(page, 'Contacts').isVisible()
    if (!isBeside) await goBack(page)
    await openTab(page, 'Contacts')
    await search(page, 'Ines')
    await listRow(page, 'Ines Halvard').click()
    await press(page, 'Text (555) 010-2215')
    await message(page).fill('For Ines at work')
    await press(page, 'Send')
    await expect(message(page)).toHaveValue('')
    await expect(shown(page, 'For Ines at work')).toBeVisible()
    // This text belongs to Tobias, as the end of the test shows. It must not turn up under the
    // other number of Ines.
    await expect(shown(page, 'Signed and sent back.')).toHaveCount(0)
    await expect.poll(async () => JSON.stringify(await requestsTo(service, 'sendMessage'))).toContain('(555) 010-2215')

    // The conversation with Tobias may still be on the page with a button of the same name, so the
    // last one is taken.
    await page.getByRole('button', { name: 'Contact info' }).last().click()
    await press(page, 'Edit')
    await field(page, 'Last Name').fill('Dale')
    await press(page, 'Save')
    await expectText(page, 'Contact updated successfully')
    await goBack(page)
    await expect(shown(page, 'For Ines at work')).toBeVisible()
    await expect(page.getByRole('heading', { name: 'Ines Dale' })).toBeVisible()

    if (!isBeside) await goBack(page)
    await openTab(page, 'Dialog')
    if (!isBeside) await row(page, 'Tobias Renn').click()
    // His draft must be untouched by the text that was sent, and the contact that was edited, in
    // between.
    await expect(message(page)).toHaveValue('For Tobias')
    await expect(shown(page, 'Signed and sent back.')).toBeVisible()
  },
)

test(
  'a support user chooses the client of a new contact, and sees each customer under the right client',
  onTabletToo,
  async ({ page, service }) => {
    await signInAsSupport(page)
    await addClient(page, 'Bright Paws')
    await expect(row(page, 'Otto Greenaway')).toBeVisible()
    await openTab(page, 'Contacts')
    await press(page, 'New Contact')
    await page.getByRole('radio', { name: 'Bright Paws' }).click()
    await press(page, 'Submit')
    await field(page, 'First Name').fill('aaron')
    await field(page, 'Mobile Phone').fill('5550107777')
    await press(page, 'Save')
    await expect(listRow(page, 'Aaron')).toContainText('48590: Bright Paws')
    const [added] = await requestsTo(service, 'contacts', 'POST')
    // The new contact must be created for the client that was picked, with the same number that
    // its row shows before “Bright Paws”.
    expect(added).toMatchObject({ query: { clientId: '48590', checkSpeedToLeadWarning: 'true' } })

    await switchTo(page, 'All Contacts', 'Wrong Numbers')
    await press(page, 'Add Number')
    await page.getByRole('radio', { name: 'Bright Paws' }).click()
    await press(page, 'Submit')
    await field(page, 'Customer Name').fill('Not Priya')
    await field(page, 'Wrong Number').fill('5550103316')
    await press(page, 'Save')
    await expect(listRow(page, 'Not Priya')).toContainText('48590: Bright Paws')

    await switchTo(page, 'Wrong Numbers', 'All Contacts')
    await search(page, 'Biscuit')
    // The name has an ampersand, so the heading would not match if it were shown as an HTML
    // entity.
    await listRow(page, 'Priya & Biscuit').click()
    await expect(page.getByRole('heading', { name: 'Priya & Biscuit' })).toBeVisible()
  },
)

test('a support user’s group text goes to one client’s contacts, from one of its offices', async ({ page }) => {
  await signInAsSupport(page)
  await addClient(page, 'all')
  await openTab(page, 'Contacts')
  await hold(listRow(page, 'Agnes Tolliver'), box(page, 'Agnes Tolliver'))
  await box(page, 'Agnes Tolliver').click()
  await box(page, 'Alasdair Finch').click()
  await press(page, 'Send Group Text')
  await field(page, 'Message').fill('See you soon.')
  // Agnes and Alasdair belong to different clients, so Send stays disabled even with a text filled
  // in.
  await expect(page.getByText('These contacts belong to different clients.')).toBeVisible()
  await expect(button(page, 'Send')).toBeDisabled()
  await field(page, 'Message').fill('')
  await goBack(page)

  // A second click unticks Alasdair and leaves Agnes alone. The offices offered must then be
  // exactly the two of her client.
  await box(page, 'Alasdair Finch').click()
  await press(page, 'Send Group Text')
  await field(page, 'Message').fill('See you soon.')
  await chooser(page, 'Select office').click()
  await expect(page.getByRole('radio')).toHaveText([/Juniper Street/, /Station Square/])
  await pick(page, 'Station Square')
  await press(page, 'Send')
  await expectText(page, 'Group text has been sent successfully')
})

test('“Select All” doesn’t select a contact who has just been deleted', onTabletToo, async ({ page }) => {
  await openContacts(page)
  await swipe(page, listRow(page, 'Alasdair Finch'), -140)
  await press(page, 'Delete')
  // Holds back the list that is loaded after the deletion, so the old one, still with the deleted
  // contact, stays on screen. It must be in place before Yes is pressed, or the fresh list could
  // slip through.
  const letListArrive = await holdBack(page, /allContacts/)
  await press(page, 'Yes')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  // Clicks without Playwright’s checks, as the button may be disabled at this moment and a normal
  // click would wait for it.
  await button(page, 'Select All').click({ force: true })
  letListArrive()
  await expect(listRow(page, 'Alasdair Finch')).toHaveCount(0)
  // No checkbox may be left once the fresh list is there: the click came too early to select from
  // it.
  await expect(page.getByRole('checkbox')).toHaveCount(0)
})

test('the list loads further pages after a contact far down is edited', onTabletToo, async ({ page }) => {
  await openContacts(page)
  await scrollTo(page, 'Zubaida Rahmani')
  await listRow(page, 'Zubaida Rahmani').click()
  await press(page, 'Edit')
  await field(page, 'Last Name').fill('Rahman')
  await press(page, 'Save')
  // The field disappears when the editor closes, which is the sign that saving is done.
  await expect(field(page, 'Last Name')).toHaveCount(0)
  // A Back button is there where the contact covers the list. Beside the list there is nothing to
  // leave.
  if (await button(page, 'Back').isVisible()) await goBack(page)
  await scrollTo(page, 'Zubaida Rahman')
})

test('three contacts are imported from the phone’s address book', onTabletToo, async ({ page, service }) => {
  await openContacts(page)
  await press(page, 'Profile')
  await page.getByRole('button', { name: 'Import Contact(s) from' }).click()
  await press(page, 'Next')
  // Next was pressed with nothing chosen. The text must match exactly, so a longer message that
  // contains it doesn’t pass.
  await expectText(page, 'Please select contact', { exact: true })
  await box(page, 'Plumber').click()
  await box(page, 'Grandma').click()
  // The two contacts ticked before must stay selected while a search hides them, or the question
  // below would name fewer than 3.
  await search(page, 'bob')
  await box(page, 'Robert').click()
  await press(page, 'Next')
  await press(page, 'Import')
  await expectText(page, 'Please select operation.')
  await page.getByRole('button', { name: 'Operation' }).click()
  await pick(page, 'Add New Contacts Only')
  await page.getByRole('button', { name: 'Tags' }).click()
  await box(page, 'Extension filed').click()
  await press(page, 'Import')
  await expect(page.getByText('Import 3 contact(s)?')).toBeVisible()
  await press(page, 'Yes')
  await expectText(page, /Total contacts: 3\s+Added: 3\s+Updated: 0\s+Skipped: 0/)
  // The tag picked above must go along by its id, and empty fields must not overwrite existing
  // values.
  expect((await requestsTo(service, 'uploadContacts'))[0]?.query).toMatchObject({
    tagIds: '6',
    updateWithEmptyValues: '0',
  })
  // Finds the imported contacts by a part of their numbers. The comma and the quotation marks in
  // the names must come through unchanged, and the row of Grandma shows the tag.
  await search(page, '555 011')
  await expect(page.getByRole('link')).toHaveText([
    /Grandma.*Extension filed/,
    /Plumber, the good one/,
    /Robert "Bob" Smith, Jr\./,
  ])
})

const phone = { 'Phone Number': '5550102290' }

/**
 * Each entry makes one test below. The keys of “typed” are the labels of the form, in the order in
 * which missing input is reported. The searches vary on purpose: digits alone, digits with a
 * hyphen, and the middle of a name in lower case. An entry without a state has no mark to look for
 * on the conversation’s row.
 */
const numberLists = [
  { title: 'Do Not Text', typed: phone, searchText: '0102290', state: /do not text/i },
  {
    title: 'Wrong Numbers',
    typed: { 'Customer Name': 'Not Tobias', 'Wrong Number': '5550102290' },
    searchText: 'tobi',
    state: /wrong/i,
  },
  { title: 'Blocked Numbers', typed: { ...phone, Reason: 'Rude' }, searchText: '010-2290', state: /block/i },
  { title: 'Restricted Numbers', typed: { ...phone, Reason: 'Asked for it' }, searchText: 'as renn' },
]

for (const { title, typed, searchText, state } of numberLists) {
  test(`${title}: a number is added, found and cleared`, onTabletToo, async ({ page }) => {
    // Reloads so that the row comes fresh from the service, counts its mark, and returns to the
    // list of numbers for the steps that follow. It expects 1 after adding and 0 after deleting.
    async function expectOnRow(count: number) {
      await page.reload()
      await expect(row(page, 'Tobias Renn')).toBeVisible()
      if (state)
        await expect(page.getByRole('link', { name: /^Tobias Renn,/ }).and(page.getByLabel(state))).toHaveCount(count)
      await openTab(page, 'Contacts')
      await switchTo(page, 'All Contacts', title)
    }
    await openContacts(page)
    await switchTo(page, 'All Contacts', title)
    await press(page, 'Add Number')
    // Blanks must count as missing. For Wrong Numbers the first round complains about the customer
    // name and then fills it in, so the second round gets to the complaint about the number.
    for (const [label, text] of Object.entries(typed)) {
      await field(page, label).fill('  ')
      await press(page, 'Save')
      await expectText(page, `Please enter ${label.toLowerCase()}`)
      await field(page, label).fill(text)
    }
    await press(page, 'Save')
    // Adding a wrong number is saved without a question; the other lists ask first.
    if (title !== 'Wrong Numbers') await press(page, 'YES')
    await expect(listRow(page, '(555) 010-2290')).toBeVisible()

    await expectOnRow(1)
    await search(page, searchText)
    await expect(page.getByRole('link')).toHaveText([/010-2290/])
    await swipe(page, listRow(page, '(555) 010-2290'), -100)
    await press(page, 'Delete')
    await press(page, 'YES')
    await expect(shown(page, 'Nothing found')).toBeVisible()
    await expectOnRow(0)
  })
}

test('an entry’s view and its row show the saved changes', onTabletToo, async ({ page }) => {
  await openContacts(page)
  await switchTo(page, 'All Contacts', 'Blocked Numbers')
  await listRow(page, '(555) 010-8530').click()
  await press(page, 'Edit')
  // The blanks around the word must be gone in the view and on the row.
  await field(page, 'Reason').fill(' Threats ')
  await press(page, 'Update')
  await press(page, 'YES')
  await expect(field(page, 'Reason')).not.toBeEditable()
  await expect(field(page, 'Reason')).toHaveValue('Threats')
  await press(page, 'Cancel')
  await expect(listRow(page, '(555) 010-8530')).toContainText('Threats')
})

test('a tag shows its contacts, and switching between lists doesn’t stack screens', onTabletToo, async ({ page }) => {
  await openContacts(page)
  await switchTo(page, 'All Contacts', 'Wrong Numbers')
  await switchTo(page, 'Wrong Numbers', 'Do Not Text')
  await switchTo(page, 'Do Not Text', 'Customer Tags')
  // The list that was left must be gone from the page and not lie beneath the new one, or Back
  // would lead through every list visited.
  await expect(page.getByPlaceholder('Search Wrong Numbers...')).toHaveCount(0)

  await page.getByRole('searchbox', { name: 'Search Tags' }).fill('VIP')
  await swipe(page, listRow(page, 'VIP'), 150)
  await press(page, 'Show Contacts')
  // The contacts open with the tag already in the search field. Beatrix has it, and Alasdair, who
  // is otherwise near the top, must be filtered out.
  await expect(page.getByRole('searchbox', { name: 'Search Contacts...' })).toHaveValue('VIP')
  await expect(listRow(page, 'Beatrix Lindqvist')).toBeVisible()
  await expect(listRow(page, 'Alasdair Finch')).toHaveCount(0)
  await goBack(page)
  await switchTo(page, 'Customer Tags', 'All Contacts')
  // Going back to the contacts must not open them a second time; two search fields would show a
  // stacked screen.
  await expect(page.getByPlaceholder('Search Contacts...')).toHaveCount(1)
})

test('the import shows that the permission for the address book is missing', async ({ page }) => {
  // Runs before the page’s own scripts whenever it loads, so the app finds no access to the
  // address book from the start.
  await page.addInitScript(() => Object.assign(window, { quilloryAddressBook: null }))
  await openContacts(page)
  await press(page, 'Profile')
  await page.getByRole('button', { name: 'Import Contact(s) from' }).click()
  await expect(page.getByText('Quillory may not see your contacts')).toBeVisible()
  await expectAccessible(page)
  await press(page, 'Next')
  await expectText(page, 'Please select contact', { exact: true })
})

test('a toast doesn’t cover the invalid field on a small phone', async ({ page }) => {
  await page.setViewportSize({ width: 320, height: 568 })
  await openContacts(page)
  await press(page, 'New Contact')
  // The mobile number is valid, so the one complaint is about the home phone with its three
  // digits.
  await field(page, 'Mobile Phone').fill('5550107777')
  await field(page, 'Home Phone').fill('555')
  await field(page, 'First Name').fill('Ada')
  // Saving is passed as a function, so the helper itself can trigger the toast and then compare
  // its place with that of the field.
  await expectToastClearOf(field(page, 'Home Phone'), 'Please enter valid home phone.', () => press(page, 'Save'))
})

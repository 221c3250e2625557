/*
 * Covers message templates, customer tags and the media library, including copying, file uploads,
 * group texts and what different users may do. The helpers at the top bring a test to a screen,
 * attach a file to an open form or uncover the buttons of a row. Tests usually wait for a visible
 * result before they read the recorded requests, since a request may not have been sent when the
 * button press returns. Replies that must be changed, held or made to fail are set up before the
 * step that asks for them.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import {
  addClient,
  button,
  changeReply,
  choose,
  delayReply,
  downloadBy,
  expect,
  expectAccessible,
  expectText,
  expectToast,
  field,
  manage,
  onTabletToo,
  openTab,
  pick,
  pickFile,
  press,
  requestsTo,
  row,
  sampleFile,
  signIn,
  signInAsSupport,
  swipe,
  switchTo,
  test,
} from './fixtures'

/** A row, found by its full name. Rows with a picture have a word for it before the name. */
const entry = (page: Page, text: string) => page.getByRole('link', { name: new RegExp(`^(\\w+ )?${text}\\b`) })
/**
 * A tag can't be saved until this box is ticked, and it has to be ticked again each time the form
 * is opened.
 */
const consent = (page: Page) => page.getByRole('checkbox', { name: /^I certify/ }).click()

/**
 * Picks a file for the form that is open and waits for its Remove button, which shows that the
 * form has taken it. The upload itself happens later, when the form is saved.
 */
async function attach(page: Page, file: string) {
  await press(page, 'Media Library')
  await press(page, 'Add Media')
  await pickFile(page, 'Select Image', sampleFile(file))
  await expect(button(page, `Remove ${file}`)).toBeVisible()
}

/** Reveals the buttons behind a row with the keyboard, and presses one. */
async function act(page: Page, name: string, action: string) {
  // A key press doesn't wait for an element to be enabled, so this line does. Without it, a key
  // sent to a row that is still disabled could be lost.
  await expect(entry(page, name)).toBeEnabled()
  // The arrows match the swipes: left uncovers Delete, right uncovers the other actions.
  await entry(page, name).press(action === 'Delete' ? 'ArrowLeft' : 'ArrowRight')
  await button(page, action).first().click()
}

/**
 * Reaches the list of templates through a conversation and its template sheet, so that Back
 * returns to that sheet. The wait for Add Template keeps callers from acting on the sheet while
 * the list is still opening.
 */
async function openTemplates(page: Page, user = 'owner') {
  await signIn(page, user)
  await row(page, 'Ines Halvard').click()
  await press(page, 'Message Templates')
  await press(page, 'Settings')
  await expect(button(page, 'Add Template')).toBeVisible()
}

async function openTags(page: Page) {
  await openTab(page, 'Contacts')
  await switchTo(page, 'All Contacts', 'Customer Tags')
}

test(
  'a new template with a picture is in the sheet when the user returns to the conversation',
  onTabletToo,
  async ({ page, service }) => {
    await openTemplates(page)
    await expect(entry(page, 'Directions')).toContainText('Usage: 41')
    await expectAccessible(page)
    await press(page, 'Add Template')
    // The spaces around the message and the title must be gone in the request checked below.
    await field(page, 'Message').fill(' Here he is! ')
    await attach(page, 'poodle.jpg')
    await field(page, 'Title').fill('Our dog ')
    await press(page, 'Save')
    await expectText(page, 'Please select permission')
    await press(page, 'Permissions, Select permission')
    await pick(page, 'Private')
    await press(page, 'Save')
    await expectText(page, 'Successfully added message template.')
    await expect(entry(page, 'Our dog').locator('img')).toBeVisible()
    // The values belong in the body, so the query has to be empty.
    const [added] = await requestsTo(service, 'cannedMessage/add')
    expect(added?.query).toEqual({})
    expect(added?.body).toMatchObject({ name: 'Our dog', message: 'Here he is!', cannedMessagesPermission: 'Private' })

    await press(page, 'Back')
    // The sheet was opened before the template existed, so it has to pick up the new entry and its
    // picture. Choosing the entry then attaches the picture to the message being written.
    const inSheet = page.getByRole('dialog', { name: 'Message Templates' }).getByRole('button', { name: /^Our dog/ })
    await expect(inSheet.locator('img')).toBeVisible()
    await inSheet.click()
    await expect(button(page, 'Remove poodle.jpg')).toBeVisible()
  },
)

test('nothing is saved after a failed upload, and the next try uploads no file twice', async ({ page, service }) => {
  await openTemplates(page)
  await entry(page, 'Directions').click()
  // The copied template already has file 302. With the two files attached next, the saved copy
  // must list three ids, beginning with 302.
  await press(page, 'Duplicate')
  await attach(page, 'poodle.jpg')
  await attach(page, 'letter.jpg')
  // Only the upload of the second file is aborted, and only once. The first file has been uploaded
  // by then, so the next save must reuse it.
  await page.route(/uploadMediaFile.*letter/, (route) => route.abort(), { times: 1 })
  await press(page, 'Save')
  await expectText(page, 'didn’t confirm this file')
  await press(page, 'Ok')
  expect(await requestsTo(service, 'cannedMessage/add')).toEqual([])

  await press(page, 'Save')
  // The copy keeps its name, so a second row with the same name is the sign that it was saved.
  await expect(entry(page, 'Directions')).toHaveCount(2)
  // The aborted upload never reached the service and isn't recorded. Comparing the whole array
  // also checks its length, so a repeated upload of the first file would fail here.
  expect(await requestsTo(service, 'uploadMediaFile')).toMatchObject([
    { query: { fileDisplayName: 'poodle.jpg' } },
    { query: { fileDisplayName: 'letter.jpg' } },
  ])
  expect(await requestsTo(service, 'cannedMessage/add')).toMatchObject([
    { body: { mediaFileIds: expect.stringMatching(/^302,\d+,\d+$/) } },
  ])
})

test('a template longer than the limit is saved whole, and keeps its files when the library fails to load', async ({
  page,
  service,
}) => {
  // Set before the screen is opened and repeated often enough to outlast retries, so the names of
  // the template's files are never known.
  await service.dev('/dev/fault', { path: '/mossgate/getMediaFilesList.json', status: 500, times: 99 })
  await openTemplates(page)
  await page.getByPlaceholder('Search message templates...').last().fill('welc')
  await entry(page, 'Welcome').click()
  await press(page, 'Edit')
  const stored = await field(page, 'Message').last().inputValue()
  // Backspace leaves 129 characters, and the x typed afterwards isn't accepted because the text is
  // still too long. The counter then shows -29, which puts the limit at 100. Text over the limit
  // can be shortened but not extended, and the request must hold all 129 characters.
  expect(stored).toHaveLength(130)
  await field(page, 'Message').last().press('ControlOrMeta+End')
  await page.keyboard.press('Backspace')
  await page.keyboard.type('x')
  await expect(page.getByRole('img', { name: '-29 characters left' })).toBeVisible()
  await press(page, 'Update')
  await expectText(page, 'Successfully updated message template.')
  // The file ids come from the template itself, in their stored order, since the library couldn't
  // supply them.
  expect(await requestsTo(service, 'cannedMessage/update')).toMatchObject([
    { query: { cannedMessageId: '404' }, body: { message: stored.slice(0, -1), mediaFileIds: '307,305' } },
  ])

  await entry(page, 'Welcome').click()
  await press(page, 'Delete')
  await press(page, 'Yes')
  // The search text is still in place, so deleting its only match leaves an empty result.
  await expect(page.getByText('Nothing found')).toBeVisible()
})

test('a tag is created, viewed, edited twice and duplicated', onTabletToo, async ({ page, service }) => {
  await signIn(page, 'owner')
  await openTags(page)
  await expect(entry(page, 'VIP')).toBeVisible()
  await press(page, 'New Tag')
  await expect(button(page, 'Save')).toBeDisabled()
  await consent(page)
  // Spaces alone count as no name.
  await field(page, 'Tag Name').fill('  ')
  await press(page, 'Save')
  await expectText(page, 'Please enter tag name')
  await field(page, 'Tag Name').fill('Early birds')
  await press(page, 'Short Code Keywords, Select Short Code Keywords')
  await pick(page, 'TAXTIME')
  await press(page, 'Tag Color, #000000')
  await page.getByLabel('Color wheel').click({ position: { x: 60, y: 70 } })
  // The click on the wheel has to take effect before Select is pressed, or the old black would be
  // chosen. The colour code in the dialog shows when that has happened.
  await expect(page.getByRole('dialog')).not.toContainText('#000000')
  await press(page, 'Select')
  await page.getByRole('checkbox', { name: 'Yes', exact: true }).click()
  await field(page, 'Confirmation Text').fill('You are on the list.')
  await attach(page, 'poodle.jpg')
  await press(page, 'Send From, Select office')
  await pick(page, 'Old Town')
  await expectAccessible(page)
  await press(page, 'Save')
  await press(page, 'Yes')

  // The second round starts from the name saved by the first. A form that kept the values of the
  // first opening would show Early birds instead of Larks.
  for (const [before, now] of [
    ['Early birds', 'Larks'],
    ['Larks', 'Owls'],
  ] as const) {
    await entry(page, before).click()
    await expect(field(page, 'Tag Name')).toHaveValue(before)
    await expect(field(page, 'Confirmation Text')).not.toBeEditable()
    await press(page, 'Edit')
    await field(page, 'Tag Name').fill(now)
    // Changing the name isn't enough: the box has to be ticked again for every edit.
    await expect(button(page, 'Update')).toBeDisabled()
    await consent(page)
    await press(page, 'Update')
    await press(page, 'Yes')
    await expect(field(page, 'Tag Name')).toHaveCount(0)
  }

  await swipe(page, entry(page, 'Owls'), 200)
  await press(page, 'Duplicate')
  await field(page, 'Tag Name').fill('Night owls')
  // The button behind the row can have the same name, so the last match is taken to reach the one
  // in the form.
  await button(page, 'Duplicate').last().click()
  await press(page, 'Yes')
  await expect(entry(page, 'Night owls')).toContainText('Nora Pell')

  // Only creating and duplicating send addTag, so the two edits in between don't appear here.
  const [made, copy] = await requestsTo(service, 'addTag')
  // The colour may be any but black, because the exact shade depends on where the wheel was
  // clicked. The office is sent by its number and the keyword by its text.
  expect(made?.body).toEqual({
    colorCode: expect.stringMatching(/^#(?!000000)/),
    sendConfirmationText: 1,
    sendFrom: 13,
    confirmationText: 'You are on the list.',
    mediaFileId: expect.stringMatching(/^\d+$/),
    shortCodeKeyword: 'TAXTIME',
    signUpKeyword: '',
    tag: 'Early birds',
  })
  // Apart from the name, the copy must equal the first request, down to the file id. This also
  // shows that neither edit lost a value and that the picture wasn't uploaded again for the copy.
  expect(copy?.body).toEqual({ ...(made?.body as object), tag: 'Night owls' })
})

test(
  'a tag opens its contacts and a group text, and disappears from rows when it is deleted',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'owner')
    await openTags(page)
    await press(page, 'New Tag')
    await field(page, 'Tag Name').fill('Early birds')
    await consent(page)
    await press(page, 'Save')
    await press(page, 'Yes')
    await expect(entry(page, 'Early birds')).toContainText('0/0')

    await openTab(page, 'Dialog')
    for (const name of ['Tobias Renn', 'Ines Halvard']) {
      // Opens the menu of the row from the keyboard.
      await row(page, name).press('Shift+F10')
      await press(page, 'Customer Tags')
      await page.getByRole('checkbox', { name: 'Early birds' }).click()
      await press(page, 'Save')
      await expect(row(page, name)).toContainText('Early birds')
    }
    await openTab(page, 'Contacts')
    // The counts were 0/0 before two customers got the tag, so the list must not keep its earlier
    // numbers. The Contacts tab still shows tags, as it did when it was left.
    await expect(entry(page, 'Early birds')).toContainText('2/2')

    await act(page, 'Early birds', 'Show Contacts')
    await expect(page.getByRole('link', { name: /Tobias Renn/ })).toBeVisible()
    // Counting the links shows that no contact without the tag is listed.
    await expect(page.getByRole('link')).toHaveCount(2)
    await press(page, 'Back')

    await act(page, 'Early birds', 'Send Group Text')
    await expect(page.getByText('Early birds (2/2)')).toBeVisible()
    await field(page, 'Message').fill('Doors open at seven.')
    await press(page, 'Message Templates')
    await press(page, /^Directions/)
    // A template is added after the text already typed and doesn't replace it. Its file comes
    // along, which accounts for the single Remove button.
    await expect(field(page, 'Message')).toHaveValue(/^Doors open at seven\. Hi <FIRST_NAME>, .* map\.$/)
    await expect(button(page, /^Remove/)).toHaveCount(1)
    await press(page, 'Send')
    await expectToast(page, /group text/i)
    expect(await requestsTo(service, 'sendGroupText')).toHaveLength(1)

    await act(page, 'Early birds', 'Delete')
    await press(page, 'Yes')
    await expect(entry(page, 'Early birds')).toHaveCount(0)
    await openTab(page, 'Dialog')
    await expect(page.getByRole('link', { name: /Doors open at seven/ })).toBeVisible()
    // This row showed the tag before it was deleted, so the conversations have to be updated as
    // well as the list of tags.
    await expect(row(page, 'Tobias Renn')).not.toContainText('Early birds')
  },
)

test('a tag that isn’t marked as published or unpublished can be edited', async ({ page, service }) => {
  // A property set to undefined is dropped when the reply becomes JSON, so the app receives tags
  // without any published value. The change is set up before signing in so that the first load
  // already has it.
  await changeReply(page, /getUserDefinedTags/, ({ data, ...reply }) => ({
    ...reply,
    data: (data as object[]).map((tag) => ({ ...tag, published: undefined })),
  }))
  await signIn(page, 'owner')
  await openTags(page)
  await entry(page, 'Payroll').click()
  await press(page, 'Edit')
  await consent(page)
  await press(page, 'Update')
  await press(page, 'Yes')
  await expect(field(page, 'Tag Name')).toHaveCount(0)
  expect(await requestsTo(service, 'updateTag')).toHaveLength(1)
})

// The two accounts cover a list with entries and an empty one. For the empty one, the placeholder
// is the only thing to choose.
for (const [username, keyword] of [
  ['owner', 'TAXTIME'],
  // This account has no keywords.
  ['solo', 'Select Short Code Keywords'],
] as const) {
  test(`the fields of a new tag stay in place when the keywords of ${username} arrive`, async ({ page }) => {
    const arrive = await delayReply(page, /getAllShortCodeKeywords/)
    await signIn(page, username)
    await openTags(page)
    await press(page, 'New Tag')
    // A function, so that the position is measured anew. A keyword field that appeared or grew on
    // arrival would push the label below it down.
    const place = () => page.getByText('Tag Color').boundingBox()
    const before = await place()
    await arrive()
    // Choosing a keyword proves that the held reply has been handled before the second
    // measurement.
    await choose(page, 'Short Code Keywords', keyword)
    expect(await place()).toEqual(before)
  })
}

test('a tag that is saved before its lists of choices have loaded keeps all its values', async ({ page, service }) => {
  await signIn(page, 'owner')
  await openTags(page)
  await page.getByPlaceholder('Search Tags...').fill('new')
  // The functions that would release these two replies are ignored, so offices and files are still
  // loading when the tag is saved.
  await delayReply(page, /getOfficesDetails/)
  await delayReply(page, /getMediaFilesList/)
  await service.dev('/dev/fault', { path: '/mossgate/getAllShortCodeKeywordsForClient.json', status: 500 })
  await act(page, 'New client', 'Edit')
  await consent(page)
  await press(page, 'Update')
  await press(page, 'Yes')
  await expect(field(page, 'Tag Name')).toHaveCount(0)
  // The values have to come from the stored tag. If the form looked them up in its lists, they
  // would be blank here.
  expect(await requestsTo(service, 'updateTag')).toMatchObject([
    { body: { tagId: 7, shortCodeKeyword: 'TAXTIME', signUpKeyword: 'JOIN', sendFrom: 12, mediaFileId: '302' } },
  ])
})

test('a tag keeps a file, a keyword and an office that no longer exist, until they are removed', async ({
  page,
  service,
}) => {
  // These replies succeed but hold no data, which differs from a failed load: the app has every
  // reason to believe that the choices don't exist.
  await changeReply(page, /getOfficesDetails|getMediaFilesList|getAllShortCodeKeywords/, () => ({ status: 'success' }))
  await signIn(page, 'owner')
  await openTags(page)
  await page.getByPlaceholder('Search Tags...').fill('new')
  // Without an argument, the form is saved untouched. The checks at the start need the stored
  // values, so the second call also proves that the first one kept them.
  const edit = async (change = async () => {}) => {
    await act(page, 'New client', 'Edit')
    // With no name to show, the file and the office appear under their ids, 302 and 12.
    await expect(button(page, 'Remove File 302')).toBeVisible()
    await expect(button(page, 'Short Code Keywords, TAXTIME')).toBeVisible()
    await expect(button(page, 'Send From, 12')).toBeVisible()
    await change()
    await consent(page)
    await press(page, 'Update')
    await press(page, 'Yes')
    await expect(field(page, 'Tag Name')).toHaveCount(0)
  }

  await edit()
  await edit(async () => {
    await press(page, 'Remove File 302')
    await choose(page, 'Short Code Keywords', 'Select Short Code Keywords')
    await choose(page, 'Send From', 'Select office')
  })
  // The untouched save sends the old values. Removed ones are sent as empty strings, not left out.
  expect(await requestsTo(service, 'updateTag')).toMatchObject([
    { body: { shortCodeKeyword: 'TAXTIME', sendFrom: 12, mediaFileId: '302' } },
    { body: { shortCodeKeyword: '', sendFrom: '', mediaFileId: '' } },
  ])
})

test('a tag that a support user copies to another client gets that client’s office, and no keyword or picture of the first', async ({
  page,
  service,
}) => {
  await signInAsSupport(page)
  await addClient(page, 'Bright Paws')
  await openTags(page)
  // A support user sees the tags of several clients, so a row also names the client it belongs to.
  await expect(entry(page, 'VIP')).toContainText('48213: Harbor Lane')
  await page.getByPlaceholder('Search Tags...').fill('new')
  await act(page, 'New client', 'Duplicate')
  // The keyword of the first client is still shown here, because no target client has been chosen
  // yet.
  await expect(button(page, 'Short Code Keywords, TAXTIME')).toBeVisible()
  await press(page, 'Duplicate')
  await expectText(page, 'Please select client')
  await press(page, 'Select Clients')
  await page.getByRole('radio', { name: 'Bright Paws' }).click()
  await press(page, 'Submit')
  // Choosing the client has cleared the office, so the button is back to its placeholder and one
  // of the new client's offices must be picked.
  await press(page, 'Send From, Select office')
  await pick(page, 'Bright Paws')
  await press(page, 'Duplicate')
  await press(page, 'Yes')
  await expect(entry(page, 'New client')).toHaveCount(2)
  // The query names the target client and the body its office. The keyword and the picture are
  // empty because they belong to the first client.
  expect(await requestsTo(service, 'addTag')).toMatchObject([
    { query: { clientId: '48590' }, body: { sendFrom: 31, shortCodeKeyword: '', mediaFileId: '' } },
  ])
})

test('a partner uploads a PDF, renames, publishes, shares and deletes it', onTabletToo, async ({ page, service }) => {
  await signIn(page, 'partner')
  await manage(page, 'Media Library')
  await press(page, 'Add Media')
  await expect(button(page, 'Save')).toBeDisabled()
  await press(page, 'Select Media')
  await pickFile(page, 'Select File', sampleFile('report.pdf'))
  // The name starts out as the name of the file and can then be changed.
  await expect(field(page, 'Name')).toHaveValue('report.pdf')
  await field(page, 'Name').fill('Prices')
  await expectAccessible(page)
  await press(page, 'Save')

  await entry(page, 'Prices').click()
  await expect(page.getByText('Media Detail')).toBeVisible()
  await press(page, 'Edit')
  await field(page, 'Name').fill('Fees')
  await press(page, 'Update')
  await expect(field(page, 'Name')).toHaveCount(0)
  // Renaming must not lose the type of the file, so the update still has to mention it.
  expect(JSON.stringify(await requestsTo(service, 'updateMediaFile'))).toContain('application/pdf')

  await act(page, 'Fees', 'Publish')
  await expectText(page, 'Fees published successfully.')
  // The buttons behind the row have to close after an action. The next call to act would otherwise
  // start from a row that is already open.
  await expect(button(page, 'Share')).toHaveCount(0)
  await act(page, 'Fees', 'Unpublish')
  await expectText(page, 'Fees is being unpublished.')
  await expect(button(page, 'Share')).toHaveCount(0)

  const shared = await downloadBy(page, () => act(page, 'Fees', 'Share'))
  // The file was renamed to a name without an extension, yet the download must end in .pdf to open
  // properly. Its bytes must equal those of the uploaded file.
  expect(shared.name).toMatch(/\.pdf$/)
  expect(shared.bytes).toEqual(await readFile(sampleFile('report.pdf')))
  await expect(button(page, 'Share')).toHaveCount(0)

  await act(page, 'Fees', 'Delete')
  await press(page, 'Yes')
  await expect(entry(page, 'Fees')).toHaveCount(0)
})

// For each user, file lists the actions expected on a media file and publishedTag those on a tag.
// The first action in a list must be one the user has, because the test waits for it.
for (const { user, file, publishedTag } of [
  { user: 'owner', file: ['Edit', 'Share'], publishedTag: ['Duplicate'] },
  { user: 'partner', file: ['Edit', 'Publish', 'Share'], publishedTag: ['Edit', 'Duplicate'] },
  { user: 'associate', file: ['Share'], publishedTag: ['Edit', 'Duplicate'] },
]) {
  test(`${user} is offered just their actions, in a row and in its view`, onTabletToo, async ({ page }) => {
    // Checks a row first and then the view behind it. The caller gives the name of the button that
    // closes the view, since a tag has Cancel and a media file has Back.
    async function expectOffered(name: string, actions: string[], leave: string) {
      await entry(page, name).press('ArrowRight')
      // Waiting for one expected button makes sure the row is open. Otherwise the checks for
      // absent buttons could pass before anything is shown.
      await expect(button(page, String(actions[0]))).toBeVisible()
      for (const action of ['Duplicate', 'Share', 'Edit', 'Publish'])
        await expect(button(page, action)).toHaveCount(actions.includes(action) ? 1 : 0)
      await entry(page, name).press('ArrowLeft')
      // The row must be closed again before the view opens, or its Edit button could be counted
      // with the one in the view. Every list in the table has Duplicate or Share, so their absence
      // shows that it is closed.
      await expect(page.getByRole('button', { name: /^(Duplicate|Share)$/ })).toHaveCount(0)
      await entry(page, name).click()
      await expect(page.getByRole('textbox', { name: /Name$/ })).toHaveValue(name)
      // For the view, only Edit is compared with the list.
      await expect(button(page, 'Edit')).toHaveCount(actions.includes('Edit') ? 1 : 0)
      await button(page, leave).last().click()
    }

    await signIn(page, user)
    await openTags(page)
    await expectOffered('Form 1040', publishedTag, 'Cancel')
    await manage(page, 'Media Library')
    await expectOffered('Office hours', file, 'Back')
  })
}

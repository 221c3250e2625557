/*
 * Drives the settings screens for custom fields, short code keywords and the company profile, and
 * the tag sheet of a customer, as a signed-in owner. The tests act on the page first and then,
 * where the screen alone can't prove the result, read the requests that the service recorded.
 * Failures are simulated by a fault in the service, by an aborted route or by a held reply, and
 * they have to be set up before the request they are meant to hit. The tests also lean on records
 * the account already has, such as the keyword TAXTIME.
 */
import {
  button,
  delayReply,
  expect,
  expectAccessible,
  expectText,
  field,
  hold,
  listRow,
  manage,
  onTabletToo,
  pick,
  press,
  requestsTo,
  row,
  signIn,
  swipe,
  tapTwice,
  test,
} from './fixtures'

test(
  'a custom field is added, renamed, retyped and deleted, and never shows an old value',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'owner')
    await manage(page, 'Custom Fields')
    await press(page, 'Add Custom Field')
    // An empty form is refused. The message is about the type, while the focus goes to the name.
    await press(page, 'Save')
    await expectText(page, 'Please enter field type')
    await expect(field(page, 'Field Name')).toBeFocused()
    // This name is taken, and it is the service that refuses it: the attempt is the first entry in
    // the writes compared at the end.
    await field(page, 'Field Name').fill('Birthday')
    await press(page, 'Field Type, Text')
    await expectAccessible(page)
    await pick(page, 'Number')
    await press(page, 'Save')
    await expectText(page, 'A custom field with this name already exists.')
    await field(page, 'Field Name').fill('Shoe size')
    // Two quick taps must create one field. A second request would show up as an extra entry in
    // the writes below.
    await tapTwice(button(page, 'Save'))
    await expect(listRow(page, 'Shoe size')).toContainText('number')
    await expect(field(page, 'Field Name')).toHaveCount(0)

    await listRow(page, 'Shoe size').click()
    // A tap on a row opens a view that is read-only until Edit is pressed.
    await expect(field(page, 'Field Name')).not.toBeEditable()
    await press(page, 'Edit')
    await field(page, 'Field Name').fill('Boot size')
    await press(page, 'Update')
    await expectText(page, 'Custom Field updated successfully')
    await expect(field(page, 'Field Name')).toHaveCount(0)
    await expect(listRow(page, 'Shoe size')).toHaveCount(0)

    // A swipe to the right uncovers Edit, and one to the left uncovers Delete. The editor opened
    // this way must start from the new name, not from the one it was loaded with before the
    // rename.
    await swipe(page, listRow(page, 'Boot size'), 100)
    await press(page, 'Edit')
    await expect(field(page, 'Field Name')).toHaveValue('Boot size')
    // The button's name includes the current value, so finding it also proves that the type was
    // filled in.
    await press(page, 'Field Type, Number')
    await pick(page, 'Text')
    await press(page, 'Update')
    await expect(listRow(page, 'Boot size')).toContainText('text')

    // On a tablet, the open view must close when its field is deleted from the list beside it.
    if (test.info().project.name === 'tablet') await listRow(page, 'Boot size').click()
    await swipe(page, listRow(page, 'Boot size'), -100)
    await press(page, 'Delete')
    await press(page, 'Yes')
    await expect(listRow(page, 'Boot size')).toHaveCount(0)
    await expect(field(page, 'Field Name')).toHaveCount(0)

    // The type of this field, currency, isn't shown by the picker, which displays its placeholder
    // instead. Saving without a choice must still send the stored type, as the last entry below
    // shows.
    await listRow(page, 'Last refund').click()
    await press(page, 'Edit')
    await expect(page.getByRole('button', { name: 'Field Type, Select an option' })).toBeEnabled()
    await press(page, 'Update')
    await expect(field(page, 'Field Name')).toHaveCount(0)

    // Reads are left out, so what remains is the adding, updating and deleting, in the order in
    // which it happened.
    const writes = (await service.dev('/dev/requests')).filter(
      ({ method, path }) => method !== 'GET' && /CustomField/.test(path),
    )
    // Adding and deleting send the name as a key with its type as the value. An update sends an
    // array in which editedCustomField holds the name before the edit, so the rename carries both
    // Boot size and Shoe size. A null in published is passed back as null.
    expect(writes.map(({ body }) => body)).toEqual([
      { Birthday: 'number' },
      { 'Shoe size': 'number' },
      [{ name: 'Boot size', type: 'number', published: 'false', editedCustomField: 'Shoe size' }],
      [{ name: 'Boot size', type: 'text', published: 'false', editedCustomField: 'Boot size' }],
      { 'Boot size': 'text' },
      [{ name: 'Last refund', type: 'currency', published: null, editedCustomField: 'Last refund' }],
    ])
  },
)

test('"Back" closes the open editor first, then the list', onTabletToo, async ({ page }) => {
  await signIn(page, 'owner')
  await manage(page, 'Custom Fields')
  // A locator is looked up again at every click, so this one constant closes the editor first and
  // the list afterwards. Without first(), a click would fail whenever two such buttons are on the
  // page.
  const back = page.getByRole('button', { name: 'Back' }).first()
  await listRow(page, 'Dependents').click()
  await expect(field(page, 'Field Name')).toHaveValue('Dependents')
  await back.click()
  await expect(field(page, 'Field Name')).toHaveCount(0)
  await expectAccessible(page)
  await back.click()
  await expect(row(page, 'Ines Halvard')).toBeVisible()
})

test('a list that fails to reload after a save offers no old value to edit', async ({ page, service }) => {
  await signIn(page, 'owner')
  await manage(page, 'Custom Fields')
  // The form is opened before the fault is set, because the list has to load once. The fault then
  // hits the reload that follows the update.
  await listRow(page, 'Dependents').click()
  await press(page, 'Edit')
  await field(page, 'Field Name').fill('Children')
  // The app then tries again by itself.
  await service.dev('/dev/fault', { path: '/mossgate/getCustomFieldsForClient.json', status: 500, times: 3 })
  await press(page, 'Update')
  await expect(page.getByText('This list couldn’t be loaded')).toBeVisible()
  // The old name must be gone while the reload is failing. The check for the new name keeps
  // polling, which leaves time for a later attempt once the three faults are used up.
  await expect(listRow(page, 'Dependents')).toHaveCount(0)
  await expect(listRow(page, 'Children')).toBeVisible()
})

test('keywords can be added up to the allotment', onTabletToo, async ({ page }) => {
  await signIn(page, 'owner')
  await manage(page, 'Short Code Keywords')
  const pencil = page.getByRole('button', { name: 'New Keyword' })
  await expect(page.getByText('Allocated Keyword count: 2')).toBeVisible()
  await pencil.click()
  await field(page, 'Keyword').fill(' BOOKS ')
  await press(page, 'Select Contact')
  await pick(page, 'Prior Year Clients')
  await press(page, 'Select Tag')
  await pick(page, 'VIP')
  await press(page, 'Save')
  await expect(listRow(page, 'BOOKS')).toContainText('PRIOR')
  // With an allotment of 2, BOOKS next to TAXTIME uses it up and the button for a new keyword
  // disappears. Deleting one of them brings it back.
  await expect(pencil).toHaveCount(0)

  await swipe(page, listRow(page, 'TAXTIME'), -100)
  await press(page, 'Delete')
  await press(page, 'Yes')
  await expectText(page, 'Shortcode keywords deleted successfully.')
  await expect(pencil).toBeVisible()
  await expect(listRow(page, 'BOOKS')).toBeVisible()
})

test('a keyword keeps its tag when the tags fail to load', onTabletToo, async ({ page, service }) => {
  // A count of 99 outlasts the app's own retries, so the tags stay unavailable for the whole test.
  await service.dev('/dev/fault', { path: '/mossgate/getUserDefinedTagsForClient.json', status: 500, times: 99 })
  await signIn(page, 'owner')
  await manage(page, 'Short Code Keywords')
  await listRow(page, 'TAXTIME').click()
  await press(page, 'Edit')
  // The current tag is part of the button's name even though the list of tags never arrived.
  await press(page, 'Select Tag, New client')
  await expect(page.getByText('The list couldn’t be loaded')).toBeVisible()
  await press(page, 'Update')
  await expectText(page, 'Shortcode keyword updated successfully')
  await expect(listRow(page, 'TAXTIME')).toContainText('New client')
})

test('a customer keeps their tags when the list of tags fails to load', async ({ page, service }) => {
  // Aborting in the browser looks like a lost connection, not like an error reply, and it lasts
  // until unroute is called.
  await page.route(/getUserDefinedTags/, (route) => route.abort())
  await signIn(page, 'owner')
  await hold(row(page, 'Ines Halvard'))
  await press(page, 'Customer Tags')
  await expect(page.getByText('The list couldn’t be loaded')).toBeVisible()
  await press(page, 'Save')
  await expectText(page, /added to .+ tag list/)
  const [saved] = await requestsTo(service, 'assignTagForCustomer')
  // An empty tagId would mean that the failed list was taken for a choice of no tags. One digit is
  // enough to show that existing tags were sent.
  expect(saved?.body).toMatchObject({ tagId: expect.stringMatching(/\d/) })

  await hold(row(page, 'Ines Halvard'))
  // With the route removed, opening the sheet again must fetch the list instead of repeating the
  // earlier failure.
  await page.unroute(/getUserDefinedTags/)
  await press(page, 'Customer Tags')
  await expect(page.getByRole('checkbox')).toHaveCount(8)
})

test(
  'the company profile is changed and reloaded, and can’t be saved before it has loaded',
  onTabletToo,
  async ({ page, service }) => {
    await service.dev('/dev/fault', { path: '/mossgate/companyProfile/get.json', status: 500 })
    await signIn(page, 'owner')
    await manage(page, 'Company Profile')
    await expect(page.getByText('This couldn’t be loaded')).toBeVisible()
    // A form without loaded data could overwrite the profile with blanks, so it has no button to
    // save.
    await expect(page.getByRole('button', { name: 'Update' })).toHaveCount(0)
    await press(page, 'Try Again')
    await field(page, 'Company Name').fill(' Harbor Lane Books ')
    // Ticking the box makes the email address required, so the first update is refused.
    await page.getByRole('checkbox').click()
    await press(page, 'Update')
    await expectText(page, 'Please enter send weekly performance email')
    await field(page, 'Send Weekly Performance Emails to').fill('reports@harbor.example')
    await press(page, 'Update')
    await expectText(page, 'Company detail updated successfully.')
    await press(page, 'Back')

    // When opened again, the form must wait for the new data instead of showing the cached data from before the save.
    const release = await delayReply(page, /companyProfile\/get/)
    await manage(page, 'Company Profile')
    // The reply is held until release is called. Otherwise the progress bar could come and go
    // before this check sees it.
    await expect(page.getByRole('progressbar')).toBeVisible()
    await release()
    // The name was typed with a space on both sides and comes back without them.
    await expect(field(page, 'Company Name')).toHaveValue('Harbor Lane Books')
    await expect(page.getByRole('checkbox')).toBeChecked()
  },
)

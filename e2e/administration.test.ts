/*
 * Drives the administration screens for users, offices and data files through the browser, then
 * reads back from the local service what was really sent. Most tests therefore have two halves:
 * what the user sees, and the ids and values in the recorded requests. Failing and late replies
 * are produced either in the service or by intercepting requests in the page, and they have to be
 * set up before the step that triggers the request. Several tests check that a form sends back
 * stored values whose lists it couldn't load.
 */
import type { Page } from '@playwright/test'
import {
  button,
  choose,
  delayReply,
  expect,
  expectAccessible,
  expectText,
  field,
  goBack,
  listRow,
  logIn,
  manage,
  onTabletToo,
  openEditor,
  openMenu,
  openTab,
  press,
  requestsTo,
  row,
  signIn,
  signOut,
  swipe,
  test,
} from './fixtures'

/**
 * A word that isn't accepted leaves the dialog open, so callers can cancel it or simply call this
 * again. Filling replaces the earlier word, which is how "DELET" is followed by "DELETE" below.
 */
async function confirmBy(page: Page, word: string) {
  await field(page, 'Type "DELETE"').fill(word)
  await press(page, 'Confirm')
}

/**
 * Asks for the whole text, so a longer message that merely contains it doesn't count.
 */
const seesExact = (page: Page, text: string) => expectText(page, text, { exact: true })
/**
 * A refusal is reported in the body, not by the HTTP status. The whole object is spread into a
 * fault of the service, while its body alone serves as an intercepted reply.
 */
const refusal = { body: { status: 'error', message: 'Not now.' } }

test.describe('users', () => {
  test(
    'a new user is created after each invalid field is corrected, and can sign in',
    onTabletToo,
    async ({ page, service }) => {
      await signIn(page, 'owner')
      await manage(page, 'Users')
      await expect(listRow(page, 'Sam Idris')).toContainText('Appointments Role: Provider')
      await press(page, 'New User')
      await expect(field(page, 'Signature')).toHaveCount(0)
      // Each press must bring up just the next complaint, so callers correct one field and call
      // this again.
      const refuses = async (message: string) => {
        await press(page, 'Save')
        await seesExact(page, message)
      }
      // Each row names the expected message first and then the input that cures it. Some cures are
      // only partial: "lou@garner" is no longer empty but still not valid, and "Tide&4" differs
      // from "Tide&4 pool". Each of these leads to the message in the next row, so the order of
      // the rows matters.
      for (const [message, name, text] of [
        ['Please enter first name', 'First Name', ' Lou '],
        ['Please enter last name', 'Last Name', 'Garner'],
        ['Please enter email', 'Email', 'lou@garner'],
        ['Please enter valid email', 'Email', 'lou@garner.example'],
        ['Please enter password', 'Password', 'Tide&4 pool'],
        ['Please enter confirm password', 'Confirm Password', 'Tide&4'],
        ['Please enter valid password.', 'Confirm Password', 'Tide&4 pool'],
      ] as const) {
        await refuses(message)
        await field(page, name).fill(text)
      }
      await refuses('Please select role')
      await choose(page, 'Role', 'Staff')
      await refuses('Please select appointment role')
      // "None" asks nothing here: a new user has no appointments that could be deleted.
      await choose(page, 'Appointments Role', 'None')
      await choose(page, 'Appointments Role', 'Secretary')
      await press(page, /^Notify for Tag/)
      await page.getByRole('checkbox', { name: 'VIP' }).click()
      // Differs only in case from the existing username "staff", and must be refused all the same.
      await field(page, 'Username').fill('Staff')
      await refuses('This username is already taken.')
      await expectAccessible(page)
      await field(page, 'Username').fill('lou')
      await press(page, 'Save')
      await seesExact(page, 'User created successfully')
      await expect(listRow(page, 'Lou Garner')).toContainText(/Role: Staff.*Secretary.*VIP/)
      // Both passwords typed above begin with "Tide", so this finds either of them if it is
      // readable in a request recorded so far.
      expect(JSON.stringify(await service.dev('/dev/requests'))).not.toContain('Tide')

      await expect(field(page, 'Username')).toHaveCount(0)
      await goBack(page)
      await signOut(page)
      // Signing in shows that the password was stored exactly as typed, including its "&" and its
      // space, which a mistake in encoding would change.
      await logIn(page, 'lou', 'Tide&4 pool')
      await expect(row(page, 'Ines Halvard')).toBeVisible()
    },
  )

  test(
    'an unknown appointment role is kept until the user chooses "None" and types "DELETE"',
    onTabletToo,
    async ({ page, service }) => {
      await signIn(page, 'owner')
      await manage(page, 'Users')
      await listRow(page, 'Maya Fenn').click()
      await expect(field(page, 'Last Name')).not.toBeEditable()
      await press(page, 'Edit')
      await field(page, 'Last Name').fill('Fenn-Ode')
      await choose(page, 'Appointments Role', 'None')
      // The word has to be in capitals. As "delete" doesn't confirm anything, the dialog is still
      // there to be cancelled, and the update that follows must keep the old role.
      await confirmBy(page, 'delete')
      await press(page, 'Cancel')
      await press(page, 'Update')
      await expect(page.getByRole('heading', { name: 'Maya Fenn-Ode' })).toBeVisible()

      await press(page, 'Edit')
      await expect(field(page, 'Last Name')).toHaveValue('Fenn-Ode')
      await choose(page, 'Appointments Role', 'None')
      // The word typed in the cancelled attempt must not be waiting here, or the deletion could be
      // confirmed without typing it again.
      await expect(field(page, 'Type "DELETE"')).toBeEmpty()
      await confirmBy(page, 'DELETE')
      await press(page, 'Update')
      await expect(button(page, 'Appointments Role, None')).toBeDisabled()

      // The first save still carries the unknown role 9 although "None" had been tried, and the
      // second carries an empty role. Neither contains a password, because none was entered.
      const saves = await requestsTo(service, 'updateUser')
      expect(saves.map(({ query }) => [query.appointmentRoleId, query.password])).toEqual([
        ['9', undefined],
        ['', undefined],
      ])
    },
  )

  test('a profile keeps its roles and tags when their lists fail to load', async ({ page, service }) => {
    await signIn(page, 'owner')
    // Waits until the app has started, so that the faults set next meet the requests of the
    // profile and not those of the start.
    await expect(row(page, 'Ines Halvard')).toBeVisible()
    for (const list of ['getRoles', 'appointment/getAllAppointmentUserRoles', 'getUserDefinedTagsForClient'])
      await service.dev('/dev/fault', { path: `/mossgate/${list}.json`, ...refusal })
    await openMenu(page, 'Profile')
    await seesExact(page, 'Not now.')
    await press(page, 'Update')
    await seesExact(page, 'User profile updated successfully')
    const [save] = await requestsTo(service, 'updateUserProfile')
    // These ids come from the profile itself. The lists that would give them names were refused,
    // and saving must not turn that into empty roles or tags.
    expect(save?.query).toMatchObject({ roleId: '101', appointmentRoleId: '2', tagIds: '3,8' })
  })

  test(
    'changing the password in the own profile ends the session, and the new signature is used after signing in',
    onTabletToo,
    async ({ page }) => {
      await signIn(page, 'owner')
      await openMenu(page, 'Profile')
      // One character more than the limit of 250.
      await field(page, 'Signature').fill('x'.repeat(251))
      await press(page, 'Update')
      await seesExact(page, 'Please enter no more than 250 characters.')
      await field(page, 'Signature').fill('Warmly, Nora')
      await expect(field(page, 'Password')).not.toBeEditable()
      // The password fields stay locked until this switch is turned on, so an ordinary change to
      // the profile can't touch the password by accident.
      await page.getByRole('switch', { name: /revise a previous password/ }).click()
      await field(page, 'Password').fill('Harbor#11')
      await field(page, 'Confirm Password').fill('Harbor#11')
      await press(page, 'Update')
      // "No" must leave the form as it was, with the new password still filled in, so that the
      // next "Update" can ask again.
      await press(page, 'No')
      await press(page, 'Update')
      await press(page, 'Yes')
      await seesExact(page, 'User profile updated successfully')

      await expect(button(page, 'Login')).toBeVisible()
      await logIn(page, 'owner', 'Harbor#11')
      await row(page, 'Ines Halvard').click()
      await expect(page.getByText('Warmly, Nora')).toBeVisible()
    },
  )

  test('a user is deleted only after typing "DELETE"', onTabletToo, async ({ page }) => {
    await signIn(page, 'owner')
    await manage(page, 'Users')
    // On a tablet, the open view must close when its user is deleted from the list beside it.
    if (test.info().project.name === 'tablet') await listRow(page, 'Sam Idris').click()
    await swipe(page, listRow(page, 'Sam Idris'), -100)
    await press(page, 'Delete')
    await expect(page.getByText('Delete staff? All the appointments')).toBeVisible()
    await confirmBy(page, 'DELET')
    await confirmBy(page, 'DELETE')
    await seesExact(page, 'User deleted successfully')
    await expect(listRow(page, 'Sam Idris')).toHaveCount(0)
    await expect(field(page, 'First Name')).toHaveCount(0)
  })
})

test.describe('offices', () => {
  test(
    'an office keeps its tags when their list fails to load, and its view shows the saved changes',
    onTabletToo,
    async ({ page, service }) => {
      await signIn(page, 'owner')
      await manage(page, 'Offices')
      const tagList = /getUserDefinedTagsForClient/
      // Refuses each request for the tags until the route is removed, so both the view and the
      // editor have to manage without the list.
      await page.route(tagList, (route) => route.fulfill({ json: refusal.body }))
      await listRow(page, 'Harbor Lane').click()
      await seesExact(page, 'Not now.')
      // The wait is registered before the press, because a quick reply could otherwise be missed.
      // Awaiting it ensures that the editor's own attempt to load the tags has failed too.
      const failed = page.waitForResponse(tagList)
      await press(page, 'Edit')
      await failed
      // Blanks alone count as an empty city.
      await field(page, 'City').fill('  ')
      await press(page, 'Update')
      await seesExact(page, 'Please enter city.')
      await field(page, 'City').fill('Alder Bay')
      await field(page, 'Manager First Name').fill(' Eleanor ')
      await page.unroute(tagList)
      // The refused update itself asks for the tags again. With the route removed this attempt
      // succeeds, and only after its reply can a tag be chosen.
      const arrived = page.waitForResponse(tagList)
      await press(page, 'Update')
      await seesExact(page, 'The tags haven’t been loaded yet. Please try again.')
      await arrived
      await press(page, /^Assign Tag/)
      await page.getByRole('checkbox', { name: 'VIP' }).click()
      await expectAccessible(page)
      await press(page, 'Update')
      await seesExact(page, 'Office updated successfully')
      await expect(field(page, 'Manager First Name')).toHaveValue('Eleanor')
      // The three lookaheads accept the tags in any order.
      await expect(button(page, /(?=.*New client)(?=.*Balance due)(?=.*VIP)/)).toBeDisabled()
      await goBack(page)
      await expect(listRow(page, 'Harbor Lane')).toContainText('Manager: Eleanor Pell')

      // The office had the tags 7 and 8, and choosing "VIP" adds 3. The comparison also requires a
      // single request, so the two refused updates must not have sent anything. The manager's name
      // arrives without the blanks around it.
      const saves = await requestsTo(service, 'updateOffice')
      expect(saves).toMatchObject([{ query: { managerFirstNname: 'Eleanor', officeId: '3011', tagIds: '3,7,8' } }])
    },
  )

  test('an office isn’t saved without a tag that is missing from the list of tags', async ({ page, service }) => {
    // The request succeeds but brings no tags. Unlike in the test before, the list counts as
    // loaded, and the office's own tags are missing from it.
    await page.route(/getUserDefinedTagsForClient/, (route) =>
      route.fulfill({ json: { status: 'success', data: null } }),
    )
    await signIn(page, 'owner')
    await manage(page, 'Offices')
    await listRow(page, 'Harbor Lane').click()
    await press(page, 'Edit')
    await press(page, 'Update')
    await seesExact(page, 'The tag “New client” wasn’t found. Please remove it or try again.')
    await page.unrouteAll()
    await press(page, /^Assign Tag/)
    await page.getByRole('checkbox', { name: 'New client' }).click()
    await page.getByRole('checkbox', { name: 'Balance due' }).click()
    await press(page, 'Update')
    await seesExact(page, 'Office updated successfully')
    // Both tags have been unticked, and the request then leaves the parameter out instead of
    // sending it empty.
    expect((await requestsTo(service, 'updateOffice'))[0]?.query).not.toHaveProperty('tagIds')
  })

  test('forwarding can’t be saved before the offices have loaded', onTabletToo, async ({ page, service }) => {
    await signIn(page, 'owner')
    await expect(row(page, 'Ines Halvard')).toBeVisible()
    const letArrive = await delayReply(page, /getOfficeSettings/)
    await openMenu(page, 'Manager Cell Phone Settings')
    await expect(page.getByRole('heading', { name: 'Manager Cell Phone Settings' })).toBeVisible()
    // The heading is already there while the reply is held back, so the missing button isn't just
    // a page that hasn't opened yet.
    await expect(button(page, 'Save')).toHaveCount(0)
    await letArrive()
    await choose(page, 'Mill Street', 'Forward all messages')
    await press(page, 'Save')
    await seesExact(page, 'Cellphone setting updated successfully.')
    await goBack(page)
    await openMenu(page, 'Manager Cell Phone Settings')
    await expect(button(page, 'Mill Street, Forward all messages')).toBeVisible()

    const [save] = await requestsTo(service, 'updateOfficeSetting')
    // The settings travel as JSON text in one parameter. All three offices are sent although only
    // Mill Street was changed, which is why saving has to wait for the complete list.
    expect(JSON.parse(String(save?.query.officeSetting))).toMatchObject([
      { officeId: 11, messageForwardingOption: 'DNTFWD', officeSettingId: 5011 },
      { officeId: 12, messageForwardingOption: 'FWDALL', officeSettingId: 5012 },
      { officeId: 13, messageForwardingOption: 'DNTFWD', officeSettingId: 5013 },
    ])
  })
})

test.describe('data files', () => {
  // Records are recognized by last year's number in their link. Deriving it from the current date
  // keeps the tests independent of the year: a run in 2031 looks for 2030.
  const taxYear = String(new Date().getFullYear() - 1)
  const records = (page: Page) => page.getByRole('link', { name: taxYear })

  test.beforeEach(async ({ page }) => {
    await signIn(page, 'owner')
    await openTab(page, 'Data Files')
  })

  test('a data file can be paged and searched, and a cell changed twice', onTabletToo, async ({ page, service }) => {
    await expect(listRow(page, 'Tax Returns')).toContainText('Records: 24')
    await listRow(page, 'Tax Returns').click()
    await expect(records(page)).toHaveCount(10)
    await expectAccessible(page)
    // Page 2 is asked for first but answered last. With 24 records in pages of 10, page 3 has 4
    // rows, and the late reply must not replace them with the 10 rows of page 2.
    const letSecondArrive = await delayReply(page, /pageNum=2/)
    await choose(page, 'Go To', '2')
    await choose(page, 'Go To', '3')
    await expect(records(page)).toHaveCount(4)
    await letSecondArrive()
    await expect(records(page)).toHaveCount(4)

    await page.getByRole('searchbox').fill('halvard')
    await expect(records(page)).toHaveCount(1)
    // The search starts on page 3 but has a single result, so the list has to go back to page 1 to
    // show it.
    await expect(button(page, 'Go To, 1')).toBeVisible()
    await records(page).click()
    // The second round shows that a saved value becomes the new starting point: its request must
    // name "Amended" as the old value, not "On hold".
    for (const status of ['Amended', 'Closed']) {
      await openEditor(page)
      await field(page, 'Return Status').fill(status)
      await press(page, 'Save')
      await expect(button(page, 'Save')).toHaveCount(0)
      await expect(field(page, 'Return Status')).toHaveValue(status)
    }
    await goBack(page)
    await expect(records(page)).toContainText('Closed')
    const saves = await requestsTo(service, 'updateCells')
    expect(saves.map(({ body }) => body)).toEqual([
      { dataCells: [{ dataRecordId: 1001, fieldName: 'RETURN_STATUS', newValue: 'Amended', oldValue: 'On hold' }] },
      { dataCells: [{ dataRecordId: 1001, fieldName: 'RETURN_STATUS', newValue: 'Closed', oldValue: 'Amended' }] },
    ])

    // Opens the row's menu by keyboard. The deleted record was the only match, so the search is
    // left without results.
    await records(page).press('Shift+F10')
    await press(page, 'Delete')
    await seesExact(page, 'Nothing found')
    await press(page, 'Clear search')
    await expect(records(page)).toHaveCount(10)
    await choose(page, 'Go To', '2')
    await expect(records(page).first()).toContainText('Saoirse')
    await choose(page, 'Page Size', '50')
    // 24 records less the deleted one fit on a single page of 50. The first row must also be in
    // view, even though page 2 was open before.
    await expect(records(page)).toHaveCount(23)
    await expect(records(page).first()).toBeInViewport()
  })

  test('the help page shows its logo', onTabletToo, async ({ page }) => {
    await swipe(page, listRow(page, 'Tax Returns'), -100)
    await press(page, 'Info')
    const logo = page.frameLocator('iframe[title=Help]').getByAltText('Quillory')
    await expect(logo).toHaveAttribute('src', /\d\/\/service\/images/)
    // An image that failed to load would have a natural width of 0, so this proves more than the
    // address checked above.
    await expect(logo).toHaveJSProperty('naturalWidth', 192)
  })
})

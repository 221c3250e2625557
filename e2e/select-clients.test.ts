/*
 * Signs in as support, changes the set of selected clients, and checks that the app then works for
 * exactly that set. `openSelection` brings most of the tests to the same start: the selection is
 * open and one client is ticked. From there each test changes the ticks and submits, cancels or
 * gets interrupted. The results are read from the page, from the requests that `service` has
 * recorded, and from the address of the live connection.
 */
import type { Page } from '@playwright/test'
import {
  addClient,
  button,
  delayReply,
  expect,
  expectAccessible,
  expectLive,
  expectSignedIn,
  expectText,
  fromOutside,
  onTabletToo,
  openMenu,
  openTab,
  press,
  row,
  signInAsSupport,
  test,
} from './fixtures'

/**
 * A string name matches any part of the label and ignores case, so the company is enough even if
 * the label says more.
 */
const client = (page: Page, company: string) => page.getByRole('checkbox', { name: company })

async function openSelection(page: Page) {
  await signInAsSupport(page)
  // Waits for the first client's data. Without this, a later check that the data is gone could
  // pass because it had never arrived.
  await expect(row(page, 'Ines Halvard')).toBeVisible()
  await openMenu(page, 'Select Clients (1 Selected)')
  await expect(client(page, 'Harbor Lane')).toBeChecked()
}

test('other clients can be selected while an appointment is open in another tab', onTabletToo, async ({ page }) => {
  // A missing viewport counts as width 0, so the test is skipped then too.
  test.skip((page.viewportSize()?.width ?? 0) < 1000, 'On a phone, an open appointment covers the tabs')
  await signInAsSupport(page)
  await openTab(page, 'Appointments')
  await button(page, /Ines Halvard - /)
    .first()
    .click()
  await expect(button(page, 'Edit')).toBeVisible()
  await openTab(page, 'Dialog')
  await addClient(page, 'Bright Paws')
  await expectSignedIn(page)
})

test(
  'a support user selects two other clients, and no data of the first one remains',
  onTabletToo,
  async ({ page, service }) => {
    await openSelection(page)
    await expectAccessible(page)
    await press(page, 'Remove Nora Pell')
    await press(page, 'Submit')
    await expectText(page, 'Please select atleast one client')
    await press(page, 'Select All')
    await expect(button(page, 'Select All')).toBeHidden()
    // The search limits what "Deselect All" clears. All clients are ticked, only the matches for
    // "HARBOR" are listed, and two clients stay selected after the press. The capitals also show
    // that the search ignores case.
    await page.getByPlaceholder('Search Clients...').fill('HARBOR')
    await press(page, 'Deselect All')
    await expect(page.getByText('Select Clients (2 Selected)')).toBeVisible()

    // Must come before "Submit", or the request could be answered before it is held. The progress
    // bar can be checked only while the reply is waiting.
    const letWelcomeArrive = await delayReply(page, /welcome/)
    await press(page, 'Submit')
    await expect(page.getByRole('progressbar').first()).toBeVisible()
    await letWelcomeArrive()
    await expectSignedIn(page)
    await expectLive(service, '48377,48590')
    await service.dev('/dev/incoming', { from: '5550107001', name: 'Petra Quist', text: 'Tooth', clientId: '48377' })
    await service.dev('/dev/incoming', { from: '5550107002', name: 'Otis Bell', text: 'Poodle', clientId: '48590' })
    for (const name of ['Petra Quist', 'Otis Bell']) await expect(row(page, name)).toHaveCount(1)
    await expect(page.getByText('Ines Halvard')).toHaveCount(0)
    const requests = await service.dev('/dev/requests')
    // Earlier requests rightly carry the old client's number, so only those from the last
    // `welcome` request onwards are searched for it.
    const since = requests.slice(requests.findLastIndex(({ path }) => path.includes('welcome')))
    expect(JSON.stringify(since)).not.toContain('48213')

    // Starts listening before the reload, because the connection opens while the page loads. The
    // number list at the end of its address shows that the new selection outlives a restart.
    const connected = page.waitForEvent('websocket')
    await page.reload()
    expect((await connected).url()).toMatch(/\/48377,48590$/)
    await expect(row(page, 'Otis Bell')).toBeVisible()
  },
)

test('a shortcut asks before it discards the clients that were ticked', async ({ page }) => {
  await openSelection(page)
  await client(page, 'Bright Paws').click()
  await fromOutside(page, { quickAction: 'quillory.calendar' })
  // The tick hasn't been submitted, so the shortcut has to wait for an answer. Keeping the edit
  // must leave the tick in place.
  await press(page, 'Keep Editing')
  await expect(client(page, 'Bright Paws')).toBeChecked()
  // Submitting them needs no question.
  await press(page, 'Submit')
  await expectSignedIn(page)
})

test('a support user keeps the old client if the server refuses the change', async ({ page, service }) => {
  await openSelection(page)
  await client(page, 'Bright Paws').click()
  await service.dev('/dev/fault', { path: 'mossgate/welcome.json', body: { status: 'error', message: 'Not today.' } })
  await press(page, 'Submit')
  await expectText(page, 'Not today.')
  await press(page, 'Cancel')
  // A search puts the current client numbers into its request, which shows what the app really
  // uses after the refusal: 48213 alone, without the client that was ticked.
  const searched = page.waitForRequest(/searchCustomerConversations/)
  await page.getByPlaceholder('Search contact').press('Enter')
  expect(new URL((await searched).url()).searchParams.get('clientIds')).toBe('48213')
})

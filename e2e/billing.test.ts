/*
 * Walks through paying for the service: replacing, scanning and deleting cards, making payments,
 * and exporting the history and usage reports. Faults and routes make single requests fail or lose
 * their reply, and the tests then check that the screen agrees with what the service has really
 * stored. Amounts carry over from step to step within a test, so changing one payment changes the
 * expected sums after it. Downloads are judged by the bytes of the saved file as well as by the
 * message on the screen.
 */
import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import { PDFDocument } from 'pdf-lib'
import {
  button,
  choose,
  downloadBy,
  expect,
  expectAccessible,
  expectNotShown,
  expectText,
  field,
  fromOutside,
  holdBack,
  manage,
  onTabletToo,
  pickDate,
  pickFile,
  press,
  signIn,
  swipe,
  tab,
  tapTwice,
  test,
} from './fixtures'

/**
 * Presses the buttons in order inside the callback of `downloadBy`, so that the download is
 * already awaited when the last press starts it. "Export" followed by "PDF", for example, opens
 * the choice and then makes it.
 */
async function saved(page: Page, ...buttons: string[]) {
  const { bytes } = await downloadBy(page, async () => {
    for (const name of buttons) await press(page, name)
  })
  return bytes
}

/**
 * The "photo" is a plain text file with the lines that the scan is to find, so no picture is
 * needed.
 */
const scan = (page: Page, lines: string) =>
  pickFile(page, 'Scan card', { name: 'card.txt', mimeType: 'text/plain', buffer: Buffer.from(lines) })

/**
 * Loading throws when the bytes aren't a PDF, so an error page saved under a PDF's name fails here
 * too.
 */
const titleOf = async (pdf: Buffer) => (await PDFDocument.load(pdf)).getTitle()

test(
  'an expiring card is replaced after each invalid field is corrected, and tested with a charge of a dollar',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'expiring')
    await expectText(page, /Your payment card will expire in \d+ days/)
    await press(page, 'Update Card')
    await expect(field(page, 'Card Number')).toHaveValue('XXXXXXXXXXXX4242')
    await expectAccessible(page)
    await press(page, 'Update')
    await expectText(page, 'Please enter card expiry date.')
    // Typed key by key without the slash, which the field has to add itself: the request below
    // carries 12/68.
    await field(page, 'Card Expiry Date').pressSequentially('1268')
    await press(page, 'Update')
    await expectText(page, 'Please enter card code.')
    await field(page, 'Card Code').fill('987')
    await press(page, 'Update')
    await expectText(page, 'Please select card type.')
    await page.getByRole('button', { name: /Card Type/ }).click()
    await page.getByRole('radio', { name: 'Visa' }).click()
    await press(page, 'Update')
    await expectText(page, 'a temporary $1 charge will be made')
    await press(page, 'Yes')
    await expectText(page, 'Success. The temporary $1 charge')
    await press(page, 'Ok')
    await expect(field(page, 'Card Number')).toBeHidden()

    const requests = await service.dev('/dev/requests')
    // The array must match in length too, so a second update or a second charge fails the test.
    // The recorded query has the card number and code masked.
    expect(requests.filter(({ path }) => /updatePayment|chargeTest/.test(path))).toMatchObject([
      {
        method: 'GET',
        query: { cardNumber: '***', cardCode: '***', cardExpiryDate: '12/68', nameOnCard: 'Theo Calloway' },
      },
      { method: 'POST' },
    ])
  },
)

test('the billing history doesn’t show a card that has just been replaced', async ({ page }) => {
  await signIn(page, 'owner')
  await manage(page, 'Billing', 'History')
  await expect(page.getByText('XXXXXXXXXXXX4242')).toBeVisible()
  await press(page, 'Change payment method')
  await field(page, 'Card Number').fill('4111111111111111')
  await field(page, 'Card Expiry Date').fill('12/68')
  await field(page, 'Card Code').fill('987')
  await choose(page, 'Card Type', 'Visa')
  // Held from before the update, so that the history has to be drawn without the new card. The old
  // number must be gone at that point, not just once the reply ends in 1111.
  const letCardArrive = await holdBack(page, /getPaymentProfile/)
  await press(page, 'Update')
  await press(page, 'No')
  await expect(button(page, 'Pay Now')).toBeVisible()
  await expect(page.getByText('XXXXXXXXXXXX4242')).toHaveCount(0)
  letCardArrive()
  await expect(page.getByText('XXXXXXXXXXXX1111')).toBeVisible()
})

test('a card that was saved doesn’t count as unsaved when its test charge is declined', async ({ page, service }) => {
  await signIn(page, 'expiring')
  await press(page, 'Update Card')
  await field(page, 'Card Expiry Date').fill('12/68')
  await field(page, 'Card Code').fill('987')
  await choose(page, 'Card Type', 'Visa')
  await press(page, 'Update')
  const path = 'mossgate/chargeTestAmount.json'
  // Armed between "Update" and "Yes", so the card itself is saved and only the charge is declined.
  await service.dev('/dev/fault', { path, body: { status: 'error', message: 'Declined.' } })
  await press(page, 'Yes')
  await expectText(page, 'Declined.')
  // Leaving through a quick action would be held up by a form with unsaved changes, so the
  // selected tab shows that nothing counted as unsaved.
  await fromOutside(page, { quickAction: 'quillory.calendar' })
  await expect(tab(page, 'Appointments')).toHaveAttribute('aria-selected', 'true')
})

test('a first card is scanned, added and deleted, and a card that fails to load isn’t shown as missing', async ({
  page,
  service,
}) => {
  await service.dev('/dev/fault', { path: 'mossgate/getPaymentProfiles.json', status: 500 })
  await signIn(page, 'solo')
  await manage(page, 'Payment Profile')
  await press(page, 'Try Again')
  await expectText(page, 'No Payment Profile found')
  await press(page, 'Add Payment Profile')
  // Entered before both scans: a failed scan has to leave the code alone, while a successful one
  // clears it, since it belonged to another card.
  await field(page, 'Card Code').fill('111')
  // The last digit breaks the check sum. Doubling every second digit from the right gives 61 here,
  // and 60, a multiple of ten, for the number ending in 4444 below.
  await scan(page, '5555 5555 5555 4445')
  await expectText(page, 'No card number could be read')
  await expect(field(page, 'Card Code')).toHaveValue('111')
  await scan(page, '5555 5555 5555 4444\n01/24 09/68\nODILE MARSH')
  await expectText(page, 'Matercard')
  await expect(field(page, 'Card Code')).toHaveValue('')
  // Leaves out the number and the expiry date, which have to come from the scan.
  const rest = { 'Card Code': '123', Address: '2 Reed Way', City: 'Bath', State: 'ME', Zip: '04530', Country: 'USA' }
  for (const [name, value] of Object.entries(rest)) await field(page, name).fill(value)
  await press(page, 'Add Payment Profile')
  await expectText(page, 'Payment profile created successfully.')

  await manage(page, 'Payment Profile')
  await expect(field(page, 'Card Number')).toHaveValue('XXXXXXXXXXXX4444')
  await press(page, 'Delete')
  await press(page, 'Yes')
  await expectText(page, 'Payment profile deleted successfully.')
})

test(
  'a payment is made only once, and the amount due is updated even if the reply is lost',
  onTabletToo,
  async ({ page, service }) => {
    await service.dev('/dev/fault', { path: 'mossgate/getCurrentPaymentDueForClient.json', status: 500 })
    await signIn(page, 'expiring')
    await press(page, 'Skip for Now')
    await manage(page, 'Billing', 'History')
    await expectText(page, 'The amount due couldn’t be loaded')
    // An amount that failed to load must not look like a debt of zero.
    await expect(page.getByText('$0.00')).toHaveCount(0)
    await press(page, 'Try Again')
    await expectText(page, 'Due: $149.00')
    await expectAccessible(page)

    await press(page, 'Pay Now')
    // Three decimals are refused, so no payment is made and the amount due is still $149.00.
    await field(page, '0.00').fill('25.001')
    await press(page, 'Pay')
    await expectText(page, 'Please enter a valid amount.')
    await press(page, 'Ok')
    await field(page, '0.00').fill('25')
    // 149.00 less 25 is 124.00. If both taps were charged, $99.00 would be due.
    await tapTwice(button(page, 'Pay'))
    await expectText(page, 'Successfully Paid')
    await expectText(page, 'Due: $124.00')
    await expectText(page, 'Payment, card ending in 4242')

    // Use a 504 to lose the reply. If the connection were cut, the browser would silently repeat the request.
    await page.route(/chargeCard/, async (route) => route.fetch().then(() => route.fulfill({ status: 504 })))
    // The service does get this charge, so the amount due falls from 124.00 to 119.50 although the
    // app sees a failure. It must load the amount again after an error too.
    await press(page, 'Pay Now')
    await field(page, '0.00').fill('4.50')
    await press(page, 'Pay')
    await expectText(page, 'may have charged it')
    await press(page, 'Ok')
    await expectText(page, 'Due: $119.50')

    // The card is declined, and meanwhile a colleague has paid.
    await page.route(/chargeCard/, async (route) =>
      route.fetch().then(() => route.fulfill({ json: { status: 'error', message: 'Your card was declined.' } })),
    )
    // Playwright tries the newest matching route first, so this one takes over from the 504. The
    // charge that it passes on plays the colleague's payment. No amount is typed: the 4.50 from
    // the last attempt is still there, and 119.50 becomes 115.00.
    await press(page, 'Pay Now')
    await press(page, 'Pay')
    await expectText(page, 'Your card was declined.')
    await expectText(page, 'Due: $115.00')
  },
)

test(
  'an invoice and both exports are downloaded as real files, even with an expired token',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'expiring')
    await press(page, 'Skip for Now')
    await manage(page, 'Billing', 'History')
    await expectText(page, 'OUT_STANDING')

    // The token expires just before the first export, so the download has to renew it and still
    // end in a real file.
    await service.dev('/dev/expire')
    expect(await titleOf(await saved(page, 'Export', 'PDF'))).toBe('Billing History')
    await expectText(page, 'Downloaded PDF')
    expect(String(await saved(page, 'Export', 'CSV'))).toMatch(
      /^Date,Amount,Status,Description\r\n[\d-]+,149.00,OUT_STANDING/,
    )
    await swipe(page, page.getByRole('link', { name: /OUT_STANDING/ }), -120)
    await expectAccessible(page)
    expect(await titleOf(await saved(page, 'Download Invoice'))).toMatch(/^Invoice, /)

    await press(page, 'Hide history')
    await expect(page.getByText('OUT_STANDING')).toHaveCount(0)
  },
)

test('an error or a refusal is never shown as a successful download', async ({ page, service }) => {
  await signIn(page, 'expiring')
  await press(page, 'Skip for Now')
  await manage(page, 'Billing', 'History')
  await expectText(page, 'OUT_STANDING')

  const path = 'mossgate/downloadBillingTransactionPdf.json'
  // Covers a failed status, an error as JSON, an error as JSON inside a string, and text that
  // isn't JSON at all. A message from the service is shown as it is; the other two get the general
  // one.
  for (const [fault, shownError] of [
    [{ status: 500 }, 'Something went wrong'],
    [{ body: { status: 'error', message: 'Not today.' } }, 'Not today.'],
    [{ body: '{"status":"error","message":"Nor as text."}' }, 'Nor as text.'],
    [{ body: 'Down for maintenance' }, 'Something went wrong'],
  ] as const) {
    await service.dev('/dev/fault', { path, ...fault })
    await press(page, 'Export')
    await press(page, 'PDF')
    await expectText(page, shownError)
    await expectNotShown(page, 'Downloaded')
  }
})

// `recent` is an entry within the dates shown at first, and `early` one that needs an earlier
// start.
for (const [report, username, recent, early] of [
  ['Fund Usage', 'owner', 'W-2s are ready', 'Balance: 100.00'],
  ['Credit Usage', 'credits', 'Our holiday hours', 'Balance: 12500'],
] as const) {
  test(`${report} shows the entries between the chosen dates`, onTabletToo, async ({ page }) => {
    await signIn(page, username)
    await manage(page, 'Billing', report)
    await expectText(page, recent)
    await expect(page.getByText(early)).toHaveCount(0)
    await button(page, 'Filters').last().click()
    await page.getByRole('button', { name: /^From,/ }).click()
    await pickDate(page, { day: dayjs().subtract(60, 'day').format('YYYY-MM-DD') })
    await press(page, 'Cancel')
    // The CSV has no "Balance: " label, so the search is for the bare column: "Balance: 100.00"
    // becomes ",100.00". Cancelled dates must not reach the export either.
    expect(String(await saved(page, 'Export', 'CSV'))).not.toContain(early.replace('Balance: ', ','))
    // No date is picked this time. "Apply" has to use the one that was chosen before "Cancel",
    // which the filters still hold.
    await button(page, 'Filters').last().click()
    await press(page, 'Apply')
    await expectText(page, early)
    expect(String(await saved(page, 'Export', 'CSV'))).toContain(early.replace('Balance: ', ','))
  })
}

/*
 * Follows a business through its registration, either with an EIN or as a sole proprietor who
 * confirms a mobile phone by code. The forms come up when an unregistered user signs in, or later
 * from the status screen. The tests check what the user sees, and most of them also compare the
 * `createBrand` requests, whose number matters as much as their content: repeating the code step
 * must not file again, while a corrected entry must.
 */
import type { Page } from '@playwright/test'
import {
  changeReply,
  choose,
  chooser,
  expect,
  expectSignedIn,
  expectText,
  logIn,
  manage,
  onTabletToo,
  pick,
  press,
  requestsTo,
  signIn,
  test,
} from './fixtures'

/**
 * The labels must match exactly, because some contain others, such as "Country" and "EIN Issuing
 * Country". `fill` replaces earlier text.
 */
async function fill(page: Page, texts: Record<string, string>) {
  for (const [label, text] of Object.entries(texts)) await page.getByLabel(label, { exact: true }).fill(text)
}

/**
 * The two phone numbers differ in their last digit, so mixing them up would show in the request.
 */
const owner = {
  'Business Phone': '5550100655',
  "Owner's First Name": 'Adele',
  "Owner's Last Name": 'Wren',
  'DBA/Brand Name': 'Wren',
  'Mobile phone (Verified in next step)': '5550100656',
}
/**
 * The state is left out because it depends on the country: a list for the United States, free text
 * for Canada.
 */
const address = { Street: '7 Mill Street', City: 'Stowe', 'Postal Code': '05672', Email: 'adele@wren.example' }

/** A long list of choices renders only the rows in view. */
async function chooseBySearch(page: Page, label: string, choice: string) {
  await chooser(page, label).click()
  await page.getByPlaceholder('Search', { exact: true }).fill(choice)
  await pick(page, choice)
}

test('a company registers its brand when signing in', onTabletToo, async ({ page, service }) => {
  await signIn(page, 'unverified')
  const ein = page.getByPlaceholder('Enter your EIN Number (not SSN)')
  // Typed key by key, so that the dash has to appear while the number is still incomplete: "123"
  // becomes "12-3".
  await ein.pressSequentially('123')
  await expect(ein).toHaveValue('12-3')
  await press(page, 'Next')
  await expectText(page, 'Please enter a valid EIN number.')
  await ein.fill('12-3456789')
  await press(page, 'Next')
  await expect(ein).toBeHidden()

  await press(page, 'Next')
  await expectText(page, 'Please fill required fields.')
  await fill(page, {
    'Business Phone': '5550100655',
    'Legal Company Name': 'Wren LLC',
    'DBA/Brand Name': 'Wren & Daughters',
  })
  await choose(page, 'EIN Issuing Country', 'United States')
  await choose(page, 'Country', 'United States')
  await chooseBySearch(page, 'State', 'Vermont')
  await fill(page, address)
  // Everything but the industry is filled in now, and that gap has a message of its own.
  await press(page, 'Next')
  await expectText(page, 'Please select industry.')
  await choose(page, 'Industry Vertical', 'Health Care')
  await press(page, 'Next')
  await expectText(page, 'Successfully Verified')
  await press(page, 'Ok')
  await expectSignedIn(page)

  const [filed] = await requestsTo(service, 'createBrand')
  // The request holds codes and not labels: the EIN loses its dash, and "Vermont" becomes "VT".
  // The owner's first name, which this form doesn't ask for, is sent empty.
  expect(filed?.body).toMatchObject({
    ein: '123456789',
    entityType: 'PRIVATE_PROFIT',
    country: 'US',
    einIssuingCountry: 'US',
    state: 'VT',
    vertical: 'HEALTHCARE',
    referenceId: '59',
    displayName: 'Wren & Daughters',
    firstName: '',
  })
  await manage(page, 'Telecom (10DLC) Certification')
  await expect(page.getByText('Complete', { exact: true })).toBeVisible()
})

test(
  'a sole proprietor registers from the status screen and confirms a mobile phone',
  onTabletToo,
  async ({ page, service }) => {
    await signIn(page, 'unverified')
    await press(page, 'Skip for Now')
    // Agreeing to the penalties lets the user in without a registration, which can then be started
    // from the status screen.
    await press(page, 'Agree to Pay Penalties')
    await manage(page, 'Telecom (10DLC) Certification')
    await press(page, 'Start')
    await press(page, "I Don't have an EIN number")
    await fill(page, owner)
    await choose(page, 'Country', 'United States')
    await chooseBySearch(page, 'State', 'Vermont')
    // Another country must clear the state, or "Vermont" would be filed under Canada.
    await choose(page, 'Country', 'Canada')
    await expect(page.getByLabel('State', { exact: true })).toHaveValue('')
    await fill(page, { ...address, State: 'Ontario' })
    await choose(page, 'Industry Vertical', 'Retail')
    // Closes the form, as a notification would do.
    await page.keyboard.press('Escape')
    // Nothing is filled in again after reopening. "Next" can only lead on to the verification if
    // the form has kept its values.
    await press(page, 'Start')
    await press(page, "I Don't have an EIN number")
    await press(page, 'Next')

    const path = 'mossgate/10Dlc/soleProprietor/sendAuthenticationCode.json'
    // The connection is lost while the code is requested, after the registration itself has been
    // filed.
    await service.dev('/dev/fault', { path, drop: 'before' })
    await press(page, 'Start Verification')
    await expectText(page, 'No connection to the server')
    // After the failure the form is back with its entries, so the user can simply go on.
    await expect(page.getByLabel('State', { exact: true })).toHaveValue('Ontario')

    await press(page, 'Next')
    await press(page, 'Start Verification')
    const code = page.getByPlaceholder('XXXXXX')
    await code.fill('000000')
    await press(page, 'Verify')
    await expectText(page, 'This code is not right. Please try again.')
    await code.fill('123456')
    await press(page, 'Verify')
    await expectSignedIn(page)

    // After the lost connection, "Next" offers the code again, but doesn't file the registration twice.
    expect((await requestsTo(service, 'createBrand')).map(({ body }) => body)).toMatchObject([
      {
        ein: '',
        companyName: '',
        entityType: 'SOLE_PROPRIETOR',
        country: 'CA',
        einIssuingCountry: 'CA',
        state: 'Ontario',
        mobilePhone: '5550100656',
      },
    ])
  },
)

test('who cancels the code finds the registration as entered and can correct it, but another user doesn’t see it', async ({
  page,
  service,
}) => {
  // Until the phone is confirmed, a server may not count the business as registered.
  await changeReply(page, /welcome/, (reply) => ({ ...reply, isBrandVerified: 'false' }))
  const mobile = page.getByLabel('Mobile phone (Verified in next step)')
  // Files the registration and stops at the code, which takes the user back to the sign-in form.
  const fileAndCancelCode = async () => {
    await press(page, 'Next')
    await press(page, 'Start Verification')
    await press(page, 'Cancel')
  }
  await signIn(page, 'unverified')
  await press(page, "I Don't have an EIN number")
  await choose(page, 'Country', 'Canada')
  await fill(page, { ...owner, ...address, State: 'Ontario' })
  await choose(page, 'Industry Vertical', 'Retail')
  await fileAndCancelCode()

  await press(page, 'Login')
  await press(page, "I Don't have an EIN number")
  await expect(mobile).toHaveValue('5550100656')
  // Only a changed entry justifies a second registration. The new number ends in 657 instead of
  // 656.
  await mobile.fill('5550100657')
  await fileAndCancelCode()
  const filed = (await requestsTo(service, 'createBrand')).map(({ body }) => body)
  // Exactly two requests are expected, the second equal to the first except for the phone.
  // `Object` makes the untyped body spreadable.
  expect(filed).toEqual([filed[0], { ...Object(filed[0]), mobilePhone: '5550100657' }])

  // The changed reply applies to this user too, so the same form comes up. It must be blank, as
  // the kept entries belong to the user before.
  await logIn(page, 'owner')
  await press(page, "I Don't have an EIN number")
  await expect(mobile).toHaveValue('')
})

test(
  'a user who neither registers nor agrees to pay stays on the sign-in form, which keeps its text',
  onTabletToo,
  async ({ page }) => {
    await signIn(page, 'unverified')
    await press(page, 'Skip for Now')
    // Declining the penalties leads back to the sign-in form, not into the application.
    await press(page, 'Cancel')
    await expect(page.getByPlaceholder('Username')).toHaveValue('unverified')
    await expect(page.getByPlaceholder('Enter your EIN Number (not SSN)')).toBeHidden()
  },
)

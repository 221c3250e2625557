import { askForTokens, caller, send, signInUser, withService } from '../testClient'

const service = withService()

const device = { device_token: 'ios-1-1700000000000' }

it.each([
  ['owner', { clientStatus: 'ACTIVE', outstandingBalance: 0, isBrandVerified: 'true' }],
  ['staff', { clientStatus: 'ACTIVE', outstandingBalance: 0, isPartner: false }],
  ['partner', { clientStatus: 'ACTIVE', isPartner: true }],
  ['limited', { clientStatus: 'LIMITED', outstandingBalance: 128.5 }],
  ['paused', { clientStatus: 'PAUSED', outstandingBalance: 312.4 }],
  ['unverified', { clientStatus: 'ACTIVE', outstandingBalance: 0, isBrandVerified: 'false' }],
])('welcomes %s', async (username, expected) => {
  const user = await signInUser(service.url, username)
  expect((await user.bare('mossgate/deviceAuth.json', device)).data).toEqual({})
  const { data } = await user.bare('mossgate/welcome.json')
  expect(data).toMatchObject({ status: 'success', tokenId: user.tokenId, userDetail: {}, ...expected })
})

it('no longer limits an account that has paid its whole balance', async () => {
  const user = await signInUser(service.url, 'limited')
  const afterPaying = async (creditAmount: string) => {
    await user.post('chargeCard', { creditAmount })
    return (await user.bare('mossgate/welcome.json')).data
  }
  expect(await afterPaying('100')).toMatchObject({ clientStatus: 'LIMITED', outstandingBalance: 28.5 })
  expect(await afterPaying('28.50')).toMatchObject({ clientStatus: 'ACTIVE', outstandingBalance: 0 })
})

it('lets support users choose a client before it returns their user record', async () => {
  const support = await signInUser(service.url, 'support')
  const { data } = await support.bare('mossgate/welcome.json')
  expect(data).toEqual({ tokenId: support.tokenId, userList: expect.any(Array) })
  expect(data.userList).toHaveLength(3)

  for (const { clientId } of data.userList) {
    const { data: chosen } = await support.get('welcome', { loginForClient: clientId })
    expect(chosen).toMatchObject({ tokenId: support.tokenId, userDetail: { clientId } })
    expect(chosen.userList).toBeUndefined()
  }
})

it('asks for a code until this device has given one', async () => {
  const user = await signInUser(service.url, 'mfa')
  expect((await user.bare('mossgate/deviceAuth.json', device)).data).toEqual({
    emailId: expect.stringContaining('@'),
    phone: expect.any(String),
  })
  expect((await user.bare('mossgate/welcome.json')).data.status).toBe('error')

  const deviceToken = device.device_token
  const wrong = await user.post('verifyAuthenticationCode', { deviceToken, authenticationCode: '111111' })
  expect(wrong.data).toMatchObject({ status: 'error', message: expect.stringMatching(/code/) })
  const right = await user.post('verifyAuthenticationCode', { deviceToken, authenticationCode: '123456' })
  expect(right.data.status).toBe('success')
  expect((await user.bare('mossgate/welcome.json')).data.status).toBe('success')

  const again = await signInUser(service.url, 'mfa')
  expect((await again.bare('mossgate/deviceAuth.json', device)).data).toEqual({})
  expect((await again.bare('mossgate/deviceAuth.json', { device_token: 'another' })).data.phone).toBeTruthy()
})

it('asks every twin called "mfa-…" for a code first', async () => {
  for (const username of ['mfa-owner', 'mfa-support', 'mfa-paused', 'mfa-limited', 'mfa-unverified', 'mfa-expired']) {
    const user = await signInUser(service.url, username)
    expect((await user.bare('mossgate/deviceAuth.json', device)).data.emailId).toBeTruthy()
  }
})

it('requires a new password that follows the rules when the old one has expired', async () => {
  const user = await signInUser(service.url, 'expired')
  expect((await user.bare('mossgate/deviceAuth.json', device)).data).toEqual({ passwordExpired: true })

  const change = async (oldPass: string, newPass: string) =>
    (await user.post('changePassword', { oldPass, newPass })).data.status
  expect(await change('wrong', 'Better#42')).toBe('error')
  for (const weak of ['Bet#42a', 'better#42', 'BETTER#42', 'Better#xx', 'Better442'])
    expect([weak, await change('quillory', weak)]).toEqual([weak, 'error'])
  expect(await change('quillory', 'Better#42')).toBe('success')

  expect(
    (await askForTokens(service.url, { grant_type: 'password', username: 'expired', password: 'quillory' })).code,
  ).toBe(400)
  const renewed = await signInUser(service.url, 'expired', 'Better#42')
  expect((await renewed.bare('mossgate/deviceAuth.json', device)).data).toEqual({})
  expect((await renewed.bare('mossgate/welcome.json')).data.status).toBe('success')
})

it('refuses a wrong password and gives the reason as plain text', async () => {
  const query = { username: 'owner', password: 'guess' }
  expect((await askForTokens(service.url, { grant_type: 'password', ...query })).code).toBe(400)
  const reason = await send(service.url, 'mossgate/loginfailed.json', { query })
  expect(reason).toEqual({ code: 200, data: expect.stringMatching(/^The user name or the password/) })
})

it('renews tokens, and accepts a refresh token once more if the reply was lost', async () => {
  const query = { grant_type: 'password', username: 'owner', password: 'quillory' }
  const { data: first } = await askForTokens(service.url, query)
  const renew = (refresh_token: string) => askForTokens(service.url, { grant_type: 'refresh_token', refresh_token })
  const lost = await renew(first.refresh_token)
  const second = await renew(first.refresh_token)
  expect([lost.code, second.code, (await renew(first.refresh_token)).code]).toEqual([200, 200, 400])

  await service.dev('/dev/expire')
  const isValid = async (token: string) => (await caller(service.url, token).bare('oauth2/validateAccessToken')).code
  expect(await isValid(second.data.access_token)).toBe(401)
  const third = await renew(second.data.refresh_token)
  expect(await isValid(third.data.access_token)).toBe(200)

  await service.dev('/dev/expire', { refresh: true })
  expect((await renew(third.data.refresh_token)).code).toBe(400)
})

it('keeps users signed in after a reset', async () => {
  const user = await signInUser(service.url, 'owner')
  await service.dev('/dev/reset')
  expect((await user.bare('mossgate/welcome.json')).data.status).toBe('success')
})

it('registers a brand, after which texts are sent without a warning', async () => {
  const user = await signInUser(service.url, 'unverified')
  const text = { customerNumber: '(555) 010-5116', messageBody: 'Your cake is ready' }
  expect((await user.post('sendMessage', { ...text, tenDlcVerification: true })).data.status).toBe('warning')
  expect((await user.post('sendMessage', { ...text, tenDlcVerification: false })).data.status).toBe('success')
  expect((await user.get('getTcrRegistrationStatus')).data.TcrRegistration).toBe(false)

  const address = { street: 'Mill Street 4', city: 'Dover', state: 'DE', postalCode: '19901', country: 'US' }
  const person = {
    firstName: '',
    lastName: '',
    mobilePhone: '',
    phone: '5550105510',
    email: 'a@wren.example',
  }
  const company = {
    companyName: 'Wren LLC',
    displayName: 'Wren',
    website: '',
    vertical: 'RETAIL',
    einIssuingCountry: 'US',
  }
  const constants = { brandRelationship: '', referenceId: '59', entityType: 'PRIVATE_PROFIT' }
  const file = async (ein: string) => {
    const body = { ...address, ...person, ...company, ...constants, ein, tokenId: user.tokenId }
    return (await send(service.url, 'mossgate/10Dlc/createBrand.json', { method: 'POST', body, headers: user.headers }))
      .data.status
  }
  expect(await file('12')).toBe('error')
  expect(await file('123456789')).toBe('success')
  expect((await user.get('getTcrRegistrationStatus')).data.TcrRegistration).toBe(true)
  expect((await user.bare('mossgate/welcome.json')).data.isBrandVerified).toBe('true')
  expect((await user.post('sendMessage', text)).data.status).toBe('success')
})

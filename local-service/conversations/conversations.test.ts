import { signInUser, withService, withUser, type Fields, type Row } from '../testClient'

const service = withService()
const owner = withUser(service, 'owner')

const allTime = { fromDate: '2000-01-01', toDate: '2100-01-01' }
const namesOf = (data: { customerConversations: Row[] | null }) =>
  (data.customerConversations ?? []).map((row) => row.customerFullName || row.customerPhoneNumber)
const ascending = (ids: number[]) => ids.every((id, index) => index === 0 || id > (ids[index - 1] ?? 0))

it('lists all conversations page by page, newest first', async () => {
  let { data } = await owner.get('getCustomerConversations')
  expect(namesOf(data).slice(0, 4)).toEqual([
    'Ines Halvard',
    'Marguerite Okonkwo-Fitzwarren',
    'Tobias Renn',
    '(555) 010-4477',
  ])
  const rows = [...data.customerConversations]
  while (data.loadMoreConversations) {
    const { messageId = 0, messageDirection = '' } = rows.at(-1) ?? {}
    data = (await owner.get('loadMoreConversations', { messageId, messageDirection })).data
    rows.push(...data.customerConversations)
  }
  expect(rows).toHaveLength(61)
  expect(new Set(rows.map((row) => row.customerPhoneNumber)).size).toBe(61)
  expect(ascending(rows.map((row) => row.messageId).reverse())).toBe(true)
})

it('returns a history with the oldest message first, and older pages on request', async () => {
  const chat = { customerNumber: '(555) 010-7781' }
  const { data } = await owner.get('getConversationHistory', { officeID: 11, ...chat, ...allTime })
  expect(data.countOfRecords).toBe(100)
  const read = [...data.customerConversations]
  for (;;) {
    const { messageId: currentMessageId = 0, messageDirection: currentMessageDirection = '' } = read[0] ?? {}
    const edge = { currentMessageId, currentMessageDirection, conversationDirection: 'Past' }
    const past = await owner.get('getMoreConversationHistory', { ...chat, ...edge })
    if (!past.data.countOfRecords) {
      expect(past.data).toMatchObject({ status: 'success', message: expect.stringMatching(/no more/) })
      break
    }
    read.unshift(...past.data.customerConversations)
  }
  expect(read.length).toBeGreaterThan(150)
  expect(ascending(read.map((message) => message.messageId))).toBe(true)
  expect(Date.parse(read[0]?.sentReceiveDatetime ?? '')).toBeLessThan(Date.now() - 200 * 86_400_000)
})

describe('search', () => {
  const all = {
    offices: 'All',
    campaigns: 'All',
    messageDirection: 'All',
    deliveryStatus: '',
    rememberDirection: false,
  }
  const search = async (fields: Fields) => (await owner.post('searchCustomerConversations', { ...all, ...fields })).data

  it.each([
    ['a part of a name', { customerName: 'okonkwo' }, ['Marguerite Okonkwo-Fitzwarren']],
    ['digits of a number', { customerNumber: '0104477' }, ['(555) 010-4477']],
    ['a tag and an office', { tags: '7', offices: '13' }, ['Joon-ho Seabright']],
    ['a direction', { messageDirection: 'INCMMGR' }, []],
    ['unread texts and a name', { unreadMessage: true, customerName: 'IN' }, ['Ines Halvard']],
    ['older dates', { fromDate: '2000-01-01', customerName: 'calliope' }, ['Calliope Winterbourne']],
    ['nothing that fits', { customerName: 'nobody' }, []],
  ])('finds by %s', async (_, fields, names) => {
    expect(namesOf(await search(fields))).toEqual(names)
  })

  it('applies the last filter when the list is loaded again', async () => {
    const { dialogFilterSettings } = await search({
      offices: '12',
      messageDirection: 'INCM',
      rememberDirection: true,
    })
    expect(dialogFilterSettings).toMatchObject({
      offices: '12',
      messageDirection: 'INCM',
      rememberDirection: true,
    })
    const { data } = await owner.get('getCustomerConversations')
    expect(data.dialogFilterSettings).toEqual(dialogFilterSettings)
    expect(data.customerConversations.every((row) => row.officeId === '12')).toBe(true)
    expect(data.dialogFilterFieldValues.offices).toHaveLength(3)
  })
})

it('shows support users the requested clients, with separate conversations for a number that texts two of them', async () => {
  const support = await signInUser(service.url, 'support')
  const { data } = await support.get('getCustomerConversations', { clientIds: '48377,48590' })
  expect(new Set(data.customerConversations.map((row) => row.clientId))).toEqual(new Set(['48377', '48590']))
  const shared = data.customerConversations.filter((row) => row.customerPhoneNumber === '(555) 010-3316')
  expect(namesOf({ customerConversations: shared })).toEqual(['Priya Castellanos', 'Priya & Biscuit'])

  await support.post('deleteCustomerConversation', { phoneNumber: '(555) 010-3316' })
  const left = await support.get('getCustomerConversations', { clientIds: '48377,48590' })
  expect(left.data.customerConversations.filter((row) => row.customerPhoneNumber === '(555) 010-3316')).toHaveLength(1)
  expect((await support.get('getCustomerConversations', { clientIds: '48655' })).code).toBe(400)
})

it('moves a number between the lists, and sends it no texts while it is there', async () => {
  const phone = '(555) 010-2290'
  const row = async () => {
    const { data } = await owner.get('getCustomerConversations')
    return data.customerConversations.find(({ customerPhoneNumber }) => customerPhoneNumber === phone)
  }
  const free = { systemDNT: null, systemPause: null, systemWrongNumber: null, systemDNR: null }

  const { data: paused } = await owner.post('addNumberToDNTList', { adddntnumber: phone, numberOfDays: '7' })
  expect(await row()).toMatchObject({ ...free, systemPause: paused.pauseId })
  const refused = await owner.post('sendMessage', { customerNumber: phone, messageBody: 'Hi' })
  expect(refused.data).toMatchObject({ status: 'error', message: expect.stringContaining(phone) })

  const name = { customerName: 'Tobias Renn' }
  const { data: wrong } = await owner.post('changeToWrongNumber', { phone, ...name, dntId: paused.pauseId })
  expect(await row()).toMatchObject({ ...free, systemWrongNumber: wrong.wrongNumberId })

  const { wrongNumberId } = wrong
  const { data: stopped } = await owner.post('changeWrongNumberToDNT', {
    phone,
    name: 'Tobias Renn',
    wrongNumberId,
  })
  expect(await row()).toMatchObject({ ...free, systemDNT: stopped.dntId })

  await owner.post('removeNumberFromDNTList', { removedntnumber: phone })
  const { data: blocked } = await owner.post<{ data: { id: number; dntId: number } }>('addDoNotReceiveNumber', {
    phone,
    name: 'Tobias Renn',
    reason: 'test',
  })
  expect(await row()).toMatchObject({ ...free, systemDNR: blocked.data.id, systemDNT: blocked.data.dntId })
  expect(await service.dev('/dev/incoming', { from: phone, text: 'Hello?' })).toEqual({ messageId: 0 })
  const unblock = { phone, name: 'Tobias Renn', doNotReceiveId: blocked.data.id }
  expect((await owner.remove('deleteDoNotReceiveNumber', unblock)).data.status).toBe('success')
  expect((await owner.remove('deleteDoNotReceiveNumber', unblock)).data.status).toBe('error')
  expect(await row()).toMatchObject({ ...free, systemDNT: blocked.data.dntId })
})

it('sets a customer’s tags and full name', async () => {
  type Tags = { data: { id: number; tagName: string }[] }
  const { data: tags } = await owner.get<Tags>('getUserDefinedTagsForClient')
  const tagList = tags.data.slice(4, 6)
  const body = {
    tagId: tagList.map(({ id }) => id).join(','),
    customerFirstName: 'Mary',
    customerLastName: 'Ann Smith',
    name: 'Mary Ann Smith',
    tagNames: tagList.map(({ tagName }) => tagName).join(','),
    tagList,
    phoneNumber: '(555) 010-4477',
  }
  await owner.post('assignTagForCustomer', { checkSpeedToLeadWarning: true }, body)
  const { data } = await owner.get('getCustomerConversations')
  expect(data.customerConversations[3]).toMatchObject({
    customerFullName: 'Mary Ann Smith',
    tags: tagList.map(({ tagName }) => ({ tagName })),
  })
})

it('returns whole lists instead of pages for a large account', async () => {
  await service.dev('/dev/reset', { conversations: 10_000, messages: 5000 })
  const { data } = await owner.get('getCustomerConversations')
  expect(data.customerConversations).toHaveLength(10_000)
  expect(data.loadMoreConversations).toBe(false)
  const customerNumber = data.customerConversations[0]?.customerPhoneNumber ?? ''
  const history = await owner.get('getConversationHistory', { customerNumber, ...allTime })
  expect(history.data.countOfRecords).toBe(5000)
})

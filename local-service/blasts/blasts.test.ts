import { withService, withUser, type Fields } from '../testClient'

const service = withService()
const owner = withUser(service, 'owner')

const audience = { listShortName: '', tagIds: '5', suppressTagIds: '', suppressLists: '', suppressBlastIds: '' }

const blast = {
  ...audience,
  textBlastName: 'Payroll',
  textTemplate: 'Hi <FIRST_NAME>',
  mediaFileIds: '',
  now: 'true',
  startDate: '2099-03-07',
  startTime: '09:00 AM',
  endTime: '11:00 AM',
  resumeStartTime: '10:00 AM',
  resumeEndTime: '05:00 PM',
  timeZone: 'EST',
  sendOn: '2,3',
  proceedWithCadence: 'false',
  allowCreatingTextBlastWithBlackListedPhrases: '',
  sendFromOneOffice: 'true',
  sendFromAssociatedOfficeFirst: 'false',
  fromOfficeId: '11',
  status: '',
}

type Preview = { uniqueContactsCount: number; textBlast: { endDate: string; payment: { amount: number } } }

function postDoubled<T>(name: string, change: Fields = {}) {
  const request = { ...blast, ...change, tokenId: owner.tokenId }
  return owner.post<T & { status: string; message: string }>(name, request, request)
}

const funds = async () => (await owner.get<{ amount: number }>('getAvailableFunds')).data.amount

it('leaves out customers who are excluded by a tag, a list or an earlier blast', async () => {
  const count = async (change: Fields) =>
    (await postDoubled<Preview>('previewTextBlast', change)).data.uniqueContactsCount
  const [all, withoutVips] = [await count({}), await count({ suppressTagIds: '3' })]
  expect(withoutVips).toBeGreaterThan(0)
  expect(withoutVips).toBeLessThan(all)
  expect([await count({ suppressLists: 'ALL' }), await count({ suppressBlastIds: '6104' })]).toEqual([0, 0])
})

it('charges the previewed price when a blast goes out, and not while it is scheduled', async () => {
  const before = await funds()
  const { amount } = (await postDoubled<Preview>('previewTextBlast')).data.textBlast.payment
  await postDoubled('createTextBlast', { now: 'false', tenDlcVerification: true })
  expect(await funds()).toBe(before)
  await postDoubled('createTextBlast', { tenDlcVerification: true })
  expect(amount).toBeLessThan(0)
  expect(await funds()).toBeCloseTo(before + amount)
})

it.each([
  ['11:00 AM', '2099-03-31'],
  ['01:30 AM', '2099-04-01'],
])('a blast that starts at 9 AM on March 31 and ends at %s ends on %s', async (endTime, endDate) => {
  const { textBlast } = (await postDoubled<Preview>('previewTextBlast', { startDate: '2099-03-31', endTime })).data
  expect(textBlast.endDate).toBe(endDate)
})

it('has a daily limit', async () => {
  const everybody = { ...audience, listShortName: 'ALL' }
  const isAllowed = async () => (await owner.post('dailyTextBlastLimit', {}, { ...everybody, mms: false })).data.status
  expect(await isAllowed()).toBe('success')
  await postDoubled('createTextBlast', { ...everybody, tenDlcVerification: true })
  expect(await isAllowed()).toBe('error')
})

it.each<Fields>([{ now: true }, { startTime: '9:00 AM' }, { startDate: '2099-3-7' }, { sendOn: '' }])(
  'refuses a blast with %j',
  async (change) => expect((await postDoubled('previewTextBlast', change)).code).toBe(400),
)

import { canAddFunds, priceCredits } from './purchase'

it.each([
  ['50', true],
  ['120.55', true],
  ['49.99', false],
  ['', false],
  ['1000,000', false],
  ['50.123', false],
  ['5e3', false],
  ['60 ', false],
])('adding "%s" dollars: %j', (typed, can) => expect(canAddFunds(typed)).toBe(can))

const creditRateDetails = [
  { credits: '1000', amount: '0.05', expiryDate: '1/1/2025' },
  { credits: 5000, amount: 0.04, expiryDate: '6/1/2025' },
]

it.each([
  ['999', '49.95', false, '1/1/2025'],
  ['1000', '50', true, '1/1/2025'],
  ['5000', '200', true, '6/1/2025'],
  ['1000,000', '0', false, '1/1/2025'],
  ['1000.5', '0', false, '1/1/2025'],
  ['', '0', false, ''],
])('"%s" credits cost $%s', (typed, amount, canPay, expiresOn) =>
  expect(priceCredits(typed, { creditRateDetails, expirationDays: '30' }, new Date(2024, 2, 1))).toMatchObject({
    canPay,
    expiresOn,
    minimum: 1000,
    request: { credits: typed, amount, expiryDate: '3/31/2024' },
  }),
)

it('sells nothing without a price', () =>
  expect(priceCredits('5000', { creditRateDetails: null }, new Date(2024, 2, 1))).toMatchObject({
    canPay: false,
    rate: 0,
    minimum: 0,
    expiresOn: '3/1/2024',
  }))

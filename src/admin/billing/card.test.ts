import { expiryNotice } from '@/calls/cardExpiry'
import { payable } from './amount'
import { handleCardNumber, handleExpiry } from './cardForm'
import { readCard } from './readCard'

const visa = '4111 1111 1111 1111'

it.each<[string, string[], string[] | undefined]>([
  [
    'a whole card',
    ['First Harbor Bank', visa, 'VALID THRU 08/29', 'NORA J. PELL', 'VISA'],
    [visa, 'Visa', '08/29', 'NORA J. PELL'],
  ],
  ['a wrong check digit', ['4111 1111 1111 1112', '08/29', 'NORA PELL'], undefined],
  ['a wrong check digit, group by group', ['4111', '1111', '1111', '1112'], undefined],
  ['a wrong number before a right one', ['4111 1111 1111 1112', visa], [visa, 'Visa', '', '']],
  ['a wrong check digit that the month’s digits would make valid', ['4111 1111 1111 1112 09/29'], undefined],
  ['no number', ['Call 1-800-555-0100', 'NORA PELL'], undefined],
  ['two dates', [visa, 'VALID FROM 11/24 UNTIL 02/28'], [visa, 'Visa', '02/28', '']],
  ['two dates, the later first', [visa, '01/2030', 'MEMBER SINCE 12/98'], [visa, 'Visa', '01/30', '']],
  ['an invalid month', [visa, '13/29'], [visa, 'Visa', '', '']],
  ['a date right after the number', [`${visa} 08/29`], [visa, 'Visa', '08/29', '']],
  [
    'one block of lines',
    ['5555-5555-5555-4444\nWORLD ELITE\nLucía O’Neil'],
    ['5555 5555 5555 4444', 'Matercard', '', 'Lucía O’Neil'],
  ],
  [
    'groups below each other',
    ['THEO CALLOWAY', '6011', '1111', '1111', '1117', '123'],
    ['6011 1111 1111 1117', 'Discover', '', 'THEO CALLOWAY'],
  ],
  [
    'a code above the number',
    ['AMERICAN EXPRESS', '7997', '3782 822463 10005'],
    ['3782 8224 6310 005', 'American Express', '', ''],
  ],
  ['a type that the form doesn’t offer', ['6200 0000 0000 0005'], ['6200 0000 0000 0005', '', '', '']],
])('the scan of %s', (_, texts, read) => {
  const [cardNumber, cardType, cardExpiryDate, nameOnCard] = read ?? []
  expect(readCard(texts)).toEqual(read && { cardNumber, cardType, cardExpiryDate, nameOnCard, cardCode: '' })
})

it('groups digits and leaves a mask alone', () => {
  expect(['41111 1', '4111 ', 'XXXXXXXXXXXX4242'].map(handleCardNumber)).toEqual([
    '4111 11',
    '4111',
    'XXXXXXXXXXXX4242',
  ])
})

it.each([
  ['1', '12', '12/'],
  ['12/', '12', '12'],
  ['12/', '12//', '12/'],
  ['12', '122', '12/2'],
  ['', '1228', '12/28'],
  ['12/28', '1228', '1228'],
  ['1228', '12289', '12/28'],
  ['12/', '12/.', '12/'],
  ['12/28', '12/281', '12/28'],
])('an expiry date that changes from "%s" to "%s" becomes "%s"', (before, typed, held) => {
  expect(handleExpiry(typed, before)).toBe(held)
})

it('accepts only plain amounts of a dollar or more', () => {
  expect([' 25 ', '1.5', '12,50'].map(payable)).toEqual(['25', '1.5', '12.50'])
  expect(['', '0', '0.99', '1.234', '1,000', '1e3', '0x10', '-5', 'Infinity'].filter(payable)).toEqual([])
})

it('warns only of a card that expires soon or has expired', () => {
  expect(expiryNotice(12)).toBe('Your payment card will expire in 12 days. Please update your card.')
  expect(expiryNotice('true')).toMatch(/has expired/)
  expect([0, -3, '', 'false', true, null, undefined].filter(expiryNotice)).toEqual([])
})

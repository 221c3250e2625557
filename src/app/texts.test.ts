import dayjs from 'dayjs'
import { avatarColor, getContrastYIQ, hexToRgb, isPotrait } from './colors'
import { dayDifference, fancyTimeFormat, lastDates, messageTime } from './dateUtils'
import { money } from './figures'
import { linksIn, matchShortLink } from './links'
import { redact } from './log'
import {
  cleanNumber,
  getFileType,
  getSortName,
  isEmail,
  isNumbers,
  matchLinks,
  set1600CharacterMax,
  titleCase,
} from './stringUtils'
import { scaled, textSize } from './theme'

it('cuts a long text, but never an emoji', () => {
  expect(set1600CharacterMax('a'.repeat(1601))).toHaveLength(1600)
  expect(set1600CharacterMax(`${'a'.repeat(9)}🙂`, 10)).toBe('a'.repeat(9))
  expect(set1600CharacterMax('abc', 0)).toBe('abc')
})

it.each([
  [getSortName(' mary ann smith '), 'MA'],
  [getSortName('Cher'), 'C'],
  [getSortName('John  Smith'), 'J'],
  [getSortName('Robert "Bob" Smith'), 'RB'],
  [getSortName('Priya & Biscuit'), 'PB'],
  [getSortName('明 李'), '明李'],
  [getFileType('files/photo.JPG'), 'JPG'],
  [getFileType('files/README'), 'README'],
  [getFileType(''), ''],
  [titleCase('mARY ann'), 'Mary Ann'],
  [cleanNumber('(555) 010-2213'), '5550102213'],
  [isNumbers(''), false],
  [isNumbers('0123'), true],
  [isNumbers('12 3'), false],
  [matchLinks('See https://a.example/x, or HTTP://B.example now'), ['https://a.example/x,', 'HTTP://B.example']],
  [matchShortLink('Ask @nora or a@b.com, see #taxday at quillory.com/t'), ['quillory.com/t']],
  [fancyTimeFormat(59.9), '0:59'],
  [fancyTimeFormat(3725), '1:02:05'],
  [dayDifference('01/01/2024', '15/02/2024'), 45],
  [dayDifference('15/02/2024', '01/01/2024'), -45],
  [dayDifference('soon', '01/01/2024'), 0],
  [lastDates(0), []],
  [lastDates(2), [1, 2].map((days) => dayjs().subtract(days, 'day').format('DD/MM/YYYY'))],
  [hexToRgb('D85A74'), { r: 216, g: 90, b: 116 }],
  [hexToRgb('#fff'), undefined],
  [getContrastYIQ('#6ACC8B'), '#000000'],
  [getContrastYIQ('#6979CB'), '#ffffff'],
  [getContrastYIQ('#808080'), '#000000'],
  [getContrastYIQ('#7f7f7f'), '#ffffff'],
  [isPotrait(''), true],
  [isPotrait('LANDSCAPE'), false],
  [avatarColor('(555) 010-2213'), avatarColor('(555) 010-2213')],
])('%j is %j', (found, expected) => expect(found).toEqual(expected))

it('accepts the usual e-mail addresses, and rejects a very long one without hanging', () => {
  const good = ['nora@tax.example', 'nora.pell-tax@mail.tax-books.co', 'n_1@a.bc']
  const bad = [
    'nora',
    'nora@tax',
    'nora@tax.e',
    'nora@tax.example ',
    '.nora@tax.example',
    'a..b@tax.example',
    'a@b@c.de',
    '',
  ]
  expect(good.filter((text) => !isEmail(text))).toEqual([])
  expect(bad.filter(isEmail)).toEqual([])
  expect(isEmail(`${'a'.repeat(50_000)}@`)).toBe(false)
})

it('shows the time of a message as briefly as possible', () => {
  const now = dayjs('2026-03-07T15:07:00')
  const told = (time: string) => messageTime(time, 'h:mm A', now)
  expect(told('2026-03-07T14:08:00')).toBe('2:08 PM')
  expect(told('2026-03-07T14:07:00')).toBe('Sat, Mar 7, 2:07 PM')
  expect(told('2026-03-07T18:00:00')).toBe('Sat, Mar 7, 6:00 PM')
  expect(told('2025-12-31T09:00:00')).toBe('Wed, Dec 31, 2025 9:00 AM')
  expect(messageTime('2026-03-07T14:08:00', 'hh:mm A', now)).toBe('02:08 PM')
})

it('finds links, hashtags and mentions between the words', () => {
  expect(linksIn('Go to quillory.com, see #taxday or ask @nora. A@b')).toEqual([
    { text: 'Go to ' },
    { text: 'quillory.com', url: 'http://quillory.com' },
    { text: ', see ' },
    { text: '#taxday', url: 'https://www.instagram.com/explore/tags/taxday' },
    { text: ' or ask ' },
    { text: '@nora', url: 'https://twitter.com/nora' },
    { text: '. A@b' },
  ])
})

it('scales text to about the same size on every device', () => {
  const phone = { width: 390, height: 844, density: 3, isTablet: false, isAndroid: false }
  expect(scaled(14, { ...phone, width: 320 })).toBe(14)
  expect(scaled(14, { ...phone, width: 568, height: 320, density: 2 })).toBe(12.5)
  expect(scaled(14, { ...phone, isTablet: true, width: 768, height: 1024 })).toBeCloseTo(16.19)
  expect(scaled(14, { ...phone, isTablet: true, width: 1024, height: 768 })).toBeCloseTo(16.07)
  expect(scaled(14, { ...phone, isTablet: true, width: 1024, height: 768, isAndroid: true })).toBeCloseTo(14.06)
})

it.each([
  [320, 568, false],
  [568, 320, false],
  [590, 900, false],
  [600, 960, true],
  [900, 500, true],
  [1366, 1024, true],
])('keeps texts readable on a screen of %i by %i', (width, height, isTablet) => {
  const on = { width, height, isTablet, density: 2, isAndroid: false }
  expect(textSize(12, on)).toBeGreaterThanOrEqual(14)
  expect(textSize(12, on)).toBeLessThanOrEqual(17)
  expect(textSize(6, on)).toBeGreaterThanOrEqual(11)
})

it.each([
  [128.5, '$128.50'],
  ['1234567.891', '$1,234,567.89'],
  [1.005, '$1.01'],
  [-3, '-$3.00'],
  [-0.001, '$0.00'],
  [null, '$0.00'],
])('writes %p as %s', (amount, text) => expect(money(amount)).toBe(text))

it('removes secrets and customers’ data from logs', () => {
  const reply = {
    status: 'success',
    access_token: 't',
    userDetail: { firstName: 'Nora', clientId: 7 },
    messageText: 'Hi',
    data: 'Thanks, Ines!',
    list: [1, 2, 3, 4],
  }
  expect(redact(reply)).toEqual({
    status: 'success',
    access_token: '***',
    userDetail: { firstName: '***', clientId: 7 },
    messageText: '***',
    data: '***',
    list: '[4 entries]',
  })
})

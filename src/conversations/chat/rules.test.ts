/*
 * Pins down the rules behind a chat by calling their functions directly with literal texts and
 * records, without rendering a screen. Most tests are tables whose rows share one body and differ
 * in a few values. They cover reading phone numbers, grouping messages, recognizing a text whose
 * reply was lost, and placing the scroll offset.
 */
import { linksIn } from '@/app/links'
import { inLibrary } from '@/composer/attachments'
import type { SentText } from '@/composer/writing'
import type { ConversationMessage } from '@/services/records'
import { belongTogether } from './bubbles'
import { offsetOfLatest } from './offsetOfLatest'
import { numberIn, pastedNumbers } from './recipients'
import { findSent } from './sendOnce'

// A lone number gives an empty list, even if spaces divide it: the parts of "07700 900123" are
// each shorter than ten digits, so they count as one number. "Suite 12 Unit 3400" gives nothing
// because "12" is below the minimum of three digits, and one bad part rejects the whole list.
it.each([
  ['555 010 2213', []],
  ['555 010 2213 x123', []],
  ['555 010 2213x123', []],
  ['555 010 2213 extension 123', []],
  ['555 010 2213 #123', []],
  ['5550102213;ext=123', []],
  ['+351 912 345 678', []],
  ['07700 900123', []],
  ['555 010 2213 ext. 7, +351 912 345 678', ['5550102213', '351912345678']],
  ['5550102213, 5550102290', ['5550102213', '5550102290']],
  ['(555) 010-2213 +1 555-010-2290', ['5550102213', '15550102290']],
  ['55501 442071234567', ['55501', '442071234567']],
  ['(555) 010-2213', []],
  ['+44 20 7123 4567', []],
  ['Suite 12 Unit 3400', []],
])('the pasted text %j lists %j', (text, numbers) => {
  expect(pastedNumbers(text)).toEqual(numbers)
})

// Leading zeros go before the digits are counted. "5550102" has seven, which falls between short
// codes (3 to 6) and phone numbers (10 to 15).
it.each([
  ['(555) 010-2213', '5550102213'],
  ['0055501', '55501'],
  ['555 010 2213 x123', '5550102213'],
  ['5550102213;ext=123', '5550102213'],
  ['+351 912 345 678', '351912345678'],
  ['5550102', undefined],
  ['Ines', undefined],
  ['Ines 555', undefined],
  ['', undefined],
])('the typed text %j is offered as the number %j', (text, number) => {
  expect(numberIn(text)).toBe(number)
})

it('drops files that were deleted from the library, but keeps all while the library isn’t loaded', () => {
  // The library's ids are numbers and the result's are strings, so 2 has to match "2".
  expect(inLibrary('1,,2', [{ mediaFileId: 2 }])).toEqual(['2'])
  expect(inLibrary('1,,2')).toEqual(['1', '2'])
})

it.each([
  ['two texts of one minute', 'Delivered', '2026-03-07T09:01', true],
  ['a text and one of days before', 'Delivered', '2026-03-04T09:00', false],
  ['two scheduled texts', 'Pending', '2026-03-07T09:01', false],
  ['two failed texts', 'Not delivered', '2026-03-07T09:01', false],
])('whether %s are shown as one group', (_, messageStatusText, time, expected) => {
  // Both messages get the same id, direction and status, so only their times differ within a row.
  const at = (sentReceiveDatetime: string): ConversationMessage => ({
    messageId: 1,
    messageDirection: 'OUTG',
    messageStatusText,
    sentReceiveDatetime,
  })
  expect(belongTogether(at('2026-03-07T09:00'), at(time))).toBe(expected)
})

describe('a picture whose reply was lost', () => {
  const sentAtMs = Date.parse('2026-03-07T09:00Z')
  // The body's leading line breaks don't prevent a match with "Nora", because white space is
  // collapsed and trimmed before comparing. The file count must match too.
  const picture: SentText = { customerNumber: '1', body: '\n\nNora', hasTypedText: false, fileCount: 1, sentAtMs }
  const ours = (messageId: number, change: Partial<ConversationMessage> = {}): ConversationMessage => ({
    messageId,
    messageDirection: 'OUTG',
    messageText: 'Nora',
    attachmentUrls: ['photo.jpg'],
    sentReceiveDatetime: '2026-03-07T09:00:01Z',
    ...change,
  })

  it.each([
    ['is found among new messages', { ...picture, lookalikeIds: ['1'] }, [ours(2), ours(1)], 2],
    ['is not one that was there before', { ...picture, lookalikeIds: ['1'] }, [ours(1)], undefined],
    ['is not a text without files', { ...picture, lookalikeIds: [] }, [ours(1, { attachmentUrls: null })], undefined],
    ['is not found if the earlier messages are unknown', picture, [ours(1)], undefined],
    ['is found by its text even if they are unknown', { ...picture, hasTypedText: true }, [ours(1)], 1],
  ])('%s', (_, text, messages, found) => {
    expect(findSent(text, messages)?.messageId).toBe(found)
  })
})

it('removes text-direction characters from links, where they can disguise the address, but not from other text', () => {
  expect(linksIn('See \u202Ehttps://evil.com/#\u202Emoc.knab')).toEqual([
    { text: 'See ' },
    { text: 'https://evil.com/#moc.knab', url: 'https://evil.com/#moc.knab' },
  ])
  expect(linksIn('\u200Fשלום')).toEqual([{ text: '\u200Fשלום' }])
})

// The visible part is 600 high. The newest message ends 2000 below the list's beginning.
it.each([
  ['at the list’s end', { content: 2060 }, 1460],
  ['at 3/5 of the visible part, above many scheduled texts', { content: 4000 }, 1640],
  ['with its beginning at the top, if it is tall', { content: 4000, height: 550 }, 1450],
  ['with its end at the bottom, if it is higher than the visible part', { content: 4000, height: 900 }, 1400],
  ['with its end at the bottom of a tight window', { content: 4000, isTight: true }, 1400],
  ['without scrolling, if everything fits', { end: 200, content: 260 }, 0],
])('the newest message of a chat is shown %s', (_, heights, offset) => {
  // The row's values override these defaults. With them and a content of 4000, the space below is
  // min(240, 520) = 240, so the offset is 2000 + 240 - 600 = 1640.
  expect(offsetOfLatest({ height: 80, end: 2000, visible: 600, isTight: false, ...heights })).toBe(offset)
})

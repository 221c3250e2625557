import { SLOT_KINDS, typed, withPlaceholder, type SlotKind } from './slotKinds'

const letters = (count: number) => 'a'.repeat(count)

it.each<[SlotKind, string, string]>([
  ['blast', 'Hi', 'Hi <NAME>'],
  ['campaign', '', ' <NAME>'],
  ['campaign', letters(1593), `${letters(1593)} <NAME>`],
  ['campaign', letters(1594), letters(1594)],
  ['tag', 'Hi', 'Hi<NAME>'],
  ['canned', letters(100), `${letters(100)}<NAME>`],
  ['groupText', ', hello', '<NAME>, hello'],
])('puts a placeholder where a %s wants it (%#)', (kind, text, result) => {
  expect(withPlaceholder(text, '<NAME>', SLOT_KINDS[kind])).toBe(result)
})

it.each([
  ['stops at the limit', 90, 150, 100],
  ['keeps a longer stored text when one letter is deleted', 130, 129, 129],
  ['doesn’t let such a text grow', 130, 131, 130],
])('typing a canned message %s', (_what, before, after, kept) => {
  expect(typed(letters(before), letters(after), SLOT_KINDS.canned)).toHaveLength(kept)
})

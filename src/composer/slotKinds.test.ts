import { SLOT_KINDS, withinLimit, withPlaceholder, type SlotKind } from './slotKinds'

const letters = (count: number) => 'a'.repeat(count)

it.each<[SlotKind, string, string]>([
  ['blast', 'Hi', 'Hi <NAME>'],
  ['campaign', '', ' <NAME>'],
  ['campaign', letters(1593), `${letters(1593)} <NAME>`],
  ['campaign', letters(1594), letters(1594)],
  ['tag', 'Hi', 'Hi<NAME>'],
  ['canned', letters(100), `${letters(100)}<NAME>`],
  ['groupText', ', hello', '<NAME>, hello'],
])('inserts a placeholder at the right place for the kind "%s" (%#)', (kind, text, result) => {
  expect(withPlaceholder(text, '<NAME>', SLOT_KINDS[kind])).toBe(result)
})

it.each([
  ['a text is cut at the limit', 90, 150, 100],
  ['a saved text over the limit isn’t cut when one letter is deleted', 130, 129, 129],
  ['a saved text over the limit can’t get longer', 130, 131, 130],
])('in a canned message, %s', (_what, before, after, kept) => {
  expect(withinLimit(letters(before), letters(after), SLOT_KINDS.canned)).toHaveLength(kept)
})

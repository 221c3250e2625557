import { publishedItemActions } from './publishedItemActions'

it.each([
  ['tag', false, false, 'EDIT COPY DELETE'],
  ['tag', true, true, 'EDIT COPY'],
  ['cannedMessage', true, false, 'COPY'],
  ['cannedMessage', 0, true, ''],
  ['template', 0, true, 'ROCKET EDIT COPY DELETE'],
  ['template', 1, true, 'ROCKET EDIT COPY'],
  ['template', 1, false, 'ROCKET COPY'],
  ['template', 1, 'false', 'ROCKET COPY'],
  ['template', true, true, ''],
  ['template', null, true, ''],
] as const)('a %s whose published is %j offers (partner: %j) "%s"', (kind, published, isPartner, actions) =>
  expect(publishedItemActions({ published }, { isPartner }, kind).join(' ')).toBe(actions),
)

import { toFilterDict } from './contactFilter'

it('sends complete criteria as typed, and of two for one field the later in the place of the first', () => {
  const dict = toFilterDict([
    { filterType: 'lastName', filterSign: 'EQUALS', filterKey: 'Renn' },
    { filterType: 'email', filterSign: 'CONTAINS', filterKey: ' ' },
    { filterType: 'lastName', filterSign: 'ENDS_WITH', filterKey: 'ard' },
    { filterType: 'lastName', filterSign: '', filterKey: 'x' },
  ])
  expect(Object.entries(dict)).toEqual([
    ['lastName', [{ operator: 'ENDS_WITH', value: 'ard' }]],
    ['email', [{ operator: 'CONTAINS', value: ' ' }]],
  ])
})

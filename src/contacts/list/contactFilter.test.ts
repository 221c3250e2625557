import { toFilterDict } from './contactFilter'

it('sends only complete criteria, and only the last one for each field', () => {
  const dict = toFilterDict([
    { filterType: 'lastName', filterSign: 'EQUALS', filterKey: 'Renn' },
    { filterType: 'email', filterSign: 'CONTAINS', filterKey: ' ' },
    { filterType: 'lastName', filterSign: 'ENDS_WITH', filterKey: 'ard' },
    { filterType: 'lastName', filterSign: 'CONTAINS', filterKey: '' },
    { filterType: '', filterSign: 'CONTAINS', filterKey: 'x' },
  ])
  expect(Object.entries(dict)).toEqual([
    ['lastName', [{ operator: 'ENDS_WITH', value: 'ard' }]],
    ['email', [{ operator: 'CONTAINS', value: ' ' }]],
  ])
})

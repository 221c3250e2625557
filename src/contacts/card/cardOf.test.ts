import { cardOf } from './cardOf'

const number = { customerPhoneNumber: '5550102213' }
const ines = { id: 1, firstName: 'Ines', clientId: 7 }

it('has nothing to edit before the record has arrived', () => expect(cardOf({ ...number, ...ines })).toBeUndefined())

it.each([
  ['the fresh record', { ...ines, firstName: 'Old' }, ines, { firstName: 'Ines' }, true],
  ['the bare number of a stranger', {}, { id: 0 }, { mobile: '5550102213' }, true],
  ['the row of one whom the number doesn’t find', ines, { id: 0 }, ines, true],
  ['the row of one who shares the number', { id: 2, firstName: 'Ole' }, ines, { id: 2, firstName: 'Ole' }, true],
  ['another client’s conversation', { clientId: '8', customerFullName: 'Ole' }, ines, { firstName: 'Ole' }, false],
])('shows %s', (_case, opened, found, contact, canEdit) => {
  expect(cardOf({ ...number, ...opened }, found)).toMatchObject({ contact, canEdit })
})

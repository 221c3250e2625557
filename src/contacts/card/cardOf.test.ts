import { cardOf } from './cardOf'

const number = { customerPhoneNumber: '5550102213' }
const ines = { id: 1, firstName: 'Ines', clientId: 7 }

it('returns undefined while the record is loading', () => expect(cardOf({ ...number, ...ines })).toBeUndefined())

it.each([
  ['the server’s record, which is newer', { ...ines, firstName: 'Old' }, ines, { firstName: 'Ines' }, true],
  ['only the number, if it belongs to no contact', {}, { id: 0 }, { mobile: '5550102213' }, true],
  ['the opened contact, if the server finds none for the number', ines, { id: 0 }, ines, true],
  [
    'the opened contact, if the server finds another one with the same number',
    { id: 2, firstName: 'Ole' },
    ines,
    { id: 2, firstName: 'Ole' },
    true,
  ],
  [
    'the name from the conversation, not editable, if the server finds another client’s contact',
    { clientId: '8', customerFullName: 'Ole' },
    ines,
    { firstName: 'Ole' },
    false,
  ],
])('shows %s', (_case, opened, found, contact, canEdit) => {
  expect(cardOf({ ...number, ...opened }, found)).toMatchObject({ contact, canEdit })
})

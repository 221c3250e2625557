import { firstProblem } from '@/frames/form'
import { toSaveBody, toValues, validateContact, withoutEmptyFields } from './contactForm'

it.each([
  [{ mobile: '555 010 22' }, undefined],
  [{ mobile: '5550102213', homePhone: '  ' }, undefined],
  [{ mobile: '0055501022' }, 'mobile'],
  [{ homePhone: '5550102213' }, 'mobile'],
  [{ mobile: '555', workPhone: '555' }, 'mobile'],
  [{ mobile: '5550102213', workPhone: '555' }, 'work'],
  [{ mobile: '5550102213', altPhone: '0555010221' }, 'alternate'],
])('for the numbers %j, the invalid field is: %s', (contact, word) => {
  expect(firstProblem(validateContact, toValues(contact))?.message).toBe(word && `Please enter valid ${word} phone.`)
})

const stored = { id: 7, officeId: 12, tags: [{ tagId: 9 }, { tagId: 2 }], customFields: { Gone: 'x', Pets: null } }

it('keeps tags, office and custom fields if none of the lists is loaded', () => {
  const { officeId, tags, customFields } = toSaveBody(toValues(stored), stored, {})
  expect([officeId, tags, customFields]).toEqual([12, [9, 2], { Gone: 'x', Pets: null }])
})

it('saves tags and custom fields in the order of the lists, and keeps those that the lists don’t contain', () => {
  const lists = { tags: [{ id: 1 }, { id: 2 }], offices: [{ officeId: 11 }], schema: { Pets: 'text', New: 'text' } }
  const body = toSaveBody({ ...toValues(stored), tags: ['9', '2', '1'], officeId: '11' }, stored, lists)
  expect([body.officeId, body.tags, JSON.stringify(body.customFields)]).toEqual([
    11,
    [1, 2, 9],
    '{"Pets":null,"Gone":"x"}',
  ])
})

it('sends the custom fields of a new contact only if at least one has a value', () => {
  const fieldsOf = (customFields: Record<string, string>) =>
    withoutEmptyFields(toSaveBody({ ...toValues({}), customFields }, {}, { schema: { A: '', B: '' } })).customFields
  expect(fieldsOf({ A: '' })).toEqual({})
  expect(fieldsOf({ B: '1' })).toEqual({ A: '', B: '1' })
})

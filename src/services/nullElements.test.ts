import { dropNullElements } from './nullElements'

it.each([
  ['a list', [null, { id: 1 }], undefined, [{ id: 1 }]],
  ['lists at any depth', { data: { list: [null, { tags: [null] }] } }, undefined, { data: { list: [{ tags: [] }] } }],
  ['no table', { rows: [[1, null], null] }, undefined, { rows: [[1, null], null] }],
  ['no list of texts', { urls: [null, 'a.jpg'] }, undefined, { urls: [null, 'a.jpg'] }],
  ['nothing inside a record that is saved back', { l: [null, { r: [null] }] }, 1, { l: [{ r: [null] }] }],
  ['nothing inside such a record that stands alone', { data: { rows: [null, {}] } }, 1, { data: { rows: [null, {}] } }],
])('drops null elements from %s', (_, reply, depth, cleaned) => {
  dropNullElements(reply, depth)
  expect(reply).toEqual(cleaned)
})

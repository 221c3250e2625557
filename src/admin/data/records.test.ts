import { changesOf, fieldsOf, pageCount, savedFields, toTexts } from './records'

it.each([
  [null, 10, 1],
  ['many', 10, 1],
  [10, 10, 1],
  ['11', 10, 2],
  [200, 200, 1],
])('%s records with %s on a page make %s pages', (countRecords, pageSize, pages) => {
  expect(pageCount({ countRecords }, pageSize)).toBe(pages)
})

it('counts only edited cells as changes, and an emptied cell only until it is saved', () => {
  const headers = ['id', 'year', 'notes', 'city', 'batch'].map((fieldName) => ({ fieldName }))
  const fields = fieldsOf(headers, [7, 2023, null, 'Bath'])
  const texts = { ...toTexts(fields), city: '' }
  expect(changesOf(fields, texts)).toEqual([{ dataRecordId: 7, fieldName: 'city', newValue: '', oldValue: 'Bath' }])
  expect(changesOf(savedFields(fields, texts), texts)).toEqual([])
})

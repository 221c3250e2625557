import { changesOf, fieldsOf, pageCount, savedFields, toTexts } from './records'

it.each([
  [null, 10, 1],
  ['many', 10, 1],
  [10, 10, 1],
  ['11', 10, 2],
  [200, 200, 1],
])('%s records in pages of %s make %s', (countRecords, pageSize, pages) => {
  expect(pageCount({ countRecords }, pageSize)).toBe(pages)
})

it('takes neither a number nor an empty cell for changed, and an emptied cell only once', () => {
  const headers = ['id', 'year', 'notes', 'city', 'batch'].map((fieldName) => ({ fieldName }))
  const fields = fieldsOf(headers, [7, 2023, null, 'Bath'])
  const texts = { ...toTexts(fields), city: '' }
  expect(changesOf(fields, texts)).toEqual([{ dataRecordId: 7, fieldName: 'city', newValue: '', oldValue: 'Bath' }])
  expect(changesOf(savedFields(fields, texts), texts)).toEqual([])
})

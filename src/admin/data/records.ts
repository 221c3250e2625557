import { textOf } from '@/app/values'
import type { DataCell, DataCellChange, DataFileHeader, DataFileRow, DataFileType } from '@/services/dataFiles'

/** A cell with its column */
export type DataField = DataFileHeader & { value: DataCell }

/** The text of each field in a record's form, by the name of its column */
export type Texts = Record<string, string>

/** Leaves out the first column, which is the id, and the last one, which only the server uses. */
export const shownOf = <T>(columns: readonly T[]) => columns.slice(1, -1)

export const fieldsOf = (headers: DataFileHeader[], row: DataFileRow): DataField[] =>
  headers.map((header, place) => ({ ...header, value: row[place] ?? null }))

export const toTexts = (fields: DataField[]): Texts =>
  Object.fromEntries(shownOf(fields).map(({ fieldName, value }) => [fieldName, textOf(value)]))

export const changesOf = (fields: DataField[], texts: Texts): DataCellChange[] =>
  shownOf(fields).flatMap(({ fieldName, value: oldValue }) => {
    const newValue = texts[fieldName] ?? ''
    return newValue === textOf(oldValue)
      ? []
      : [{ dataRecordId: fields[0]?.value ?? null, fieldName, newValue, oldValue }]
  })

/** The record after a save. Unchanged cells keep the server's value, which may be a number or null. */
export function savedFields(fields: DataField[], texts: Texts) {
  const saved = new Map(changesOf(fields, texts).map(({ fieldName, newValue }) => [fieldName, newValue]))
  return fields.map((field) => ({ ...field, value: saved.get(field.fieldName) ?? field.value }))
}

/** Even an empty file has one page. */
export const pageCount = ({ countRecords }: DataFileType, pageSize: number) =>
  Math.max(1, Math.ceil((Number.parseInt(String(countRecords)) || 0) / pageSize))

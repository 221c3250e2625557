import type { Id, Sparse } from './records'
import { get, post } from './send'

/** A type of data that the business has uploaded, such as tax returns. */
export type DataFileType = Sparse<{
  fileTypeId: Id
  fileType: string
  countRecords: number | string
  lastUpdateDate: string
}>

export type DataFileHeader = { fieldName: string } & Sparse<{ displayName: string }>

export type DataCell = string | number | null

/** The cells are in the order of the headers. The first one is the record's id. */
export type DataFileRow = DataCell[]

export type DataCellChange = { dataRecordId: DataCell; fieldName: string; newValue: string; oldValue: DataCell }

const ofFile = ({ fileTypeId }: DataFileType) => ({ fileTypeId: fileTypeId ?? '' })

export const getAllDataFilesGrid = () =>
  get('getDataFilesGrid', {}, { data: (reply: Sparse<{ fileGridList: DataFileType[] }>) => reply.fileGridList ?? [] })

export const getAllDataFileHelp = ({ fileTypeId }: DataFileType) =>
  get(
    'getDataFileHelp',
    { ty_year: fileTypeId ?? '' },
    { data: (reply: Sparse<{ helpHTML: string }>) => reply.helpHTML },
  )

export const getAllMetadata = (file: DataFileType) =>
  get('getMetaData', ofFile(file), { data: (reply: Sparse<{ headers: DataFileHeader[] }>) => reply.headers ?? [] })

/** Pages count from 1. */
export type DataPage = { pageSize: number; pageNum: number; searchFor: string }

export const getAllDataRows = (file: DataFileType, page: DataPage) =>
  get(
    'getDataRows',
    { ...ofFile(file), ...page },
    {
      data: (reply: Sparse<{ fileData: (DataFileRow | null)[] }>) =>
        (reply.fileData ?? []).filter((row): row is DataFileRow => Boolean(row?.length)),
    },
  )

export const updateCells = (file: DataFileType, dataCells: DataCellChange[]) =>
  post('updateCells', ofFile(file), { body: { dataCells } })

/** Deletes a single record, although the endpoint's names are in the plural. */
export const deleteRows = (file: DataFileType, [dataRecordIds]: DataFileRow) =>
  post('deleteRows', ofFile(file), { body: { dataRecordIds } })
